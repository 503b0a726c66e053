import { ref, type Ref } from 'vue'
import { tellInEmptyCharts } from '@/components/charts/empty-chart'
import { t } from '@/core/locale/i18n'
import { hasButtonPermission } from '@/core/session/permissions'

/** Empty charts of all the user's plants lead to the first one, once the page knows that he has none. */
export function useFirstPlant(button: string, open: () => unknown): Ref<boolean> {
  const hasNoPlant = ref(false)
  tellInEmptyCharts(() =>
    hasNoPlant.value && hasButtonPermission('ToCreateStationPage')
      ? { hint: t('solvane.app.component.emptyHint.firstPlant'), button: t(button), open }
      : undefined,
  )
  return hasNoPlant
}
