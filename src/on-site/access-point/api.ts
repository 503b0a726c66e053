import type { ChartDateType, UpgradeStatus } from '@/core/enums'
import type { RawValueMap } from '@/on-site/codec'
import type { ParamRequestEntry } from '@/on-site/parameters/rows'
import { localDebugHttp, type LocalRequestOptions, type LocalResponse } from './client'
import type { DEVICE_BUSY } from './operations'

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
  /** Pieces are counted from 1. */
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

export const localWriteParamsApi = (
  request: LocalParamRequest,
  options?: LocalRequestOptions,
): Promise<WriteReply> => localDebugHttp.body('writeParams', request, options)

/** `time` as "YYYY-MM-DD", "YYYY-MM" or "YYYY"; empty for the whole life. */
export const localChartApi = (
  request: { time: string; type: ChartDateType; SN: string },
  options?: LocalRequestOptions,
): Promise<LocalChart> => localDebugHttp.body('chart', request, options)

/** Puts the module on a home network. */
export const stationForm = (ssid: string, password: string): string =>
  `sta_ssid=${encodeURIComponent(ssid)}&sta_sec=${password ? 'enable' : 'disable'}&sta_key=${encodeURIComponent(password)}`

/** Status 200 means accepted. */
export const localStaConfigApi = (form: string, options: LocalRequestOptions = {}): Promise<LocalResponse> =>
  localDebugHttp.response('stationConfig', form, options)

export const localStaConfigAgainApi = localStaConfigApi

export const localStaStatusApi = (options?: LocalRequestOptions): Promise<StationStatus> =>
  localDebugHttp.body('stationStatus', undefined, options)

export const localDisconnectTimeApi = (form: string): Promise<unknown> =>
  localDebugHttp.body('disconnectTime', form)

export const localUpgradeStartApi = (
  request: LocalUpgradeRequest,
  options?: LocalRequestOptions,
): Promise<unknown> => localDebugHttp.body('upgradeStart', request, options)

export const localUpgradeChunkInfoApi = (
  chunk: LocalUpgradeChunk,
  options?: LocalRequestOptions,
): Promise<unknown> => localDebugHttp.body('upgradeChunkInfo', chunk, options)

/** A whole package or one chunk. */
export const localUpgradeFileApi = (bytes: Uint8Array, options?: LocalRequestOptions): Promise<unknown> =>
  localDebugHttp.body('upgradeFile', bytes, options)

export const localUpgradeStatusApi = (
  request: Omit<LocalUpgradeRequest, 'upgrade_type'>,
  options?: LocalRequestOptions,
): Promise<LocalUpgradeStatus> => localDebugHttp.body('upgradeStatus', request, options)

export const localUpgradeStartOldApi = (form: string): Promise<unknown> =>
  localDebugHttp.body('upgradeStartOld', form)

/** Only a 2xx status means that the module took the file; else the body tells the user why not. */
export const localUpgradeFileOldApi = (
  bytes: Uint8Array,
  options: LocalRequestOptions = {},
): Promise<LocalResponse<string>> => localDebugHttp.response('upgradeFileOld', bytes, options)
