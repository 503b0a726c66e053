import { kindOf } from '@/on-site/devices/kinds'
import { accessPointLink } from '@/on-site/parameters/links'

/** Number of the module whose access point the phone is on, for phones that don't name it; nothing from an old module. */
export async function joinedModule(): Promise<string | undefined> {
  const devices = await accessPointLink.topology().catch(() => undefined)
  return devices?.find(({ productTypeCode }) => kindOf(productTypeCode) === 'module')?.sn
}
