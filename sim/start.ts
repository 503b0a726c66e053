/** Stands before the app in development and in the browser tests: `?phone=android` puts a phone with devices around it. */
async function start(): Promise<void> {
  const system = new URLSearchParams(location.search).get('phone')
  if (system === 'android' || system === 'ios' || system === 'harmony') {
    const [{ startSimPhone }, { simSite }] = await Promise.all([import('./phone'), import('./devices/site')])
    const site = await simSite()
    const { networks, peripherals } = site
    const { sim } = await startSimPhone({ system, browser: true, networks, peripherals })
    Object.assign(window, { sim, site, nearEnd: () => import('./devices/near-end') })
  }
  await import('@/main')
}

void start()
