import { getUserInfoApi } from '@/api/user'
import { resultOr, useReading } from '@/core/requests/reading'

export const useManagedUser = (id: string) =>
  useReading(async () => {
    const found = resultOr(await getUserInfoApi({ id }), null)
    return found?.id ? found : null
  })
