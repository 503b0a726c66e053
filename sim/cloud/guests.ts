/*
 * Stops a guest of a plant from changing it. refuseGuest lets a path outside the set of changes
 * pass at once, and otherwise collects the values of the request body and compares them with the
 * plants the user is a guest of and with the devices there. A match throws a Refusal, so it has to
 * run before the route does its work.
 */
import { operateChargingApi } from '@/api/charging'
import {
  batchDeleteDeviceApi,
  exchangeDeviceManuallyApi,
  unbindDeviceApi,
  updateDeviceApi,
  updateDeviceKwpApi,
} from '@/api/device'
import { upgradeFirmwareApi } from '@/api/firmware'
import { distributeGridCodeApi } from '@/api/grid-code'
import { batchSendParamApi, paramCuringApi, paramCuringCancelApi } from '@/api/parameter'
import { authorizeApi, plantBindingDevApi } from '@/api/plant'
import { handlePlantOtherDeviceApi, saveOrUpdateApi } from '@/api/pv-component'
import { Refusal, type Call } from './call'
import { devicesOf } from './routes/devices'

/** What changes a device or its place in a plant, or has it do something. */
const changes = new Set(
  [
    authorizeApi,
    batchDeleteDeviceApi,
    batchSendParamApi,
    distributeGridCodeApi,
    exchangeDeviceManuallyApi,
    handlePlantOtherDeviceApi,
    operateChargingApi,
    paramCuringApi,
    paramCuringCancelApi,
    plantBindingDevApi,
    saveOrUpdateApi,
    unbindDeviceApi,
    updateDeviceApi,
    updateDeviceKwpApi,
    upgradeFirmwareApi,
  ].map(({ path }) => path.split('?')[0]!),
)

/** Guests look at a plant and its devices, no more. */
export async function refuseGuest(call: Call): Promise<void> {
  if (!changes.has(call.path)) return
  const { world, user, body } = call
  // The body may be one object or an array of them, and a value may itself be a list: { ids: [1,
  // 2] } yields '1' and '2'. Everything becomes a string, so a numeric id still matches.
  const named = new Set(
    [body].flat().flatMap((part) =>
      Object.values(part as object)
        .flat()
        .map(String),
    ),
  )
  for (const { plantId, userId } of world.guests) {
    if (userId !== user.id) continue
    const devices = await devicesOf(call, { plantId })
    // Naming the plant, a serial number or a device id is enough.
    if (named.has(plantId) || devices.some(({ sn, id }) => named.has(sn) || named.has(id)))
      throw new Refusal('无权限', 'You may only look at this plant')
  }
}
