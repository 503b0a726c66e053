import type { RenderType } from '@/core/enums'

/** A reported parameter; the unit is part of the value. */
export interface ParamEntry {
  paramName: string
  paramValue: string
  paramFormat?: string
  renderType: RenderType
  /** Code of a chosen option. */
  label: string | null
  /** Dictionary of the bits or options, else empty. */
  dictId: string
}

export interface ParamGroupEntry {
  id: string
  /** The title itself, in the user's language. */
  i18nKey: string
  parentId: string | null
  paramList: ParamEntry[]
  childParamGroupListTree: ParamGroupEntry[] | null
}

/** Parameters that the user can pick for his own list. */
export interface CustomParamGroup {
  thingModelId: string
  groupName: string
  paramList: { paramKey: string; paramName: string; isSelected: boolean }[]
  isSelected?: boolean
}

export interface ParamValueRange {
  minValue: number | string
  maxValue: number | string
  /** The bound itself is excluded. */
  minOpen: boolean
  maxOpen: boolean
}

/** A parameter that can be set through the cloud. */
export interface CloudParamItem {
  name: string
  paramKey: string
  renderType: RenderType
  /** Binary digits with bit 0 last, an option's code, or the value itself. */
  paramValue?: string | null
  /** Text of the chosen option. */
  detailName?: string | null
  paramUnit?: string | null
  dictId?: string | number | null
  /** Takes the place of the two bounds. */
  rangeList?: ParamValueRange[] | null
  minValue?: number | string | null
  maxValue?: number | string | null
  /** Decimals that may be typed: none for 1, one for 10 and so on. */
  ratio?: number | string | null
}

export interface CloudParamGroup {
  name: string
  groupId: string | number
  paramList: CloudParamItem[]
}

export interface ParamSendRequest {
  paramList: Record<string, string | number>
  snList: string[]
}

export interface ParamSendRecordQuery {
  batchId: string
  createdEndTime: number
  createdStartTime: number
  deviceName: string
  includeSubOrganization: number
  organizationId: string
  organizationIds: string[]
  ownerId: string
  pageNo: number
  pageSize: number
  paramKey: string
  plantName: string
  productTypeCode: string
  sn: string
  status: string
  tenantId: string
}

export interface ParamSendRecord {
  /** "1" sent without a result yet, "2" done, "3" failed, "4" tried again. */
  status: string
  reasonStatusName: string
}

export interface ControllerParam {
  paramKey: string
  /** 1 start-up, 2 shut-down, 3 reset. */
  paramSign: number
  paramName: string
}
