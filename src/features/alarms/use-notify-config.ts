import type { ApiEnvelope } from '@/core/http/envelope'
import { isSuccess } from '@/core/http/envelope'
import { useAnswer } from '@/core/requests/reading'
import { useSubmit } from '@/core/requests/submit'

interface NotifyEndpoints<Config> {
  query: () => Promise<ApiEnvelope<Config | null>>
  save: (config: Config, operation: string) => Promise<ApiEnvelope<unknown>>
}

/**
 * Who is told of something, and how: a record that the cloud takes only whole. A change is made to what was read last, so
 * nothing can be saved before that.
 */
export function useNotifyConfig<Config extends object>({ query, save }: NotifyEndpoints<Config>) {
  // Whoever never set anything has no record yet.
  const { value: config, state, problem, reload } = useAnswer(query, {} as Config)

  const { submit } = useSubmit(async (change: Partial<Config>, operation: string) => {
    if (!config.value) return false
    const next = { ...config.value, ...change }
    try {
      const saved = isSuccess(await save(next, operation))
      if (saved) config.value = next
      return saved
    } catch (error) {
      // It may have been saved all the same.
      void reload()
      throw error
    }
  })

  return {
    config,
    state,
    problem,
    reload,
    /** True when the cloud has taken the change. */
    save: async (change: Partial<Config>, operation: string) => (await submit(change, operation)) === true,
  }
}
