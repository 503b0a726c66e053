import { endpoint } from '@/core/http/endpoint'
import type {
  BatteryCurveParamNode,
  ChartQuery,
  CurveParamNode,
  DeviceEnergyBarRecord,
  EnergyChartRecord,
  MeterEnergyBarRecord,
  ParamCurveRecord,
  PowerCapacity,
  UserStatistics,
} from '@/core/records/chart'
import type { DeviceModelCodes } from '@/core/records/device'
import type { PlantStatusSummary } from '@/core/records/plant'

interface OfUser {
  userId: string | number
}
interface OfDevice {
  sn: string
}

export const getStatisticsDataByUserIdApi = endpoint<OfUser, UserStatistics>(
  '/monitor/user/getStatisticsDataByUserId',
  {
    code: '',
    demo: async (body, moment) => (await import('@/demo/overview')).getStatisticsDataByUserId(body, moment),
  },
)
export const getPowerCapacityByUserIdApi = endpoint<OfUser, PowerCapacity>(
  '/monitor/user/getPowerCapacityByUserId',
  {
    code: '',
    demo: async (body, moment) => (await import('@/demo/overview')).getPowerCapacityByUserId(body, moment),
  },
)
/** The user's plants by state. */
export const powerPlantApi = endpoint<OfUser, PlantStatusSummary>('/monitor/statistics/powerPlant', {
  demo: async () => (await import('@/demo/overview')).queryPowerPlantData(),
})

export const getChartDataByUserIdApi = endpoint<ChartQuery & OfUser, EnergyChartRecord>(
  '/monitor/user/getChartDataByUserId',
  { demo: async (body, moment) => (await import('@/demo/charts')).getChartDataByUserId(body, moment) },
)
export const getChartDataByPowerPlantIdApi = endpoint<ChartQuery & { plantId: string }, EnergyChartRecord>(
  '/monitor/plant/getChartDataByPowerPlantId',
  { demo: async (body, moment) => (await import('@/demo/charts')).getChartDataByPowerPlantId(body, moment) },
)

/** Months, years and the total of a device. */
export const getDeviceLineChartApi = endpoint<ChartQuery & OfDevice, DeviceEnergyBarRecord>(
  '/monitor/devDeviceModel/getDeviceLineChart',
  { demo: async (body, moment) => (await import('@/demo/charts')).getDeviceLineChart(body, moment) },
)
export const getMeterLineChartApi = endpoint<ChartQuery & OfDevice, MeterEnergyBarRecord | null>(
  '/monitor/devDeviceModel/getMeterLineChart',
  { demo: async (body, moment) => (await import('@/demo/charts')).getMeterLineChart(body, moment) },
)
/** A day's curves of the asked parameters. */
export const getDeviceParamCurveApi = endpoint<
  OfDevice & { dateStr: string; dataModelParamKeyList: string[] },
  ParamCurveRecord
>('/monitor/devDeviceModel/getDeviceParamCurve', {
  demo: async (body, moment) => (await import('@/demo/charts')).getDeviceParamCurve(body, moment),
})
export const getMeterDayCurveBySnApi = endpoint<
  OfDevice & { dateStr: string; keyList: string[] },
  ParamCurveRecord | null
>('/monitor/devDeviceModel/getMeterDayCurveBySn', {
  demo: async (body, moment) => (await import('@/demo/charts')).getMeterDayCurveBySn(body, moment),
})

/** The curves that a device offers, grouped by unit. */
export const deviceParamTreeApi = endpoint<DeviceModelCodes & { snList: string[] }, CurveParamNode[]>(
  '/device/devParamGroupByUnitModel/deviceParamTree',
  { demo: async (body, moment) => (await import('@/demo/curve-trees')).deviceParamTree(body, moment) },
)
export const getBatteryCurveParamListApi = endpoint<OfDevice, BatteryCurveParamNode[]>(
  '/device/devDeviceModel/getBatteryCurveParamList',
  { demo: async (body, moment) => (await import('@/demo/charts')).getBatteryCurveParamList(body, moment) },
)

/** Generation, battery and grid of all plants, or of one. */
export const getUserTrendCurveApi = endpoint<
  ChartQuery & { dataModelParamKeyList: string[] },
  ParamCurveRecord
>('/monitor/user/getUserTrendCurve', {
  code: 'ViewStatisticsPageTabbarButton',
  demo: async (body, moment) => (await import('@/demo/charts')).getUserTrendCurve(body, moment),
})
export const getPlantTrendCurveApi = endpoint<
  ChartQuery & { plantId: string; dataModelParamKeyList: string[] },
  ParamCurveRecord
>('/monitor/plant/getPlantTrendCurve', {
  demo: async (body, moment) => (await import('@/demo/charts')).getPlantTrendCurve(body, moment),
})
