import { useWifiStore } from '@/on-site/tables/wifi-store'

/** Only after a reload of the page the tables aren't there yet. */
export async function needTables(): Promise<void> {
  const store = useWifiStore()
  if (!Object.keys(store.groupJsonData).length) await store.loadJsonFile()
}
