import type { ParamFormat } from '@/core/enums'
import { shippedLanguages } from '@/core/locale/languages'

/** The tables are written in all languages of the app. */
export const tableLanguages = shippedLanguages
export type TableLanguage = (typeof tableLanguages)[number]
export type LanguageTextMap = Record<TableLanguage, string>

/** Every scalar of the tables is a text, numbers included. */
export interface PointTable {
  paramList: PointTableParam[]
  groupList: PointTableGroup[]
}

export interface PointTableParam {
  /** A flat register number, or power stage, device, group and id packed into one. */
  modbus_addr: string
  param_format: ParamFormat
  /** Registers of a text; "1" for every other value. */
  count: string
  /** Raw value = shown value × scale. Empty where the display ignores it. */
  scale: string
  param_unit: string
  param_name: LanguageTextMap
  min_value: string
  max_value: string
  /** Wins over `min_value` and `max_value`; may name other parameters as `p[address]`. */
  range_formula: string
  children: ParamChildEntry[]
  permission_level: string
}

/** A value of an enumeration, or bit i of a bit field at place i. */
export interface ParamChildEntry {
  enum_bit16: string
  description: LanguageTextMap
}

export interface PointTableGroup {
  groupName: LanguageTextMap
  permissionLevel: string
  groupNum: string
  /** A `ParamGroupType`: "1" to read, "2" to set. */
  type: '1' | '2'
  /** Addresses of the members. */
  paramId: string[]
}

/** The addresses behind the fixed places of the pages; a place without any is not offered. */
export interface SpecialParamMap {
  deviceList?: string[]
  deviceStatus?: string[]
  cumPowerGen?: string[]
  /** One address for each MPPT. */
  dcInfo?: { voltage: string[]; current: string[]; power: string[] }
  /** One address for each phase. */
  acInfo?: { voltage: string[]; current: string[]; frequency: string[] }
  singleParameter?: string[]
  /** Charged and discharged energy. */
  electricityInfo?: { day: string[]; month: string[]; year: string[]; total: string[] }
  energyFlowDiagramPower?: string[]
  batterySoc?: string[]
  gridCode?: string[]
  deviceAddress?: string[]
  deviceSn?: string[]
  curingParameters?: string[]
  antiRefluxConfigAddress?: string[]
  antiBackflowBoxControl?: string[]
  wifiInfo?: string[]
  firmwareUpgradeDeviceCurrentVersion?: string[]
}

/** What the app knows of a device by its type and version; versions are out that lack one or both tables. */
export interface DeviceTables {
  /** A `DeviceType`. */
  type: string
  table?: PointTable
  places?: SpecialParamMap
}

export interface EventRecordTable {
  source: EventRecordSource[]
  eventRecord: EventRecordDefinition[]
}

export interface EventRecordSource {
  sourceName: LanguageTextMap
  /** Device part of the packed addresses that belong to the source. */
  sourceValue: string
}

export interface EventRecordDefinition {
  powerStage: string
  /** `sourceValue` of the source that reports the event. */
  device: string
  code: string
  /** The same text's key among the translations of the server. */
  key: string
  /** An `EventClass`: fault, alarm, event. */
  eventType: '0' | '1' | '2'
  eventName: LanguageTextMap
}
