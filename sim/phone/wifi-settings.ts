import type { SimControls } from './world'

const TITLE = 'WiFi settings of the phone'

/**
 * The phone's own WiFi settings, in a browser: a list of networks over the app, to join one or none. The app lies in
 * the background while it is open.
 */
export function openWifiList(sim: SimControls): void {
  if (document.querySelector('[data-sim="wifi"]')) return
  const sheet = document.createElement('dialog')
  sheet.dataset.sim = 'wifi'
  sheet.setAttribute('aria-label', TITLE)
  sheet.style.cssText = 'width:min(90vw,360px);border:0;border-radius:12px;padding:12px;font:16px sans-serif'

  const close = (name?: string) => {
    if (name !== undefined) sim.join(name || undefined)
    sheet.close()
    sheet.remove()
    sim.show()
  }
  const entry = (label: string, act: () => void) => {
    const button = document.createElement('button')
    button.textContent = label
    button.style.cssText = 'display:block;width:100%;padding:10px;text-align:start;color:inherit'
    button.onclick = act
    sheet.append(button)
  }
  const title = document.createElement('b')
  title.textContent = TITLE
  title.style.cssText = 'display:block;padding:10px'
  sheet.append(title)
  const names = new Set(
    sim.networks.filter(({ hidden, isOff }) => !hidden && !isOff?.()).map(({ SSID }) => SSID),
  )
  for (const name of names) entry(name === sim.joined ? `${name} ✓` : name, () => close(name))
  entry('Leave WiFi', () => close(''))
  entry('Back', () => close())
  sheet.oncancel = () => close()
  document.body.append(sheet)
  sim.hide()
  sheet.showModal()
}
