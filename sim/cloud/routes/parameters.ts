/*
 * Simulates the cloud's side of device settings: it lists the parameters of a device, takes new
 * values for them and reports how each transfer went. Listing builds items from the point tables
 * and overlays values kept per world under serial number and key. Sending stores a batch with a
 * deferred write and returns its id. The write runs when the client asks for the send records and
 * progressOf calls the batch done, so a list fetched before that still shows the old values.
 */
import { ParamFormat, RenderType } from '@/core/enums'
import type {
  CloudParamGroup,
  CloudParamItem,
  ParamSendRecordQuery,
  ParamSendRequest,
  ParamValueRange,
} from '@/core/records/parameter'
import type { DeviceRecord } from '@/core/records/device'
import { paged } from '@/demo/answers'
import { inverterSNs } from '@/demo/world'
import type { LanguageTextMap, PointTableParam } from '@/on-site/tables/types'
import { editorsTable } from '@sim/devices/editors-table'
import { Refusal, open, type Call, type Routes } from '../call'
import { isBound } from '../bound-devices'
import { memory } from '../memory'
import { reportedOptions } from '../reported-options'
import { tableOf } from '../tables'
import { progressOf } from '../work'
import { newId, type World } from '../world'

/**
 * One transfer to a device. A batch without sn and with empty keys is found by its batchId alone.
 */
interface Batch {
  sn?: string
  keys: string[]
  /** What it does once the device has taken it. */
  apply?: () => void
}
/**
 * The key joins serial number and parameter key with one blank; sentValue, itemOf and
 * batchSendParamApi must all build it the same way, or a stored value is not found again.
 */
const remembered = memory(() => ({
  /** Values as shown, by serial number and key. Anti-reflux is on from the beginning on one device. */
  values: new Map([
    [`${inverterSNs.ONE} param32000`, '1'],
    [`${inverterSNs.ONE} param32001`, '5'],
  ]),
  /** The newest last. */
  batches: new Map<string, Batch>(),
}))
/** Nothing for a parameter that nobody has set. */
export const sentValue = (world: World, sn: string, key: string): string | undefined =>
  remembered(world).values.get(`${sn} ${key}`)

/**
 * Maps the states of progressOf to the codes that the client gets as strings.
 */
const statuses = { running: '1', done: '2', refused: '3' }

/**
 * A format that is not listed here is shown as INT; both itemOf and batchSendParamApi apply that
 * fallback.
 */
const renderTypes: Partial<Record<ParamFormat, RenderType>> = {
  [ParamFormat.BIT16]: RenderType.CHECKBOX,
  [ParamFormat.ENUM]: RenderType.RADIO,
  [ParamFormat.TIME]: RenderType.DATE_TIME,
  [ParamFormat.CLOCK]: RenderType.TIME,
  [ParamFormat.VER]: RenderType.VER,
  [ParamFormat.FLOAT]: RenderType.FLOAT,
  [ParamFormat.DOUBLE]: RenderType.DOUBLE,
  [ParamFormat.STRING1]: RenderType.TEXT,
  [ParamFormat.STRING2]: RenderType.TEXT,
  [ParamFormat.STRING4]: RenderType.TEXT,
}
/**
 * Render types without an entry start from their row instead: RADIO from its first option, the
 * others from min_value.
 */
const startValues: Partial<Record<RenderType, string>> = {
  // The fifth bit has no option: it must survive every change.
  [RenderType.CHECKBOX]: '10101',
  [RenderType.DATE_TIME]: '2026-05-04 09:30:00',
  [RenderType.TIME]: '06:30:00',
  [RenderType.VER]: '001.000.000',
  [RenderType.TEXT]: 'ROOF',
}

/**
 * A language that the texts lack falls back to English.
 */
const said = (texts: LanguageTextMap, lang: string) => texts[lang as keyof LanguageTextMap] ?? texts.en_US
const CT_RATIO = 'ctrCurrCtRatio'
/**
 * Rows are keyed by address, so address 32000 gives param32000. The CT ratio row is recognised by
 * its English name and has one fixed key wherever it is stored. Sent keys are matched to rows
 * through this same function.
 */
