import type * as demoDevices from '@/demo/devices'
import { endpoint, type DemoAnswer } from '@/core/http/endpoint'
import type {
  AcParamItem,
  ConverterAcParams,
  DcParamItem,
  EnergyFlowDirectionRecord,
  GprsInfoRecord,
  MeteorographDataRecord,
  MeterKwhDetail,
  PackagedSubstationData,
  RealTimeDataRow,
  RealTimeParam,
  WifiDataRecord,
} from '@/core/records/device-values'

interface OfDevice {
  sn: string
}

const ofDevice = <Result>(
  name: string,
  demo: (devices: typeof demoDevices) => DemoAnswer<OfDevice, Result>,
) =>
  endpoint<OfDevice, Result>(`/device/devDeviceModel/${name}`, {
    demo: async (body, moment) => demo(await import('@/demo/devices'))(body, moment),
  })

export const getEnergyFlowDirectionApi = ofDevice<EnergyFlowDirectionRecord>(
  'getEnergyFlowDirection',
  (demo) => demo.getEnergyFlowDirection,
)
export const getBatteryDataApi = ofDevice<RealTimeParam[]>('getBatteryData', (demo) => demo.getBatteryData)
/** The battery system of a converter. */
export const getPcsBatteryDataApi = ofDevice<RealTimeParam[]>(
  'getPcsBatteryData',
  (demo) => demo.getPcsBatteryData,
)
export const acParamPcsApi = ofDevice<ConverterAcParams>('acParamPcs', (demo) => demo.acParamPcs)
export const getDcParamApi = ofDevice<DcParamItem[]>('dcParam', (demo) => demo.dcParam)
export const getAcParamApi = ofDevice<AcParamItem[]>('acParam', (demo) => demo.acParam)

export const getGprsInfoApi = ofDevice<GprsInfoRecord>('getGprsInfo', (demo) => demo.getGprsInfo)
export const getWifiDataApi = ofDevice<WifiDataRecord>('getWifiData', (demo) => demo.getWifiData)

export const getMeterKwhDetailBySnApi = ofDevice<MeterKwhDetail>(
  'getMeterKwhDetailBySn',
  (demo) => demo.getMeterKwhDetailBySn,
)
export const realTimeDataApi = ofDevice<RealTimeDataRow[]>('RealTimeData', (demo) => demo.realTimeData)
export const meteorographDataApi = ofDevice<MeteorographDataRecord>(
  'meteorographData',
  (demo) => demo.meteorographData,
)
export const packageSubstationDataApi = ofDevice<PackagedSubstationData>(
  'packageSubstationData',
  (demo) => demo.packageSubstationData,
)
export const packageSubstationRealTimeDataApi = ofDevice<RealTimeDataRow[]>(
  'packageSubstationRealTimeData',
  (demo) => demo.packageSubstationRealTimeData,
)
