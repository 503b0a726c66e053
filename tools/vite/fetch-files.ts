/**
 * Chrome up to 153 at least never asks again for a script that an import has lost: whatever needs it is dead until the app starts
 * anew. Chrome 156 does, and so does Safari.
 */
const remembersLoss = Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1]) < 156

async function read(address: string): Promise<void> {
  const reply = await fetch(address)
  if (!reply.ok) throw new Error(`${address} was answered with ${reply.status}.`)
  // The browser keeps only what was read to its end.
  await reply.arrayBuffer()
}

/** Fetches what an `import()` needs before such a browser makes it: an answer to `fetch` may be lost as often as it likes. */
export async function fetchFiles(files: string[], from: string): Promise<void> {
  if (!remembersLoss) return
  const known = new Set(Array.from(document.querySelectorAll('link'), ({ href }) => href))
  const missing = files
    .map((file) => new URL(file, from).href)
    // What the phone itself holds is never lost, and can't always be fetched.
    .filter((address) => address.startsWith('http') && !known.has(address))
  await Promise.all(missing.map(read))
}
