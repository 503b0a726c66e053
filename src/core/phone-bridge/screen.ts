import { phone, type ScreenOrientation } from '@/phone'
import { frameMode } from '@/runtime/frame'

let latest = 0

async function lock(orientation: ScreenOrientation): Promise<{ locked: boolean; current: boolean }> {
  const own = ++latest
  const locked = await phone.orientation.lock(orientation).then(
    () => true,
    () => false,
  )
  return { locked, current: own === latest }
}

/** For charts over the full screen. Where the system leaves the turning to the user, the page turns itself. */
export async function lockLandscape(): Promise<void> {
  const { locked, current } = await lock('landscape-primary')
  if (current) frameMode.value = locked || window.innerWidth > window.innerHeight ? 'wide' : 'turned'
}

export async function lockPortrait(): Promise<void> {
  frameMode.value = 'phone'
  await lock('portrait-primary')
}
