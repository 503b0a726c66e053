/*
 * Runs the form for creating a work order, from filling it to sending it. Opened with an alarm, it
 * loads what the cloud knows of that alarm; otherwise, or when the answer lacks a serial number or
 * content, the user names a device and picks one of its alarms. One reactive form is shared by the
 * loading, the device lookup, the setters and submit, so late answers have to be checked before
 * they are written into it. Submit checks the form, sends it and then replaces the page with the
 * order's own.
 */
import { isEqual } from 'es-toolkit'
import { computed, reactive, ref } from 'vue'
import {
  createWorkOrderApi,
  getCountryListApi,
  selectMessageByAlarmApi,
  workOrderDetailApi,
} from '@/api/intl-work-order'
import { getByLatLngApi } from '@/api/plant'
import { showMissing } from '@/components/form/show-missing'
import { UserRole } from '@/core/enums'
import { accepted, isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useUnsavedQuestion } from '@/core/navigation/leave-question'
import { usePage } from '@/core/navigation/page'
import { useSubject } from '@/core/navigation/page-subject'
import { useOutcomeToast } from '@/core/navigation/tell-outcome'
import type { IntlWorkOrderForm, WorkOrderCountry } from '@/core/records/intl-work-order'
import type { DeviceAlarms } from '@/core/records/work-order'
import { useChange } from '@/core/requests/change'
import { resultOr, useAnswer, useReading } from '@/core/requests/reading'
import { onceSender } from '@/core/requests/send-once'
import { letClientTell } from '@/core/requests/who-tells'
import { useUsersStore } from '@/core/session/users-store'
import { isEmail } from '@/core/validate'
import { useDeviceLookup, type OpenAlarm } from '@/features/service/work-orders/use-device-lookup'
import { showToast } from '@/runtime'

const key = (name: string) => t(`solvane.app.warningDetails.createWorkOrder.${name}`)

/** What came with a device's number and goes with it. */
const ofDevice = {
  equipmentPn: '',
  equipmentModel: '',
  warrantyTime: '',
  warrantyStatus: undefined,
  warrantyStatusName: '',
  powerStationName: '',
  alarmId: '',
  content: '',
  faultTime: '',
  country: '',
  countryEn: '',
  departmentId: '',
  address: '',
} satisfies IntlWorkOrderForm

/** What an order must have, from the top of the screen down. */
const required = [
  ['equipmentSn', 'pleaseEnterSN'],
  ['content', 'pleaseSelectAlarmContent'],
  ['country', 'pleaseSelectCountry'],
  ['address', 'pleaseEnterAddress'],
  ['contactName', 'pleaseEnterName'],
  ['customerType', 'pleaseSelectRole'],
  ['email', 'pleaseEnterEmail'],
  ['phoneCode', 'pleaseSelectACountryAreaCode'],
  ['phone', 'pleaseEnterPhone'],
] as const

/**
 * Returns the key of the first fault only, in the order of the list. With the name empty and the
 * email malformed it reports the name; a malformed email in turn comes before a missing phone
 * code.
 */
function faultOf(form: IntlWorkOrderForm): string | undefined {
  for (const [field, missing] of required) {
    if (!form[field]) return missing
    if (field === 'email' && !isEmail(form[field])) return 'pleaseEnterEmailFormat'
  }
  return undefined
}

const END_USER = 1

