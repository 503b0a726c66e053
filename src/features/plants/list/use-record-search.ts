/*
 * Keeps the text in the box apart from the word searched for: `search` copies one to the other and
 * starts the list of the current series, whose query reads the searched word. Answers pass through
 * `fetch` unchanged on their way to the list, and a successful one with records also puts its word
 * into the store's history for that series. Plants and devices have a paged list each, and the
 * current series decides which one is seen.
 */
import { computed, ref } from 'vue'
import { devicePageApi } from '@/api/device'
import { getAppPlantMatrixApi } from '@/api/plant'
import { DeviceName } from '@/core/enums'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import { useStationStore } from '@/core/plants/station-store'
import type { DeviceRecord } from '@/core/records/device'
import type { PlantListItem } from '@/core/records/plant'
import { usePagedList } from '@/core/requests/paged-list'
import { thisUser } from '@/core/session/users-store'
import { showToast } from '@/runtime'
import { lastWords } from '@/features/search/words'
import { isPlants } from './series'

/** Finds plants by name, or devices of a series by serial number and name, and remembers the words that found some. */
export function useRecordSearch(start: string = DeviceName.POWERPLANT) {
  const store = useStationStore()
  const series = ref(start)
  /** What stands in the box, and what was last searched for; empty when the user is to see his history. */
  const keyword = ref('')
  const asked = ref('')

  const history = computed(() => lastWords(store.searchHistoryMap[series.value] ?? []))
  // Taken when the search is set up and asked again when an answer arrives, which may be after a
  // change of user.
  const isSameUser = thisUser()
  function remember(word: string, type: string): void {
    // A word already in the history keeps its place; a new one goes to the front.
    const words = store.searchHistoryMap[type] ?? []
    // What was found late is none of the next user's words.
    if (isSameUser() && !words.includes(word)) store.updateSearchHistoryMap(lastWords([word, ...words]), type)
  }

  const plants = usePagedList({
    followPage: false,
    query: () => ({ plantName: asked.value }),
    async fetch(query) {
      const reply = await getAppPlantMatrixApi(query, 'SearchPowerPlant')
      if (isSuccess(reply) && reply.result?.records?.length) remember(query.plantName, DeviceName.POWERPLANT)
      return reply
    },
  })
  const devices = usePagedList({
    followPage: false,
    query: () => ({ snOrDeviceName: asked.value, parentCode: series.value }),
    async fetch(query) {
      const reply = await devicePageApi(query, 'SearchDevice')
      // Word and series come from the query, not from the refs: the user may have typed on or
      // changed the series before the answer came.
      if (isSuccess(reply) && reply.result?.records?.length) remember(query.snOrDeviceName, query.parentCode)
      return reply
    },
  })
  const list = computed(() => (isPlants(series.value) ? plants : devices))

  // A word from the history can be passed in and then fills the box, too. An empty one only brings
  // a toast and leaves the list as it was.
  async function search(word = keyword.value): Promise<void> {
    if (!word) return showToast(t('solvane.app.index.overviewSearch.searchTips'))
    keyword.value = asked.value = word
    await list.value.start()
  }
  // Typing alone searches nothing. Emptying the box also forgets the searched word, which turns
  // `isAsked` off, while the rows are not touched here.
  function setKeyword(text: string): void {
    keyword.value = text
    if (!text) asked.value = ''
  }
  // The word of one series is not carried into the next, whose own history then shows.
  function chooseSeries(type: string): void {
    series.value = type
    setKeyword('')
  }

  return {
    series,
    keyword,
    isAsked: computed(() => asked.value !== ''),
    history,
    /** Plants, or devices: as `series` says. */
    rows: computed<readonly (PlantListItem | DeviceRecord)[]>(() => list.value.rows.value),
    state: computed(() => list.value.state.value),
    problem: computed(() => list.value.problem.value),
    hasMore: computed(() => list.value.hasMore.value),
    search,
    setKeyword,
    chooseSeries,
    clearHistory: () => store.updateSearchHistoryMap([], series.value),
    reload: () => list.value.reload(),
    loadMore: () => list.value.loadMore(),
    // Does nothing before a search or after the box was emptied, as there would be no word to ask
    // for.
    refresh: async () => {
      if (asked.value) await list.value.reload()
    },
  }
}
