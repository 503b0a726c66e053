import dayjs from 'dayjs'
import { FetchStatus } from '@/core/enums'
import { LinkTimeout } from '@/on-site/errors'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { allParamSaveToFile } from '@/on-site/records/record-files'
import { RecordBusinessType, type ParameterRecord } from '@/on-site/records/types'
import { decModbusToPowerstage } from '@/on-site/sci/address'
import { buildFrameBuffer } from '@/on-site/sci/crc16'
import { createSciSingleSrameByModbus } from '@/on-site/sci/frames'
import { answerOrNothing } from '@/on-site/sci/request'
import type { PointTableParam } from '@/on-site/tables/types'
import { pause } from '@/on-site/waiting'
import type { AcquisitionRun } from './run'
import { recordSource, savedRecord } from './saved-record'

/** Between two reads the device needs a moment. */
const READ_PAUSE = 100

/** Reads every parameter of the point table and saves one file a source. */
export async function initGetParamFile(
  run: AcquisitionRun,
  paramList: readonly Pick<PointTableParam, 'modbus_addr'>[],
): Promise<FetchStatus> {
  const { link, device, onProgress, signal } = run
  const store = useLocalDebugStore()
  const addresses = paramList.map((row) => row.modbus_addr).filter(Boolean)
  const sources = run.sources.map(({ key }) => ({
    source: Number(key),
    addresses: addresses.filter((address) => decModbusToPowerstage(address).device === Number(key)),
  }))
  const total = sources.reduce((sum, source) => sum + source.addresses.length, 0)
  if (!total) return FetchStatus.NO_DATA

  let current = 0
  let saved = 0
  for (const { source, addresses } of sources) {
    const items: Uint8Array[] = []
    let answers = 0
    for (const address of addresses) {
      const frame = createSciSingleSrameByModbus(address)
      const reply = await answerOrNothing(
        link,
        () => ({ frame }),
        (bytes) => bytes,
        4,
        500,
        signal,
      )
      if (reply) answers++
      items.push(parameterItem(address, reply))
      onProgress(Math.floor((100 * ++current) / total))
      await pause(READ_PAUSE, signal)
    }
    // A file of nothing but zeros would pass for the device's settings.
    if (!answers) continue
    const now = dayjs()
    const fileName = `${store.generateUniqueId(
      device.sn,
      device.productProtocol,
      RecordBusinessType.PARAMETER,
      source,
      now.format('YYYY-MM-DD HH-mm-ss'),
    )}.qxd`
    const record: ParameterRecord = {
      ...savedRecord(device),
      id: store.generateUniqueId(device.sn, device.productProtocol, source),
      businessType: RecordBusinessType.PARAMETER,
      sourceValue: String(source),
      savedFilePath: await allParamSaveToFile(recordSource(run, source), items, fileName),
      fileName,
    }
    store.updateFaultRecord(record.id, record)
    store.addLocalFaultRecordList(record)
    saved++
  }
  if (!saved) throw new LinkTimeout('No parameter could be read')
  return FetchStatus.SUCCESS
}

/** A parameter that stays unanswered is listed with the value 0. */
function parameterItem(address: string, reply?: Uint8Array): Uint8Array {
  const { powerstage, device, group, id } = decModbusToPowerstage(address)
  const [lwLowData = 0, lwHighData = 0, hwLowData = 0, hwHighData = 0] = reply?.subarray(7) ?? []
  return buildFrameBuffer({
    ucID: id,
    ucGroup: group,
    deviceIdx: powerstage * 16 + device,
    ucRsv: 0,
    lwLowData,
    lwHighData,
    hwLowData,
    hwHighData,
  })
}
