import { creationPowerPlantApi, getAppPlantMatrixApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { PlantForm } from '@/core/records/plant'
import { useChange } from '@/core/requests/change'
import { outcomeOf } from '@/core/requests/outcome'
import { showToast } from '@/runtime'

/** The plant as the list has it; null where there is none, undefined without an answer. */
async function findPlant({ name = '', userKwp }: PlantForm): Promise<string | null | undefined> {
  const reply = await getAppPlantMatrixApi({ plantName: name, pageNo: 1, pageSize: 50 }).catch(
    () => undefined,
  )
  if (!isSuccess(reply)) return undefined
  const isIt = (one: { name: string; userKwp: number }) =>
    one.name === name && one.userKwp === Number(userKwp)
  return reply?.result?.records.find(isIt)?.id ?? null
}

/** Creates a plant once, also when the answer gets lost: then the list of plants tells. */
export function useCreation(arrive: (plantId: string) => void) {
  let isUnsure = false

  return useChange(async (body: PlantForm): Promise<void> => {
    if (isUnsure) {
      const found = await findPlant(body)
      if (found) return arrive(found)
      if (found === undefined) return
    }
    const outcome = await outcomeOf(creationPowerPlantApi(body))
    if (outcome.state === 'done') return arrive(outcome.result.plantId)
    if (outcome.state === 'refused') return
    isUnsure = true
    const found = await findPlant(body)
    if (found) arrive(found)
    else showToast(t('solvane.app.common.layout.networkError'))
  })
}
