import { isInternationalSite } from '@/core/locale/locale-store'
import { useSearchWords } from '@/features/search/words'

/** Both sites' alarm searches; cleaning the cache removes them, too. */
const KEY = 'warningList'

/** Words that found alarms. */
export const useAlarmWords = () => useSearchWords(KEY, isInternationalSite())
