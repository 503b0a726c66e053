// npm start: installs what is missing and serves the app with the simulated cloud behind it.
import { installPackages } from './install.mjs'

installPackages()
// Who starts the app on a computer gets a phone with devices around it: see sim/start.ts.
process.env.VITE_PHONE ??= 'android'
const { createServer } = await import('vite')
const server = await createServer({ server: { port: Number(process.env.PORT) || 5173, host: true } })
await server.listen()
server.printUrls()
server.bindCLIShortcuts({ print: false })
const address = server.resolvedUrls?.local[0] ?? '/'
console.log(`  Without the simulated phone: ${address}?phone=none`)
console.log(`  Widgets: ${address}gallery.html`)
