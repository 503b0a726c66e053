import { chunk } from 'es-toolkit'
import { localReadParamsApi, localWriteParamsApi, type WriteReply } from '@/near-end/access-point/api'
import type { LocalRequestOptions } from '@/near-end/access-point/client'
import { buildBleReadRequest } from '@/near-end/ble/frames'
import { isEcho, type useBleCommand } from '@/near-end/ble/use-ble-command'
import type { RawValueMap } from '@/near-end/codec'
import { DeviceRefusal } from '@/near-end/errors'
import type { PointTable, PointTableParam } from '@/near-end/tables/types'
import { buildParamRequest, paramDetail, type LocalParamItem } from './rows'

/** A way to a device's registers. Values are raw. */
export interface ParamLink {
  read(sn: string, rows: readonly PointTableParam[], options?: LocalRequestOptions): Promise<RawValueMap>
  readAll(sn: string, table?: PointTable, options?: LocalRequestOptions): Promise<RawValueMap>
  /** Nothing in the reply when the device did not confirm the value. */
  write(sn: string, value: number | string, item: LocalParamItem): Promise<Partial<WriteReply>>
}

async function readOverAccessPoint(...request: Parameters<typeof localReadParamsApi>): Promise<RawValueMap> {
  const reply = await localReadParamsApi(...request)
  if (typeof reply === 'string' || !reply?.params) throw new DeviceRefusal('The device is busy')
  return reply.params
}

export const accessPointLink: ParamLink = {
  async read(sn, rows, options) {
    // A request that names none asks for all.
    if (!rows.length) return {}
    const { deviceRequestParams: params } = buildParamRequest(rows)
    return readOverAccessPoint({ param_num: params.length, SN: sn, params }, options)
  },
  readAll: (sn, _table, options) => readOverAccessPoint({ param_num: 0, SN: sn }, options),
  write: (sn, value, { deviceRequestParams }) =>
    localWriteParamsApi({ SN: sn, param_num: 1, params: [{ ...deviceRequestParams, value }] }),
}

/** So that a request fits into one write. */
const PARAMS_IN_FRAME = 18

export const bluetoothLink = (ble: ReturnType<typeof useBleCommand>): ParamLink => ({
  async read(sn, rows) {
    let values: RawValueMap = {}
    for (const part of chunk([...rows], PARAMS_IN_FRAME)) {
      values = await ble.getRealTimeParameters(ble.singleParamsRead(buildBleReadRequest(part), sn))
    }
    return values
  },
  readAll: (sn, table) =>
    ble.getRealTimeParameters(ble.totalParamsRead(sn, table?.paramList.map(paramDetail))),
  async write(sn, value, item) {
    const { hexSendDataStr, data } = ble.writeSingleParamData(sn, value, item)
    return isEcho(await ble.writeSingleParamFnc(data), hexSendDataStr) ? { params: [{ state: 1 }] } : {}
  },
})
