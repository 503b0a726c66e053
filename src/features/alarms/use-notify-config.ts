import { accepted, type ApiEnvelope } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useSubject } from '@/core/navigation/page-subject'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import { inTurn } from '@/core/requests/in-turn'
import { resultOr, useReading } from '@/core/requests/reading'
import { sendAgain } from '@/core/requests/send-again'
import { useSubmit } from '@/core/requests/submit'

interface NotifyEndpoints<Config> {
  query: () => Promise<ApiEnvelope<Config | null>>
  save: (config: Config, operation: string) => Promise<ApiEnvelope<unknown>>
  /** What the people are told of: the pages' own titles are the same for all. */
  subject: string
}

/**
 * The people who are told of something, and how: a record that the cloud takes only whole, while several pages change their
 * parts of it. So each change is made to what the cloud has right then.
 */
export function notifyConfig<Config extends object>({ query, save, subject }: NotifyEndpoints<Config>) {
  const record = inTurn(query)
  // A user who never set anything has no record yet.
  const read = async () => resultOr(await query(), {} as Config)

  return function useNotifyConfig() {
    const { data: config, state, problem, reload } = useReading(() => record.read(read))
    const tell = useOutcomeToast()
    useSubject(() => t(subject))

    const { submit } = useSubmit((change: Partial<Config>, operation: string) =>
      record.change(async () => {
        const next = { ...(await read()), ...change }
        try {
          accepted(await sendAgain(() => save(next, operation)))
          config.value = next
          return true
        } catch (error) {
          // The change may have been saved all the same.
          void reload()
          throw error
        }
      }),
    )

    return {
      config,
      state,
      problem,
      reload,
      /** `done` is for the page, once the cloud has taken the change; who has left it is told. */
      async save(change: Partial<Config>, operation: string, done: () => unknown = () => {}): Promise<void> {
        if (config.value && (await submit(change, operation)))
          tell(t('solvane.app.common.layout.saveSuccess'), done)
      },
    }
  }
}