const keyOf = (row: PointTableParam) =>
  /\(CT\) ratio/.test(row.param_name.en_US) ? CT_RATIO : `param${row.modbus_addr}`

/** Dictionaries of the parameters that were listed. */
const dictionaries = new Map<string, PointTableParam['children']>()
/**
 * Listing a parameter registers its options here, and selectDetailByIdApi looks them up later by
 * the id handed out. Address 100 with three options gives 100-3.
 */
function dictionaryOf({ modbus_addr, children }: PointTableParam): string {
  const id = `${modbus_addr}-${children.length}`
  dictionaries.set(id, children)
  return id
}

/**
 * Groups of type 2 are taken, each with the rows whose address it names. A missing table adds no
 * groups, and a bound device gets its own table without the editors' one.
 */
async function settingsOf(type: string, version: string, isNew: boolean) {
  const table = await tableOf(type, version)
  // No real table lets users set texts, bits and dates: the standing devices do.
  return [table, isNew ? undefined : editorsTable].flatMap((one) =>
    (one?.groupList ?? [])
      .filter((group) => group.type === '2')
      .map((group) => ({
        group,
        rows: one!.paramList.filter(({ modbus_addr }) => group.paramId.includes(modbus_addr)),
      })),
  )
}

/** What hangs on other parameters is left to the device. */
const rangesOf = (formula: string | undefined): ParamValueRange[] =>
  (formula ?? '').split('&&').flatMap((part) => {
    // Each part between && must be a pair of plain numbers in brackets; any other part yields no
    // range. For example [0, 100) becomes minValue 0 and maxValue 100 with maxOpen true, since a
    // round bracket excludes its end.
    const [, open, minValue, maxValue, close] =
      /^([[(])(-?[\d.]+),(-?[\d.]+)([\])])$/.exec(part.replaceAll(' ', '')) ?? []
    return minValue && maxValue ? [{ minValue, maxValue, minOpen: open === '(', maxOpen: close === ')' }] : []
  })

function itemOf(row: PointTableParam, values: Map<string, string>, sn: string, lang: string): CloudParamItem {
  const renderType = renderTypes[row.param_format] ?? RenderType.INT
  const paramKey = keyOf(row)
  const start =
    startValues[renderType] ?? (renderType === RenderType.RADIO ? row.children[0]?.enum_bit16 : row.min_value)
  // A value that was sent wins over the start value, and an empty start becomes 0 so that
  // paramValue is never blank for an unset parameter.
  const paramValue = values.get(`${sn} ${paramKey}`) ?? (start || '0')
  const option = row.children.find(({ enum_bit16 }) => enum_bit16 === paramValue)
  return {
    name: said(row.param_name, lang),
    paramKey,
    renderType,
    paramValue,
    detailName: option && said(option.description, lang),
    paramUnit: row.param_unit,
    dictId: row.children.length ? dictionaryOf(row) : '',
    rangeList: rangesOf(row.range_formula),
    minValue: row.min_value || null,
    maxValue: row.max_value || null,
    ratio: row.scale || 1,
  }
}

/**
 * The returned id is the batchId by which getSendMsgListApi finds the batch again.
 */
function send({ world }: Call, batch: Batch = { keys: [] }): string {
  const id = newId(world)
  remembered(world).batches.set(id, batch)
  return id
}

/**
 * Turns a sent value into the form in which it is listed. Bits arrive as a number and are shown in
 * binary, so 21 becomes 10101.
 */
const shownValue = (renderType: RenderType, value: string | number, zone: string): string => {
  if (renderType === RenderType.CHECKBOX) return Number(value).toString(2)
  if (renderType !== RenderType.DATE_TIME) return String(value)
  // The offset is added before formatting because toISOString writes UTC. Midnight at +02:00
  // parses to -7200000 ms, so east is 7200000 and a value of 0 seconds is shown as 1970-01-01
  // 02:00:00. A zone without a sign counts as UTC.
  const east = -Date.parse(`1970-01-01T00:00${/^[+-]/.test(zone) ? zone : 'Z'}`)
  return new Date(Number(value) * 1000 + east).toISOString().slice(0, 19).replace('T', ' ')
}

