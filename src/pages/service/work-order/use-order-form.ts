/*
 * Holds the state of the form for making, transferring or modifying a work order. The page
 * parameters settle the mode once; after that an alarm fills the form at once, a draft is read
 * from the cloud, and a plain new order starts empty. Device lookup, chosen alarms and the map
 * then write into the same reactive form, each taking care not to overwrite what the user entered.
 * The description is shared by several of them and goes through one gate that remembers the last
 * composed text. Before sending, the problem check waits for pending lookups and gives back the
 * first text to show.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getAlarmDataApi } from '@/api/alarm'
import { getUserInfoByEqualKeyApi } from '@/api/user'
import { getAlarmDataListByIdApi, getFlowOrderGraftApi } from '@/api/work-order'
import { WorkOrderEditMode as Mode } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import { readRecord } from '@/core/navigation/read-record'
import type { AlarmRecord } from '@/core/records/alarm'
import type { WorkOrderForm } from '@/core/records/work-order'
import { recordOf, resultOr, useReading } from '@/core/requests/reading'
import { letClientTell } from '@/core/requests/who-tells'
import { useUsersStore } from '@/core/session/users-store'
import { useWorkOrderStore } from '@/core/settings/work-order-store'
import { isPhoneNumber } from '@/core/validate'
import { useAccountLookup } from '@/features/account/account-lookup'
import { placeAt, type NamedPlace } from '@/features/maps/pick-place'
import { useDeviceLookup, type OpenAlarm } from '@/features/service/work-orders/use-device-lookup'
import { draftForm, isOrderChanged, missingInOrder, ofDevice, orderForm } from './rules'
import { useOrderSending } from './use-order-sending'

/** What the cloud says of a device that nobody has put on the map. */
const NOWHERE = '北京市东城区建国门街道北京站(804检票口)'

