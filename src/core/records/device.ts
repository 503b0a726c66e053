/** A device in a list. What a kind of device doesn't measure is null, "--" or missing. */
export interface DeviceRecord {
  id: string
  deviceStatus: number
  deviceStatusName: string
  name: string
  sn: string
  pn: string
  organizationName: string
  ownerName: string
  powerPlantName: string
  powerPlantId: string
  productModelCode: string
  productTypeCode: string
  productCodeName: string
  deviceIconUrl: string
  capacity: number | null
  batteryCapacity: number | null // kWh
  userKwp: number | null // kW
  cmLoadedNumber: number
  dailyCharge: number | null // kWh
  cumulativeCharge: number | null // kWh
  realTimePower: number // kW
  ratedPower: number // kW
  ratedVoltage: number // V
  electricToday: number // kWh
  electricMonth: number // kWh
  electricYear: number // kWh
  electricTotal: number // kWh
  runtimeTotal: number
  activateTime: string
  createdTime: string
  expirationTime: string | null
  cmSimNo: string | null
  cmSysVersion: string | null
  softwareVersionApp: string | null
  platformVersion: string | null
  plantLongitude: number | null // °
  plantDimension: number | null // °
  plantAddress: string | null
  communicationProtocolVersion: string | null
  sysVersionDcac: string | null
  sysVersionDcdc: string | null
  softwareVersionBootloader: string | null
  paramVersionDcac: string | null
  paramVersionDcdc: string | null
  realTimeVoltage: number | null // V
  realTimeCurrent: number | null // A
  dataSourceCode: string
  fullHour: number // h
  signalStrength: string | number // %
  updatedTime: string | null
  updatedTimestamp: number | null // ms
  onlineNumber: number
  offlineNumber: number
  gridConnected: number
  deviceModel: string | null
  currPosTotalActiveErg: number | null // kWh
  currReverseTotalActiveErg: number | null // kWh
  todayPosTotalActiveErg: number | null // kWh
  currPosTotalActiveErgInPlant: number | null // kWh
  todayCurrReverseTotalActiveErg: number | null // kWh
  currReverseTotalActiveErgInPlant: number | null // kWh
  totalActivePower: number | null // kW
  arrPlaneIrradiance: number | null // W/m²
  horizontalIrradiance: string | number
  obliqueIrradiance: string | number
  envAirTemp: number | null // ℃
  relativeHumidity: number | null // %RH
  modelPlaneTemp: number | null // ℃
  windSpeed: number | null // m/s
  windDirection: number | null // °
  countryCode: string
  provinceCode: string
  cityCode: string
  districtCode: string
  region: string
  operateTime: string | null
  chargingStartTime: string | null
  chargingEndTime: string | null
  chargedAmount: number | null // kWh
  chargedTime: number | null // h
  chargingActualVoltage: number | null // V
  chargingActualCurrent: number | null // A
  chargingActualPower: number | null // kW
  productIconUrl?: string
  lowTensionActivePower?: number | string // kW
  aPhaseWindingTemperature?: number | string // ℃
  highVoltageAphaseProtectionCurrent?: number | string // A
  chargeToday?: number // kWh
  dischargeToday?: number // kWh
  battSoc?: number // %
}

/** A device of any kind; each kind fills its own fields. */
export interface DeviceDetailRecord {
  id: string
  deviceStatus: number
  deviceStatusName: string
  name: string
  sn: string
  pn: string
  deviceModel: string
  ratedPower: number // kW
  warrantyTime: string | null
  powerPlantName: string
  powerPlantId: string
  plantLongitude: string | null
  plantLatitude: string | null
  plantAddress: string | null
  userKwp: number | null // kW
  realKwp: number | null // kW
  capacity: number | null // kW
  cmLoadedNumber: number
  orderExpirationTime: string | null
  expirationTime: string | null
  createdTime: string
  chargerCode: string | null
  chargeKwhToday: number | null // kWh
  totalKwhToday: number | null // kWh
  dischargeKwhToday: number | null // kWh
  batteryCapacity: number | null // kWh
  dataSourceCode: string
  productTypeCode: string | null
  productCodeName: string | null
  productModelCode: string
  sysVersionDcac: string | null
  sysVersionDcdc: string | null
  paramVersionDcac: string | null
  paramVersionDcdc: string | null
  cmSysVersion: string | null
  softwareVersionBootloader: string | null
  softwareVersionApp: string | null
  platformVersion: string | null
  platformVersion1: string | null
  platformVersion2: string | null
  forwardActiveEnergyInit: number | null // kWh
  reverseActiveEnergyInit: number | null // kWh
  activate: boolean
  productIconUrl: string | null
  flowCardStatusName?: string
  ispName?: string
  flowUseDetail?: string
  firmTypeName?: string
  type?: string
  deviceTypeName?: string
  parentProductTypeCode?: string
  onlineNumber?: number
  offlineNumber?: number
}

export interface DeviceListQuery {
  pageNo: number
  pageSize: number
  /** Product series; empty for all. */
  parentCode?: string
  deviceStatus?: number | string
  minRatedPower?: number | string
  maxRatedPower?: number | string
  snOrDeviceName?: string
}

/** Devices of a series by state: the first form for devices, `online` for modules, loggers and instruments. */
export interface DeviceStatusCount {
  sumNumber: number
  normal?: number
  alarm?: number
  shutdown?: number
  online?: number
  offline: number
}

export interface DeviceCountEntry {
  /** "total" or a product series. */
  parentCode: string
  deviceCount: number
  deviceStatusCountBO?: {
    sumNumber: number
    alarmNumber: number
    faultNumber: number
    offlineNumber: number
    runningNumber: number
    standbyNumber: number
    onlineNumber: number
  } | null
}

export interface ProductSeriesRecord {
  /** The series (a `DeviceName`), not a device type. */
  productTypeCode: string
  productName: string
  productIconUrl: string
  parentCode?: string | null
  type?: number | null
  i18nKey?: string | null
}

export interface VersionInfoItem {
  name: string
  value: string
}

/** The codes that choose a device's parameters. */
export interface DeviceModelCodes {
  dataSourceCode: string
  productTypeCode: string
  productModelCode: string
}
