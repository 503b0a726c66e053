import type { StationStatusEnum } from '@/core/enums'

/** A filter that is not set is left out or empty. */
export interface PlantListQuery {
  pageNo: number
  pageSize: number
  plantName?: string
  plantStatus?: StationStatusEnum
  countryCode?: string
  provinceCode?: string
  cityCode?: string
  districtCode?: string
  kwpMin?: number | string
  kwpMax?: number | string
  sort?: number | string
  order?: number | string
  /** 1 managed plants, 2 accessible ones. */
  share?: number | string
  plantTypeList?: (number | string)[]
  networkTypeList?: (number | string)[]
  paymentTypeList?: (number | string)[]
}

/** Power in kW, capacity in kWp, energy in kWh. */
export interface PlantListItem {
  id: string
  plantId: null
  name: string
  plantImg: string
  powerPlantType: number
  powerPlantTypeName: string
  organizationName: string
  ownerName: string
  userKwp: number
  /** A `StationStatusEnum`. */
  status: number
  statusName: string
  alarmCount: number | null
  nowKw: number
  todayKwh: number
  monthKwh: number
  yearKwh: number
  sumKwh: number
  deviceStatusOnline: number
  deviceStatusMalfunction: number
  deviceStatusAlarm: number
  deviceStatusOffline: number
  /** The user only visits this plant. */
  visitor: boolean | null
  /** Full-load hours. */
  fillTime: number
  timezone: string
  /** On the first plant of a list: the user manages none. */
  isOnlyVisitor?: boolean
  address?: string
  pcsInstalled?: boolean
  batteryCapacity?: number | null
}

export interface PlantStatusCount {
  sumNumber: number
  onlineNumber: number
  offlineNumber: number
  alarmNumber: number
  unboundNumber: number
}

/** The user's plants by state. */
export interface PlantStatusSummary {
  onlineSum: number
  alarmSum: number
  offlineSum: number
  unboundSum: number
  allSum: number
}

export interface PricePeriod {
  /** 1 feed-in, 2 purchase. */
  powerPriceType: number
  /** 0 one price for the whole day, 1 a time-of-use period. */
  isTimePrice: number
  /** The price as typed, or a number. */
  price: number | string
  /** "HH:mm" on the half hour; null for a fixed price. */
  startTime: string | null
  endTime: string | null
  tenantId?: string | null
}

export interface PriceDateRange {
  /** "MM-DD". */
  startDate: string
  endDate: string
  priceTimeDivisionList: PricePeriod[]
}

export interface PriceSetting {
  plantId: string
  networkType: number
  monetaryUnit: number | null
  tenantId?: string | null
  priceTimeDivisionBOList: PriceDateRange[]
}

export interface PlantRecord {
  id: string
  name: string
  userKwp: number
  realKwp: number
  /** A `StationStatusEnum`. */
  status: number
  statusName: string
  ownerId: string
  ownerName: string
  ownerUserEmail: string | null
  ownerUserPhone: string | null
  organizationId: string
  organizationName: string
  organizationUserName?: string
  areaCode: string
  country: string
  province: string
  city: string
  district: string
  countryCode: string
  provinceCode: string
  cityCode: string
  districtCode: string
  address: string
  phone: string
  email: string | null
  serviceProviderName: string | null
  serviceProviderEmail: string | null
  serviceProviderPhone: string | null
  plantImg: string
  subassemblyNumber: number | null
  powerPlantType: string
  powerPlantTypeName: string
  networkType: number
  networkTypeName: string
  networkTime: string
  paymentType: number
  paymentTypeName: string
  monetaryUnit: number | null
  monetaryUnitName: string
  /** Degrees, as `dipAngle`. */
  orientationAngle: number | null
  dipAngle: number | null
  installTime: string | null
  timezone: string
  longitude: string
  latitude: string
  contactName: string | null
  contactPhone: string | null
  contactEmail?: string | null
  backflowPreventionFlag: number
  tenantId: string
  remark: string
  priceSetBO: PriceSetting | null
  /** No usable price is set. */
  priceSetFlag?: boolean
  electricityNumber?: string
  deviceDataSourceCode?: string
  snList?: string[]
  /** The plant's weather instrument. */
  weatherDeviceFlagBO?: { sn: string } | null
  taiyangKW?: null
}

