/** An entry of a dictionary that the server keeps. */
export interface DictEntry {
  id: string
  pid: string
  dictKey: string | null
  /** The coded value: compare it as a number, for it comes in both forms. */
  dictValue: number | string
  i18nKey: string | null
  description: string | null
  sort: number | null
  colour: string | null
  dictStatus: number
  tenantId: string | null
  remark: string | null
  createdTime: string
  createdById: string
  updatedTime: string | null
  updatedById: string
  delFlag: number
  /** In the language of the request. */
  labelName: string
  /** Means something else in each dictionary; for a currency the highest price per kWh, as text. */
  attribute: string | null
}

export interface ElectricityPriceDict {
  internal: boolean
  dictList: DictEntry[]
}

/** A value that a device parameter can take. */
export interface ParamDictItem {
  id: string
  dictLabel: string
  value: string
}
