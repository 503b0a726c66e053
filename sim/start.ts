/**
 * Stands before the app in development and in the browser tests: `?phone=android` puts a phone with devices around it,
 * `&holds=records` lets it hold saved records.
 */
async function start(): Promise<void> {
  const address = new URLSearchParams(location.search)
  const system = address.get('phone')
  if (system !== 'android' && system !== 'ios' && system !== 'harmony') return void (await import('@/main'))

  const [{ startSimPhone }, { simSite }, contents] = await Promise.all([
    import('./phone'),
    import('./devices/site'),
    import('./devices/phone-contents'),
  ])
  const site = await simSite({ connectTime: 700 })
  const { networks, peripherals } = site
  const phone = await startSimPhone({
    ...{ system, browser: true, networks, peripherals },
    apps: ['weixin', 'alipay', 'alipays'],
    wallet: { answers: 'paid', time: 800 },
  })
  await contents.fillPhone(phone, contents.firmwareLibrary())
  if (address.get('holds') === 'records') await contents.fillPhone(phone, contents.savedRecords())
  Object.assign(window, { sim: phone.sim, site, nearEnd: () => import('./devices/near-end') })
  await import('@/main')
  await (await import('./devices/known-tables')).addSimTables()
}

void start()
