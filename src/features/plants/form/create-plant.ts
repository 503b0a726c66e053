import { creationPowerPlantApi, getAppPlantMatrixApi } from '@/api/plant'
import { isSuccess, type ApiEnvelope } from '@/core/http/envelope'
import type { PlantForm, PlantListItem } from '@/core/records/plant'
import { useCreation } from '@/core/requests/create-once'

/** The user's plants of a name. */
async function namesakes(plantName: string): Promise<ApiEnvelope<PlantListItem[]>> {
  const reply = await getAppPlantMatrixApi({ plantName, pageNo: 1, pageSize: 50 })
  return { ...reply, result: reply.result?.records?.filter(({ name }) => name === plantName) ?? [] }
}

export function usePlantCreation(arrive: (plantId: string, plant: PlantForm) => void) {
  /** Plants that stood there before, by their name: none of them is the new one. */
  const older = new Map<string, string[]>()

  return useCreation({
    async create(plant: PlantForm) {
      const { name = '' } = plant
      if (!older.has(name)) {
        const before = await namesakes(name)
        // Without them nobody could tell the new plant from an older one if its answer got lost: nothing is sent yet.
        if (!isSuccess(before)) return { ...before, result: { plantId: '' } }
        older.set(
          name,
          before.result.map(({ id }) => id),
        )
      }
      return creationPowerPlantApi(plant)
    },
    async find(plant: PlantForm) {
      const known = older.get(plant.name ?? '')
      // Nothing has been sent.
      if (!known) return null
      const now = await namesakes(plant.name ?? '')
      if (!isSuccess(now)) return undefined
      const made = now.result.find(
        ({ id, userKwp }) => !known.includes(id) && userKwp === Number(plant.userKwp),
      )
      return made ? { plantId: made.id } : null
    },
    arrive: ({ plantId }, plant) => arrive(plantId, plant),
  })
}
