import { getCorrectionRecordPageApi, getPlantByIdApi, updatePowerPlantApi } from '@/api/plant'
import { accepted, isSuccess } from '@/core/http/envelope'
import { takeOver } from '@/core/http/telling'
import type { PlantForm } from '@/core/records/plant'
import { sendAgain } from '@/core/requests/send-again'
import { onceSender } from '@/core/requests/send-once'

/** Saves changes of a plant; gives whether they are saved. Each save can have past earnings worked out again, once. */
export function plantSaver(plantId: string) {
  const newestCorrection = async () => {
    const reply = await getCorrectionRecordPageApi({ plantIdList: [plantId], pageNo: 1, pageSize: 1 })
    // Not everybody may look at them.
    takeOver(reply)
    return isSuccess(reply) ? (reply.result?.records?.[0]?.id ?? '') : undefined
  }
  let sent = ''
  let before: string | undefined
  const send = onceSender()
  const isCorrected = async () => {
    // Whom the cloud shows no corrections could never find out. By the same prices a second one changes nothing.
    if (before === undefined) return false
    const now = await newestCorrection()
    return now === undefined ? undefined : now !== before
  }

  /** The same values change nothing when they come twice. Only a new owner can't be made again, and then the plant has him. */
  async function saveAgain(plant: PlantForm) {
    if (plant.ownerName && !plant.ownerId) {
      const found = await getPlantByIdApi({ plantId })
      if (found.result?.ownerId && found.result.ownerName === plant.ownerName) return found
    }
    return updatePowerPlantApi(plant)
  }

  return async function save(plant: PlantForm): Promise<boolean> {
    const request = () => updatePowerPlantApi(plant)
    if (!plant.priceSetBO?.isRevenueCorrection) {
      accepted(await sendAgain(request, () => saveAgain(plant)))
      return true
    }
    const text = JSON.stringify(plant)
    // Other prices or another period make another correction.
    if (text !== sent) {
      before = await newestCorrection()
      sent = text
    }
    return Boolean(await send(request, isCorrected))
  }
}
