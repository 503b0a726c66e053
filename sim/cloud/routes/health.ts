/*
 * Answers requests about inverter diagnoses with made-up data: a fixed set of findings, day curves
 * and two kinds of settings. A finding holds just a few facts, and recordOf joins it with its
 * device and plant to make the full record, for the page as well as for the detail. Closing writes
 * to the shared finding, so later answers show it closed. The curves are computed anew from the
 * requested date and the current time. Settings lie in maps by user id, and defaults stand in
 * until something is saved.
 */
import dayjs from 'dayjs'
import { range } from 'es-toolkit'
import { HealthAnomalyType, HealthRecordStatus } from '@/core/enums'
import type { DeviceFileSettings } from '@/core/records/device-file'
import type { EarlyWarningNotifyConfig, HealthDiagnosisRecord, HealthListQuery } from '@/core/records/health'
import type { PlantRecord } from '@/core/records/plant'
import { paged } from '@/demo/answers'
import { dayLabels } from '@/demo/clock'
import { chineseOrEnglish } from '@/demo/labels'
import { chance, daylightOf, temperatureAt } from '@/demo/sun'
import { hybridInverterSNs, inverterSNs, recordId } from '@/demo/world'
import { Refusal, type Call, type Routes } from '../call'
import { memory } from '../memory'
import { newId, type World } from '../world'
import { details } from './devices'

const { HALL_ANOMALY, ABNORMAL_TEMPERATURE } = HealthAnomalyType
/**
 * Findings pick their inverter by position in this list and start again at its front when it ends,
 * so a change of its order moves findings to other devices.
 */
const sns = [...Object.values(inverterSNs), ...Object.values(hybridInverterSNs)]

interface Finding {
  id: string
  sn: string
  type: HealthAnomalyType
  status: HealthRecordStatus
  days: number
}
/**
 * The range excludes its end, so the index runs from 1 to 30. Odd ones overheat and even ones have
 * a sensor fault. Multiples of six start closed, which are all even and thus all sensor faults.
 * The days lie between 1 and 11: index 1 gives 1 + 3 = 4, index 11 gives 1 + 33 % 11 = 1.
 */
const findingsOf = memory((): Finding[] =>
  range(1, 31).map((index) => ({
    id: recordId(61, index),
    sn: sns[index % sns.length]!,
    type: index % 2 ? ABNORMAL_TEMPERATURE : HALL_ANOMALY,
    status: index % 6 ? HealthRecordStatus.UNCLOSED : HealthRecordStatus.CLOSED,
    days: 1 + ((index * 3) % 11),
  })),
)

const texts = {
  [ABNORMAL_TEMPERATURE]: {
    reason: ['散热风道堵塞，机内温度持续偏高', 'The air duct is blocked, so the inside stays too hot.'],
    solution: ['清洁进出风口和风扇', 'Clean the air inlet, the outlet and the fans.'],
  },
  [HALL_ANOMALY]: {
    reason: ['霍尔传感器测量偏差', 'A current sensor measures wrong.'],
    solution: ['联系售后更换传感器', 'Ask the service to replace the sensor.'],
  },
} as const

async function recordOf(
  call: Call<never>,
  found: Finding,
): Promise<HealthDiagnosisRecord & Partial<PlantRecord>> {
  const { lang, now } = call
  const { id, sn, type, status, days } = found
  // The device lookup reads the serial number from the body, but this call carries the body of a
  // page or detail request, so a copy with its own body goes in.
  const device = await details({
    ...call,
    body: { sn },
    // The spread above would bring along the demo function of the outer call. This one makes { sn
    // } the body wherever the lookup names none.
    demo: (path, body = { sn }) => call.demo(path, body),
  })
  // Without a device or a plant the id stays empty. The fields below then fall back to empty
  // texts, and the device name to the serial number.
  const plantId = device?.powerPlantId ?? ''
  const plant = await call.demo<PlantRecord>('/device/plantPowerPlantModel/getPlantById', { plantId })
  const say = (words: readonly string[]) => words[chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1]!
  const { reason, solution } = texts[type || ABNORMAL_TEMPERATURE]
  const { countryCode, provinceCode, cityCode, districtCode } = plant ?? {}
  // The last two digits of the id vary the values without any chance, so a finding looks the same
  // on each request. 08 gives 61 + 8 = 69 degrees and, for a sensor fault, phases A and C, as 8
  // divides by four; 02 gives phase B.
  const place = Number(id.slice(-2))
  return {
    ...{ id, sn, type, status, countryCode, provinceCode, cityCode, districtCode },
    reason: say(reason),
    solution: say(solution),
    occurrenceTime: dayjs(now).subtract(days, 'day').format('YYYY-MM-DD 09:30:00'),
    durationDays: days,
    productCodeName: device?.productCodeName ?? '',
    deviceModel: device?.productModelCode ?? '',
    deviceName: device?.name ?? sn,
    address: plant?.address ?? '',
    powerPlantId: plantId,
    powerPlantName: plant?.name ?? '',
    fullHour: 4.2,
    temperature: 61 + (place % 9),
    activePower: 23.4,
    dayPowerGen: 118.6,
    weather: { temp: Math.round(temperatureAt(dayjs(now).format('YYYY-MM-DD'), 84)), icon: '01d' },
    exceptionalPhasesList: type === HALL_ANOMALY ? (place % 4 ? ['B'] : ['A', 'C']) : null,
  }
}

