import type { PagedResult } from '@/core/http/envelope'
import type { DeviceCountEntry, DeviceListQuery, DeviceRecord } from '@/core/records/device'
import { paged } from '@/demo/answers'
import { open, Refusal, type Call, type Routes } from '../call'
import { newId } from '../world'

const DEVICES = '/device/devDeviceModel'

const series: Record<string, string> = { '202': 'Inverter', '220': 'PCS', '705': 'Gateway', '707': 'Gateway' }

/** The recorded devices and the bound ones, as far as they answer the query. */
async function devices(call: Call<DeviceListQuery & { plantId?: string }>) {
  const { world, body } = call
  const recorded = await call.demo<PagedResult<DeviceRecord>>(undefined, {
    ...body,
    pageNo: 1,
    pageSize: 1000,
  })
  const bound = world.devices.added.filter(
    (device) =>
      (!body.plantId || device.powerPlantId === body.plantId) &&
      (!body.parentCode || series[device.productTypeCode] === body.parentCode),
  )
  const text = body.snOrDeviceName?.toLowerCase() ?? ''
  return paged(
    world.devices
      .apply([...bound, ...(recorded?.records ?? [])])
      .filter(({ sn, name }) => `${sn} ${name}`.toLowerCase().includes(text)),
    body,
  )
}

export const routes: Routes = {
  [`${DEVICES}/devicePage`]: devices,
  [`${DEVICES}/devicePageByPlantId`]: devices,

  [`${DEVICES}/deviceCountByPlantId`]: async ({ world, body, demo }: Call<{ plantId: string }>) => {
    const counts = (await demo<DeviceCountEntry[]>()) ?? [{ parentCode: 'total', deviceCount: 0 }]
    for (const device of world.devices.apply(world.devices.added)) {
      if (device.powerPlantId !== body.plantId) continue
      for (const parentCode of ['total', series[device.productTypeCode]!]) {
        const entry = counts.find((one) => one.parentCode === parentCode)
        if (entry) entry.deviceCount++
        else counts.push({ parentCode, deviceCount: 1 })
      }
    }
    return counts
  },

  [`${DEVICES}/getDeviceDetails`]: async ({ world, body, demo }: Call<{ sn: string }>) => {
    const bound = world.devices.apply(world.devices.added).find(({ sn }) => sn === body.sn)
    if (bound) return bound
    const device = await demo<DeviceRecord>()
    return world.devices.apply(device ? [device] : [])[0]
  },

  [`${DEVICES}/updateDevice`]: ({ world, body }: Call<{ id: string; deviceName: string }>) => {
    if (!body.deviceName) throw new Refusal('请输入名称', 'The device needs a name')
    world.devices.edit(body.id, { name: body.deviceName })
    return null
  },
  [`${DEVICES}/updateDeviceKwp`]: ({
    world,
    body,
  }: Call<{ id: string; userKwp?: number | string; batteryCapacity?: number | string }>) => {
    const { id, userKwp, batteryCapacity } = body
    world.devices.edit(id, {
      ...(userKwp !== undefined && { userKwp: Number(userKwp) }),
      ...(batteryCapacity !== undefined && { batteryCapacity: Number(batteryCapacity) }),
    })
    return null
  },
  [`${DEVICES}/unbindDevice`]: ({ world, body }: Call<{ id: string }>) => {
    world.devices.remove(body.id)
    return null
  },
  [`${DEVICES}/batchDeleteDevice`]: ({ world, body }: Call<{ deviceIdList: string[] }>) => {
    for (const id of body.deviceIdList) world.devices.remove(id)
    return null
  },
  [`${DEVICES}/exchangeDeviceManually`]: async ({
    world,
    body,
    demo,
  }: Call<{ newSn: string; oldSn: string }>) => {
    const bound = world.devices.apply(world.devices.added).find(({ sn }) => sn === body.oldSn)
    const old = bound ?? (await demo<DeviceRecord>(`${DEVICES}/getDeviceDetails`, { sn: body.oldSn }))
    if (!old) throw new Refusal('设备不存在', 'There is no such device')
    world.devices.remove(old.id)
    world.devices.add({ ...old, id: newId(world), sn: body.newSn })
    return null
  },

  // The texts of a parameter's values come from the cloud on the demo site, too.
  '/sys/devParamDictModel/selectDetailById': open(() => []),
}
