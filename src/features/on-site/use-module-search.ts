import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { delay, orderBy, uniqBy } from 'es-toolkit'
import { t } from '@/core/locale/i18n'
import { usePage } from '@/core/navigation/page'
import * as bluetooth from '@/core/phone-bridge/bluetooth'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { checkSystemLocationEnabled, hasAndroidFineLocation } from '@/core/phone-bridge/location'
import { ensureHarmonyPermission } from '@/core/phone-bridge/permissions'
import { openAppSettings, openBluetoothSettings, openLocationSettings } from '@/core/phone-bridge/settings'
import { isAndroid, isHarmonyOS } from '@/core/validate/platform'
import { BluetoothTransport } from '@/on-site/ble/bluetooth-transport'
import { LinkCancelled } from '@/on-site/errors'
import { phone, type BleDevice, type Stop } from '@/phone'
import { closeDialog, onLoad, onShow, onUnload, showModal, showToast } from '@/runtime'
import { browserLimits } from './phone-network'

const MAKER = 'QX_'
/** Phones need a moment after the adapter was opened, and more of it after a permission was given. */
const ADAPTER_TIME = 300
const PERMISSION_TIME = 2000

const serve = (key: string) => t(`solvane.app.serve.bluetoothDistributionNetwork.${key}`)

/** Each module once, the strongest first. A module that is listed keeps its strength and thereby its place. */
export const listModules = (known: readonly BleDevice[], found: readonly BleDevice[]): BleDevice[] =>
  orderBy(
    uniqBy(
      [...known, ...found].filter(({ name }) => name?.includes(MAKER)),
      ({ name }) => name,
    ),
    ['RSSI'],
    ['desc'],
  )

/** The module that bears the scanned code: its very name before one that only holds it. */
export function moduleOfCode(modules: readonly BleDevice[], code: string): BleDevice | undefined {
  const wanted = code.trim()
  if (!wanted) return undefined
  return (
    modules.find(({ name }) => name === wanted || name === MAKER + wanted) ??
    modules.find(({ name }) => name.includes(wanted))
  )
}