/**
 * Returns the stored object and not a copy, which the close route needs for its change to last.
 */
const find = ({ world, body }: Call<{ id: string }>): Finding => {
  const found = findingsOf(world).find(({ id }) => id === body.id)
  if (!found) throw new Refusal('记录不存在', 'There is no such record')
  return found
}

/** Days by the value of an entry of "abnormalDuration". */
const durations: Record<string, [from: number, to: number]> = { 1: [1, 3], 2: [4, 7], 3: [8, Infinity] }

async function page(call: Call<HealthListQuery>) {
  const { body, world } = call
  // Filters need the plant's name and region, which only the full record has, so the records are
  // built before any is dropped. Promise.all keeps the order of the findings, and one failed
  // lookup fails the page.
  const all = await Promise.all(findingsOf(world).map((found) => recordOf(call as Call<never>, found)))
  const text = body.condition?.toLowerCase() ?? ''
  const places = ['countryCode', 'provinceCode', 'cityCode', 'districtCode'] as const
  // A filter that is left out lets everything pass, and those given must all hold. Type and status
  // arrive as text, hence the conversions. Dates compare as text, which works because YYYY-MM-DD
  // sorts by time; both ends count.
  const records = all.filter(
    (record) =>
      (!body.type || record.type === Number(body.type)) &&
      (!body.status?.length || body.status.includes(String(record.status))) &&
      (!body.durationDayList?.length ||
        body.durationDayList.some((value) => {
          // An unknown value becomes 0 to 0 and matches nothing, as a finding lasts at least one
          // day. Several values widen the choice: 1 and 3 together let 2 and 9 days pass, but not
          // 5.
          const [from, to] = durations[value] ?? [0, 0]
          const days = record.durationDays ?? 0
          return days >= from && days <= to
        })) &&
      (!body.occurrenceTimeStart || record.occurrenceTime.slice(0, 10) >= body.occurrenceTimeStart) &&
      (!body.occurrenceTimeEnd || record.occurrenceTime.slice(0, 10) <= body.occurrenceTimeEnd) &&
      places.every((place) => !body[place] || record[place] === body[place]) &&
      [record.sn, record.powerPlantName].some((field) => field.toLowerCase().includes(text)),
  )
  return paged(records, body)
}

type Day = { sn: string; dateStr: string }
/** Two curves of a day; the one before yesterday was lost. */
function curves({ body, now }: Call<Day>, expected: (slot: number) => number, factor: number) {
  const timeList = dayLabels()
  const today = dayjs(now)
  // Counts whole days back from today: 0 is today, 1 yesterday, and a negative number lies in the
  // future.
  const ago = today.startOf('day').diff(dayjs(body.dateStr), 'day')
  // Slots are ten minutes long. At 10:25 it is 625 / 10, so 62 slots (0 to 61) have values and the
  // rest of today is null. Past days are full and future ones have only nulls.
  const reached =
    ago > 0 ? timeList.length : ago < 0 ? 0 : Math.floor((today.hour() * 60 + today.minute()) / 10)
  // The lost day gives empty lists while timeList keeps its labels, so a reader can't count on
  // equal lengths.
  const values = (make: (slot: number) => number) =>
    ago === 2 ? [] : timeList.map((_, slot) => (slot < reached ? Number(make(slot).toFixed(2)) : null))
  return {
    timeList,
    expected: values(expected),
    measured: values((slot) => expected(slot) * (factor + 0.04 * chance(slot))),
  }
}

