/** A JSON file by its address; one that comes with the app by its `staticUrl`. */
export async function fetchJson<Content>(address: string): Promise<Content> {
  // Browsers say this by the error of a faulty program, also where the line breaks halfway.
  const lost = (cause: unknown) => {
    throw new Error(`${address} can't be read.`, { cause })
  }
  const reply = await fetch(address).catch(lost)
  if (!reply.ok) throw new Error(`${address} answered ${reply.status}.`)
  return (await reply.json().catch(lost)) as Content
}
