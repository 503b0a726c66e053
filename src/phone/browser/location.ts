/*
 * Asks the browser for the position and shifts it with `toGcj02` when the caller wants another
 * type than WGS-84. Choosing a place is left to the app's own pages.
 */
import { PhoneError } from '../capability'
import type { Location, Position } from '../location'
import { phonePages } from '../own-pages'

export const location: Location = {
  get available() {
    return 'geolocation' in navigator
  },
  async current({ type = 'wgs84', timeout = 15_000 } = {}) {
    const position = await new Promise<Position>((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude, accuracy } }) => resolve({ latitude, longitude, accuracy }),
        ({ code, message, PERMISSION_DENIED }) =>
          reject(new PhoneError(code === PERMISSION_DENIED ? 'denied' : 'failed', message, code)),
        { timeout, enableHighAccuracy: true },
      )
    })
    if (type === 'wgs84') return position
    // `toGcj02` returns latitude and longitude alone; spreading it over the position keeps
    // `accuracy`.
    return { ...position, ...(await import('./gcj02')).toGcj02(position) }
  },
  choose: (start) => phonePages.pickPlace(start),
  // A browser doesn't tell the phone's switch from a refusal.
  isServiceEnabled: async () => 'geolocation' in navigator,
}
