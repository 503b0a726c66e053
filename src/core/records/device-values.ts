/** Measured values come as text, "--" for what the device didn't report. */
export interface RealTimeParam {
  /** Null where the value's key is that of its map. */
  paramKey: string | null
  paramName: string
  paramValue: string
  paramUnit: string
}

/** Headline values by key, such as `ACActivePower` and `dayElectricity`. */
export type RealTimeParamMap = Partial<Record<string, RealTimeParam>>

/** Volts, amperes and kW of an MPPT input. */
export interface DcParamItem {
  mpptName: string
  voltage: string
  current: string
  power: string
}

export interface AcParamItem {
  name: string
  voltage: string
  current: string
  frequency: string
}

/** Three values by phase, or one. */
export interface RealTimeDataRow {
  id?: string
  key: string
  valList: string[]
}

export interface ConverterAcParams {
  deviceKeyValList: RealTimeDataRow[]
  paramBusinessList: RealTimeParam[]
}

/** 1 and -1 are the directions of a flow, any other value is idle. Powers in kW. */
export interface EnergyFlowDirectionRecord {
  sn: string
  pvFlow: number
  batteryFlow: number
  loadFlow: number
  gridFlow: number
  backupFlow: number
  soc: string | number
  dcInputPower?: number | string
  acActivePower?: number | string
  battPower?: number | string
  gridConnActivePower?: number | string
  totalBackupLoadPower?: number | string
}

export interface GprsInfoRecord {
  imsi: string
  iccid: string
  imei: string
  longitude: string
  latitude: string
  signalStrength: string
  commState: string
  commBaudRate: string
  masterStaCommAddr: string
}

export interface WifiDataRecord {
  signalStrength: string
  ethernetIpAddr: string
  macAddr: string
  ssid: string
  nwFreqBand: string
  commState: string
  commBaudRate: string
  masterStaCommAddr: string
}

/** kWh. */
export interface MeterKwhDetail {
  sn: string
  status: number
  forwardActiveEnergy: string
  todayForwardKwh: string
  monthForwardKwh: string
  yearForwardKwh: string
  totalForwardKwh: string
  reverseActiveEnergy: string
  todayReverseKwh: string
  monthReverseKwh: string
  yearReverseKwh: string
  totalReverseKwh: string
}

export interface MeteorographDataRecord {
  modelPlaneTemp: string // ℃
  meteorograph_status: number
  relativeHumidity: string // %RH
  arrPlaneIrradiance: string // W/m²
  windDirection: string // °
  windSpeed: string // m/s
  reportDateTime: string | null
  envAirTemp: string // ℃
  reportTime: string | null
}

export interface PackagedSubstationData {
  aPhaseWindingTemperature: string // ℃
  bPhaseWindingTemperature: string
  cPhaseWindingTemperature: string
  highVoltageAphaseProtectionCurrent: string // A
  highVoltageBphaseProtectionCurrent: string
  highVoltageCphaseProtectionCurrent: string
  lowTensionActivePower?: string // kW
}

export interface DeviceEnergyListRecord {
  timeKwhList: { timeI18n: string; kwh: number | null }[]
  sumKwh: number | null
}
