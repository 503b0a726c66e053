import type { ChartDateType, UpgradeStatus } from '@/core/enums'
import type { RawValueMap } from '@/near-end/codec'
import type { ParamRequestEntry } from '@/near-end/parameters/rows'
import { localDebugHttp, type LocalRequestOptions, type LocalResponse } from './client'

/** One device behind the module. */
export interface TopologyRecord {
  SN: string
  device_type: number
  protocol_ver: string
}

export interface LocalParamRequest {
  SN: string
  /** 0 without `params` means every parameter. */
  param_num: number
  params?: ParamRequestEntry[]
}

/** A busy device answers a read with this text. */
export const DEVICE_BUSY = 'wait wait me'
export type ReadReply = { params: RawValueMap } | typeof DEVICE_BUSY

export interface WriteReply {
  /** In the order of the request; `state` 1 is written. */
  params: { state: number }[]
}

export interface LocalChart {
  timeX: string[]
  dataY: (number | undefined)[]
  eqDaySum?: number
  eqMonthSum?: number
  eqYearSum?: number
  eqTotalSum?: number
}

export interface StationStatus {
  /** 0 still connecting, 1 connected, anything else failed. */
  ConnectStatus: number | string
  ErrReason?: number | string
}

export interface LocalUpgradeRequest {
  upgrade_type: number
  upgrade_num: 1
  sn_list: [sn: string]
}

export interface LocalUpgradeChunk extends LocalUpgradeRequest {
  chunk_coun: number
  current_chunk_size: number
  /** From 1. */
  current_chunk_index: number
}

export interface LocalUpgradeStatus {
  requst_list: {
    result: UpgradeStatus | string
    /** Step 0 to 18; from 10 on the device holds the file. */
    status: number | string
    percent: number | string
  }[]
}

type Complete = LocalRequestOptions & { needCompleteResponseBody: true }
type Topology = { records?: TopologyRecord[] }

/** The devices behind the module. A module from before this service answers status 404. */
export function localTopologyApi(options: Complete): Promise<LocalResponse<Topology>>
export function localTopologyApi(options?: LocalRequestOptions): Promise<Topology>
export function localTopologyApi(options: LocalRequestOptions = {}) {
  return localDebugHttp[options.needCompleteResponseBody ? 'response' : 'body'](
    'topology',
    undefined,
    options,
  )
}

export const localReadParamsApi = (
  request: LocalParamRequest,
  options?: LocalRequestOptions,
): Promise<ReadReply> => localDebugHttp.body('readParams', request, options)

export const localWriteParamsApi = (request: LocalParamRequest): Promise<WriteReply> =>
  localDebugHttp.body('writeParams', request)

/** `time` as "YYYY-MM-DD", "YYYY-MM" or "YYYY"; empty for the whole life. */
export const localChartApi = (request: {
  time: string
  type: ChartDateType
  SN: string
}): Promise<LocalChart> => localDebugHttp.body('chart', request)

/** Puts the module on a home network. */
export const stationForm = (ssid: string, password: string): string =>
  `sta_ssid=${encodeURIComponent(ssid)}&sta_sec=${password ? 'enable' : 'disable'}&sta_key=${encodeURIComponent(password)}`

/** Status 200 means accepted. */
export const localStaConfigApi = (form: string): Promise<LocalResponse> =>
  localDebugHttp.response('stationConfig', form, {})

export const localStaConfigAgainApi = localStaConfigApi

export const localStaStatusApi = (): Promise<StationStatus> => localDebugHttp.body('stationStatus')

export const localDisconnectTimeApi = (form: string): Promise<unknown> =>
  localDebugHttp.body('disconnectTime', form)

export const localUpgradeStartApi = (request: LocalUpgradeRequest): Promise<unknown> =>
  localDebugHttp.body('upgradeStart', request)

export const localUpgradeChunkInfoApi = (chunk: LocalUpgradeChunk): Promise<unknown> =>
  localDebugHttp.body('upgradeChunkInfo', chunk)

/** A whole package or one chunk. */
export const localUpgradeFileApi = (bytes: Uint8Array): Promise<unknown> =>
  localDebugHttp.body('upgradeFile', bytes)

export const localUpgradeStatusApi = (
  request: Omit<LocalUpgradeRequest, 'upgrade_type'>,
): Promise<LocalUpgradeStatus> => localDebugHttp.body('upgradeStatus', request)

export const localUpgradeStartOldApi = (form: string): Promise<unknown> =>
  localDebugHttp.body('upgradeStartOld', form)

/** Only a 2xx status means that the module took the file; else the body tells the user why not. */
export const localUpgradeFileOldApi = (
  bytes: Uint8Array,
  options: LocalRequestOptions = {},
): Promise<LocalResponse<string>> => localDebugHttp.response('upgradeFileOld', bytes, options)
