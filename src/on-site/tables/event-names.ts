import type { DataSource } from '@/on-site/acquisition/run'
import { tableText } from '@/on-site/parameters/rows'
import { useWifiStore } from './wifi-store'

/** Lower bits of a fault code; the power stage stands above them. */
const CODE_BITS = 12
const CODE_MASK = 0xfff

/** What a device's own event table calls its sources and events, in the user's language. */
export function eventNames(device: { productTypeCode: number | string; productProtocol: string }) {
  const table = useWifiStore().eventRecordJsonData[device.productTypeCode]?.[device.productProtocol]
  const events = new Map<string, string>()
  for (const { powerStage, device: source, code, eventName } of table?.eventRecord ?? []) {
    const name = tableText(eventName)
    const own = `${Number(source)}-${Number(code)}`
    events.set(`${Number(powerStage)}-${own}`, name)
    // Event records don't tell the power stage: the first one names them.
    if (!events.has(own)) events.set(own, name)
  }
  const sources: DataSource[] = (table?.source ?? []).map(({ sourceValue, sourceName }) => ({
    key: sourceValue,
    text: tableText(sourceName),
  }))

  return {
    sources,
    sourceName: (source: number | string): string =>
      sources.find(({ key }) => Number(key) === Number(source))?.text || '--',
    eventName: (source: number | string, code: number): string =>
      events.get(`${Number(source)}-${code}`) || '--',
    /** The faults of a wave: each code with its name where it has one; nothing without a table. */
    faultNames: (source: number | string, codes: readonly number[] = []): string[] =>
      table
        ? codes.map((full) => {
            const code = full & CODE_MASK
            const name = events.get(`${full >> CODE_BITS}-${Number(source)}-${code}`)
            return name ? `${code}-${name}` : String(code)
          })
        : [],
  }
}
