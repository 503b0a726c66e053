import { computed, ref } from 'vue'
import { getBackflowPreventionEquipmentsApi } from '@/api/plant'
import { usePage } from '@/core/navigation/page'
import { ofSite } from '@/core/navigation/twins'
import type { BackflowPreventionInfo } from '@/core/records/plant'
import { useAnswer } from '@/core/requests/reading'

/**
 * The devices that keep a plant from feeding the grid, and the way to their page. `visible` tells that there are none:
 * for `NoAntiRefluxDevice`.
 */
export function useAntiRefluxDevice(plantId: string) {
  const page = usePage()
  const visible = ref(false)
  const { data, state, reload } = useAnswer<Partial<BackflowPreventionInfo>>(
    () => getBackflowPreventionEquipmentsApi({ plantId }),
    {},
  )
  const equipmentList = computed(() => data.value?.equipmentList ?? [])

  async function goToAntiRefluxPage(): Promise<void> {
    // Nobody has said yet that there are none.
    if (!data.value) await reload()
    if (!data.value) return
    if (!equipmentList.value.length) return void (visible.value = true)
    await page.push(ofSite('AntiReflux'), {
      equipmentList: equipmentList.value,
      plantId,
    })
  }

  return {
    visible,
    state,
    equipmentList,
    hasAntiRefluxDevice: computed(() => equipmentList.value.length > 0),
    /** Missing until it is known. */
    isOn: computed(() => data.value && Boolean(data.value.statistic?.openedCount)),
    queryAntiRefluxDevice: reload,
    goToAntiRefluxPage,
  }
}
