import { markRaw, ref, shallowRef, type Ref } from 'vue'
import { defineStore } from 'pinia'
import { isDeviceApWifi } from '@/core/phone-bridge/wifi'
import { fetchJson } from '@/core/http/fetch-json'
import { staticUrl } from '@/core/settings/static-url'
import type { UpgradeStatus } from '@/core/enums'
import { phone } from '@/phone'
import { tableCatalogue, type TableFamily } from './catalogue'
import { tableReader } from './load'
import type { DeviceTables, EventRecordTable, PointTable, SpecialParamMap } from './types'

/** Tables by device type code and protocol version, exactly as the device reports them. */
export type TablesByDevice<Table> = Record<string, Record<string, Table> | undefined>

/** What the user has told of his home networks. Which of them a dongle is put on, its own pages know. */
export interface HomeWifiInfo {
  /** Typed last. */
  ssid: string
  /** By the network's name; "" for an open one. */
  passwords: Record<string, string>
}

export interface LocalUpgradeProgress {
  /** How the upgrade stands; empty before the first status. */
  upgradeStatus: UpgradeStatus | ''
  /** Per cent. */
  progress: number
  upgradeStatusText: string
  upgradeFileName: string
  /** Nothing more has to come from the phone. */
  isSent: boolean
  /** The device holds the whole file. */
  fileDown: boolean
  isUpgrading: boolean
  /** Watchdog ticks of 10 s so far. */
  timeoutTime: number
  /** Route of the page that a run left alone is followed on. */
  upgradePageName: string
  /** Access point that the run goes through. */
  upgradeWiFiPn: string
}

export interface LocalFirmwareInfo {
  productTypeCode: string
  productProtocol: string
  fileName: string
}

export const noUpgrade = (): LocalUpgradeProgress => ({
  upgradeStatus: '',
  progress: 0,
  upgradeStatusText: '',
  upgradeFileName: '',
  isSent: false,
  fileDown: false,
  isUpgrading: false,
  timeoutTime: 0,
  upgradePageName: '',
  upgradeWiFiPn: '',
})

const PASSWORD_KEY = 'wifi'

export const useWifiStore = defineStore(
  'wifi',
  () => {
    const groupJsonData = shallowRef<TablesByDevice<PointTable>>({})
    const specia1ParamJsonData = shallowRef<TablesByDevice<[SpecialParamMap]>>({})
    const eventRecordJsonData = shallowRef<TablesByDevice<EventRecordTable>>({})
    /** Last result of the access-point test; unset before the first. */
    const isDeviceWiFi = ref<boolean>()
    const userHomeWiFiInfo = ref<HomeWifiInfo>({ ssid: '', passwords: {} })
    /** Upgrades whose end nobody has seen yet, by the device's serial number. */
    const pinaUpgradeResult = ref<Record<string, LocalUpgradeProgress>>({})
    const pinaFirmwareInfos = ref<Record<string, LocalFirmwareInfo>>({})

    let loading: Promise<unknown> | undefined

    /**
     * Brings the tables into memory. On-site entry pages await this before the phone joins a device's access
     * point, which leads to no server. A table that can't be had stays away, and the next call asks for it again.
     */
    async function loadJsonFile(): Promise<void> {
      const read = tableReader((path) => fetchJson(staticUrl(path)))
      loading ??= Promise.all([
        fill('debug-group-config', groupJsonData, read),
        fill('debug-special-param-config', specia1ParamJsonData, read),
        fill('debug-event-record', eventRecordJsonData, read),
      ])
      await loading
      loading = undefined
    }

    /** For pages that only name the events of a saved record. */
    async function loadEventTable(type: string, version: string): Promise<void> {
      if (eventRecordJsonData.value[type]?.[version]) return
      const read = tableReader((path) => fetchJson(staticUrl(path)))
      const table = await read('debug-event-record', type, version)
      // All tables may have come meanwhile.
      const tables = eventRecordJsonData.value
      if (table)
        eventRecordJsonData.value = { ...tables, [type]: { ...tables[type], [version]: markRaw(table) } }
    }

    // Only secure storage keeps the passwords; a phone without one asks for them again.
    async function restoreHomeWifiPassword(): Promise<void> {
      const kept = await phone.secure
        .get(PASSWORD_KEY)
        .then((text) => JSON.parse(text ?? '{}') as HomeWifiInfo['passwords'])
        .catch(() => ({}))
      userHomeWiFiInfo.value.passwords = { ...kept, ...userHomeWiFiInfo.value.passwords }
    }

    return {
      groupJsonData,
      specia1ParamJsonData,
      eventRecordJsonData,
      isDeviceWiFi,
      userHomeWiFiInfo,
      pinaUpgradeResult,
      pinaFirmwareInfos,
      loadJsonFile,
      loadEventTable,
      restoreHomeWifiPassword,
      getDeviceWiFi: async (): Promise<boolean> => (isDeviceWiFi.value = await isDeviceApWifi()),
      updateHomeWiFiInfo(ssid: string, password: string): void {
        const passwords = { ...userHomeWiFiInfo.value.passwords, [ssid]: password }
        userHomeWiFiInfo.value = { ssid, passwords }
        phone.secure.set(PASSWORD_KEY, JSON.stringify(passwords)).catch(() => undefined)
      },
      clearHomeWiFiInfo(): void {
        userHomeWiFiInfo.value = { ssid: '', passwords: {} }
        phone.secure.remove(PASSWORD_KEY).catch(() => undefined)
      },
      clearPinaUpgradeResult: (sn: string) => void delete pinaUpgradeResult.value[sn],
      clearPinaFirmwareInfos: (sn: string) => void delete pinaFirmwareInfos.value[sn],
    }
  },
  {
    persist: {
      pick: ['userHomeWiFiInfo', 'pinaUpgradeResult', 'pinaFirmwareInfos'],
      // Earlier versions kept one password beside the name.
      omit: ['userHomeWiFiInfo.passwords', 'userHomeWiFiInfo.password'],
    },
  },
)

/** Exactly those of the device's version: another one's would name wrong registers. */
export function tablesOf(device: {
  productTypeCode: number | string
  productProtocol: string
}): DeviceTables {
  const { groupJsonData, specia1ParamJsonData } = useWifiStore()
  const { productTypeCode: type, productProtocol: version } = device
  return {
    type: String(type),
    table: groupJsonData[type]?.[version],
    places: specia1ParamJsonData[type]?.[version]?.[0],
  }
}

async function fill<Table extends object>(
  family: TableFamily,
  tables: Ref<TablesByDevice<Table>>,
  read: ReturnType<typeof tableReader>,
): Promise<void> {
  const loaded = { ...tables.value }
  await Promise.all(
    Object.entries(tableCatalogue[family]).flatMap(([type, versions]: [string, readonly string[]]) =>
      versions.map(async (version) => {
        if (loaded[type]?.[version]) return
        const table = await read(family, type, version).catch(() => undefined)
        // Raw, or every change of the store would walk through all tables.
        if (table) loaded[type] = { ...loaded[type], [version]: markRaw(table) as unknown as Table }
      }),
    ),
  )
  tables.value = loaded
}