/** Finds the modules nearby over Bluetooth, while its page is there, and connects to the one that was tapped last. */
export function useModuleSearch() {
  const page = usePage()
  const store = useBluetoothStore()
  const modules = shallowRef<BleDevice[]>([])
  /** Bluetooth can be used, and the search has begun. */
  const isOn = ref(false)
  /** A browser shows a list of its own, and no module was picked from it. */
  const nothingPicked = ref(false)
  const isBrowser = Boolean(browserLimits())
  /** Without the phone's location service no module is found. */
  const needsLocation = ref(false)
  const connecting = ref('')
  /** The module that couldn't be connected, as long as no other one is tapped. */
  const failed = ref('')
  /** The module chosen in this search: a page beneath may hold one of its own. */
  const chosen = shallowRef({ deviceId: '', pn: '' })
  const connected = computed(() => {
    const { deviceId } = chosen.value
    return store.isConnected && store.deviceId === deviceId ? deviceId : ''
  })

  let stopListening: Stop | undefined
  /** The latest search; an earlier one, or one whose page has gone, begins nothing more. */
  let run: object | undefined
  let isGone = false
  let isAsking = false
  /** The search ends once a module is connected. */
  let isSeeking = false
  function endSearch(): void {
    run = undefined
    stopListening?.()
    stopListening = undefined
    isOn.value = isSeeking = nothingPicked.value = false
  }
  function failSearch(): void {
    const wasOn = isOn.value
    endSearch()
    nothingPicked.value = wasOn && isBrowser
  }

  async function search(): Promise<void> {
    endSearch()
    if (isGone) return
    const own = (run = {})
    modules.value = []
    try {
      // HarmonyOS tells when it has switched Bluetooth on.
      if (!(await bluetooth.openBleAdapter()) || own !== run) return
      isOn.value = true
      // The user has found the switch by himself.
      if (isAsking) closeDialog()
      stopListening = bluetooth.onBleDeviceFound(({ devices }) => {
        modules.value = listModules(modules.value, devices)
      })
      await delay(ADAPTER_TIME)
      if (own === run) await seek()
    } catch {
      if (own === run) failSearch()
    }
  }

  /** Goes on for whoever has lost his module, or didn't reach it. */
  async function seek(): Promise<void> {
    if (isSeeking || !isOn.value || connected.value) return
    isSeeking = true
    await bluetooth.startBleDiscovery()
    if (isBrowser && !modules.value.length) throw new Error('No module was picked.')
  }

  async function isAllowed(): Promise<boolean> {
    // Else HarmonyOS asks later, and tells nobody of the answer.
    if (isHarmonyOS()) await phone.permissions.request(bluetooth.HARMONY_BLUETOOTH)
    // Older phones find nobody without it.
    if (isAndroid()) await hasAndroidFineLocation()
    // Older Android phones know no such permission and refuse it: there only the search itself can tell.
    return (await bluetooth.checkBluetoothReady()) || isAndroid()
  }

  let checking = false
  /** Android asks the first time only: its question hides the page and shows it again. */
  let asked = false
  async function resume(): Promise<void> {
    if (checking) return
    checking = true
    try {
      needsLocation.value = !(await checkSystemLocationEnabled())
      if (needsLocation.value) return endSearch()
      const mustAsk = !asked || !isAndroid()
      asked = true
      if (mustAsk && !(await isAllowed())) return endSearch()
      if (!bluetooth.isAndroidBluetoothOn()) return endSearch()
      // The page was only covered for a while, and what was found still stands.
      if (isOn.value) return await seek().catch(failSearch)
      if (store.isLackOfPermissions) await delay(PERMISSION_TIME)
      store.updateIsLackOfPermissions(false)
      await search()
    } finally {
      checking = false
    }
  }

  /** What stands in the way is asked for, or its place in the settings opened. */
  async function turnOn(): Promise<void> {
    if (isAsking) return
    isAsking = true
    await clearTheWay().finally(() => (isAsking = false))
  }
  async function clearTheWay(): Promise<void> {
    const title = t('solvane.app.common.layout.tips')
    store.updateIsLackOfPermissions(true)
    if (!(await checkSystemLocationEnabled())) {
      const content = t('solvane.app.common.layout.openLocation')
      if (await showModal({ title, content })) openLocationSettings()
      return
    }
    if (isHarmonyOS()) {
      await ensureHarmonyPermission(bluetooth.HARMONY_BLUETOOTH)
      return search()
    }
    if (await isAllowed()) await search()
    if (isOn.value || nothingPicked.value) return
    if (!(await showModal({ title, content: serve('bluetoothPermissionOpen') }))) return
    // Bluetooth is on: only the app isn't allowed to use it.
    if (isAndroid() && bluetooth.isAndroidBluetoothOn()) openAppSettings()
    else openBluetoothSettings()
  }

  let attempt: object | undefined
  async function connect({ deviceId, name }: BleDevice): Promise<void> {
    if (deviceId === connecting.value || deviceId === connected.value) return
    const mine = (attempt = {})
    connecting.value = deviceId
    failed.value = ''
    try {
      await BluetoothTransport.connect(deviceId)
      chosen.value = { deviceId, pn: name.replace(MAKER, '') }
      isSeeking = false
      await bluetooth.stopBleDiscovery().catch(() => undefined)
    } catch (error) {
      if (error instanceof LinkCancelled) return
      if (attempt === mine) failed.value = deviceId
      showToast(t('solvane.app.localDebug.dataAcquisition.connectFail'))
      // Bluetooth may be off by now.
      void resume()
    } finally {
      if (attempt === mine) connecting.value = ''
    }
  }

  async function scan(): Promise<void> {
    const code = await page.ask('Scan')
    if (code === undefined) return
    const found = moduleOfCode(modules.value, code)
    if (found) void connect(found)
    else showToast(serve('scanNoFoundDevice'))
  }

  onLoad(() => {
    bluetooth.enableAndroidBluetooth()
    if (isHarmonyOS()) bluetooth.onHarmonyBleStateChange((on) => (on ? void search() : endSearch()))
  })
  onShow(() => void resume())
  onScopeDispose(bluetooth.onBleAdapterClosed(endSearch))
  onScopeDispose(
    phone.ble.onDisconnect(({ deviceId }) => {
      if (deviceId !== connected.value) return
      store.updateIsConnected(false)
      if (page.isTop()) void resume()
    }),
  )
  onUnload(() => {
    isGone = true
    bluetooth.offHarmonyBleStateChange()
    void bluetooth.stopBleDiscovery().catch(() => undefined)
    void BluetoothTransport.closeConnection()
  })

  return {
    modules,
    isOn,
    nothingPicked,
    needsLocation,
    connecting,
    chosen,
    connected,
    failed,
    turnOn,
    connect,
    scan,
  }
}
