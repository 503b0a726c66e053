/*
 * Publishes src/static/ in two ways: the development server reads a file on each request, and a
 * build emits the files as assets under static/. In both, the JSON modules of a language folder
 * are joined into one pack, and HTML pages get their settings filled in. `read` answers for a path
 * and `contentOf` for a file on disk; the hooks share them and nothing is cached. A script that
 * preloads the visitor's language is also put into index.html.
 */
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { extname, join, relative, resolve } from 'node:path'
import type { Plugin } from 'vite'

const types: Record<string, string> = {
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
}

/**
 * Returns files only, at any depth, each path beginning with the given folder. A missing folder
 * counts as empty.
 */
function filesBelow(folder: string): string[] {
  if (!existsSync(folder)) return []
  return readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name)
    return entry.isDirectory() ? filesBelow(path) : [path]
  })
}

/** One pack a language, from its module files: `common.json` becomes `solvane.app.common`. */
export function languagePack(folder: string): object {
  const app: Record<string, unknown> = {}
  let server: unknown = {}
  for (const file of filesBelow(folder).filter((path) => path.endsWith('.json'))) {
    const name = relative(folder, file).slice(0, -'.json'.length)
    const content = JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>
    // `server` ends up beside `app`, while the keys of app.json are spread among the module names;
    // on an equal key the file read later wins.
    if (name === 'server') server = content
    else if (name === 'app') Object.assign(app, content)
    else app[name] = content
  }
  return { solvane: { app, server } }
}

/**
 * `lang` is stored as JSON. With nothing stored, parsing null gives null and zh_CN is used; text
 * that doesn't parse throws, and the page goes on without a preload.
 */
const preloadTexts = `try {
  var lang = JSON.parse(localStorage.getItem('lang')) || 'zh_CN'
  if (/^[a-z]{2}_[A-Z]{2}$/.test(lang)) {
    var link = document.createElement('link')
    link.rel = 'preload'
    link.as = 'fetch'
    link.crossOrigin = 'anonymous'
    link.href = 'static/locale/' + lang + '.json'
    document.head.append(link)
  }
} catch (error) {}`

/** Puts the build's settings into a page, in place of names such as %VITE_PACKAGE_NAME%. */
const withSettings = (page: string, settings: Record<string, string>): string =>
  page.replace(/%(VITE_\w+)%/g, (_, name: string) =>
    (settings[name] ?? '').replace(/&/g, '&amp;').replace(/"/g, '&quot;'),
  )

/** Serves src/static/ under /static/: files that are addressed by path at run time. */
export function staticFiles(root: string, settings: Record<string, string> = {}): Plugin {
  const folder = resolve(root, 'src/static')
  const contentOf = (file: string) =>
    file.endsWith('.html') ? withSettings(readFileSync(file, 'utf8'), settings) : readFileSync(file)

  function read(path: string): { type: string; body: string | Buffer } | undefined {
    const pack = /^locale\/(\w+)\.json$/.exec(path)
    if (pack && existsSync(join(folder, 'locale', pack[1]!))) {
      return { type: types['.json']!, body: JSON.stringify(languagePack(join(folder, 'locale', pack[1]!))) }
    }
    const file = resolve(folder, path)
    if (!file.startsWith(folder) || !existsSync(file) || !statSync(file).isFile()) return undefined
    return { type: types[extname(file)] ?? 'application/octet-stream', body: contentOf(file) }
  }

  return {
    name: 'static-files',
    // The texts come along with the scripts: the app shows nothing without them.
    transformIndexHtml: (html, { path }) =>
      path === '/index.html'
        ? html.replace('</title>', (end) => `${end}\n    <script>${preloadTexts}</script>`)
        : html,
    configureServer(server) {
      server.middlewares.use('/static/', (request, response, next) => {
        // The mount point is already cut off: `/locale/zh_CN.json?t=1` becomes
        // `locale/zh_CN.json`. With its leading slash kept, `resolve` would ignore the static
        // folder.
        const path = decodeURIComponent((request.url ?? '').split('?')[0]!).replace(/^\//, '')
        const found = read(path)
        if (!found) return next()
        response.setHeader('Content-Type', found.type)
        response.end(found.body)
      })
    },
    generateBundle() {
      const languages = existsSync(join(folder, 'locale'))
        ? readdirSync(join(folder, 'locale'), { withFileTypes: true }).filter((entry) => entry.isDirectory())
        : []
      for (const { name } of languages) {
        const path = `locale/${name}.json`
        // `read` finds a pack only by a name of letters, digits and underscores, so language
        // folders must be named that way for `!` to hold.
        this.emitFile({ type: 'asset', fileName: `static/${path}`, source: read(path)!.body })
      }
      for (const file of filesBelow(folder)) {
        const path = relative(folder, file)
        // The packs emitted above already hold the locale texts.
        if (path.startsWith('locale/') || /\.(ts|md|tsv)$/.test(path)) continue
        this.emitFile({ type: 'asset', fileName: `static/${path}`, source: contentOf(file) })
      }
    },
  }
}
