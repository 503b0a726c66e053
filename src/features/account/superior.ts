/*
 * Changes the firm above the user's own account. The typed text is looked up as it changes, and
 * submitting waits for that lookup before it sends the firm's id. A found firm is a record, null
 * means that the cloud knows none, and undefined that there is no answer to go by.
 */
import { computed, ref, watch } from 'vue'
import { findDistributorApi, updateSuperiorApi } from '@/api/user'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useChange } from '@/core/requests/change'
import { useGoodbye, useOutcomeToast } from '@/core/navigation/tell-outcome'
import { useAccountLookup } from './account-lookup'
import { formSender, ownRecord } from './form-sender'

const missing = 'solvane.app.my.setup.notFoundDistributor'

/** The firm above the account, looked up while the user types. An empty field leaves the account without one. */
export function useSuperior(current: string) {
  const leave = useGoodbye()
  const tell = useOutcomeToast()
  const text = ref(current)
  const refusal = ref('')
  watch(text, () => (refusal.value = ''))
  const { account: firm, settled } = useAccountLookup(text, async (param) => {
    const reply = await findDistributorApi({ param })
    // A failed reply falls through to undefined, so it isn't reported as a firm that doesn't
    // exist.
    if (isSuccess(reply)) return reply.result?.id ? reply.result : null
  })

  const send = formSender()
  const { submit } = useChange(async () => {
    await settled()
    if (firm.value === null) tell(t(missing))
    // Only blank text may go on without a firm: it sends an empty `pid`.
    if (text.value.trim() && !firm.value) return
    const pid = firm.value?.id ?? ''
    const { done, message } = await send(
      () => updateSuperiorApi({ pid }),
      () => ownRecord((user) => (user.parentOrganizationId ?? '') === pid),
    )
    refusal.value = message
    if (done) leave('solvane.app.my.setup.editSuccess')
  })

  return {
    text,
    firm,
    problem: computed(() => refusal.value || (firm.value === null ? missing : '')),
    submit,
  }
}
