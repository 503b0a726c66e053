/** The last of those who send something to a device, by its serial number. */
const senders = new Map<string, Promise<unknown>>()

/** A device is sent one setting after the other: a user who left a page and opened it again would mix two. */
export function sendInTurn<T>(sn: string, send: () => Promise<T>): Promise<T> {
  const work = (senders.get(sn) ?? Promise.resolve()).then(send)
  const end = work
    .catch(() => undefined)
    .then(() => {
      if (senders.get(sn) === end) senders.delete(sn)
    })
  senders.set(sn, end)
  return work
}

/** What a device holds can't be told while something is on its way to it. */
export const allSent = async (sn: string): Promise<void> => void (await senders.get(sn))
