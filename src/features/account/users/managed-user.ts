import { getUserInfoApi } from '@/api/user'
import type { UserInfoRecord } from '@/core/records/user'
import { inTurn } from '@/core/requests/in-turn'
import { resultOr, useReading } from '@/core/requests/reading'

async function read(id: string): Promise<UserInfoRecord | null> {
  const found = resultOr(await getUserInfoApi({ id }), null)
  return found?.id ? found : null
}
export const useManagedUser = (id: string) => useReading(() => read(id))

/** A form that opens while the last one is still being saved reads what that leads to, or it would send the old values back. */
export const afterUserChanges = inTurn()
export const useUserToEdit = (id: string) => useReading(() => afterUserChanges(() => read(id)))
