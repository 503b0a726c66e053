import { computed } from 'vue'
import { getAlarmDataApi } from '@/api/alarm'
import { usePage } from '@/core/navigation/page'
import { useAnswer } from '@/core/requests/reading'
import { onReturn } from '@/core/navigation/on-return'
import { alarmLinks, type AlarmLinks } from './links'

/** The alarm that the page was opened for; null when there is none. */
export function useAlarm(operation?: string) {
  const page = usePage<'AlarmDetails' | 'Intl_AlarmDetail'>()
  const id = String(page.params.id ?? '')
  const { data: alarm, state, problem, reload } = useAnswer(() => getAlarmDataApi({ id }, operation), null)
  // A work order may have been made of it.
  onReturn(reload)

  const links = computed(() => (alarm.value ? alarmLinks(alarm.value) : {}))
  /** The tap of a row; none where it leads nowhere. */
  const open = (name: keyof AlarmLinks) => {
    const link = links.value[name]
    return link && (() => page.push(link.route, link.params))
  }
  return { id, alarm, state, problem, reload, open }
}
