/*
 * Asks for the user's menus and buttons at the same time and stores each list that came, so that
 * one failure does not hold back the other. The answer is true only when both came and the user is
 * still the same.
 */
import { getButtonByUserIdApi, getMenuByUserIdApi } from '@/api/auth'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import { isDemoMode, isSignedIn } from '@/core/session/demo-site'
import { thisUser, useUsersStore } from '@/core/session/users-store'

/** Refreshes what the user may see. Each list keeps its old content when its request fails: who waits for it tells why. */
export async function loadPermissions(tellRefusal?: (reply: ApiEnvelope) => void): Promise<boolean> {
  if (!isSignedIn()) return false
  const users = useUsersStore()
  const isSameUser = thisUser()
  const body = { userId: isDemoMode() ? 0 : (users.userInformation.id ?? 0), clientType: 2 }
  // `allSettled` does not reject, so a failed request ends in false and not in an exception.
  const [menus, buttons] = await Promise.allSettled([getMenuByUserIdApi(body), getButtonByUserIdApi(body)])
  // Comes before any telling or storing, since the replies belong to the user who asked.
  if (!isSameUser()) return false
  for (const answer of [menus, buttons]) {
    // Only replies with a refusing code are told here; a rejected request is passed over.
    if (answer.status === 'fulfilled' && !isSuccess(answer.value)) tellRefusal?.(answer.value)
  }
  const menusCame = menus.status === 'fulfilled' && isSuccess(menus.value)
  const buttonsCame = buttons.status === 'fulfilled' && isSuccess(buttons.value)
  if (menusCame) users.updateUserMenuPermissions(menus.value.result?.[0]?.menuList)
  if (buttonsCame) users.updateButtonsPermissions(buttons.value.result)
  return menusCame && buttonsCame
}