/** A new work order, one made from an alarm, or a draft. */
export function useOrderForm() {
  const page = usePage<'CreateWorkOrder'>()
  const { urlParams, workOrderId } = page.params
  // A draft's id wins over alarm parameters when both are there.
  const mode = workOrderId
    ? Mode.MODIFY_WORK_ORDER
    : urlParams
      ? Mode.TRANSFER_WORK_ORDER
      : Mode.CREATE_WORK_ORDER
  const form = reactive(orderForm())

  /** A text that was put together makes way for the next one; what the user wrote stays. */
  let composed = ''
  function describe(text: string): void {
    // An untouched description still equals the last composed text, both being empty at the start.
    // After one edited letter they differ, and later calls change nothing.
    if (form.description !== composed) return
    // The cut text is what gets remembered; keeping the full one would make a text of 600
    // characters look edited at the next call.
    composed = text.slice(0, 500)
    form.description = composed
  }
  const reported = (alarm: string) =>
    `${form.sn}${t('solvane.app.serve.workOrderModule.happen')}${alarm}${t('solvane.app.serve.workOrderModule.happenEnd')}`

  /** The device's place, unless the user has said where it is. */
  async function locate(lat: unknown, lng: unknown): Promise<void> {
    if (!lat || !lng) return
    const { sn } = form
    const place = await placeAt({ lat: Number(lat), lng: Number(lng) })
    // The checks come after the wait, because meanwhile the number may have changed or a region
    // may have been chosen.
    if (!place || place.address === NOWHERE || form.sn !== sn || form.country) return
    const { address } = form
    // An address already in the form is put back over the one found; an empty one adds nothing, so
    // the found address stands.
    Object.assign(form, place, address && { address })
  }

  const device = useDeviceLookup(
    () => form.sn,
    (known) => {
      form.powerPlantId = known.powerStationId ?? ''
      form.powerPlantName ||= known.powerStationName ?? ''
      form.pn ||= known.pn ?? ''
      describe(`${form.sn}${t('solvane.app.serve.workOrderModule.happenAlarm')}`)
      void locate(known.latitude, known.longitude)
    },
  )
  function setNumber(sn: string): void {
    // The same number again must not wipe the alarm and the place that belong to it.
    if (sn === form.sn) return
    device.drop()
    // Contact, files and initiator are not tied to the device and stay. Clearing the country also
    // lets the next device's place be filled in.
    Object.assign(form, ofDevice, { sn, objectIdList: [] })
    describe('')
  }
  function chooseAlarm({ id, text }: OpenAlarm): void {
    // One chosen alarm replaces a group: a list left standing would make sentOrder drop this
    // objectId.
    Object.assign(form, { objectId: id, objectIdList: [], alarmContent: text })
    describe(reported(text))
  }

  const initiatorText = ref('')
  const initiator = useAccountLookup(initiatorText, async (equalKey) => {
    const reply = await getUserInfoByEqualKeyApi({ equalKey })
    // Null means the cloud answered and knows no such account; a failed reply gives undefined,
    // which is no statement about the account.
    if (isSuccess(reply)) return reply.result?.id ? reply.result : null
  })

  const saved = shallowRef<Partial<WorkOrderForm>>({})
  const draft = useReading(async () => {
    if (mode !== Mode.MODIFY_WORK_ORDER) return null
    const found = recordOf(await getFlowOrderGraftApi({ id: String(workOrderId) }))
    if (found) takeDraft(found)
    return found
  })

  function takeDraft(draft: Partial<WorkOrderForm>): void {
    Object.assign(form, draftForm(draft), { id: String(workOrderId) })
    // Built after the form is filled, since both sentences read the number from it. A saved
    // description that equals one of them counts as composed, so a later alarm or device may still
    // replace it.
    const ours = [
      reported(form.alarmContent),
      `${form.sn}${t('solvane.app.serve.workOrderModule.happenAlarm')}`,
    ]
    if (ours.includes(form.description)) composed = form.description
    // Kept as it came, because isOrderChanged compares just the fields that the saved record has.
    saved.value = draft
    initiatorText.value = draft.initiator ?? ''
  }

  const alarm = readRecord<Partial<AlarmRecord>>(urlParams, {})
  async function readAlarm(id: string): Promise<void> {
    const together = resultOr(await getAlarmDataListByIdApi({ id }), [])
    // A single alarm is already in the form. With two or more, the list takes over, objectId is
    // emptied and the description speaks of alarms in general.
    if (together.length > 1) {
      form.objectIdList = together.map(({ objectId }) => objectId)
      form.objectId = ''
      form.alarmContent = together.map(({ alarmContent }) => alarmContent).join('、')
      describe(`${form.sn}${t('solvane.app.serve.workOrderModule.happenAlarm')}`)
    }
  }
  function takeAlarm(): void {
    const { nickname = '', id: userId = '' } = useUsersStore().userInformation
    const { transferOrderUserName, transferOrderPhone } = useWorkOrderStore()
    // Nulls are left out so that the form keeps its own empty values; the fields named differently
    // in an alarm are set by hand after these.
    const fields = Object.entries(alarm).filter(([field, value]) => field in form && value !== null)
    Object.assign(form, Object.fromEntries(fields), {
      address: alarm.address === NOWHERE ? '' : (alarm.address ?? ''),
      objectId: alarm.id ?? '',
      powerPlantId: alarm.powerStationId ?? '',
      powerPlantName: alarm.powerStationName ?? '',
      contactName: transferOrderUserName,
      contactPhone: transferOrderPhone,
    })
    describe(reported(form.alarmContent))
    initiatorText.value = nickname
    initiator.know(nickname, { id: String(userId), userName: nickname, phone: null, email: null })
    const id = alarm.id ?? ''
    // Neither request is waited for: the form can be used at once, and a group of alarms or a
    // place arrives later.
    void readAlarm(id).catch(letClientTell)
    void getAlarmDataApi({ id })
      .then(({ result }) => locate(result?.latitude, result?.longitude))
      .catch(letClientTell)
  }

  if (mode === Mode.TRANSFER_WORK_ORDER) takeAlarm()

  async function problem(): Promise<string | undefined> {
    // The device's answer can still compose a description, so it is awaited before looking for
    // empty fields.
    if (mode !== Mode.TRANSFER_WORK_ORDER) await device.lookUp()
    const missing = missingInOrder(form)
    if (missing) return t(missing)
    if (!isPhoneNumber(form.contactPhone)) return t('solvane.app.serve.workOrderModule.errorPhoneTip')
    // An order may go without an initiator, but a name that was typed must belong to an account.
    if (!initiatorText.value.trim()) return undefined
    const found = await initiator.settled()
    if (found === null) return t('solvane.app.serve.workOrderModule.userIsNotExit')
    return found ? undefined : t('solvane.app.common.layout.networkError')
  }
  const sending = useOrderSending({
    mode,
    form,
    alarmId: alarm.id ?? '',
    // Read at the moment of the call, as text and account change while the form is open.
    initiator: () => ({ text: initiatorText.value, id: initiator.account.value?.id ?? '' }),
    problem,
  })

  const isPhoneWrong = computed(() => Boolean(form.contactPhone) && !isPhoneNumber(form.contactPhone))
  watch(
    () => form.description,
    (text) => {
      // An emptied field may be filled again.
      if (!text) composed = ''
    },
  )

  return {
    mode,
    form,
    draft,
    device,
    setNumber,
    chooseAlarm,
    initiatorText,
    initiator: initiator.account,
    isPhoneWrong,
    takePlace: (place: NamedPlace | undefined) => void Object.assign(form, place),
    ...sending,
    // The initiator's text is kept beside the form, so it is compared on its own; a draft without
    // one counts as empty.
    isChanged: () =>
      isOrderChanged(form, saved.value) || initiatorText.value !== (saved.value.initiator ?? ''),
  }
}
