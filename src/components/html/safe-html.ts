/** What texts from the cloud may hold. Everything else loses its tag and keeps its words. */
const tags = new Set(
  `a abbr address article aside b bdi bdo big blockquote br caption center cite code col colgroup dd del div dl dt em
  fieldset figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins label legend li mark nav ol p pre q rt
  ruby s section small span strong sub sup table tbody td tfoot th thead tr tt u ul`.split(/\s+/),
)
const attributes = new Set(
  `align alt bgcolor border cellpadding cellspacing class color colspan dir face height href rowspan size span src
  start style title type valign width`.split(/\s+/),
)
/** Their content is no text for readers. */
const dropped =
  'script, style, template, iframe, object, embed, noscript, title, svg, math, form, select, textarea'

function isSafeAddress(name: string, value: string): boolean {
  try {
    const { protocol } = new URL(value, 'https://relative.invalid')
    if (name === 'src' && protocol === 'data:') return /^\s*data:image\//i.test(value)
    return ['https:', 'http:', 'mailto:', 'tel:'].includes(protocol)
  } catch {
    return false
  }
}

/** Parses a text from outside into nodes that can run nothing. The nodes go into the page as they are, never as text again. */
export function safeHtml(html: string): DocumentFragment {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  body.querySelectorAll(dropped).forEach((element) => element.remove())
  for (const element of body.querySelectorAll('*')) {
    if (!tags.has(element.localName)) {
      element.replaceWith(...element.childNodes)
      continue
    }
    for (const { name, value } of Array.from(element.attributes)) {
      const isAddress = name === 'href' || name === 'src'
      if (!attributes.has(name) || (isAddress && !isSafeAddress(name, value))) element.removeAttribute(name)
    }
  }
  const fragment = document.createDocumentFragment()
  fragment.append(...body.childNodes)
  return fragment
}
