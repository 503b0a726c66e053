import dayjs from 'dayjs'
import { cloneDeep, isEqual, omit } from 'es-toolkit'
import { computed, reactive, ref, toRaw } from 'vue'
import {
  flowOrderLogsApi,
  getSavedProcessParamApi,
  isDeviceNewApi,
  operateWorkOrderApi,
  saveProcessParamApi,
} from '@/api/work-order'
import { showMissing } from '@/components/form/show-missing'
import { OperateUserType, WorkOrderAction as Action } from '@/core/enums'
import { accepted, isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useUnsavedQuestion } from '@/core/navigation/leave-question'
import { usePage } from '@/core/navigation/page'
import { useSubject } from '@/core/navigation/page-subject'
import { useGoodbye } from '@/core/navigation/tell-outcome'
import type { WorkOrderHandleForm } from '@/core/records/work-order'
import { useChange } from '@/core/requests/change'
import { resultOr, useReading } from '@/core/requests/reading'
import { sendAgain } from '@/core/requests/send-again'
import { onceSender } from '@/core/requests/send-once'
import { useSubmit } from '@/core/requests/submit'
import { letClientTell } from '@/core/requests/who-tells'
import { showModal, showToast } from '@/runtime'
import { actionCode, actionLabel, actionsOf, handleForm, missingFor, sentOperation, withDraft } from './rules'

/** One thing that is done with a work order. Each action keeps what was entered for it. */
export function useHandling() {
  const page = usePage<'HandleWorkOrder'>()
  const { orderId = '', roleKey = '', workOrderStatus, handleType } = page.params
  const order = {
    id: String(orderId),
    roleKey: String(roleKey),
    status: Number(workOrderStatus),
    type: Number(handleType),
  }
  const actions = actionsOf(order)
  const action = ref(actions[0] ?? Action.HANDLE_WORK_ORDER)
  useSubject(() => `${t(actionLabel(action.value))} ${order.id}`)

  const forms = reactive(Object.fromEntries(actions.map((one) => [one, handleForm(order)]))) as Record<
    Action,
    WorkOrderHandleForm
  >
  // An order is handed on to a person.
  if (forms[Action.REDEPLOY_WORK_ORDER])
    forms[Action.REDEPLOY_WORK_ORDER].operateUserType = OperateUserType.SINGLE_USER
  // An old address can name a state in which nothing can be done.
  const form = computed(() => forms[action.value] ?? handleForm(order))
  /** The kind of fault is chosen for him at first. */
  const entered = () => Object.values(forms).map((one) => cloneDeep(omit(toRaw(one), ['faultType'])))
  let opened = entered()
  const { settle } = useUnsavedQuestion(() => !isEqual(entered(), opened))

  /** What was put aside must be there before more is entered, or the next draft would replace it. */
  const draft = useReading(async () => {
    const own = forms[Action.HANDLE_WORK_ORDER]
    if (!own) return null
    const saved = resultOr(await getSavedProcessParamApi({ orderId: order.id }), {})
    forms[Action.HANDLE_WORK_ORDER] = withDraft(own, saved)
    opened = entered()
    return saved
  })

  /** The newest step of the order's log: a new one tells that a lost answer was a yes. */
  const newestStep = async () => {
    const steps = accepted(await flowOrderLogsApi({ orderId: order.id }))
    return `${steps?.length} ${steps?.[0]?.processingTime}`
  }
  const before = newestStep().catch(letClientTell)
  const wasDone = async () => {
    const [old, now] = [await before, await newestStep()]
    // The cloud takes no step twice: trying again does no harm.
    return old !== undefined && old !== now
  }

  const goodbye = useGoodbye()

  const isOver = ref(false)
  const sendOnce = onceSender()
  const { submit: send } = useChange(async () => {
    const operation = sentOperation(action.value, { ...form.value })
    const code = actionCode(action.value)
    const sent = await sendOnce(() => operateWorkOrderApi(operation, code), wasDone, operation)
    if (!sent) return
    isOver.value = true
    settle()
    goodbye('solvane.app.serve.invoiceInqurity.submitSuccess')
  })
  async function submit(): Promise<void> {
    if (isOver.value) return
    const missing = missingFor(action.value, form.value)
    if (missing) {
      void showMissing()
      return showToast(t(missing))
    }
    const isClosing = action.value === Action.CLOSE_WORK_ORDER
    if (
      !isClosing ||
      (await showModal({ content: t('solvane.app.serve.workOrderModule.closeWorkOrderTip') }))
    )
      await send()
  }

  const { submit: saveDraft } = useSubmit(async () => {
    const entry = { ...forms[Action.HANDLE_WORK_ORDER] }
    accepted(await sendAgain(() => saveProcessParamApi(entry)))
    settle()
    goodbye('solvane.app.common.layout.saveSuccess')
  })

  /** Why the new device can't be one; it doesn't hold the order up. */
  const deviceProblem = ref('')
  async function checkDevice(): Promise<void> {
    deviceProblem.value = ''
    const { sn } = form.value
    const reply = sn ? await isDeviceNewApi({ sn }).catch(letClientTell) : undefined
    if (reply && !isSuccess(reply) && form.value.sn === sn) deviceProblem.value = reply.message
  }

  return {
    actions,
    action,
    form,
    draft,
    submit,
    saveDraft,
    deviceProblem,
    checkDevice,
    /** False when the time has passed; today is early enough. */
    setDeadline(time: string): boolean {
      if (dayjs(time).isBefore(dayjs(), 'day')) return false
      form.value.operateEndTime = time
      return true
    },
  }
}
