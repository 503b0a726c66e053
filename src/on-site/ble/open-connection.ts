import { delay } from 'es-toolkit'
import { t } from '@/core/locale/i18n'
import * as bluetooth from '@/core/phone-bridge/bluetooth'
import { DeviceRefusal } from '@/on-site/errors'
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

/** Makes a connected device listen and answer. `connectAgain` is for one that was away for a moment. */
export async function openConnection(
  deviceId: string,
  mtu: number,
  connectAgain: () => Promise<void>,
): Promise<BleConnection> {
  const address = await findCommandCharacteristic(deviceId).catch(async () => {
    await connectAgain()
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
