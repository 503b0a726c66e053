import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

const ID = 'virtual:pages'
const OTHERS = 'virtual:other-pages'

/** Every start needs it, so it comes with the app's first script. */
const FIRST = 'pages/login/guide/guide'

/** A start leads on to one of these. What the many others need is a long list of files, which comes later. */
const NEXT = [
  'pages/overview/overview',
  'pages/international/home/index',
  'pages/login/login',
  'pages/international/login/index',
]

/** A page is found by its path: `virtual:pages` gives the file in src/pages/ of each route's path that has one. */
export function pages(root: string): Plugin {
  const folder = resolve(root, 'src/pages')
  return {
    name: 'pages',
    resolveId: (id) => (id === ID || id === OTHERS ? `\0${id}` : undefined),
    async load(id) {
      if (id !== `\0${ID}` && id !== `\0${OTHERS}`) return
      const loader = (path: string) => `  '${path}': () => import('/src/${path}.vue'),`
      if (id === `\0${ID}`) {
        return `import First from '/src/${FIRST}.vue'
const pages = {
  '${FIRST}': () => Promise.resolve({ default: First }),
${NEXT.map(loader).join('\n')}
}
export const otherPages = () => import('${OTHERS}')
export const loadPage = async (path) => (pages[path] ?? (await otherPages()).default[path])()
`
      }
      const source = await this.fs.readFile(resolve(root, 'src/core/routes.ts'), { encoding: 'utf8' })
      const paths = [...new Set([...source.matchAll(/'(pages\/[^']+)'/g)].map((match) => match[1]!))]
      const others = paths
        .filter((path) => path !== FIRST && !NEXT.includes(path))
        .filter((path) => existsSync(resolve(folder, `${path.replace(/^pages\//, '')}.vue`)))
      return `export default {\n${others.map(loader).join('\n')}\n}\n`
    },
    configureServer(server) {
      const refresh = (file: string) => {
        if (!file.startsWith(folder) || !file.endsWith('.vue')) return
        const module = server.moduleGraph.getModuleById(`\0${OTHERS}`)
        if (module) void server.reloadModule(module)
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
