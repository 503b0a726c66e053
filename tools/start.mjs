// npm start: installs what is missing and serves the app with the simulated cloud behind it.
import { installPackages } from './install.mjs'

installPackages()
const { createServer } = await import('vite')
const server = await createServer({ server: { port: Number(process.env.PORT) || 5173, host: true } })
await server.listen()
server.printUrls()
server.bindCLIShortcuts({ print: false })
console.log(`  Widgets: ${server.resolvedUrls?.local[0] ?? '/'}gallery.html`)
