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

const followWindow = (): void => {
  frameMode.value = window.innerWidth > window.innerHeight ? 'wide' : 'turned'
}

/** For charts over the full screen. Where the system leaves the turning to the user, the page turns itself until he does. */
export async function lockLandscape(): Promise<void> {
  const { locked, current } = await lock('landscape-primary')
  if (!current) return
  if (locked) {
    frameMode.value = 'wide'
    return
  }
  followWindow()
  window.addEventListener('resize', followWindow)
}

export async function lockPortrait(): Promise<void> {
  window.removeEventListener('resize', followWindow)
  frameMode.value = 'phone'
  await lock('portrait-primary')
}
