/*
 * Adds devices to the simulated cloud that borrow their measurements from a recorded one, the
 * twin. standingDevices gives list items and standingDetails a single detail record; both load the
 * twin's record first and lay ownFields over it, so the later spread wins. twinOf finds the twin
 * for a serial number alone, and also covers devices that were added to the world. The alarms and
 * orders refer to these devices through standingSNs.
 */
import { CommStatus, DeviceStatus, DeviceType } from '@/core/enums'
import type { DeviceDetailRecord, DeviceRecord } from '@/core/records/device'
import { deviceListItem } from '@/demo/device-list-item'
import { deviceOf } from '@/demo/device-records'
import { chineseOrEnglish } from '@/demo/labels'
import { gprsPNs, hybridInverterSNs, inverterSNs, recordId, wifiPNS } from '@/demo/world'
import type { Call } from './call'

interface StandingDevice {
  sn: string
  name: string
  type: string
  status: number
  /** What it measures is that device's. */
  twin: string
  model?: string
  /**
   * If given, ownFields replaces the twin's product name, model and icons; if left out, the twin's
   * stay.
   */
  zh?: string
  en?: string
}

const DETAILS = '/device/devDeviceModel/getDeviceDetails'
const { OFFLINE, ALARM, RUN, STANDBY } = DeviceStatus

export const standingSNs = {
  offline: '30214590A2401X0090',
  inAlarm: '30214591A2401X0091',
  converter: '20960010B2401X0010',
  substation: '72100010C2401X0010',
  antenna: '70800010G2401X0010',
}

/** Kinds and states that the demo site has none of. */
const standing: StandingDevice[] = [
  { sn: standingSNs.offline, name: 'Carport', type: '202', status: OFFLINE, twin: inverterSNs.ONE },
  { sn: standingSNs.inAlarm, name: 'Barn', type: '202', status: ALARM, twin: inverterSNs.TWO },
  {
    sn: standingSNs.converter,
    name: 'Battery cabinet',
    type: DeviceType.EMS_PCS_209,
    status: RUN,
    twin: hybridInverterSNs.ONE,
    model: 'EMS_PCS',
    zh: '储能变流器',
    en: 'Energy storage converter',
  },
  {
    sn: standingSNs.substation,
    name: 'Transformer station',
    type: DeviceType.PACKAGED_SUBSTATION,
    status: CommStatus.ONLINE,
    twin: inverterSNs.ONE,
    zh: '箱式变电站',
    en: 'Packaged substation',
  },
  {
    sn: standingSNs.antenna,
    name: 'GPS antenna',
    type: DeviceType.GPS,
    status: CommStatus.ONLINE,
    twin: gprsPNs.ONE,
    zh: 'GPS模块',
    en: 'GPS module',
  },
]

const stateNames: Record<number, [zh: string, en: string]> = {
  [RUN]: ['运行', 'Running'],
  [STANDBY]: ['待机', 'Standby'],
  [ALARM]: ['告警', 'Alarm'],
  [OFFLINE]: ['离线', 'Offline'],
  [CommStatus.ONLINE]: ['在线', 'Online'],
}
/**
 * Throws for a status that stateNames lacks, so a new status needs its entry there first.
 */
export const stateName = (status: number, lang: string): string =>
  stateNames[status]![chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1]

function ownFields(device: StandingDevice, lang: string) {
  const { sn, name, type, status, zh = '', en = '' } = device
  const chinese = chineseOrEnglish(lang) === 'zh_CN'
  // The id comes from the place in `standing`: the first device gets recordId(98, 1), and
  // inserting one in the middle shifts those after it. indexOf compares by identity, so `device`
  // has to be the listed object and not a copy.
  return {
    id: recordId(98, standing.indexOf(device) + 1),
    sn,
    name,
    productTypeCode: type,
    deviceStatus: status,
    deviceStatusName: stateName(status, lang),
    ...(zh && {
      productCodeName: chinese ? zh : en,
      deviceModel: `KS-${type}`,
      deviceIconUrl: '',
      productIconUrl: '',
    }),
    ...(type === DeviceType.GPS && { pn: sn, cmLoadedNumber: 0 }),
  }
}

/**
 * Order matters in the spreads: the offline device takes the twin's item, then its own name and
 * status, and last a realTimePower of 0 over the twin's value. Each twin has to be a device that
 * deviceOf finds.
 */
export const standingDevices = ({ lang, now }: Call): Promise<DeviceRecord[]> =>
  Promise.all(
    standing.map(async (device) => ({
      ...(await deviceListItem(deviceOf(device.twin)!, { lang, now })),
      ...ownFields(device, lang),
      ...(device.status === OFFLINE && { realTimePower: 0 }),
      ...(device.type === DeviceType.EMS_PCS_209 && {
        realTimePower: 18.4,
        chargeToday: 96.2,
        dischargeToday: 71.5,
      }),
      ...(device.type === DeviceType.PACKAGED_SUBSTATION && {
        lowTensionActivePower: 412.6,
        aPhaseWindingTemperature: 61.3,
        highVoltageAphaseProtectionCurrent: 23.9,
      }),
    })),
  )

/**
 * An unlisted serial number ends in undefined without a call to the demo. A listed one asks for
 * the twin's details, and ownFields then puts back the device's own number, name and state.
 */
export async function standingDetails(call: Call, sn: string): Promise<DeviceDetailRecord | undefined> {
  const device = standing.find((one) => one.sn === sn)
  const details = device && (await call.demo<DeviceDetailRecord>(DETAILS, { sn: device.twin }))
  return details && { ...details, ...ownFields(device, call.lang) }
}
/** The recorded device whose measurements a newly bound one shows, by type. */
const patterns: Record<string, string> = {
  [DeviceType.INVERTER]: inverterSNs.ONE,
  [DeviceType.HYBRID_INVERTER]: hybridInverterSNs.ONE,
  [DeviceType.FOURTH_GENERATION]: gprsPNs.ONE,
  [DeviceType.WIFI]: wifiPNS.FIVE,
}

/** The device of the demo site whose measurements another one shows as its own. */
export function twinOf({ world }: Call, sn: string): string {
  const twin = standing.find((one) => one.sn === sn)?.twin
  const bound = world.devices.added.find((one) => one.sn === sn)
  // A standing device's twin comes first, then the pattern for the type of an added device. With
  // neither, as for a recorded device or an added one whose type has no pattern, the number stands
  // for itself.
  return twin ?? patterns[bound?.productTypeCode ?? ''] ?? sn
}
