import { getDeviceDetailsApi } from '@/api/device'
import { plantBindingDevApi } from '@/api/plant'
import { t } from '@/core/locale/i18n'
import type { BoundDevice } from '@/core/records/plant'
import { useCreation } from '@/core/requests/create-once'
import { outcomeOf } from '@/core/requests/outcome'

type Binding = Parameters<typeof plantBindingDevApi>[0]

/** The device, when it belongs to the plant already. */
async function find({ deviceSn: sn, plantId }: Binding): Promise<BoundDevice | null | undefined> {
  const outcome = await outcomeOf(getDeviceDetailsApi({ sn }))
  if (outcome.state === 'unknown') return undefined
  // A device that nobody has bound can be a reason to refuse.
  const device = outcome.state === 'done' ? outcome.result : undefined
  if (!device?.powerPlantId || device.powerPlantId !== plantId) return null
  return { productTypeCode: device.productTypeCode ?? '', pictureUrl: device.productIconUrl ?? '' }
}

/** Binds a device to a plant, once. */
export const useBinding = (arrive: (device: BoundDevice, binding: Binding) => void) =>
  useCreation({
    create: plantBindingDevApi,
    find,
    arrive,
    text: t('solvane.app.userDetails.addequipment.bindEquipement'),
  })
