/*
 * Answers the device lists, the product series and the device counts of the demo world. A list is
 * made by filtering the fixed devices by series, plant or module, cutting out a page and only then
 * building its rows. The counts filter the same devices but build no rows. The re-exports at the
 * end put the answers of neighbouring modules beside these.
 */
import { CommStatus, DeviceName, DeviceStatus, DeviceType, StationStatusEnum } from '@/core/enums'
import type { DemoAnswer, DemoMoment } from '@/core/http/endpoint'
import type {
  DeviceCountEntry,
  DeviceListQuery,
  DeviceStatusCount,
  ProductSeriesRecord,
} from '@/core/records/device'
import { noAnswer, paged } from './answers'
import { devices, type DemoDevice } from './data/devices/devices'
import { plantOf } from './data/plants/plants'
import { deviceListItem } from './device-list-item'
import { loadedOn, seriesOf } from './device-records'
import { labelsOf } from './labels'

/**
 * Besides giving the order of the series, this list tells isOfPlant whether a parentCode names a
 * series at all.
 */
const catalogue = [
  DeviceName.INVERTER,
  DeviceName.PCS,
  DeviceName.DTU,
  DeviceName.GATEWAY,
  DeviceName.CHARGER,
  DeviceName.METER,
  DeviceName.METEOROGRAPH,
  DeviceName.PACKAGED_SUBSTATION,
]

/**
 * A series without a label goes by its code. The i18nKey ends in the lowercase code, except for
 * the packaged substation, which keeps its case and has another prefix.
 */
export async function selectAllProduct(_body: unknown, { lang }: DemoMoment): Promise<ProductSeriesRecord[]> {
  const labels = await labelsOf('devices', lang)
  return catalogue.map((series) => ({
    productTypeCode: series,
    productName: labels[series] ?? series,
    productIconUrl: '',
    parentCode: null,
    type: 1,
    i18nKey:
      series === DeviceName.PACKAGED_SUBSTATION
        ? `solvane.server.sys.devProduct.${series}`
        : `solvane.server.dev.devProduct.${series.toLowerCase()}`,
  }))
}

async function listed(
  found: readonly DemoDevice[],
  query: Pick<DeviceListQuery, 'pageNo' | 'pageSize'>,
  moment: DemoMoment,
) {
  // Paging comes first, so rows are built for the devices of that page only; Promise.all keeps
  // their order.
  const page = paged(found, query)
  return { ...page, records: await Promise.all(page.records.map((device) => deviceListItem(device, moment))) }
}

/** All devices run: a tab of another state is empty. */
const running: number[] = [0, CommStatus.ONLINE, DeviceStatus.RUN, StationStatusEnum.DEVICE_NORMAL]
/**
 * Looks at the query alone, not at a device, so it keeps a list whole or empties it. Number lets a
 * state that came as text match as well.
 */
const showsRunning = ({ deviceStatus = '' }: DeviceListQuery) => running.includes(Number(deviceStatus))

/** A search shows the whole series. */
export const devicePage = (query: DeviceListQuery, moment: DemoMoment) =>
  listed(
    devices.filter((device) => seriesOf(device) === query.parentCode && showsRunning(query)),
    query,
    moment,
  )

/** EV chargers are only among the chargers. */
const isOfPlant = (device: DemoDevice, plantId: string, parentCode?: string) =>
  device.powerPlantId === plantId &&
  (catalogue.includes(parentCode as never)
    ? seriesOf(device) === parentCode
    : device.productTypeCode !== DeviceType.CHARGINGPILE)

/**
 * A missing or unknown parentCode lists the whole plant without its EV chargers.
 */
export const devicePageByPlantId = (query: DeviceListQuery & { plantId: string }, moment: DemoMoment) =>
  listed(
    devices.filter((device) => isOfPlant(device, query.plantId, query.parentCode) && showsRunning(query)),
    query,
    moment,
  )

/**
 * An unknown pn finds no devices and still gets a page, not noAnswer. There is no filter by state.
 */
export const loadedDevicePage = (
  query: { pn: string; pageNo: number; pageSize: number },
  moment: DemoMoment,
) => listed(loadedOn(query.pn), query, moment)

/** Types of devices, in the order of a plant's tabs. */
const tabs = [
  DeviceName.PCS,
  DeviceName.INVERTER,
  DeviceName.GATEWAY,
  DeviceName.DTU,
  DeviceName.CHARGER,
  DeviceName.METEOROGRAPH,
  DeviceName.METER,
  DeviceName.PACKAGED_SUBSTATION,
]

export function deviceCountByPlantId({ plantId }: { plantId: string }, { now }: DemoMoment) {
  if (!plantOf(plantId)) return noAnswer(now)
  // Called without a series, isOfPlant leaves EV chargers out, so they count neither in the total
  // nor in their own tab.
  const found = devices.filter((device) => isOfPlant(device, plantId))
  const counts: DeviceCountEntry[] = tabs.map((parentCode) => ({
    parentCode,
    deviceCount: found.filter((device) => seriesOf(device) === parentCode).length,
  }))
  // The total leads, then come tabs with devices, then empty ones, each group in tab order: 4
  // inverters, 1 module and 1 logger give total 6, Inverter 4, Gateway 1, DTU 1, then the zeros.
  return [
    { parentCode: 'total', deviceCount: found.length },
    ...counts.filter(({ deviceCount }) => deviceCount > 0),
    ...counts.filter(({ deviceCount }) => deviceCount === 0),
  ]
}

const communicating: string[] = [
  DeviceName.DTU,
  DeviceName.GATEWAY,
  DeviceName.METER,
  DeviceName.METEOROGRAPH,
  DeviceName.PACKAGED_SUBSTATION,
]

/** The series, not the endpoint, decides which states are counted. */
export const deviceStatusList: DemoAnswer<{ productTypeCode: string }, DeviceStatusCount> = ({
  productTypeCode,
}) => {
  // Each device counts as online or normal, whatever its stored state. An unknown series counts 0
  // and gets the second set of fields.
  const count = devices.filter((device) => seriesOf(device) === productTypeCode).length
  return communicating.includes(productTypeCode)
    ? { sumNumber: count, online: count, offline: 0 }
    : { sumNumber: count, normal: count, alarm: 0, shutdown: 0, offline: 0 }
}
export const commStatusList = deviceStatusList

export { getDeviceDetails } from './device-details'
export {
  acParam,
  acParamPcs,
  dcParam,
  getBatteryData,
  getBatteryData as getPcsBatteryData,
  getEnergyFlowDirection,
} from './inverters'
export { deviceVersionList, getDeviceTimeList, getLatestReportTime } from './versions'
export { getMeterKwhDetailBySn, realTimeData } from './meters'
export { getGprsInfo, getWifiData } from './modules'
export { packageSubstationData, packageSubstationRealTimeData } from './substations'
export { meteorographData } from './weather-instruments'
