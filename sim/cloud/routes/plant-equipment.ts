/*
 * Answers the plant page's questions about its equipment: inverter states, anti-reflux settings,
 * and the converters and WiFi modules it has. Each answer starts from the plant's devices,
 * narrowed by product type. The anti-reflux answer also reads the values that the parameter routes
 * have stored, so a setting sent there shows up here once its batch has been applied.
 */
import { uniqBy } from 'es-toolkit'
import { DeviceStatus, DeviceType } from '@/core/enums'
import type { BackflowDevice, BackflowPreventionInfo, EquipmentStatusCount } from '@/core/records/plant'
import type { Call, Routes } from '../call'
import { devicesOf } from './devices'
import { sentValue } from './parameters'

interface OfPlant {
  plantId: string
}

const ANTI_REFLUX_GROUP = '109'
const converters: string[] = [DeviceType.HYBRID_INVERTER, DeviceType.EMS_PCS_209, DeviceType.EMS_PCS_302]

/**
 * An unfitting plant gives an empty list, from which the callers make zero counts and empty lists.
 */
const ofTypes = async (call: Call<OfPlant>, types: readonly string[]) =>
  (await devicesOf(call, { plantId: call.body.plantId })).filter(({ productTypeCode }) =>
    types.includes(productTypeCode),
  )

/** One inverter of each type in each state. The one in alarm has lost its parameters. */
async function antiReflux(call: Call<OfPlant>): Promise<BackflowPreventionInfo> {
  const inverters = await ofTypes(call, [DeviceType.INVERTER, DeviceType.HYBRID_INVERTER])
  // The first device of each pair of type and state is kept: three running inverters of one type
  // leave one entry.
  const kinds = uniqBy(inverters, ({ productTypeCode, deviceStatus }) => `${productTypeCode} ${deviceStatus}`)
  const equipmentList = kinds.map((device): BackflowDevice => {
    // A parameter that nobody has set counts as 0. The stored power is multiplied by 1000, so a
    // value of 5 is answered as 5000.
    const sent = (key: string) => Number(sentValue(call.world, device.sn, key) ?? 0)
    return {
      id: device.id,
      name: device.name,
      sn: device.sn,
      status: device.deviceStatus,
      deviceStatus: device.deviceStatus,
      productIconUrl: device.deviceIconUrl,
      backFlowPower: sent('param32001') * 1000,
      backFlowFlag: sent('param32000'),
      paramGroupId: device.deviceStatus === DeviceStatus.ALARM ? '' : ANTI_REFLUX_GROUP,
      productModelCode: device.productModelCode,
      productTypeCode: device.productTypeCode,
    }
  })
  // One device with the flag on is enough to raise the flag of the whole plant.
  const openedCount = equipmentList.filter(({ backFlowFlag }) => backFlowFlag).length
  return { backFlowPreventionFlag: openedCount ? 1 : 0, statistic: { openedCount }, equipmentList }
}

/** Counts the plant's inverters. */
async function statusCounts(call: Call<OfPlant>): Promise<EquipmentStatusCount> {
  const inverters = await ofTypes(call, [DeviceType.INVERTER, DeviceType.HYBRID_INVERTER])
  // States are compared as numbers and the counts go out as strings, while sumNumber stays a
  // number.
  const count = (status: number) =>
    String(inverters.filter(({ deviceStatus }) => Number(deviceStatus) === status).length)
  return {
    sumNumber: inverters.length,
    runCount: count(DeviceStatus.RUN),
    standByCount: count(DeviceStatus.STANDBY),
    faultCount: count(DeviceStatus.FAULT),
    offlineCount: count(DeviceStatus.OFFLINE),
    alarmCount: count(DeviceStatus.ALARM),
  }
}

export const routes: Routes = {
  getEquStatusByPlantIdApi: statusCounts,
  getBackflowPreventionEquipmentsApi: antiReflux,
  plantGetPcsListApi: async (call: Call<OfPlant>) => ({
    snList: (await ofTypes(call, converters)).map(({ sn }) => sn),
  }),
  getWifiGatewayByPlantIdApi: (call: Call<OfPlant>) => ofTypes(call, [DeviceType.WIFI]),
}
