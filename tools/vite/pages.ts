import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

const ID = 'virtual:pages'

/** Every start needs it, so it comes with the app's first script. */
const FIRST = 'pages/login/guide/guide'

/** A page is found by its path: `virtual:pages` maps each route's path to its file in src/pages/, where there is one. */
export function pages(root: string): Plugin {
  const folder = resolve(root, 'src/pages')
  return {
    name: 'pages',
    resolveId: (id) => (id === ID ? `\0${ID}` : undefined),
    async load(id) {
      if (id !== `\0${ID}`) return
      const source = await this.fs.readFile(resolve(root, 'src/core/routes.ts'), { encoding: 'utf8' })
      const paths = new Set([...source.matchAll(/'(pages\/[^']+)'/g)].map((match) => match[1]!))
      const lines = [...paths]
        .filter((path) => existsSync(resolve(folder, `${path.replace(/^pages\//, '')}.vue`)))
        .map((path) =>
          path === FIRST
            ? `  '${path}': () => Promise.resolve({ default: First }),`
            : `  '${path}': () => import('/src/${path}.vue'),`,
        )
      return `import First from '/src/${FIRST}.vue'\nexport default {\n${lines.join('\n')}\n}\n`
    },
    configureServer(server) {
      const refresh = (file: string) => {
        if (!file.startsWith(folder) || !file.endsWith('.vue')) return
        const module = server.moduleGraph.getModuleById(`\0${ID}`)
        if (module) void server.reloadModule(module)
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
