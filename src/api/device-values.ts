/*
 * Asks for the current values of one device, found by its `sn`: energy flow, battery, AC and DC
 * sides, communication modules, meters, weather instruments and substations. Every request is
 * built by `ofDevice`, which joins a server path to the demo function that stands in for it. The
 * demo module is imported here for its type alone, which leaves nothing at run time; the real
 * import happens inside the handler.
 */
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

/**
 * `demo` is a selector, not the answer itself, because the module exists only after the import has
 * resolved. For `getBatteryDataApi` the handler loads the module, the selector returns
 * `getBatteryData`, and that function is called with the body and the moment. Since the selector
 * is typed by the module, renaming a demo function breaks the build and not the demo site.
 */
const ofDevice = <Result>(
  path: string,
  demo: (devices: typeof demoDevices) => DemoAnswer<OfDevice, Result>,
) =>
  endpoint<OfDevice, Result>(path, {
    demo: async (body, moment) => demo(await import('@/demo/devices'))(body, moment),
  })

export const getEnergyFlowDirectionApi = ofDevice<EnergyFlowDirectionRecord>(
  '/device/devDeviceModel/getEnergyFlowDirection',
  (demo) => demo.getEnergyFlowDirection,
)
export const getBatteryDataApi = ofDevice<RealTimeParam[]>(
  '/device/devDeviceModel/getBatteryData',
  (demo) => demo.getBatteryData,
)
/** The battery system of a converter. */
export const getPcsBatteryDataApi = ofDevice<RealTimeParam[]>(
  '/device/devDeviceModel/getPcsBatteryData',
  (demo) => demo.getPcsBatteryData,
)
export const acParamPcsApi = ofDevice<ConverterAcParams>(
  '/device/devDeviceModel/acParamPcs',
  (demo) => demo.acParamPcs,
)
export const dcParamApi = ofDevice<DcParamItem[]>('/device/devDeviceModel/dcParam', (demo) => demo.dcParam)
export const acParamApi = ofDevice<AcParamItem[]>('/device/devDeviceModel/acParam', (demo) => demo.acParam)

export const getGprsInfoApi = ofDevice<GprsInfoRecord>(
  '/device/devDeviceModel/getGprsInfo',
  (demo) => demo.getGprsInfo,
)
export const getWifiDataApi = ofDevice<WifiDataRecord>(
  '/device/devDeviceModel/getWifiData',
  (demo) => demo.getWifiData,
)

export const getMeterKwhDetailBySnApi = ofDevice<MeterKwhDetail>(
  '/device/devDeviceModel/getMeterKwhDetailBySn',
  (demo) => demo.getMeterKwhDetailBySn,
)
/**
 * The path has a capital R, unlike the constant and the demo function. Keep it so, as paths can be
 * case-sensitive.
 */
export const realTimeDataApi = ofDevice<RealTimeDataRow[]>(
  '/device/devDeviceModel/RealTimeData',
  (demo) => demo.realTimeData,
)
export const meteorographDataApi = ofDevice<MeteorographDataRecord>(
  '/device/devDeviceModel/meteorographData',
  (demo) => demo.meteorographData,
)
export const packageSubstationDataApi = ofDevice<PackagedSubstationData>(
  '/device/devDeviceModel/packageSubstationData',
  (demo) => demo.packageSubstationData,
)
/**
 * Shares its row type with `realTimeDataApi`, so the compiler may not notice if the path of one is
 * paired with the demo function of the other.
 */
export const packageSubstationRealTimeDataApi = ofDevice<RealTimeDataRow[]>(
  '/device/devDeviceModel/packageSubstationRealTimeData',
  (demo) => demo.packageSubstationRealTimeData,
)
