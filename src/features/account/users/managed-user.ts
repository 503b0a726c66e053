import { getUserInfoApi } from '@/api/user'
import { UserRole } from '@/core/enums'
import { resultOr, useReading } from '@/core/requests/reading'

/** A distributor goes by the name of his firm, everybody else by his own. */
export const isFirm = (roleKey: string): boolean => roleKey === UserRole.DISTRIBUTOR

export const useManagedUser = (id: string) =>
  useReading(async () => {
    const found = resultOr(await getUserInfoApi({ id }), null)
    return found?.id ? found : null
  })
