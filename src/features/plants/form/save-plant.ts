import { getCorrectionRecordPageApi, getPlantByIdApi, updatePowerPlantApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import type { PlantForm } from '@/core/records/plant'
import { onceSender } from '@/core/requests/send-once'
import { hideToast } from '@/runtime'

/** Saves changes of a plant; gives whether they are saved. Each save can have past earnings worked out again, once. */
export function plantSaver(plantId: string) {
  const newestCorrection = async () => {
    const reply = await getCorrectionRecordPageApi({ plantIdList: [plantId], pageNo: 1, pageSize: 1 })
    return isSuccess(reply) ? (reply.result?.records?.[0]?.id ?? '') : undefined
  }
  let sent = ''
  let before: string | undefined
  let send = onceSender()
  const isCorrected = async () => {
    // Whom the cloud shows no corrections could never find out. By the same prices a second one changes nothing.
    if (before === undefined) return false
    const now = await newestCorrection()
    return now === undefined ? undefined : now !== before
  }

  /** The same values change nothing when they come twice. Only a new owner can't be made again, and then the plant has him. */
  async function saveAgain(plant: PlantForm): Promise<boolean> {
    if (plant.ownerName && !plant.ownerId) {
      const { result } = await getPlantByIdApi({ plantId })
      if (result?.ownerId && result.ownerName === plant.ownerName) return true
    }
    return isSuccess(await updatePowerPlantApi(plant))
  }

  return async function save(plant: PlantForm): Promise<boolean> {
    if (!plant.priceSetBO?.isRevenueCorrection) {
      // The HTTP client has told of a failure, and it may be none.
      const reply = await updatePowerPlantApi(plant).catch(hideToast)
      return reply ? isSuccess(reply) : saveAgain(plant)
    }
    const text = JSON.stringify(plant)
    // Other prices or another period make another correction.
    if (text !== sent) {
      before = await newestCorrection()
      sent = text
      send = onceSender()
    }
    return Boolean(await send(() => updatePowerPlantApi(plant), isCorrected))
  }
}
