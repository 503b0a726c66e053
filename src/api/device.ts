/*
 * Lists, counts, describes and changes devices. The reading requests each have a demo handler that
 * loads its module when it runs and hands on the body and the moment. The changes at the end have
 * no demo handler but carry a `code`, and those that delete, unbind or replace a device are also
 * marked `once`. Readings of a single device go by `sn`, while most changes go by `id`, so a
 * caller usually needs the device record before it can change anything.
 */
import { endpoint } from '@/core/http/endpoint'
import type { PagedResult } from '@/core/http/envelope'
import type {
  DeviceCountEntry,
  DeviceDetailRecord,
  DeviceListQuery,
  DeviceRecord,
  DeviceStatusCount,
  ProductSeriesRecord,
  VersionInfoItem,
} from '@/core/records/device'
import type { DeviceEnergyListRecord, RealTimeParamMap } from '@/core/records/device-values'
import type { ChartQuery } from '@/core/records/chart'
import { alsoInQuery, emptyBody, reshapedEndpoint } from './reshaped-endpoint'

interface OfDevice {
  sn: string
}
/**
 * Both bounds are optional and take a number or text, so the value of an input field can be passed
 * on unconverted.
 */
interface OfSeries {
  productTypeCode: string
  minRatedPower?: number | string
  maxRatedPower?: number | string
}

export const selectAllProductApi = reshapedEndpoint<void, ProductSeriesRecord[]>(
  '/sys/devProductModel/selectAllProduct',
  emptyBody,
  { demo: async (body, moment) => (await import('@/demo/devices')).selectAllProduct(body, moment) },
)
export const devicePageApi = endpoint<DeviceListQuery, PagedResult<DeviceRecord>>(
  '/device/devDeviceModel/devicePage',
  { demo: async (body, moment) => (await import('@/demo/devices')).devicePage(body, moment) },
)
/**
 * Takes the same filters as `devicePageApi` plus a required `plantId`, and answers with the same
 * kind of page, so one list view can serve both.
 */
export const devicePageByPlantIdApi = endpoint<
  DeviceListQuery & { plantId: string },
  PagedResult<DeviceRecord>
>('/device/devDeviceModel/devicePageByPlantId', {
  demo: async (body, moment) => (await import('@/demo/devices')).devicePageByPlantId(body, moment),
})
/** The devices that report through a module. */
export const loadedDevicePageApi = endpoint<
  { pn: string; pageNo: number; pageSize: number },
  PagedResult<DeviceRecord>
>('/device/devDeviceModel/loadedDevicePage', {
  demo: async (body, moment) => (await import('@/demo/devices')).loadedDevicePage(body, moment),
})
/**
 * `plantId` goes through `alsoInQuery` before it is sent, whereas the paged lists hand over their
 * argument as it is.
 */
export const deviceCountByPlantIdApi = reshapedEndpoint<{ plantId: string }, DeviceCountEntry[]>(
  '/device/devDeviceModel/deviceCountByPlantId',
  alsoInQuery,
  { demo: async (body, moment) => (await import('@/demo/devices')).deviceCountByPlantId(body, moment) },
)
/** For series that only communicate: modules, loggers and instruments. */
export const commStatusListApi = endpoint<OfSeries, DeviceStatusCount>(
  '/device/devDeviceModel/commStatusList',
  {
    demo: async (body, moment) => (await import('@/demo/devices')).commStatusList(body, moment),
  },
)
/**
 * Has the same query and reply types as `commStatusListApi`, so the compiler cannot tell when a
 * caller picks the wrong one for a series.
 */
export const deviceStatusListApi = endpoint<OfSeries, DeviceStatusCount>(
  '/device/devDeviceModel/deviceStatusList',
  { demo: async (body, moment) => (await import('@/demo/devices')).deviceStatusList(body, moment) },
)

