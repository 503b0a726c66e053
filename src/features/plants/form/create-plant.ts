import { creationPowerPlantApi, getAppPlantMatrixApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import type { PlantForm } from '@/core/records/plant'
import { useCreation } from '@/core/requests/create-once'

/** The plant as the list has it. */
async function find({ name = '', userKwp }: PlantForm): Promise<{ plantId: string } | null | undefined> {
  const reply = await getAppPlantMatrixApi({ plantName: name, pageNo: 1, pageSize: 50 }).catch(
    () => undefined,
  )
  if (!isSuccess(reply)) return undefined
  const plant = reply?.result?.records.find((one) => one.name === name && one.userKwp === Number(userKwp))
  return plant ? { plantId: plant.id } : null
}

export const usePlantCreation = (arrive: (plantId: string) => void) =>
  useCreation({ create: creationPowerPlantApi, find, arrive: ({ plantId }) => arrive(plantId) })
