import { t } from '@/core/locale/i18n'
import { onBackPress, showModal, type ModalOptions } from '@/runtime'
import { usePage } from './page'

/** Asks before the page is left, as long as there is something to ask. */
export function useLeaveQuestion(question: () => ModalOptions | undefined) {
  const { back } = usePage()
  let mayLeave = false

  function leave(): void {
    mayLeave = true
    void back()
  }
  onBackPress(() => {
    const asked = mayLeave ? undefined : question()
    if (asked) void showModal(asked).then((confirmed) => confirmed && leave())
    return Boolean(asked)
  })

  return {
    /** Goes back without asking. */
    leave,
    /** What was typed has arrived. */
    settle: () => void (mayLeave = true),
  }
}

/** Nobody loses what he has typed by a tap too many. */
export const useUnsavedQuestion = (isChanged: () => boolean) =>
  useLeaveQuestion(() =>
    isChanged()
      ? {
          content: t('solvane.app.common.layout.chuckOutEdit'),
          cancelText: t('solvane.app.common.layout.cancel'),
          confirmText: t('solvane.app.common.layout.confirm'),
        }
      : undefined,
  )
