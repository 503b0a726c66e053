import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Connect, Plugin } from 'vite'
import { createServer } from 'vite'

type Handler = (request: IncomingMessage, response: ServerResponse) => Promise<void> | void

const paths = /^\/(china\/(?:api|app-files|h5)|intl\/api|sim(?!\/(phone|devices|cloud|start)))(\/|$)/

/** Mounts the simulated cloud beside the app, in development and in the browser tests; never in a build. */
export function simulatedWorld(root: string, simulated: boolean): Plugin {
  const mount = (middlewares: Connect.Server, load: () => Promise<{ handleCloud: Handler }>) => {
    middlewares.use((request, response, next) => {
      if (!paths.test(request.url ?? '')) return next()
      load()
        .then((world) => world.handleCloud(request, response))
        .catch((error: unknown) => {
          console.error(error)
          response.writeHead(500).end()
        })
    })
  }
  return {
    name: 'simulated-world',
    // `?phone=ios` in the address puts a simulated phone under the app.
    transformIndexHtml: {
      order: 'pre',
      handler: (html) => (simulated ? html.replace('/src/main.ts', '/sim/start.ts') : html),
    },
    configureServer(server) {
      const load = () => server.ssrLoadModule('/sim/cloud/index.ts') as Promise<{ handleCloud: Handler }>
      mount(server.middlewares, load)
    },
    async configurePreviewServer(server) {
      const loader = await createServer({
        root,
        // A socket would take a fixed port, and a second preview could not start.
        server: { middlewareMode: true, hmr: false, ws: false, watch: null },
        optimizeDeps: { noDiscovery: true },
        appType: 'custom',
      })
      server.httpServer.on('close', () => void loader.close())
      const load = () => loader.ssrLoadModule('/sim/cloud/index.ts') as Promise<{ handleCloud: Handler }>
      mount(server.middlewares, load)
    },
  }
}