const warningsOf = memory(() => new Map<string, EarlyWarningNotifyConfig>())
/**
 * The defaults are handed out but not stored. The save route depends on that: a stored entry is
 * its sign that the user has saved before.
 */
const noticesOf = ({ world, user }: Call<never>): EarlyWarningNotifyConfig =>
  warningsOf(world).get(user.id) ?? {
    id: recordId(63, 1),
    enabledNotify: true,
    innerMsgPushFlag: true,
    appPushFlag: false,
    receiverList: [],
  }

const settingsOf = memory(() => new Map<string, DeviceFileSettings>())
const fileSettings = ({ world, user }: Call<never>): DeviceFileSettings =>
  settingsOf(world).get(user.id) ?? { id: recordId(64, 1), autoUploadFlag: 0, autoDeleteFlag: 0 }

/** A stored file is known by all that follows the host in its address. */
const isStored = (world: World, path: string) =>
  world.files.has(decodeURI(path.split('?')[0]!).replace('sim/storage/', ''))

export const routes: Routes = {
  healthDiagnosisPageApi: page,
  healthDiagnosisDetailApi: (call: Call<{ id: string }>) => recordOf(call as Call<never>, find(call)),
  healthDiagnosisCloseApi: (call: Call<{ id: string }>) => {
    // The page and the detail read the same finding, so both show the new status.
    find(call).status = HealthRecordStatus.CLOSED
    return null
  },
  queryTemperatureCurveApi: (call: Call<Day>) => {
    const { power } = daylightOf(call.body.dateStr)
    // The inside is 12 degrees warmer than the air, plus up to 30 by sunshine at full power 1. Air
    // at 20 and power 0.5 give 20 + 12 + 15 = 47; the measured curve then starts from 47 * 1.25 =
    // 58.75.
    const inside = (slot: number) => temperatureAt(call.body.dateStr, slot) + 12 + 30 * (power[slot] ?? 0)
    const { timeList, expected, measured } = curves(call, inside, 1.25)
    return { timeList, intlTempList: measured, predictionTempList: expected }
  },
  queryThreePhaseCurveApi: (call: Call<Day & { type: string }>) => {
    const { power } = daylightOf(call.body.dateStr)
    // Phase B reaches about 0.6 of what is expected, and an unknown phase counts as 1. At power
    // 0.5 the forecast is 36 and phase B begins at 21.6.
    const factor = { A: 1, B: 0.6, C: 1.01 }[call.body.type] ?? 1
    const { timeList, expected, measured } = curves(call, (slot) => 72 * (power[slot] ?? 0), factor)
    return { timeList, realityList: measured, predictionList: expected }
  },

  '/device/sysUserAlarmNotifyConfig/queryEarlyWarningNotifyConfig': noticesOf,
  saveEarlyWarningConfigApi: ({ world, user, body }: Call<EarlyWarningNotifyConfig>) => {
    // Only a newcomer's first save may come without an id. Once it is stored, the map has the user
    // and an id is required.
    const isFirst = user.isNewcomer && !warningsOf(world).has(user.id)
    if (!body.id && !isFirst) throw new Refusal('参数错误', 'The record is not whole')
    warningsOf(world).set(user.id, { ...body, id: body.id || newId(world) })
    return null
  },

  '/diagnosis/wave/queryUserConfig': fileSettings,
  userConfigOperationApi: ({ world, user, body }: Call<DeviceFileSettings>) => {
    settingsOf(world).set(user.id, { ...body, id: body.id || newId(world) })
    return null
  },
  '/diagnosis/wave/batchUploadWaveFile': ({ world, body }: Call<{ listJson: string }>) => {
    // The list comes as JSON text within the body. A file name loses its query, its percent codes
    // and its storage prefix before the lookup: "sim/storage/a%20b.csv?x=1" is sought as "a
    // b.csv".
    const items = JSON.parse(body.listJson) as { type: number | string; fileName?: string }[]
    if (items.length > 200) throw new Refusal('一次最多200条', 'At most 200 at once')
    // Events need no file.
    const lost = items.find(({ type, fileName = '' }) => Number(type) !== 2 && !isStored(world, fileName))
    // One missing file refuses the whole batch; 200 entries still pass the check above.
    if (lost) throw new Refusal('文件不存在', 'There is no such file')
    return null
  },
}
