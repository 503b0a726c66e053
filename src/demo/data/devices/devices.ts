/*
 * Holds the devices of the six demo plants as one table, built when the module loads. Small
 * builders for each kind of device fill in what its series has in common and pass it to `device`,
 * which adds the defaults that all share. At every level the facts given by the caller are spread
 * last, so a row states only what differs. The finished rows are then numbered in their order,
 * which makes that order part of the data.
 */
import { CommStatus, DeviceStatus, DeviceType } from '@/core/enums'
import type { DeviceRecord } from '@/core/records/device'
import { plantOf } from '../plants/plants'
import {
  chargerSNs,
  dtuSNs,
  gprsPNs,
  hybridInverterSNs,
  inverterSNs,
  meterSNs,
  recordId,
  stationIDs,
  wifiPNS,
} from '../../world'

/** What is known of a device wherever it is shown, in the cloud's fields. A device without a module bears its own `pn`. */
export type DemoDevice = Partial<DeviceRecord> &
  Pick<
    DeviceRecord,
    | 'id'
    | 'sn'
    | 'name'
    | 'pn'
    | 'powerPlantId'
    | 'productTypeCode'
    | 'productModelCode'
    | 'deviceStatus'
    | 'createdTime'
  >

type Facts = Partial<DeviceRecord>
/**
 * Both parts are strings, so the compiler doesn't notice when they are swapped: the plant comes
 * first, then the `pn`.
 */
type Place = [powerPlantId: string, pn: string]

const {
  STATIONID_ONE: one,
  STATIONID_TWO: two,
  STATIONID_THREE: three,
  STATIONID_FOUR: four,
  STATIONID_FIVE: five,
  STATIONID_SIX: six,
} = stationIDs

/**
 * Kinds whose status is a CommStatus; the others get a DeviceStatus. Typed as string[] so that
 * `includes` takes a plain product type code.
 */
const communicates: string[] = [
  DeviceType.DTU,
  DeviceType.FOURTH_GENERATION,
  DeviceType.WIFI,
  DeviceType.AMMETER,
  DeviceType.WEATHER_INSTRUMENT,
]

/**
 * The facts come last and replace the defaults: the charger is on standby instead of running, and
 * the weather station gets a name other than its `sn`. The plant must be known to plantOf, or
 * createdTime would start with "undefined".
 */
const device = (productTypeCode: string, sn: string, [powerPlantId, pn]: Place, facts: Facts = {}) => ({
  sn,
  name: sn,
  pn,
  powerPlantId,
  productTypeCode,
  productModelCode: '001.000.000',
  deviceStatus: communicates.includes(productTypeCode) ? CommStatus.ONLINE : DeviceStatus.RUN,
  createdTime: `${plantOf(powerPlantId)?.connected} 14:08:31`,
  ...facts,
})

/**
 * One parameter version serves both DCAC and DCDC. Where they differ, paramVersionDcdc has to
 * follow this spread, as in the third hybrid inverter, which ends up with 100.000.001 and
 * 100.000.000.
 */
const software = (dcac: string, dcdc: string, parameters: string, bootloader: string): Facts => ({
  sysVersionDcac: dcac,
  sysVersionDcdc: dcdc,
  paramVersionDcac: parameters,
  paramVersionDcdc: parameters,
  softwareVersionBootloader: bootloader,
})
const current = software('108.000.000', '571.000.000', '053.106.035', '102.009.000')
/**
 * Differs from `current` in the parameter version only: 025 in place of 053.
 */
const currentRetuned = software('108.000.000', '571.000.000', '025.106.035', '102.009.000')
/**
 * Unlike `current`, it also brings cmSysVersion and platformVersion, so rows that spread it
 * needn't name them.
 */
const former: Facts = {
  ...software('106.007.000', '569.006.000', '051.106.029', '102.004.000'),
  cmSysVersion: '203.005.000',
  platformVersion: '102.004.000',
}

/**
 * As a value, `string` doesn't get in the way of the type of that name, which the parameters still
 * use. A row that gives no deviceModel is a KS-33KT-G2.
 */
const string = (sn: string, place: Place, facts: Facts) =>
  device(DeviceType.INVERTER, sn, place, {
    deviceModel: 'KS-33KT-G2',
    userKwp: 33,
    ratedPower: 33,
    ratedVoltage: 400,
    communicationProtocolVersion: '001.000.000',
    ...facts,
  })

/**
 * The connected panels and the battery are given for each device, while ratedPower is 30
 * throughout: the second has 40 kWp on its 30 kW.
 */
const hybrid = (sn: string, place: Place, userKwp: number, batteryCapacity: number, facts: Facts = {}) =>
  device(DeviceType.HYBRID_INVERTER, sn, place, {
    deviceModel: 'KS-30KH-G1',
    userKwp,
    batteryCapacity,
    ratedPower: 30,
    cmSysVersion: '203.005.000',
    ...facts,
  })

/**
 * A module is its own way to the cloud, so its `sn` serves as `pn` too. Other devices name that
 * same number in their Place, which is what ties them to the module. Anything but
 * FOURTH_GENERATION gets the WiFi model and signal.
 */
const module = (productTypeCode: string, sn: string, powerPlantId: string, facts: Facts) =>
  device(productTypeCode, sn, [powerPlantId, sn], {
    productModelCode: '000.000.001',
    signalStrength: productTypeCode === DeviceType.FOURTH_GENERATION ? '56' : '100',
    deviceModel: productTypeCode === DeviceType.FOURTH_GENERATION ? 'KSLink-D20-4G-G-B' : 'KSLink-D20-WiFi',
    ...facts,
  })

/**
 * Takes no facts: the loggers differ in `sn` and place alone.
 */
