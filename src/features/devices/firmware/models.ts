import { getAllDeviceTypeListApi } from '@/api/firmware'
import { FirmwareTypeGroup } from '@/core/enums'
import { resultOr } from '@/core/requests/reading'
import { writeDeviceModelCaches } from './library'

/** Keeps a series' device models on the phone: on site, devices and their packages are known by them. */
export async function keepModels(series: string, types: readonly string[]): Promise<void> {
  const models = await getAllDeviceTypeListApi({
    productTypeCodeList: [...types],
    deviceModel: '',
    typeGroup: FirmwareTypeGroup.FIRMWARE,
  })
  writeDeviceModelCaches(series, resultOr(models, []))
}
