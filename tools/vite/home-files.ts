import type { Plugin, Rolldown } from 'vite'

/** What each home shows first, by server site. */
const homes = {
  1: {
    address: 'pages/overview/overview',
    page: ['src/pages/overview/overview.vue'],
    later: ['src/components/charts/ChartPlot.vue'],
  },
  2: {
    address: 'pages/international/home/index',
    page: ['src/pages/international/home/index.vue', 'src/pages/international/home/plant-tab/PlantTab.vue'],
    later: [],
  },
}

/** Scripts and styles of the chunks, and of all that they need. */
function filesOf(chunks: Iterable<Rolldown.OutputChunk>, bundle: Rolldown.OutputBundle): Set<string> {
  const all = new Set(chunks)
  const files = new Set<string>()
  for (const chunk of all) {
    files.add(chunk.fileName)
    chunk.viteMetadata?.importedCss.forEach((file) => files.add(file))
    for (const name of chunk.imports) {
      const needed = bundle[name]
      if (needed?.type === 'chunk') all.add(needed)
    }
  }
  return files
}

/**
 * Runs in the page before the app: whoever is signed in and opens his home gets its files along with the app's. Large ones
 * follow, so that the app can begin while they are on their way, and all of them follow where the guide page comes first.
 */
const preloadHome = `try {
  var saved = function (key) { return JSON.parse(localStorage.getItem(key)) || {} }
  var preload = function (file) {
    var link = document.createElement('link')
    var isStyle = /css$/.test(file)
    link.rel = isStyle ? 'preload' : 'modulepreload'
    if (isStyle) link.as = 'style'
    link.crossOrigin = ''
    link.href = file
    document.head.append(link)
  }
  var home = HOMES[saved('locale').serverSite]
  var opensHome = home && location.hash.indexOf(home.address) > 0
  var opensGuide = home && location.hash.length < 3
  if ((opensHome || opensGuide) && (saved('users').token || saved('isDemoSite') === true)) {
    var app = document.querySelectorAll('link[rel=modulepreload]')
    app[app.length - 1].onload = function () { home.page.concat(home.later).forEach(preload) }
    if (opensHome) home.page.splice(0).forEach(preload)
  }
} catch (error) {}`

/** The home's files start with the HTML: on a weak line each question that waits for another one's answer is felt. */
export function homeFiles(root: string): Plugin {
  return {
    name: 'home-files',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(html, { path, bundle, chunk: entry }) {
        if (path !== '/index.html' || !bundle || !entry) return html
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const files = (...modules: string[]) =>
          filesOf(
            chunks.filter(({ moduleIds }) => modules.some((module) => moduleIds.includes(root + module))),
            bundle,
          )
        const named = filesOf([entry], bundle)
        const lists = Object.entries(homes).map(([site, { address, page, later }]) => {
          const first = files('src/main.ts', ...page)
          return [
            site,
            {
              address,
              page: [...first].filter((file) => !named.has(file)),
              later: [...files(...later)].filter((file) => !named.has(file) && !first.has(file)),
            },
          ]
        })
        const script = preloadHome.replace('HOMES', JSON.stringify(Object.fromEntries(lists)))
        // After the app's own scripts; before its styles, which would hold it up.
        return html.replace(/(?=<link rel="stylesheet"|<\/head>)/, () => `<script>${script}</script>\n    `)
      },
    },
  }
}
