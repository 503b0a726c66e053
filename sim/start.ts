/** Stands before the app in development and in the browser tests: the address chooses the phone. */
async function start(): Promise<void> {
  const system = new URLSearchParams(location.search).get('phone')
  if (system === 'android' || system === 'ios' || system === 'harmony') {
    const { startSimPhone } = await import('./phone')
    const { sim } = await startSimPhone({ system, browser: true })
    Object.assign(window, { sim })
  }
  await import('@/main')
}

void start()