export const getDeviceDetailsApi = endpoint<OfDevice, DeviceDetailRecord>(
  '/device/devDeviceModel/getDeviceDetails',
  { demo: async (body, moment) => (await import('@/demo/devices')).getDeviceDetails(body, moment) },
)
/** The same device as the International pages and the string-inverter page ask for it. */
export const getDeviceInfoApi = endpoint<OfDevice, DeviceDetailRecord>(
  '/device/devDeviceModel/getDeviceInfo',
  {
    // Uses the demo function of `getDeviceDetailsApi` on purpose of sameness: both requests show
    // the same demo device, and a change to that function reaches both.
    demo: async (body, moment) => (await import('@/demo/devices')).getDeviceDetails(body, moment),
  },
)
/** Headline values of an inverter, and of a converter. */
export const getDeviceStatisticsApi = endpoint<OfDevice, RealTimeParamMap>(
  '/device/devDeviceModel/getDeviceStatistics',
  { demo: async (body, moment) => (await import('@/demo/inverters')).getDeviceStatistics(body, moment) },
)
/**
 * The demo handler is the general `nothing`, not a function for converters, so a page has to cope
 * with a demo converter that has no headline values.
 */
export const getPcsStatisticsApi = endpoint<OfDevice, RealTimeParamMap>(
  '/device/devDeviceModel/getPcsStatistics',
  { demo: async (body, moment) => (await import('@/demo/answers')).nothing(body, moment) },
)
/**
 * The chart's query and `sn` are merged into one flat body. The path begins with `/monitor`,
 * unlike the neighbouring ones under `/device`.
 */
export const getDeviceEnergyListApi = endpoint<ChartQuery & OfDevice, DeviceEnergyListRecord>(
  '/monitor/devDeviceModel/getDeviceEnergyList',
  { demo: async (body, moment) => (await import('@/demo/device-energy')).getDeviceEnergyList(body, moment) },
)
export const deviceVersionListApi = endpoint<OfDevice, VersionInfoItem[]>(
  '/device/devDeviceModel/deviceVersionList',
  { demo: async (body, moment) => (await import('@/demo/devices')).deviceVersionList(body, moment) },
)
/** The day's report times, newest first. */
export const getDeviceTimeListApi = endpoint<OfDevice & { time: string }, string[]>(
  '/device/devDeviceModel/getDeviceTimeList',
  { demo: async (body, moment) => (await import('@/demo/devices')).getDeviceTimeList(body, moment) },
)
/**
 * Needs no day, unlike `getDeviceTimeListApi`, and answers with a single time instead of a list.
 */
export const getLatestReportTimeApi = endpoint<OfDevice, string>(
  '/device/devDeviceModel/getLatestReportTime',
  {
    demo: async (body, moment) => (await import('@/demo/devices')).getLatestReportTime(body, moment),
  },
)

/**
 * All four fields are required, even for a mere change of name: pass the present `pn` and
 * `expirationTime` along. A device without an expiration time needs an explicit null.
 */
export const updateDeviceApi = endpoint<
  { id: string; pn: string; deviceName: string; expirationTime: string | null },
  unknown
>('/device/devDeviceModel/updateDevice', { code: 'UpdateDeviceName' })
/**
 * Either value can be sent without the other, but `id` is required. The compiler also accepts a
 * call with neither.
 */
export const updateDeviceKwpApi = endpoint<
  { id: string; userKwp?: number | string; batteryCapacity?: number | string },
  unknown
>('/device/devDeviceModel/updateDeviceKwp', { code: 'UpdateDeviceKwp' })
/**
 * Takes ids, not serial numbers, and wants a list even for one device: id "17" goes as
 * `deviceIdList: ['17']`.
 */
export const batchDeleteDeviceApi = endpoint<{ deviceIdList: string[]; productSeries?: string }, unknown>(
  '/device/devDeviceModel/batchDeleteDevice',
  { code: 'DeleteDeviceButton', once: true },
)
export const unbindDeviceApi = endpoint<{ id: string }, unknown>('/device/devDeviceModel/unbindDevice', {
  code: 'UnbindDeviceButton',
  once: true,
})
/**
 * Works with serial numbers, where the other changes use `id`. Both are plain strings, so the
 * compiler does not notice if they are swapped: `newSn` is the replacement, `oldSn` the device
 * that leaves.
 */
export const exchangeDeviceManuallyApi = endpoint<{ newSn: string; oldSn: string }, unknown>(
  '/device/devDeviceModel/exchangeDeviceManually',
  { as: 'form', code: 'ReplaceDeviceButton', once: true },
)
