import type { GridCodeStandard } from '@/core/grid-code/types'

/** A grid-code package as the cloud lists it. */
export interface GridCodeRecord extends GridCodeStandard {
  id: string | number
  /** JSON text of an object from register address to value. */
  params: string
}

export interface GridCodeCountryGroup {
  country: string
  countryName: string
  i18nKey: string
  grisStdCodeStandardBOList: GridCodeRecord[]
}

export interface DeviceGridCodeInfo {
  standard?: string
  id?: string | number
}

export interface GridCodeSendReply {
  recordId: string | number
  /** False: the package doesn't suit the device, for the reasons listed. */
  isValidSuccess?: boolean
  errorDetailList?: { paramName: string; errorReason: string }[]
}

export interface GridCodeSendResult {
  /** 2 done, 3 failed, else under way. */
  status: number
  statusName: string
  reasonStatusName: string
}
