import { getUserInfoApi } from '@/api/user'
import { UserRole } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { useReading } from '@/core/requests/reading'

/** A distributor goes by the name of his firm, everybody else by his own. */
export const isFirm = (roleKey: string): boolean => roleKey === UserRole.DISTRIBUTOR

export const useManagedUser = (id: string) =>
  useReading(async () => {
    const reply = await getUserInfoApi({ id })
    return isSuccess(reply) && reply.result?.id ? reply.result : undefined
  })
