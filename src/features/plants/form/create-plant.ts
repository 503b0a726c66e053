import { creationPowerPlantApi, getAppPlantMatrixApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import type { PlantForm, PlantListItem } from '@/core/records/plant'
import { useCreation } from '@/core/requests/create-once'
import { noAnswer } from '@/core/requests/no-answer'

/** The user's plants of this name; nothing when the cloud doesn't say. */
async function namesakes({ name = '' }: PlantForm): Promise<PlantListItem[] | undefined> {
  const reply = await getAppPlantMatrixApi({ plantName: name, pageNo: 1, pageSize: 50 })
  return isSuccess(reply) ? (reply.result?.records ?? []).filter((one) => one.name === name) : undefined
}

export function usePlantCreation(arrive: (plantId: string, plant: PlantForm) => void) {
  /** Plants that stood there before, by their name: none of them is the new one. */
  const older = new Map<string, string[]>()

  return useCreation({
    async create(plant: PlantForm) {
      const { name = '' } = plant
      if (!older.has(name))
        older.set(
          name,
          ((await namesakes(plant)) ?? []).map(({ id }) => id),
        )
      return creationPowerPlantApi(plant)
    },
    async find(plant: PlantForm) {
      const known = older.get(plant.name ?? '')
      // Nothing has been sent.
      if (!known) return null
      const found = await namesakes(plant).catch(noAnswer)
      const made = found?.find(({ id, userKwp }) => !known.includes(id) && userKwp === Number(plant.userKwp))
      return found && (made ? { plantId: made.id } : null)
    },
    arrive: ({ plantId }, plant) => arrive(plantId, plant),
  })
}
