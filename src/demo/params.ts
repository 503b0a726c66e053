import dayjs from 'dayjs'
import { DeviceType } from '@/core/enums'
import type { DemoAnswer, DemoMoment } from '@/core/http/endpoint'
import type { ParamGroupEntry } from '@/core/records/parameter'
import { nothing } from './answers'
import type { DemoDevice } from './data/devices/devices'
import { deviceOf } from './device-records'
import { groupsOf } from './inverter-params'
import { dataLoggerParams, mobileModuleParams, wifiModuleParams } from './module-params'
import { joinGroups, type DeviceParams } from './param-groups'

const families: Partial<Record<string, (device: DemoDevice, moment: DemoMoment) => Promise<DeviceParams>>> = {
  [DeviceType.HYBRID_INVERTER]: (device, moment) => groupsOf('hybrid-inverter', device, moment),
  [DeviceType.INVERTER]: (device, moment) => groupsOf('string-inverter', device, moment),
  [DeviceType.FOURTH_GENERATION]: mobileModuleParams,
  [DeviceType.WIFI]: wifiModuleParams,
  [DeviceType.DTU]: dataLoggerParams,
}

/** Pages ask for the day itself when it has no report; just after midnight they still see the latest. */
const hadNoReport = (time: string, { now }: DemoMoment) =>
  time !== '' && !time.includes(':') && !dayjs(time).isSame(now, 'day')

/** The device as it was at a report's time. */
function seenAt(time: string, moment: DemoMoment): DemoMoment {
  const report = dayjs(time)
  return time.includes(':') && report.isBefore(moment.now) ? { ...moment, now: report.toDate() } : moment
}

/** Empty for devices without parameters. */
export async function getParamGroupList(
  { sn, time = '' }: { sn: string; time?: string },
  moment: DemoMoment,
): Promise<ParamGroupEntry[]> {
  const device = hadNoReport(time, moment) ? undefined : deviceOf(sn)
  const params = device && (await families[device.productTypeCode]?.(device, seenAt(time, moment)))
  return params ? joinGroups(params, device.productTypeCode) : []
}

/** The demo user keeps no parameters of his own. */
export const queryUserParamSetting: DemoAnswer<unknown, boolean> = () => false
export const getUserCustomParamData = nothing
export const getParamListWithSelected = nothing
export const updateUserParamList = nothing
