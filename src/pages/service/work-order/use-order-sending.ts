import { computed, ref } from 'vue'
import { getAlarmDataApi } from '@/api/alarm'
import {
  changeFlowOrderApi,
  checkDeviceOrderCreatedApi,
  createFlowOrderApi,
  draftFlowOrderApi,
  flowOrderPageApi,
  generalDetailsApi,
  getFlowOrderGraftApi,
  updateFlowOrderApi,
} from '@/api/work-order'
import { showMissing } from '@/components/form/show-missing'
import { WorkOrderEditMode as Mode, WorkOrderStatus, WorkOrderTab } from '@/core/enums'
import { accepted } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { useSubject } from '@/core/navigation/page-subject'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { WorkOrderForm } from '@/core/records/work-order'
import { useChange } from '@/core/requests/change'
import { onceSender } from '@/core/requests/send-once'
import { useSubmit } from '@/core/requests/submit'
import { thisUser } from '@/core/session/users-store'
import { useWorkOrderStore } from '@/core/settings/work-order-store'
import { showModal, showToast } from '@/runtime'
import { isOrderChanged, orderTitle, sentOrder } from './rules'
import { noFilter, sentFilter } from './use-work-order-list'

interface Order {
  mode: Mode
  form: WorkOrderForm
  /** Id of the alarm that the order is made from. */
  alarmId: string
  /** The text that finds the initiator, and the id of the user who was found. */
  initiator: () => { text: string; id: string }
  /** Why the form can't be sent yet. */
  problem: () => Promise<string | undefined>
}

/** Sends an order, or puts it aside as a draft. */
export function useOrderSending({ mode, form, alarmId, initiator, problem }: Order) {
  const page = usePage<'CreateWorkOrder'>()

  const submitted = t('solvane.app.serve.invoiceInqurity.submitSuccess')
  /** The cloud has the order; only its draft is still to be saved. */
  let sentId = ''
  /** Done: nothing is asked any more. */
  const isOver = ref(false)
  function leave(): void {
    isOver.value = true
    page.whenOnTop(() => void page.back())
  }
  const tell = useOutcomeToast()
  useSubject(() => `${t(orderTitle(mode))} ${form.sn}`.trim())
  function end(text: string, move: () => unknown = () => page.back()): void {
    isOver.value = true
    tell(text, () => {
      showToast(text)
      void move()
    })
  }

  const saveOnce = onceSender()

  /** The draft knows the initiator by the text that finds him. */
  async function saveDraft(): Promise<void> {
    const draft = { ...sentOrder({ ...form }, initiator().text), id: sentId || form.id }
    const saved = await saveOnce(
      () => draftFlowOrderApi(draft),
      async () => {
        const { result } = await getFlowOrderGraftApi({ id: draft.id })
        return Boolean(result) && !isOrderChanged(draft, result!)
      },
    )
    if (!saved) return
    end(sentId ? submitted : t('solvane.app.common.layout.saveSuccess'))
  }

  const outgoing = () => sentOrder({ ...form }, initiator().id)

  const sendOnce = onceSender()

  async function transfer(): Promise<void> {
    const isSameUser = thisUser()
    const sent = await sendOnce(
      () => changeFlowOrderApi(outgoing()),
      async () => {
        const alarm = accepted(await getAlarmDataApi({ id: alarmId }))
        return Boolean(alarm?.orderId)
      },
      outgoing(),
    )
    if (!sent) return
    if (isSameUser()) {
      useWorkOrderStore().updateTransferOrderUserName(form.contactName)
      useWorkOrderStore().updateTransferOrderPhone(form.contactPhone)
    }
    end(submitted, () => page.replace('MyWorkOrder'))
  }
  async function modify(): Promise<void> {
    const sent = await sendOnce(
      () => updateFlowOrderApi(outgoing()),
      async () => {
        const order = accepted(await generalDetailsApi({ orderId: form.id ?? '' }))
        const status = order?.flowOrderResultBO?.status
        return status && status !== WorkOrderStatus.TO_BE_SUBMITTED
      },
      outgoing(),
    )
    if (!sent) return
    sentId = form.id
    await saveDraft()
  }

  /** One more than before tells that a lost answer was a yes. */
  async function countOrders(sn: string): Promise<number> {
    const part = { roleTabMark: WorkOrderTab.ALL, pageNo: 1, pageSize: 1 }
    return accepted(await flowOrderPageApi({ ...sentFilter(noFilter()), ...part, idOrSn: sn }))?.total ?? 0
  }
  /** Counted before this order was first sent. With other words it is another one. */
  let before: { order: string; count: number } | undefined

  const { busy: isCreating, submit: create } = useSubmit(async () => {
    const sent = await sendOnce(
      () => createFlowOrderApi(outgoing()),
      async () => (await countOrders(form.sn)) > before!.count,
    )
    if (!sent) return
    if (!sent.result) return end(submitted)
    sentId = sent.result
    await saveDraft()
  })

  /** True when the user must say whether he wants another order. */
  const { busy: isBeginning, submit: begin } = useChange(async (): Promise<boolean | undefined> => {
    const found = await problem()
    if (found) {
      return void tell(found, () => {
        void showMissing()
        showToast(found)
      })
    }
    if (sentId) return void (await saveDraft())
    if (mode === Mode.TRANSFER_WORK_ORDER) return void (await transfer())
    if (mode === Mode.MODIFY_WORK_ORDER) return void (await modify())
    const { sn } = form
    // Without the count nobody could tell later whether to send again.
    const [reply, count] = await Promise.all([checkDeviceOrderCreatedApi({ sn }), countOrders(sn)])
    const isSecond = Boolean(accepted(reply))
    const order = JSON.stringify(outgoing())
    if (before?.order !== order) before = { order, count }
    return isSecond
  })
  async function submit(): Promise<void> {
    if (isOver.value) return
    const isSecond = await begin()
    if (isSecond === undefined) return
    if (!isSecond) return void (await create())
    // Asked on another page, nobody would know what it is about.
    tell(t('solvane.app.serve.workOrderModule.notCreatedAgain'), async () => {
      if (await showModal({ content: t('solvane.app.serve.workOrderModule.recreateWorkOrderTip') }))
        await create()
    })
  }

  const { busy: isSaving, submit: save } = useSubmit(saveDraft)
  const isSending = computed(() => isBeginning.value || isCreating.value || isSaving.value)
  return { submit, saveDraft: save, isSending, isOver, leave }
}