/** Corrects the revenue of past days by the saved prices. */
export interface RevenueCorrection {
  isRevenueCorrection: boolean
  correctionStartTime: string
  correctionEndTime: string
}

/** What the plant forms send; a price belongs to its plant once that has an id. */
export type PlantForm = Partial<Omit<PlantRecord, 'priceSetBO'>> & {
  priceSetBO?: Partial<PriceSetting & RevenueCorrection> | null
}

/** Power in kW, energy in kWh, masses in kg. */
export interface PlantStatistics {
  nowPower: number
  nowKwp: number
  todayKwh: number
  todayEarnings: number
  monthKwh: number
  monthEarnings: number
  yearKwh?: number
  yearEarnings?: number
  totalKwh: number
  totalEarnings: number
  todayReduction: number
  todayCoalSaving: number
  monthReduction: number
  monthCoalSaving: number
  totalReduction: number
  totalCoalSaving: number
  treePlanting: number
  moneyUnit: number | string
}

export interface EquipmentStatusCount {
  sumNumber: number
  runCount: string | null
  standByCount: string | null
  faultCount: string | null
  offlineCount: string | null
  alarmCount: string | null
}

/** Flows in kW. */
export interface EnergyFlowRecord {
  hasDevice: number
  realTimePower: number | null
  ratedPower: number | null
  networkType: number
  monetaryUnit: number
  /** The plant stores energy. */
  pcsInstalled: boolean
  /** 2 charging, 3 discharging. */
  batteryStatus: number | null
  batteryChargePower: number | null
  batteryDischargePower: number | null
  batteryPower: number | null
  batteryCapacitySum: number | null
  soc: number | null
  gridConnectedAp: number | null
  takeElectricityGridAp: number | null
  /** Above 0 to the grid, below 0 from it. */
  gridFinalAp: number | null
  chargingPileRealTimePower: number | null
  loadConsume: number | null
  invTotalPower: number | null
  deviceAllOffline?: number
}

export interface BackflowDevice {
  id: string
  name: string
  sn: string
  status: number
  deviceStatus: number
  productIconUrl: string
  backFlowPower: number | string | null
  backFlowFlag: number
  paramGroupId: string
  productModelCode: string
  productTypeCode: string
}

export interface BackflowPreventionInfo {
  backFlowPreventionFlag: number
  statistic: { openedCount: number } | null
  equipmentList: BackflowDevice[] | null
}

/** Where a storage plant's energy went and came from in a period: kWh and per cent. */
export interface StoragePlantKwh {
  id?: string
  isStorageFlag: boolean
  selfUseKwh?: number | null
  loadKwh?: number | null
  chargeKwh?: number | null
  onGridKwh?: number | null
  powerGeneration?: number | null
  powerConsumption?: number | null
  toGrid?: number | null
  toGridPct?: number | null
  toBattery?: number | null
  toBatteryPct?: number | null
  toLoad?: number | null
  toLoadPct?: number | null
  fromGrid?: number | null
  fromGridPct?: number | null
  fromBattery?: number | null
  fromBatteryPct?: number | null
  fromPv?: number | null
  fromPvPct?: number | null
}

export interface DistributorMatch {
  id: string
  orgName: string
  phone: string | null
  email: string | null
}

export interface DistributorNode {
  distributorId: string
  distributorName: string
  childOrganizationList?: DistributorNode[]
}

/** Someone who may look at a plant; `id` is the permission's own. */
export interface PlantGuest {
  id: string
  imgUrl: string | null
  userName: string
  roleKey: string
  roleName: string
}

/** What the cloud tells of a device that was bound. */
export interface BoundDevice {
  /** A `DeviceType`. */
  productTypeCode: string
  /** The very model's. */
  pictureUrl?: string | null
}

export interface SnCheck {
  sn: string
  /** 200: the device may be bound. */
  resCode: number
  errorMsg: string
}

export interface CorrectionRecord {
  id: string
  plantName: string
  correctionStartTime: string
  correctionEndTime: string
  operatorName: string
  createdTime: string
  statusName: string
}
