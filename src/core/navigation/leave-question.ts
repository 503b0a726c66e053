import { inject, watch } from 'vue'
import { t } from '@/core/locale/i18n'
import { isSending } from '@/core/requests/submit'
import { onBackPress, pageKey, showModal } from '@/runtime'
import { usePage } from './page'

/** Asks before the page is left, as long as there is something to ask. */
export function useLeaveQuestion(question: () => string | false) {
  const { isTop, leave, close } = usePage()
  const page = inject(pageKey, undefined)
  let mayLeave = false
  if (page) page.isInUse = () => !mayLeave && Boolean(question())

  let asked = new AbortController()
  async function ask(content: string): Promise<void> {
    asked = new AbortController()
    if (!(await showModal({ content, signal: asked.signal }))) return
    mayLeave = true
    // A notice can have come over the page, and stays.
    mayLeave = (await (isTop() ? leave() : close())) !== 'refused'
  }
  // Once the cloud has answered, the question is another one.
  watch(
    () => isSending(page),
    () => asked.abort(),
  )
  onBackPress(() => {
    const own = !mayLeave && question()
    // What is on its way is not unsent, but a refusal would lose it.
    const content = own && isSending(page) ? t('solvane.app.common.layout.stillSending') : own
    if (content) void ask(content)
    return Boolean(content)
  })

  /** What was typed has arrived. */
  return { settle: () => void (mayLeave = true) }
}

/** Nobody loses what he has typed by a tap too many. */
export const useUnsavedQuestion = (isChanged: () => boolean) =>
  useLeaveQuestion(() => isChanged() && t('solvane.app.common.layout.chuckOutEdit'))