const commands = [
  { paramSign: 1, paramKey: 'powerOn', zh: '开机', en: 'Start' },
  { paramSign: 2, paramKey: 'powerOff', zh: '关机', en: 'Shut down' },
  { paramSign: 3, paramKey: 'reset', zh: '复位', en: 'Reset' },
]

type OfDevice = Pick<DeviceRecord, 'sn' | 'productTypeCode' | 'productModelCode'>

export const routes: Routes = {
  getDevSendParamListApi: async ({ world, body, lang }: Call<OfDevice>): Promise<CloudParamGroup[]> => {
    const { values } = remembered(world)
    const groups = await settingsOf(body.productTypeCode, body.productModelCode, isBound(world, body.sn))
    return groups.map(({ group, rows }) => ({
      name: said(group.groupName, lang),
      groupId: group.groupNum,
      paramList: rows.map((row) => itemOf(row, values, body.sn, lang)),
    }))
  },
  // The texts of a parameter's values come from the cloud on the demo site, too.
  selectDetailByIdApi: open(
    (call: Call<{ id: string }>) =>
      dictionaries.get(call.body.id)?.map(({ enum_bit16, description }) => ({
        dictLabel: enum_bit16,
        value: said(description, call.lang),
      })) ?? reportedOptions(call),
  ),

  checkTopologyHasDtuApi: () => 2,
  batchSendParamApi: async (call: Call<ParamSendRequest>) => {
    const { values } = remembered(call.world)
    // Only the first serial number of the list receives the values.
    const sn = call.body.snList[0]
    if (!sn) throw new Refusal('请选择设备', 'No device was named')
    // Sent keys carry no format, so the rows are gathered to look it up. The first row with the
    // key decides, which puts the editors' table before the others.
    const rows = [
      ...editorsTable.paramList,
      ...(await Promise.all(['202', '220'].map((type) => tableOf(type, '001.000.000')))).flatMap(
        (table) => table?.paramList ?? [],
      ),
    ]
    // Kept as a closure so that nothing changes before the batch is done; it holds the zone of the
    // sending call, not of the one that later asks for records.
    const apply = () => {
      for (const [key, value] of Object.entries(call.body.paramList)) {
        const row = rows.find((one) => keyOf(one) === key)
        const type = row && renderTypes[row.param_format]
        values.set(`${sn} ${key}`, shownValue(type ?? RenderType.INT, value, call.zone))
      }
    }
    return send(call, { sn, keys: Object.keys(call.body.paramList), apply })
  },
  getSendMsgListApi: ({ world, body }: Call<ParamSendRecordQuery>) => {
    // A batchId decides alone; without one, both the device and the parameter key have to fit.
    const isAsked = (id: string, { sn, keys }: Batch) =>
      body.batchId ? id === body.batchId : sn === body.sn && keys.includes(body.paramKey)
    // The Map keeps the order of sending. Batches are applied in that order and reversed
    // afterwards, so among those listed the newest value is written last while its record comes
    // first.
    const records = [...remembered(world).batches]
      .filter(([id, batch]) => isAsked(id, batch))
      .map(([id, { apply }]) => {
        const { state, reason } = progressOf(world, 'batch', id, 2)
        // A done batch is applied again at every listing, so apply must give the same result each
        // time.
        if (state === 'done') apply?.()
        return { status: statuses[state], reasonStatusName: reason }
      })
      .reverse()
    return paged(records, body)
  },

  paramCuringSupportApi: () => true,
  paramCuringCancelApi: (call: Call) => send(call),
  paramCuringApi: (call: Call) => send(call),

  getControllerParamListApi: ({ lang }: Call) =>
    commands.map(({ zh, en, ...command }) => ({ ...command, paramName: lang.startsWith('zh') ? zh : en })),
}
