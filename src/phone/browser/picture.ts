/*
 * Draws an element into a PNG data URL. `capture` clones it, `freeze` walks original and clone
 * side by side and puts fixed styles and pictures into the clone, and the result is wrapped in an
 * SVG that a canvas can draw. `createLooks` collects the styles on the way, so its rules may be
 * written out only after `freeze` is done.
 */
import { PhoneError } from '../capability'

async function dataAddress(url: string): Promise<string> {
  const blob = await (await fetch(url)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** Firefox gives no text of settled styles. */
const styleText = (style: CSSStyleDeclaration) =>
  style.cssText || Array.from(style, (name) => `${name}:${style.getPropertyValue(name)}`).join(';')

/** A picture may ask for nothing outside itself, so what the style names comes along. */
async function withPictures(css: string): Promise<string> {
  // Looks for the quoted form in which browsers give computed styles. Data URLs and `#` references
  // need no fetching, and the set fetches an address once however often it occurs.
  const addresses = new Set(
    [...css.matchAll(/url\("((?!data:|#)[^"]+)"\)/g)].map((match) => match[1] as string),
  )
  for (const address of addresses) {
    // A picture that can't be fetched becomes an empty one, so it doesn't spoil the whole capture.
    css = css.replaceAll(`"${address}"`, `"${await dataAddress(address).catch(() => 'data:,')}"`)
  }
  return css
}

/** Rows of a list look alike: each look is written once. */
function createLooks() {
  const names = new Map<string, string>()
  return {
    name(style: CSSStyleDeclaration, pseudo = ''): string {
      // The pseudo-element opens the key and so ends up in the selector: `::before{…}` under the
      // name `look-3` becomes `.look-3::before{…}`.
      const look = `${pseudo}{${styleText(style)}}`
      const name = names.get(look) ?? `look-${names.size}`
      names.set(look, name)
      return name
    },
    rules: async () => withPictures([...names].map(([look, name]) => `.${name}${look}`).join('\n')),
  }
}
type Looks = ReturnType<typeof createLooks>

function replaceByImage(copy: Element, source: string): Element {
  const image = document.createElement('img')
  image.setAttribute('src', source)
  copy.replaceWith(image)
  return image
}

/** Copies an element as it looks now: every style is settled, and canvases become pictures. */
async function freeze(source: Element, copy: Element, looks: Looks): Promise<void> {
  // Paired before the first `await` and before any replacing, while the clone still has the same
  // children in the same order.
  const children = [...source.children].map(
    (child, index) => [child, copy.children[index] as Element] as const,
  )
  let target = copy
  // Cloning a canvas doesn't copy its pixels, so they come from the source.
  if (source instanceof HTMLCanvasElement) target = replaceByImage(copy, source.toDataURL())
  if (source instanceof HTMLImageElement) {
    copy.removeAttribute('srcset')
    copy.removeAttribute('loading')
    // `currentSrc` is what the browser chose from `srcset`, so the copy shows the same picture.
    copy.setAttribute('src', await dataAddress(source.currentSrc || source.src).catch(() => 'data:,'))
  }
  // Typed text lives in the property, and serializing writes out attributes alone.
  if (source instanceof HTMLInputElement) copy.setAttribute('value', source.value)
  // Taken from the source: the clone is outside the document and has no computed styles.
  const classes = [looks.name(getComputedStyle(source))]
  for (const pseudo of ['::before', '::after']) {
    const style = getComputedStyle(source, pseudo)
    if (/^(|none|normal)$/.test(style.content)) continue
    classes.push(looks.name(style, pseudo))
  }
  // Inline styles would win over the class, which already holds their settled values.
  target.removeAttribute('style')
  target.setAttribute('class', classes.join(' '))
  await Promise.all(children.map(([child, twin]) => freeze(child, twin, looks)))
}

/** The whole element, with what is scrolled out of view. */
export async function capture(
  element: HTMLElement,
  { scale = window.devicePixelRatio || 1, background }: { scale?: number; background?: string } = {},
): Promise<string> {
  const { clientWidth: width, clientHeight: height } = element
  const copy = element.cloneNode(true) as HTMLElement
  const looks = createLooks()
  const holder = document.createElement('div')
  holder.append(copy)
  await freeze(element, copy, looks)
  // Has to follow `freeze`, which removes inline styles. The root moves to the picture's corner,
  // wherever the page had placed it.
  copy.style.cssText = 'margin:0;position:static;transform:none'
  const style = document.createElement('style')
  style.textContent = await looks.rules()
  holder.prepend(style)
  // The SVG must be well-formed XML, with the XHTML namespace on its HTML; the serializer sees to
  // both.
  const body = new XMLSerializer().serializeToString(holder)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><foreignObject width="100%" height="100%">${body}</foreignObject></svg>`

  const picture = new Image()
  picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`
  await picture.decode()
  const canvas = document.createElement('canvas')
  // At scale 2, an element of 300 × 200 CSS pixels fills a canvas of 600 × 400.
  canvas.width = width * scale
  canvas.height = height * scale
  const context = canvas.getContext('2d')
  if (!context) throw new PhoneError('failed', 'This browser draws no pictures.')
  if (background) {
    context.fillStyle = background
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.scale(scale, scale)
  context.drawImage(picture, 0, 0)
  return canvas.toDataURL('image/png')
}
