/*
 * Reads a user by id, either simply to show the record or, through a queue named after that id, to
 * edit it.
 */
import { getUserInfoApi } from '@/api/user'
import type { UserInfoRecord } from '@/core/records/user'
import { inTurn } from '@/core/requests/in-turn'
import { resultOr, useReading } from '@/core/requests/reading'

async function read(id: string): Promise<UserInfoRecord | null> {
  // A result without an id counts as no user.
  const found = resultOr(await getUserInfoApi({ id }), null)
  return found?.id ? found : null
}
export const useManagedUser = (id: string) => useReading(() => read(id))

export const userRecord = (id: string) => inTurn(`user ${id}`)
export const useUserToEdit = (id: string) => useReading(() => userRecord(id).read(() => read(id)))
