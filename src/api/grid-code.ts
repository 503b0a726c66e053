/*
 * Looks up grid codes, reads the one of a device and sends a new one to it. Sending and learning
 * the outcome are separate steps: `distributeGridCodeApi` starts the sending, and
 * `gridCodeSendResultApi` asks later, with a `recordId`, how it went.
 */
import { endpoint } from '@/core/http/endpoint'
import type {
  DeviceGridCodeInfo,
  GridCodeCountryGroup,
  GridCodeSendReply,
  GridCodeSendResult,
} from '@/core/records/grid-code'

/** Grid codes of a series, or of one type and protocol version. */
export const gridCodeListApi = endpoint<
  { productSeries: string } | { productTypeCode: string; productModelcode: string },
  GridCodeCountryGroup[] | null
>('/device/devPowerGridStdCodeModel/gridCodeList')
/**
 * `json` arrives as text and has to be parsed before its contents can be read.
 */
export const getGrisStdCodeByIdApi = endpoint<
  { id: string | number },
  { json: string; countryName: string; standard: string }
>('/device/devPowerGridStdCodeModel/getGrisStdCodeById')

export const appGetInfoBySnApi = endpoint<{ sn: string }, DeviceGridCodeInfo | null>(
  '/device/devPowerGridStdCodeModel/appGetInfoBySn',
  {
    as: 'form',
  },
)
export const gridCodeListBySnApi = endpoint<{ sn: string }, GridCodeCountryGroup[] | null>(
  '/device/devPowerGridStdCodeModel/gridCodeListBySn',
)
/**
 * Marked `once`, as it writes to a device. The grid code is called `codeId` here.
 */
export const distributeGridCodeApi = endpoint<{ codeId: string | number; sn: string }, GridCodeSendReply>(
  '/device/devPowerGridStdCodeModel/distributeGridCode',
  { once: true },
)
/**
 * `id` and `recordId` have the same type, so the compiler does not notice if they are swapped.
 */
export const gridCodeSendResultApi = endpoint<
  { id: string | number; sn: string; recordId: string | number },
  GridCodeSendResult
>('/device/devPowerGridStdCodeModel/gridCodeSendResult')
