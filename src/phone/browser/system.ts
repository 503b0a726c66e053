/*
 * Describes the device, the app and the window, and tells when the page is shown or hidden. For
 * the device, client hints come first, then the user agent, then fixed defaults.
 */
import type { System, SystemInfo } from '../system'
import { listen } from './dom'
import { insets } from './safe-area'

/** What browsers tell of the phone: Chromium by client hints, the others in their user agent. */
interface UserAgentData {
  getHighEntropyValues(hints: string[]): Promise<{ model?: string; platformVersion?: string }>
}

async function device(): Promise<Pick<SystemInfo, 'brand' | 'deviceModel' | 'osVersion'>> {
  const { userAgentData } = navigator as Navigator & { userAgentData?: UserAgentData }
  // Stays undefined where hints are missing or refused, which leaves the answer to the user agent.
  const hints = await userAgentData?.getHighEntropyValues(['model', 'platformVersion']).catch(() => undefined)
  // `(iPhone; CPU iPhone OS 1_2 like Mac OS X)` gives `iPhone` and `1_2`, later `1.2`; the
  // optional `X ` takes in a Mac's `Mac OS X 1_2`.
  const apple = /\((iPhone|iPad|Macintosh);.*? OS (?:X )?([\d_]+)/.exec(navigator.userAgent)
  return {
    brand: apple ? 'apple' : 'browser',
    deviceModel: hints?.model || apple?.[1] || 'browser',
    osVersion: hints?.platformVersion ?? apple?.[2]?.replaceAll('_', '.') ?? '',
  }
}

export const system: System = {
  async info() {
    const env = import.meta.env as Record<string, string | undefined>
    return {
      ...(await device()),
      osName: 'web',
      romName: '',
      appVersion: env.VITE_APP_VERSION ?? '1.0.0',
      appVersionCode: env.VITE_APP_VERSION_CODE ?? '100',
      appLanguage: navigator.language,
      osLanguage: navigator.language,
      windowWidth: window.innerWidth,
      windowHeight: window.innerHeight,
      statusBarHeight: insets().top,
      safeAreaInsets: insets(),
    }
  },
  onShow: (listener) =>
    listen(document, ['visibilitychange'], () => {
      // The event comes for both directions, so the state has to tell which it was.
      if (!document.hidden) listener()
    }),
  onHide: (listener) =>
    listen(document, ['visibilitychange'], () => {
      if (document.hidden) listener()
    }),
  exit: () => window.close(),
}
