/*
 * Reads, checks, sends and cures device parameters through the cloud. `toRow` makes a list item
 * into a row whose field knows its kind, options and limits; a checked value then goes through
 * `sendCloudValue`, which sends it, follows the batch to its outcome and has the list read again.
 * Newer lists travel as page events that bear the serial number, so a page takes only those of its
 * own device. Curing follows its batches the same way.
 */
import dayjs from 'dayjs'
import { delay } from 'es-toolkit'
import { selectDetailByIdApi } from '@/api/dictionary'
import {
  batchSendParamApi,
  checkTopologyHasDtuApi,
  getDevSendParamListApi,
  paramCuringApi,
  paramCuringCancelApi,
  paramCuringSupportApi,
} from '@/api/parameter'
import { DtuCheck, RenderType } from '@/core/enums'
import { pageEvents } from '@/core/events'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { DeviceModelCodes } from '@/core/records/device'
import type { CloudParamGroup, CloudParamItem, ParamValueRange } from '@/core/records/parameter'
import { outcomeOf } from '@/core/requests/outcome'
import { resultOr } from '@/core/requests/reading'
import { askQuietly, letClientTell } from '@/core/requests/who-tells'
import { isSignedDecimal } from '@/core/validate'
import {
  exceedsDecimalPlaces,
  getDecimalPlaces,
  hasSpecialCharacter,
  isValueInRange,
  isVersionText,
} from '@/on-site/codec'
import { followBatch } from './follow-batch'
import type {
  CheckedValue,
  ParameterField,
  ParameterRow,
  TypedLimits,
  ParameterOutcome,
} from '@/features/device-kit/parameters/parameter'
import type { CureSource } from '@/features/device-kit/parameters/use-cure'

/** A device as the cloud's parameter lists ask for it. */
export type CloudDevice = DeviceModelCodes & { sn: string }

export const readCloudGroups = async (device: CloudDevice, code?: string): Promise<CloudParamGroup[]> =>
  resultOr(await getDevSendParamListApi(device, code), [])

const NEWER = 'update-param'
export const tellNewerGroups = (sn: string, result: CloudParamGroup[]) =>
  pageEvents.emit(NEWER, { sn, result })
/** What was read after a change. A value can have its end when the user is at another device already. */
export const onNewerGroups = (sn: string, take: (groups: CloudParamGroup[]) => void) =>
  pageEvents.on(NEWER, (told) => {
    const { sn: owner, result } = told as { sn: string; result: CloudParamGroup[] }
    // Each listener hears of every device, so the serial number has to match before anything is
    // taken.
    if (owner === sn) take(result)
  })

const INTERVAL = 2000

async function send(
  device: CloudDevice,
  item: CloudParamItem,
  value: number | string,
): Promise<ParameterOutcome> {
  // Times go out as whole seconds: a moment of 1700000000000 ms is sent as 1700000000.
  const paramValue = item.renderType === RenderType.DATE_TIME ? dayjs(value).unix() : value
  const request = { paramList: { [item.paramKey]: paramValue }, snList: [device.sn] }
  // A refused check does not stop the value; a lost connection does. The HTTP client doesn't tell who has left the page.
  const check = await checkTopologyHasDtuApi(request).catch(letClientTell)
  // No reply at all means that the question failed, so the value isn't sent.
  if (!check) return { state: 'refused', reason: t('solvane.app.common.layout.networkError') }
  // This must come before the sending: 'blocked' tells the caller that nothing has gone out.
  if (check.result === DtuCheck.HAS_DTU) return { state: 'blocked' }
  const sent = await outcomeOf(batchSendParamApi(request))
  // The order may have arrived although its answer was lost, so this is neither a success nor a
  // refusal, and there is no result to follow.
  if (sent.state === 'unknown') return { state: 'unconfirmed' }
  if (sent.state === 'refused') return { state: 'refused', reason: sent.message }
  return followBatch(sent.result, device, { questions: 6, interval: INTERVAL })
}

/** `done` is told of every outcome that may have changed the device. */
export async function sendCloudValue(
  device: CloudDevice,
  item: CloudParamItem,
  value: number | string,
  done: () => Promise<unknown>,
): Promise<ParameterOutcome> {
  const outcome = await send(device, item, value)
  // Nothing was sent, so there is nothing new to read and `done` isn't called.
  if (outcome.state === 'blocked') return outcome
  // After an unconfirmed end the reading is a quiet one. In both cases the outcome is returned
  // even when reading again fails.
  const told = outcome.state === 'unconfirmed' ? askQuietly(done) : done().catch(letClientTell)
  // "Saved" must not stand over the old value; any other end needs no wait for the next answer.
  if (outcome.state === 'written') await told
  return outcome
}

