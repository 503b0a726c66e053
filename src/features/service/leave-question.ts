import { usePage } from '@/core/navigation/page'
import { onBackPress, showModal, type ModalOptions } from '@/runtime'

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

  /** Goes back without asking. */
  return { leave }
}
