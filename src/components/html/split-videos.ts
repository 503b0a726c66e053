type HtmlPart = { html: string } | { video: string }

const videoBlock = /<div data-w-e-type="video" data-w-e-is-void>\n(<video.*<\/video>)\n<\/div>/g

/** Address of a video element of the rich-text editor; its source names the file's type. */
function videoAddress(element: string): string | undefined {
  const type = /type="video\/([^"]+)"/.exec(element)?.[1]
  const source = /\ssrc="([^"]+)"/.exec(element)?.[1]
  if (!type || !source) return undefined
  const end = source.indexOf(`.${type}`)
  return end < 0 ? source : source.slice(0, end + type.length + 1)
}

/** The editor's videos need a player of their own: texts and videos, in the text's order. */
export function splitVideos(nodes: string): HtmlPart[] {
  const parts: HtmlPart[] = []
  let from = 0
  for (const match of nodes.matchAll(videoBlock)) {
    const video = videoAddress(match[1]!)
    if (!video) continue
    parts.push({ html: nodes.slice(from, match.index) }, { video })
    from = match.index + match[0].length
  }
  return [...parts, { html: nodes.slice(from) }].filter((part) => 'video' in part || part.html.trim())
}
