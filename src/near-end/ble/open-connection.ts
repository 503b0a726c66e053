import { delay } from 'es-toolkit'
import { t } from '@/core/locale/i18n'
import * as bluetooth from '@/core/phone-bridge/bluetooth'
import { DeviceRefusal, LinkCancelled } from '@/near-end/errors'
import { phone, type BleAddress, type BleWriteType, type Stop } from '@/phone'
import { hideLoading, showToast } from '@/runtime'

/** One open connection to a module. */
export interface BleConnection {
  write(bytes: Uint8Array, writeType: BleWriteType): Promise<void>
  /** Has the device tell its present value. */
  read(): Promise<void>
  onValue(listener: (bytes: Uint8Array) => void): Stop
  /** The device has gone. */
  onLost(listener: () => void): Stop
}

/** Devices refuse a larger MTU while they still list their characteristics. */
const MTU_DELAY = 1000

/**
 * Makes a connected device listen and answer; connects it again when it, or Bluetooth itself, was away for a moment.
 * `signal` tells that the user has left.
 */
export async function openConnection(
  deviceId: string,
  { mtu = 200, signal }: { mtu?: number; signal?: AbortSignal } = {},
): Promise<BleConnection> {
  const address = await findCommandCharacteristic(deviceId).catch(async () => {
    await connectAgain(deviceId, signal)
    return findCommandCharacteristic(deviceId)
  })
  await delay(MTU_DELAY)
  // A phone that keeps its MTU sends the same frames in more steps.
  await bluetooth.setBleMtu({ deviceId, mtu }).catch(() => undefined)
  await bluetooth.enableBleNotify({ ...address, state: true })
  return {
    write: (value, writeType) => bluetooth.writeBleValue({ ...address, value, writeType }),
    read: () => bluetooth.readBleValue(address),
    onValue: (listener) =>
      bluetooth.onBleValueChange(({ deviceId: from, value }) => {
        if (from && from !== deviceId) return
        if (value.length) return listener(value)
        hideLoading()
        showToast(t('solvane.app.localDebug.firmwareUpgrade.upgradeDetailTips1'))
      }),
    onLost: (listener) => phone.ble.onDisconnect((gone) => gone.deviceId === deviceId && listener()),
  }
}

/** A module that stays connected after the user has left can't be found by anybody else. */
async function connectAgain(deviceId: string, signal?: AbortSignal): Promise<void> {
  if (signal?.aborted) throw new LinkCancelled()
  await bluetooth.openBleAdapter()
  await bluetooth.connectBleDevice(deviceId)
  if (!signal?.aborted) return
  await bluetooth.disconnectBleDevice(deviceId).catch(() => undefined)
  throw new LinkCancelled()
}

/** The last one that reads, writes and tells, in the first service that has one. */
async function findCommandCharacteristic(deviceId: string): Promise<BleAddress> {
  const { services } = await bluetooth.getBleServices(deviceId)
  for (const { uuid: serviceId } of services.filter(({ isPrimary }) => isPrimary)) {
    const { characteristics } = await bluetooth
      .getBleCharacteristics({ deviceId, serviceId })
      .catch(() => ({ characteristics: [] }))
    const found = characteristics.findLast(
      ({ properties: { read, write, notify, indicate } }) => read && write && (notify || indicate),
    )
    if (found) return { deviceId, serviceId, characteristicId: found.uuid }
  }
  throw new DeviceRefusal('The device takes no commands')
}
