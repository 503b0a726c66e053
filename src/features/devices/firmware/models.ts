import { getAllDeviceTypeListApi } from '@/api/firmware'
import { FirmwareTypeGroup } from '@/core/enums'
import { resultOr } from '@/core/requests/reading'
import { writeDeviceModelCaches } from '@/features/device-kit/firmware/library'

/** Keeps a series' device models on the phone: on site, devices and their packages are known by them. */
export async function keepModels(
  series: string,
  types: readonly string[],
  typeGroup: FirmwareTypeGroup = FirmwareTypeGroup.FIRMWARE,
): Promise<void> {
  const models = await getAllDeviceTypeListApi({
    productTypeCodeList: [...types],
    deviceModel: '',
    typeGroup,
  })
  writeDeviceModelCaches(series, resultOr(models, []))
}
