import type { PagedResult } from '@/core/http/envelope'
import { paged } from '@/demo/answers'
import { recordId } from '@/demo/world'
import { hasReported } from './bound-devices'
import type { Call } from './call'
import { pathOf } from './endpoints'
import { memory } from './memory'

const pathsOf = (names: string) => new Set(names.split(/\s+/).map(pathOf))

/** Settings by what reads them, with what makes them. */
const settings = new Map(
  Object.entries({
    getPushButtonSignApi: 'pushButtonSwitchoverApi',
    getPushReportConfigApi: 'updatePushReportConfigApi',
    queryAlarmNotifyConfigApi: 'saveConfigApi',
    queryEarlyWarningNotifyConfigApi: 'saveEarlyWarningConfigApi',
    queryGeneralSettingsInfoApi: 'saveGeneralSettingsApi',
    queryUserConfigApi: 'userConfigOperationApi',
  }).map((names) => names.map(pathOf) as [read: string, write: string]),
)

/** Records that this cloud keeps for all in common: a newcomer has only those that were made since it began. */
const lists =
  pathsOf(`appListCanInvoiceApi getInteriorPageApi healthDiagnosisPageApi listOrderApi warrantyOrderPageApi
webGetDevWarrantyApi workOrderPageApi`)
const INVOICES = '/appCheckInvoiceInformation/'

const none = pathsOf('appStockInvoiceTitleApi getInteriorParentApi getReportListApi')

/** What a plant or a device tells once it has measured something. */
const measured = pathsOf(`acParamApi acParamPcsApi dcParamApi deviceVersionListApi getBatteryCurveParamListApi
getBatteryDataApi getChartDataByPowerPlantIdApi getDeviceEnergyListApi getDeviceLineChartApi getDeviceParamCurveApi
getDeviceStatisticsApi getDeviceTimeListApi getEnergyFlowChartApi getEnergyFlowDirectionApi getGprsInfoApi
getMeterDayCurveBySnApi getMeterKwhDetailBySnApi getMeterLineChartApi getParamGroupListApi getPcsBatteryDataApi
getPcsStatisticsApi getPlantPowerPercentageApi getPlantTrendCurveApi getWifiDataApi meteorographDataApi
packageSubstationDataApi packageSubstationRealTimeDataApi realTimeDataApi`)

/** What a device tells without any sun. */
const known = pathsOf('deviceVersionListApi getDeviceStatisticsApi getGprsInfoApi getWifiDataApi')

/** A new device has measured nothing, whoever asks. */
export function isUnmeasured({ path, body, world, now }: Call): boolean {
  const device = world.devices.added.find(({ sn }) => sn === (body as Asked).sn)
  return device !== undefined && measured.has(path) && !(known.has(path) && hasReported(device, now))
}

const written = memory(() => new Set<string>())

const MADE_HERE = recordId(99, 0).slice(0, 12)
const isMadeHere = (record: object) => 'id' in record && String(record.id).startsWith(MADE_HERE)

interface Asked {
  isReset?: boolean | string
  pageNo?: number
  pageSize?: number
  plantId?: string
  sn?: string
}

/** For an account that never set or did anything a cloud has nothing, and says so with success. */
export async function newcomersAnswer(call: Call, answer: (call: Call) => unknown): Promise<unknown> {
  const { path, user, world } = call
  const body = call.body as Asked
  const mark = (write: string) => `${user.id} ${write}`
  written(world).add(mark(path))
  const write = settings.get(path)
  // The defaults are there before a user sets anything.
  if (write && !written(world).has(mark(write)) && String(body.isReset) !== 'true') return null
  const isNew = world.plants.added.some(({ id }) => id === body.plantId)
  if (none.has(path) || (isNew && measured.has(path))) return null
  if (!lists.has(path) && !path.includes(INVOICES)) return answer(call)
  const all = await answer({ ...call, body: { ...body, pageNo: 1, pageSize: 1000 } })
  return Array.isArray(all)
    ? all.filter(isMadeHere)
    : paged((all as PagedResult<object>).records.filter(isMadeHere), body)
}
