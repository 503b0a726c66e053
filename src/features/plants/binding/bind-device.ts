import { plantBindingDevApi } from '@/api/plant'
import { t } from '@/core/locale/i18n'
import type { BoundDevice } from '@/core/records/plant'
import { useCreation } from '@/core/requests/create-once'
import { findDevice } from '@/features/devices/find-device'

type Binding = Parameters<typeof plantBindingDevApi>[0]

/** The device, when it belongs to the plant already. */
async function find({ deviceSn: sn, plantId }: Binding): Promise<BoundDevice | null | undefined> {
  const device = await findDevice(sn)
  if (device === undefined) return undefined
  if (!device?.powerPlantId || device.powerPlantId !== plantId) return null
  return { productTypeCode: device.productTypeCode ?? '', pictureUrl: device.productIconUrl }
}

/** Binds a device to a plant, once. `code` is what the operation log calls it, unless it is the usual. */
export const useBinding = (arrive: (device: BoundDevice, binding: Binding) => void, code?: string) =>
  useCreation({
    create: (binding: Binding) => plantBindingDevApi(binding, code),
    find,
    arrive,
    text: t('solvane.app.userDetails.addequipment.bindEquipement'),
  })
