import { computed, ref, watch } from 'vue'
import { findDistributorApi, updateSuperiorApi } from '@/api/user'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { DistributorMatch } from '@/core/records/plant'
import { newestOnly } from '@/core/requests/newest-only'
import { refusalOf } from '@/features/sign-in/refusal'
import { showToast } from '@/runtime'
import { useAccountChange, useGoodbye } from './account-change'

const missing = 'solvane.app.my.setup.notFoundDistributor'

/** The firm above the account, looked up while the user types. An empty field leaves the account without one. */
export function useSuperior(current: string) {
  const leave = useGoodbye()
  const find = newestOnly(findDistributorApi)
  const text = ref(current)
  const wanted = () => text.value.trim()
  /** What was found counts only for the text that it was found by. */
  const answer = ref<{ to: string; firm: DistributorMatch | null }>()
  const firm = computed(() => (answer.value?.to === wanted() ? answer.value.firm : undefined))
  const refusal = ref('')

  async function lookUp(): Promise<void> {
    refusal.value = ''
    const to = wanted()
    if (!to) return
    const reply = await find({ param: to }).catch(() => undefined)
    if (reply && isSuccess(reply)) answer.value = { to, firm: reply.result?.id ? reply.result : null }
  }
  watch(wanted, lookUp, { immediate: true })

  const submit = useAccountChange(async () => {
    // The last lookup may still be under way, or have failed.
    if (wanted() && firm.value === undefined) await lookUp()
    if (firm.value === null) showToast(t(missing))
    if (wanted() && !firm.value) return
    const reply = await updateSuperiorApi({ pid: firm.value?.id ?? '' })
    refusal.value = refusalOf(reply)
    if (isSuccess(reply)) leave('solvane.app.my.setup.editSuccess')
  })

  return {
    text,
    firm,
    problem: computed(() => refusal.value || (firm.value === null ? missing : '')),
    submit,
  }
}
