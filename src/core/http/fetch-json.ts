/** A JSON file by its address; one that comes with the app by its `staticUrl`. */
export async function fetchJson<Content>(address: string): Promise<Content> {
  const reply = await fetch(address).catch((cause) => {
    // Browsers say this by the error of a faulty program.
    throw new Error(`${address} can't be reached.`, { cause })
  })
  if (!reply.ok) throw new Error(`${address} answered ${reply.status}.`)
  return (await reply.json()) as Content
}
