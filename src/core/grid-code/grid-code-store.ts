/*
 * Keeps the grid-code standards known on the phone, as a list and grouped by country. A rebuild
 * fetches the shipped file, merges it with the downloads in the current language, notes the
 * shipped versions and then splits off again what counts as downloaded. Only that last part is
 * persisted.
 */
import { ref, shallowRef } from 'vue'
import { defineStore } from 'pinia'
import { useLocaleStore } from '@/core/locale/locale-store'
import { fetchJson } from '@/core/http/fetch-json'
import { staticUrl } from '@/core/settings/static-url'
import { groupByCountry, identityOf, mergeGridCodes, type GridCodeGroup } from './merge'
import type { GridCodeCountry, GridCodeStandard } from './types'

/** Standards known on the phone. Storage keeps only what was downloaded: the rest comes with the app. */
export const useGirdCodeStore = defineStore(
  'girdCode',
  () => {
    const downloaded = ref<GridCodeStandard[]>([])
    // A shallowRef notices only a new value, so replace the list and don't change it in place.
    const gridCodeCache = shallowRef<GridCodeStandard[]>([])
    const gridCodeGroup = shallowRef<GridCodeGroup>({})
    // Empty until a rebuild succeeds; until then updateGridCodeCache counts all entries as
    // downloads.
    let shippedVersions = new Map<string, string>()

    function updateGridCodeCache(list: GridCodeStandard[]): void {
      gridCodeCache.value = list
      // An entry with its shipped version is dropped. A standard that isn't shipped looks up
      // undefined, which differs from its version, so it stays.
      downloaded.value = list.filter((entry) => shippedVersions.get(identityOf(entry)) !== entry.version)
    }

    /** Rebuilds both views, with names in the current language. The error is returned and changes nothing. */
    async function setGridCodeCache(): Promise<GridCodeStandard[] | Error> {
      try {
        const file = staticUrl('static/grid-code-cache/gridCodeCache.json')
        const shipped = await fetchJson<GridCodeCountry[]>(file)
        const standards = shipped.flatMap((country) => country.grisStdCodeStandardBOList)
        const list = mergeGridCodes(shipped, downloaded.value, useLocaleStore().lang)
        // Has to come before updateGridCodeCache, which compares with it, and after the merge, so
        // that a failure leaves the old map.
        shippedVersions = new Map(standards.map((entry) => [identityOf(entry), entry.version]))
        updateGridCodeCache(list)
        gridCodeGroup.value = groupByCountry(list)
        return list
      } catch (error) {
        return error instanceof Error ? error : new Error(String(error))
      }
    }

    return {
      downloaded,
      gridCodeCache,
      gridCodeGroup,
      setGridCodeCache,
      updateGridCodeCache,
      // Sets the groups alone; the list and the downloads stay as they are.
      updateGridCodeGroup: (group: GridCodeGroup) => void (gridCodeGroup.value = group),
    }
  },
  {
    persist: {
      pick: ['downloaded'],
      serializer: {
        serialize: JSON.stringify,
        deserialize(text) {
          // Earlier versions kept the whole list.
          const { gridCodeCache, downloaded = gridCodeCache } = JSON.parse(text)
          return { downloaded }
        },
      },
    },
  },
)
