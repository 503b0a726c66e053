import { useWifiStore } from '@/on-site/tables/wifi-store'
import { editorsTable, editorsVersion } from './editors-table'

/** Lets the running app know the simulated device that no real table describes. */
export async function addSimTables(): Promise<void> {
  const store = useWifiStore()
  await store.loadJsonFile()
  const { groupJsonData: known } = store
  store.groupJsonData = { ...known, 202: { ...known[202], [editorsVersion]: editorsTable } }
}
