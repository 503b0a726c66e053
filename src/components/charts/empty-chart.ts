import { inject, provide, type InjectionKey } from 'vue'
import { t } from '@/core/locale/i18n'

/** What an empty chart says of how it gets its first values. */
interface WayOn {
  hint?: string
  button?: string
  open?: () => unknown
}
const key: InjectionKey<() => WayOn | undefined> = Symbol('empty chart')

/** For the charts below a component, however deep. Where it gives nothing, they say what will stand there. */
export const tellInEmptyCharts = (wayOn: () => WayOn | undefined): void => provide(key, wayOn)

export function useEmptyChart(): () => WayOn {
  const wayOn = inject(key, undefined)
  return () => wayOn?.() ?? { hint: t('solvane.app.component.emptyHint.values') }
}
