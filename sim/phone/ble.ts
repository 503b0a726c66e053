/*
 * Gives the app a simulated Bluetooth LE in the shape its phone system offers. One radio made from
 * the world does the work behind all of them: Android calls it directly, iOS goes through a plugin
 * that speaks hex and JSON texts, and HarmonyOS through a manager with a method per command.
 * Whether Bluetooth is on stands in the world, which the adapter, the manager and setBluetooth all
 * change.
 */
import { unsupported, type Ble, type BleManager, type BlePlugin, type BlePluginResult } from '@/phone'
import { createListeners } from '@/phone/browser/listeners'
import { createRadio, type Radio } from './radio'
import type { SimWorld } from './world'

/**
 * Two digits for each byte, so that fromHex can cut the text into pairs: 10 and 255 give "0aff".
 */
const toHex = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
const fromHex = (hex: string) => Uint8Array.from(hex.match(/../g) ?? [], (pair) => parseInt(pair, 16))

/** Records come as JSON texts, as they do out of native code. */
const pluginResult = (result: object): BlePluginResult => ({
  status: '2500',
  ...Object.fromEntries(Object.entries(result).map(([name, value]) => [name, JSON.stringify(value)])),
})

function iosPlugin(radio: Radio): BlePlugin {
  return {
    async invoke(name, args, callback) {
      const { value } = args as { value?: string }
      // Whole bytes, at least one: "0aff" passes, "0af" and an empty text do not. Commands without
      // a value pass too.
      const isHex = value === undefined || /^([0-9a-f]{2})+$/i.test(value)
      let answer: Parameters<typeof callback>
      try {
        // Thrown inside the try, so bad text is answered through the callback just as a failure of
        // the radio is.
        if (!isHex) throw new Error('The value is no hex text.')
        const own = value === undefined ? args : { ...args, value: fromHex(value) }
        answer = [pluginResult(await radio.invoke(name, own as never))]
      } catch (error) {
        answer = [{ status: '2501' }, error]
      }
      // Outside the try: an error thrown by the callback must not lead to a second answer.
      callback(...answer)
    },
    onDeviceFound: (listener) =>
      void radio.found.on(({ devices }) => listener({ status: '2500', devices: JSON.stringify(devices) })),
    onValueChange: (listener) =>
      void radio.changed.on((event) => listener({ ...event, status: '2500', value: toHex(event.value) })),
  }
}

function harmonyManager(
  radio: Radio,
  world: SimWorld,
  states: ReturnType<typeof createListeners<boolean>>,
): BleManager {
  const call: Radio['invoke'] = (name, args) => {
    // Comes before every command. As call is not async, an error from here is thrown at once
    // instead of rejecting the promise.
    radio.ready()
    return radio.invoke(name, args)
  }
  // Drops the radio's answer but lets its failure through.
  const quiet = (work: Promise<unknown>) => work.then(() => undefined)
  return {
    getState: async () => world.bluetoothOn,
    async enable() {
      // Listeners hear of changes only, so enabling twice tells them once.
      if (world.bluetoothOn) return
      world.bluetoothOn = true
      states.tell(true)
    },
    onStateChange: (listener) => void states.on(listener),
    offStateChange: states.clear,
    startDiscovery: () => quiet(call('startDiscovery', {})),
    stopDiscovery: () => quiet(call('stopDiscovery', {})),
    onDeviceFound: (listener) => void radio.found.on(listener),
    createConnection: (deviceId) => quiet(call('createConnection', { deviceId })),
    closeConnection: (deviceId) => quiet(call('closeConnection', { deviceId })),
    getServices: (deviceId) => call('getServices', { deviceId }),
    // Only the service is given here, so the device is the last of the connected ones, or an empty
    // id if there is none.
    getCharacteristics: (serviceId) =>
      call('getCharacteristics', { deviceId: radio.connectedIds().at(-1) ?? '', serviceId }),
    notifyValueChange: (args) => quiet(call('notifyValueChange', args)),
    onValueChange: (listener) => void radio.changed.on(listener),
    writeValue: (args) => quiet(call('writeValue', args)),
    setMaximumMtu: (args) => quiet(call('setMtu', args)),
  }
}

export function createBle(world: SimWorld): { ble: Ble; setBluetooth: (on: boolean) => void } {
  const radio = createRadio(world)
  const states = createListeners<boolean>()
  const { system } = world
  // What iOS still answers without the plugin. On HarmonyOS invoke rejects every name.
  const ownCentral: string[] = ['getAdapterState', 'setMtu']

  return {
    ble: {
      available: true,
      async invoke(name, args) {
        const offered = system === 'android' || (system === 'ios' && ownCentral.includes(name))
        if (!offered) throw unsupported(`${name} has another way on ${system}.`)
        return radio.invoke(name, args)
      },
      // Elsewhere nothing is heard here; the plugin or the manager has its own listeners on the
      // same radio.
      onDeviceFound: (listener) => (system === 'android' ? radio.found.on(listener) : () => undefined),
      onValueChange: (listener) => (system === 'android' ? radio.changed.on(listener) : () => undefined),
      onDisconnect: radio.disconnected.on,
      ...(system === 'android' && {
        adapter: { isEnabled: () => world.bluetoothOn, enable: () => void (world.bluetoothOn = true) },
      }),
      ...(system === 'ios' && { loadPlugin: async () => iosPlugin(radio) }),
      ...(system === 'harmony' && { createManager: () => harmonyManager(radio, world, states) }),
    },
    setBluetooth(on) {
      if (world.bluetoothOn === on) return
      world.bluetoothOn = on
      // The world already says off when the connections are lost, and the state listeners hear of
      // it last.
      if (!on) radio.lose()
      states.tell(on)
    },
  }
}
