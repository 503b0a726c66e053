/** What a PV module's data sheet tells. */
export interface PvModuleData {
  /**
   * Like the other figures here, it can be missing, null, a number or text. Convert before
   * arithmetic: "550" + 5 gives "5505".
   */
  maxPower?: number | string | null
  moduleLength?: number | string | null
  moduleWidth?: number | string | null
  optimumVoltage?: number | string | null
  optimumCurrent?: number | string | null
  openVoltage?: number | string | null
  shortCurrent?: number | string | null
  maxPowerRate?: number | string | null
  openVoltageRate?: number | string | null
  shortCurrentRate?: number | string | null
  moduleTypeName?: string | null
  cellNum?: number | string | null
  cellTechnologyName?: string | null
  /** 1 two-sided. */
  twoSideModules?: number | null
  moduleEfficiency?: number | string | null
  /**
   * Text only, unlike the figures around it.
   */
  minAndMaxPowerTolerance?: string | null
  moduleWeight?: number | string | null
  moduleThickness?: number | string | null
  nominalTemperature?: number | string | null
  designLifespan?: number | string | null
  maxSystemVoltage?: number | string | null
  firstYearDecayRate?: number | string | null
  annualDecayRate?: number | string | null
}

/** A string of modules on an inverter's input. Saved whole, with fields that the app doesn't know. */
export interface PvStringConfig extends PvModuleData {
  /**
   * Number or text, so bring both sides to one type before comparing: 1 === "1" is false.
   */
  pvStringNo: number | string
  sn: string
  manufacturerId?: string | number | null
  manufacturerName?: string | null
  moduleTypeId?: string | number | null
  moduleName?: string | null
  moduleSize?: number | string | null
  /** Degrees, as `dipAngle`. */
  orientationAngle?: number | string | null
  dipAngle?: number | string | null
  /**
   * Every declared field, inherited ones included, must fit this type; `string` would not compile
   * beside the numeric fields.
   */
  [field: string]: unknown
}

export interface PvModuleType extends PvModuleData {
  id: string | number
  moduleName: string
}

export interface ModuleManufacturer {
  manufacturersId: string | number
  manufacturersName: string
  /**
   * The maker is known only from the entry that holds the module, as `PvModuleType` has no field
   * for it. Keep the two together when a module is picked from the list.
   */
  moduleList: PvModuleType[]
}
