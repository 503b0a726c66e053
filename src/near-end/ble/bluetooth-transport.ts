import { delay } from 'es-toolkit'
import { t } from '@/core/locale/i18n'
import * as bluetooth from '@/core/phone-bridge/bluetooth'
import { DeviceRefusal } from '@/near-end/errors'
import { phone, type BleAddress } from '@/phone'
import { hideLoading, showToast } from '@/runtime'
import { createCommandLink, type BleConnection, type BleExchange, type CommandLink } from './command-link'

const MTU = 200
/** Devices refuse a larger MTU while they still list their characteristics. */
const MTU_DELAY = 1000

let current: { deviceId: string; link: CommandLink } | undefined

/** The one Bluetooth link of the app, to a device that is already connected. Pages talk through `useBleCommand`. */
export const BluetoothTransport = {
  BLE: ({ deviceId }: { deviceId: string }) => ({
    ask: (exchange: BleExchange): Promise<string> => linkTo(deviceId).ask(exchange),
    close: BluetoothTransport.closeConnection,
  }),

  async closeConnection(): Promise<void> {
    current?.link.close()
    current = undefined
    // An adapter that is closed already has no connection left.
    await bluetooth.closeBleAdapter().catch(() => undefined)
  },
}

function linkTo(deviceId: string): CommandLink {
  if (current?.deviceId !== deviceId || current.link.isClosed()) {
    current?.link.close()
    current = { deviceId, link: createCommandLink(() => connect(deviceId)) }
  }
  return current.link
}

async function connect(deviceId: string): Promise<BleConnection> {
  const address = await findCommandCharacteristic(deviceId).catch(async () => {
    // Out of reach for a moment, and the connection was gone.
    await bluetooth.connectBleDevice(deviceId)
    return findCommandCharacteristic(deviceId)
  })
  await delay(MTU_DELAY)
  // A phone that keeps its MTU sends the same frames in more steps.
  await bluetooth.setBleMtu({ deviceId, mtu: MTU }).catch(() => undefined)
  await bluetooth.enableBleNotify({ ...address, state: true })
  return {
    write: (value, writeType) => bluetooth.writeBleValue({ ...address, value, writeType }),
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
