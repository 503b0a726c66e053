import type { SimControls } from './phone/world'

const address = new URLSearchParams(location.search)

/** `npm start` has one unless told otherwise. What comes over the network with a finger is a real one. */
function wantedPhone(): string | null | undefined {
  const isHere = /^(localhost|127\.|\[::1\])/.test(location.hostname)
  const isRealPhone = !isHere && matchMedia('(pointer: coarse)').matches
  return address.get('phone') ?? (isRealPhone ? undefined : import.meta.env.VITE_PHONE)
}

const HOME = 'Home'

/** A user who is back on a first page has left the devices: the phone returns to the home network. */
async function leadHome(sim: SimControls): Promise<void> {
  const [{ watch }, { navigator }] = await Promise.all([import('vue'), import('@/core/navigation/router')])
  const isOnHotspot = () => sim.networks.some((one) => one.SSID === sim.joined && one.internet === false)
  watch(
    () => navigator.stack.length,
    (depth) => depth === 1 && isOnHotspot() && sim.join(HOME),
    { flush: 'sync' },
  )
}

/**
 * Stands before the app in development and in the browser tests: `?phone=android` puts a phone with devices around it,
 * `&holds=records` lets it hold saved records, `&holds=firmware` packages for upgrades. `?phone=none` is the plain browser.
 */
async function start(): Promise<void> {
  if (!('ontouchstart' in window)) await import('./phone/mouse')
  const system = wantedPhone()
  if (system !== 'android' && system !== 'ios' && system !== 'harmony') return void (await import('@/main'))

  const [{ startSimPhone }, { simRoof }, contents] = await Promise.all([
    import('./phone'),
    import('./devices/roof'),
    import('./devices/phone-contents'),
  ])
  const roof = await simRoof({ connectTime: 700 })
  const { networks, peripherals } = roof
  // A phone that the address asks for stays on the network that it is put on.
  const isOwn = !address.has('phone')
  const phone = await startSimPhone({
    ...{ system, browser: true, networks, peripherals },
    joined: isOwn ? HOME : undefined,
    apps: ['weixin', 'alipay', 'alipays'],
    wallet: { answers: 'paid', time: 800 },
  })
  await contents.fillPhone(phone, contents.knownModels())
  const held = address.get('holds')
  if (held === 'firmware') await contents.fillPhone(phone, contents.firmwareLibrary())
  if (held === 'records') await contents.fillPhone(phone, contents.savedRecords())
  Object.assign(window, { sim: phone.sim, roof, onSite: () => import('./devices/on-site') })
  await import('@/main')
  if (isOwn) await leadHome(phone.sim)
  await (await import('./devices/known-tables')).addSimTables()
}

void start()
