import type { ApiEnvelope } from '@/core/http/envelope'
import { resultOr, useReading } from '@/core/requests/reading'

/**
 * One of several answers that a page shows side by side: a failure of one leaves the others alone. `empty` stands for an
 * answer that holds nothing.
 */
export const useAnswer = <T>(request: () => Promise<ApiEnvelope<T>>, empty: T) =>
  useReading(async () => resultOr(await request(), empty))

export type Answer<T> = Omit<ReturnType<typeof useReading<T>>, 'problem'>