const logger = (sn: string, place: Place) =>
  device(DeviceType.DTU, sn, place, {
    userKwp: 0,
    cmSysVersion: '203.005.000',
    softwareVersionApp: '102.016.000',
    platformVersion: '102.012.000',
    softwareVersionBootloader: '102.003.000',
    communicationProtocolVersion: '001.000.000',
  })

/**
 * Kept apart because the row needs it twice, as `sn` and, with a 1 appended, as name.
 */
const weatherStation = '3A:51:0C:7E:92:B4:3F:01'

/**
 * The position of a row makes its id: the first string inverter gets recordId(30, 1) and the first
 * hybrid one, after ten of those, recordId(30, 11). A row inserted higher up moves the ids of all
 * below it.
 */
const rows = [
  string(inverterSNs.ONE, [one, gprsPNs.ONE], current),
  string(inverterSNs.TWO, [one, gprsPNs.ONE], {
    ...software('104.005.000', '567.005.000', '026.104.014', '101.002.000'),
    deviceModel: 'KS-33KT-G1',
    cmSysVersion: '203.005.000',
  }),
  string(inverterSNs.THREE, [one, gprsPNs.ONE], current),
  string(inverterSNs.FOUR, [two, wifiPNS.FIVE], current),
  string(inverterSNs.FIVE, [two, wifiPNS.SIX], {
    ...current,
    cmSysVersion: '203.005.000',
    platformVersion: '102.004.000',
  }),
  string(inverterSNs.SIX, [four, gprsPNs.TWO], {
    ...software('108.001.004', '569.503.000', '100.000.000', '102.008.000'),
    deviceModel: 'KS-33KT-G3',
  }),
  string(inverterSNs.SEVEN, [six, wifiPNS.EIGHT], currentRetuned),
  string(inverterSNs.EIGHT, [six, wifiPNS.EIGHT], {
    ...former,
    deviceModel: 'KS-33KT-G1',
  }),
  string(inverterSNs.NINE, [six, wifiPNS.EIGHT], currentRetuned),
  string(inverterSNs.TEN, [six, wifiPNS.EIGHT], {
    ...former,
    deviceModel: 'KS-33KT-G1',
  }),

  hybrid(hybridInverterSNs.ONE, [one, gprsPNs.ONE], 30.67, 10),
  hybrid(hybridInverterSNs.TWO, [three, wifiPNS.SEVEN], 40, 30),
  hybrid(hybridInverterSNs.THREE, [four, gprsPNs.THREE], 26, 15, {
    ...software('100.009.000', '100.908.000', '100.000.001', '102.009.500'),
    paramVersionDcdc: '100.000.000',
  }),
  hybrid(hybridInverterSNs.FOUR, [five, gprsPNs.FOUR], 15, 15),

  logger(dtuSNs.TWO, [one, gprsPNs.ONE]),
  logger('3A:51:0C:7E:92:B4:1D:06', [six, wifiPNS.EIGHT]),

  module(DeviceType.FOURTH_GENERATION, gprsPNs.ONE, one, {
    cmSysVersion: '200.016.001',
    createdTime: '2023-11-27 10:21:44',
    expirationTime: '2028-11-27',
  }),
  module(DeviceType.FOURTH_GENERATION, gprsPNs.TWO, four, {
    cmSysVersion: '200.017.002',
    createdTime: '2023-11-27 11:02:15',
    expirationTime: '2028-11-27',
  }),
  module(DeviceType.FOURTH_GENERATION, gprsPNs.THREE, four, {
    cmSysVersion: '200.016.001',
    cmSimNo: '89860423102080010374',
    createdTime: '2022-04-13 09:36:20',
    expirationTime: '2028-04-13',
  }),
  module(DeviceType.FOURTH_GENERATION, gprsPNs.FOUR, five, {
    cmSysVersion: '200.016.001',
    createdTime: '2023-06-26 16:47:03',
    expirationTime: '2028-06-26',
  }),
  module(DeviceType.WIFI, wifiPNS.FIVE, two, { cmSysVersion: '203.003.000' }),
  module(DeviceType.WIFI, wifiPNS.SIX, two, { cmSysVersion: '203.003.001' }),
  module(DeviceType.WIFI, wifiPNS.SEVEN, three, {
    cmSysVersion: '203.003.001',
    deviceModel: 'KSLink-D20-WiFi-LAN',
  }),
  module(DeviceType.WIFI, wifiPNS.EIGHT, six, {
    cmSysVersion: '203.005.000',
    deviceModel: 'KSLink-C10-WiFi',
    createdTime: '2022-09-08 15:12:40',
  }),

  device(DeviceType.CHARGINGPILE, chargerSNs.ONE, [five, chargerSNs.ONE], {
    createdTime: '2023-06-26 17:05:12',
    // No car hangs on it: it has never charged one.
    deviceStatus: DeviceStatus.STANDBY,
    realTimeVoltage: 0,
    realTimeCurrent: 0,
  }),
  device(DeviceType.AMMETER, meterSNs.ONE, [three, wifiPNS.SEVEN]),
  device(DeviceType.WEATHER_INSTRUMENT, weatherStation, [three, wifiPNS.SEVEN], {
    name: `${weatherStation}1`,
    userKwp: 0,
    cmSysVersion: '203.005.000',
  }),
]

/** In the order of the lists: series by series. */
export const devices: readonly DemoDevice[] = rows.map((row, index) => ({
  id: recordId(30, index + 1),
  ...row,
}))

/**
 * Covers the two kinds of inverter that the table holds; any other product type, a centralized
 * inverter included, gives false.
 */
export const isInverter = ({ productTypeCode }: DemoDevice): boolean =>
  productTypeCode === DeviceType.INVERTER || productTypeCode === DeviceType.HYBRID_INVERTER