/** A work order for an alarm: the one that the page was opened with, or one of a device. */
export function useIntlOrderForm() {
  const page = usePage<'Intl_CreateWorkOrder'>()
  const alarmId = page.params.alarmId ? String(page.params.alarmId) : ''
  const { userInformation: user } = useUsersStore()

  const contact = { contactName: user.userName ?? '', email: user.email ?? '', phone: user.phone ?? '' }
  // False for anyone but an owner, and spreading or assigning false adds nothing. An owner's
  // customer type is thus fixed to end user.
  const role = user.roleKey === UserRole.OWNER && {
    customerType: t('solvane.app.warningDetails.createWorkOrder.endUser'),
    customerTypeId: END_USER,
  }
  // With an alarm the contact is left out for now, because the cloud's answer may bring its own.
  const form = reactive<IntlWorkOrderForm>({ ...(!alarmId && contact), ...role })
  /** Whether the cloud has said what the alarm is about; else the user does. */
  const isFromAlarm = ref(Boolean(alarmId))

  // The state that counts as unchanged. It is replaced once the alarm has loaded, so that
  // filled-in answers do not raise the question about unsaved changes.
  let opened = { ...form }
  useUnsavedQuestion(() => !isEqual({ ...form }, opened))

  const { data: countries } = useAnswer(getCountryListApi, [])
  const {
    data: known,
    state,
    problem,
    reload,
  } = useReading(async () => {
    if (!alarmId) return {}
    const found = resultOr(await selectMessageByAlarmApi({ alarmId }), {})
    isFromAlarm.value = Boolean(found.equipmentSn && found.content)
    // Later sources win: the user's contact covers the answer only if the alarm is incomplete, and
    // an owner's role covers it in either case.
    Object.assign(form, found, !isFromAlarm.value && contact, role)
    opened = { ...form }
    return found
  })

  const setCountry = ({ countryKey, countryEn, departmentId }: WorkOrderCountry) =>
    void Object.assign(form, { country: countryKey, countryEn, departmentId })

  /** The device's place, unless the user has said where it is. */
  async function locate({ latitude: lat, longitude: lng }: DeviceAlarms): Promise<void> {
    if (!lat || !lng) return
    // Remembered to notice, after the wait, that the user has moved on to another device.
    const { equipmentSn } = form
    const { lang } = useLocaleStore()
    const reply = await getByLatLngApi({ lat: Number(lat), lng: Number(lng), lang }).catch(letClientTell)
    // The answer is dropped if the number has changed or a country was chosen meanwhile; what the
    // user entered goes before what was looked up.
    if (!isSuccess(reply) || form.equipmentSn !== equipmentSn || form.country) return
    const { country, formattedAddress } = reply!.result
    const countryEn = country?.nameKey ?? ''
    // The department comes from the country list, matched by English name, and stays empty if that
    // list has no match or has not arrived. An address already typed is kept.
    Object.assign(form, {
      country: country?.i18nName ?? '',
      countryEn,
      departmentId: countries.value?.find((one) => one.countryEn === countryEn)?.departmentId ?? '',
      address: form.address || formattedAddress || '',
    })
  }

  const device = useDeviceLookup(
    () => form.equipmentSn ?? '',
    (found) => {
      // A part number already in the form is kept; the other values are replaced by those of the
      // device found.
      const { pn, warrantyTime, warrantyStatus, warrantyStatusName, powerStationName, deviceModel } = found
      Object.assign(form, { warrantyTime, warrantyStatus, warrantyStatusName, powerStationName })
      Object.assign(form, { equipmentPn: form.equipmentPn || pn, equipmentModel: deviceModel })
      void locate(found)
    },
  )
  // Setting the same number again changes nothing, so a chosen alarm survives. A new number drops
  // the running lookup and clears what belonged to the old device, while the contact stays.
  function setNumber(equipmentSn: string): void {
    if (equipmentSn === form.equipmentSn) return
    device.drop()
    Object.assign(form, ofDevice, { equipmentSn })
  }
  const chooseAlarm = ({ id, alarmContent, alarmStartTime }: OpenAlarm) =>
    void Object.assign(form, { alarmId: id, content: alarmContent, faultTime: alarmStartTime })

  // Set after a successful send, so that another tap does nothing while the page is on its way
  // out.
  const isOver = ref(false)
  const sendOnce = onceSender()
  const tell = useOutcomeToast()
  useSubject(() => form.equipmentSn)
  const { submit } = useChange(async () => {
    if (isOver.value) return
    // For a device named by the user the lookup is awaited first, so that the check below sees
    // what it found.
    if (!isFromAlarm.value) await device.lookUp()
    const fault = faultOf(form)
    if (fault) {
      return tell(key(fault), () => {
        void showMissing()
        showToast(key(fault))
      })
    }
    // Gaps become '--': plant 'Roof', no model, content 'Fault' and number 'A1' give 'Roof --
    // Fault A1'.
    const { powerStationName, equipmentModel, content, equipmentSn } = form
    const subject = [powerStationName || '--', equipmentModel || '--', content || '--', equipmentSn].join(' ')
    // Built as a copy. The code and number are joined here only, as '+49 123', so a second attempt
    // does not put the code in front twice.
    const order = {
      ...form,
      ...(!isFromAlarm.value && { subject }),
      phone: `${form.phoneCode} ${form.phone}`,
    }
    const ofAlarm = { alarmId: form.alarmId ?? '' }
    // The second function asks the cloud whether an order for this alarm exists already; an id in
    // the reply says so.
    const sent = await sendOnce(
      () => createWorkOrderApi(order, isFromAlarm.value ? 'CreateWorkOrder' : 'AddWorkOrder'),
      async () => {
        const made = accepted(await workOrderDetailApi(ofAlarm))
        return Boolean(made?.id)
      },
      order,
    )
    // The form stays open and can be submitted again.
    if (!sent) return
    isOver.value = true
    tell(t('solvane.app.serve.invoiceInqurity.submitSuccess'), () =>
      page.replace('Intl_WorkOrderInformation', ofAlarm),
    )
  })

  return {
    isFromAlarm,
    form,
    countries: computed(() => countries.value ?? []),
    state: computed(() => (known.value ? 'loaded' : state.value)),
    problem,
    reload,
    setCountry,
    device,
    setNumber,
    chooseAlarm,
    submit,
  }
}
