import { pick } from 'es-toolkit'
import { computed, ref } from 'vue'
import { getPlantByIdApi, getPlantDataByIdApi } from '@/api/plant'
import { isManagedPlant } from '@/app/managed-plant'
import { usePage } from '@/core/navigation/page'
import { useSubject } from '@/core/navigation/page-subject'
import type { PlantListItem, PlantRecord, PlantStatistics } from '@/core/records/plant'
import { newestOnly } from '@/core/requests/newest-only'
import { useAnswer } from '@/core/requests/reading'

/** What is enough to show a plant at a glance. */
export type PlantGlance = Pick<PlantRecord, 'id' | 'name' | 'status' | 'powerPlantType' | 'timezone'> &
  Partial<PlantRecord>

const glanceAt = ({ id, name, status, powerPlantType, timezone }: PlantListItem): PlantGlance => ({
  id,
  name,
  status,
  powerPlantType: String(powerPlantType),
  timezone,
})

/**
 * A plant's record and figures, and whether the user manages it. What is known stands until its successor comes; the first
 * to be known is what the list said.
 */
function usePlant(plantId: string, listed?: PlantListItem) {
  // The cloud answers with nothing for a plant that it doesn't know.
  const record = useAnswer(() => getPlantByIdApi({ plantId }), {} as PlantRecord)
  const figures = useAnswer<Partial<PlantStatistics>>(() => getPlantDataByIdApi({ plantId }), {})

  /** False until the cloud has said so. */
  const managed = ref(false)
  const askWhoManages = newestOnly(() => isManagedPlant(plantId))
  async function findManager(): Promise<void> {
    managed.value = (await askWhoManages()) ?? managed.value
  }
  void findManager()

  const plant = computed(() => (record.data.value?.id ? record.data.value : undefined))
  useSubject(() => (plant.value ?? listed)?.name)
  return {
    plant,
    // An answer without the plant says that it is gone.
    glance: computed(() => plant.value ?? (listed && !record.data.value ? glanceAt(listed) : undefined)),
    state: record.state,
    problem: record.problem,
    figures: computed<PlantTabProps['figures']>(
      () => figures.data.value ?? (listed && pick(listed, ['todayKwh', 'monthKwh'])),
    ),
    managed,
    reload: () => Promise.all([record.reload(), figures.reload(), findManager()]),
  }
}

/** What a tab of a plant's page is given. */
export interface PlantTabProps {
  plant: PlantRecord
  /** Missing until they are known. */
  figures?: Partial<PlantStatistics>
  managed: boolean
}

export type KnownPlant = ReturnType<typeof usePlant>

/** The plant that a page was opened for. */
export function usePlantOfPage(): KnownPlant {
  const { params } = usePage<'StationDetail' | 'IntlStationDetail'>()
  return usePlant(String(params.stationId ?? ''), params.plant as PlantListItem | undefined)
}