export const cloudCure = (device: CloudDevice): CureSource => {
  const body = { snList: [device.sn] }
  return {
    sn: device.sn,
    canCure: async () => {
      const reply = await paramCuringSupportApi(body)
      // Only a successful reply with a literal true offers the cure; a missing result counts as
      // no.
      return isSuccess(reply) && reply.result === true
    },
    async cure() {
      // Cancels first, then cures. The second order goes out only after the first was followed to
      // 'written'; any other end returns at once.
      for (const [step, tell] of [paramCuringCancelApi, paramCuringApi].entries()) {
        // Step 0 is the cancelling, which goes out without a wait; the cure waits a second after
        // it.
        if (step) await delay(1000)
        const sent = await outcomeOf(tell(body))
        if (sent.state !== 'done') return sent.state === 'unknown' ? 'unconfirmed' : 'refused'
        const { state } = await followBatch(sent.result, device, { questions: 5, interval: INTERVAL })
        if (state !== 'written') return state
      }
      return 'written'
    },
  }
}

/**
 * Null and undefined become empty text, but 0 becomes '0' and so isn't mistaken for a missing
 * value further down.
 */
const text = (value: unknown): string => String(value ?? '')

/**
 * A value of 50 with the unit Hz reads '50 Hz', and '--' stands in for an empty one. A choice of 1
 * named On reads '1 - On'.
 */
const shownValue = ({ renderType, paramValue, detailName, paramUnit }: CloudParamItem): string =>
  renderType === RenderType.RADIO
    ? `${text(paramValue)} - ${text(detailName)}`
    : `${text(paramValue) || '--'} ${text(paramUnit)}`.trim()

export const toRow = (item: CloudParamItem): ParameterRow => ({
  id: item.paramKey,
  name: item.name,
  value: shownValue(item),
  hint: item.paramKey === 'ctrCurrCtRatio',
  field: fieldOf(item),
})

/**
 * The field holds the bare value, not the shown text with its unit or name, since editing starts
 * from what the device has.
 */
function fieldOf(item: CloudParamItem): ParameterField {
  const value = text(item.paramValue)
  // The dictionary is asked only when the options are wanted, and not at all for an item without
  // one.
  const options = async () => {
    if (!item.dictId) return []
    const entries = resultOr(await selectDetailByIdApi({ id: item.dictId }), [])
    return entries.map(({ dictLabel, value: name }) => ({
      text: `${dictLabel} - ${name}`,
      value: dictLabel,
    }))
  }
  switch (item.renderType) {
    case RenderType.RADIO:
      return { kind: 'choice', options, value }
    case RenderType.CHECKBOX:
      return { kind: 'bits', options, value }
    case RenderType.DATE_TIME:
      return { kind: 'time' }
    case RenderType.TIME:
      return { kind: 'clock', value }
    default: {
      const isText = item.renderType === RenderType.TEXT || item.renderType === RenderType.VER
      // Worked out when asked for, so the label is in the language of that moment.
      const limits = async () => typedLimits(item)
      return { kind: isText ? 'text' : 'number', value, unit: text(item.paramUnit), limits }
    }
  }
}

/**
 * From 0 to 10 with an open upper end gives '[0,10)' for a comma without a blank.
 */
const interval = ({ minValue, maxValue, minOpen, maxOpen }: Partial<ParamValueRange>, comma: string) =>
  `${minOpen ? '(' : '['}${text(minValue)}${comma}${text(maxValue)}${maxOpen ? ')' : ']'}`

/** A bound that the cloud leaves empty is none. */
export function typedLimits(item: CloudParamItem): TypedLimits {
  const { rangeList, renderType, ratio } = item
  const [minValue, maxValue] = [text(item.minValue), text(item.maxValue)]
  // A list of ranges takes precedence over the single bounds; those count as closed at both ends.
  const ranges = rangeList?.length ? rangeList : [{ minValue, maxValue }]
  // This text is for `isValueInRange`, such as '[0,10)&&[20,30]'. The user sees the same ranges in
  // `label` as '[0, 10) || [20, 30]'.
  const range = ranges.map((one) => interval(one, ',')).join('&&')
  const to = t('solvane.app.index.deviceDetail.setting.to')
  const label = rangeList?.length
    ? rangeList.map((one) => interval(one, ', ')).join(' || ')
    : minValue || maxValue
      ? `${minValue || '--'} ${to} ${maxValue || '--'}`
      : '--'

  // Returns the end of a translation key, or nothing when the input is fine. The order matters:
  // versions and texts are done before the number checks, and the range is compared only once the
  // input is known to be a decimal.
  function problemOf(typed: string): string | undefined {
    if (!typed) return 'timesrttingTips1'
    if (renderType === RenderType.VER) return isVersionText(typed) ? undefined : 'versionErr'
    if (renderType === RenderType.TEXT) return hasSpecialCharacter(typed) ? 'specialCharacter' : undefined
    if (!isSignedDecimal(typed)) return 'specialNumber'
    if (!isValueInRange(range, typed)) return 'timesettingTips'
    // Without a ratio any number of decimals is fine.
    return Number(ratio) > 0 && exceedsDecimalPlaces(typed, getDecimalPlaces(ratio!))
      ? 'decimalLimit'
      : undefined
  }
  function check(input: string): CheckedValue {
    // Blanks that the device has in a text stay while nobody changes it.
    const typed = input === text(item.paramValue) ? input : input.trim()
    // `value` stays the text that was typed; it isn't turned into a number here.
    const problem = problemOf(typed)
    return problem
      ? { problem: t(`solvane.app.component.deviceDetails.setting.${problem}`) }
      : { value: typed }
  }
  return { label, check }
}
