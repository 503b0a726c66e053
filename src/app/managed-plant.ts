import { checkSharePowerApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import { letClientTell } from '@/core/requests/who-tells'
import { isDemoMode } from '@/core/session/demo-site'

/**
 * Whether the user manages a plant or only looks at it as a guest. The way that led there doesn't tell: an alarm or a
 * message opens the plants of others, too. Nothing when the cloud doesn't say.
 */
export async function isManagedPlant(plantId: string | null | undefined): Promise<boolean | undefined> {
  if (isDemoMode()) return false
  // A device without a plant has no guests.
  if (!plantId) return true
  const reply = await checkSharePowerApi({ plantId }).catch(letClientTell)
  return isSuccess(reply) ? !reply?.result?.visitor : undefined
}
