import dayjs from 'dayjs'
import { getDeviceModelByDeviceCode } from '@/on-site/devices'
import type { RecordSource } from '@/on-site/records/qxd-file'
import { convertModbusAddress } from '@/on-site/sci/address'
import type { AcquisitionRun } from './run'

/** What records of every kind tell of their device and of the moment they are saved. */
export const savedRecord = (device: AcquisitionRun['device']) => ({
  sn: device.sn,
  deviceType: device.productTypeCode,
  deviceProtocol: device.productProtocol,
  deviceSeries: getDeviceModelByDeviceCode(device.productTypeCode),
  fileSaveTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  uploaded: false,
})

/** For the head of a record file. */
export function recordSource({ device, link }: AcquisitionRun, source: number): RecordSource {
  const lastValue = (id: number) => link.realTimeParamesValues[convertModbusAddress(0, source, 0, id)] ?? 0
  return {
    sn: device.sn,
    productTypeCode: device.productTypeCode,
    source,
    model: lastValue(0),
    protocol: lastValue(4),
  }
}
