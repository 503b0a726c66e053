import { computed, onScopeDispose, ref } from 'vue'
import { useReading } from '@/core/requests/reading'
import type { ParameterRow, WriteOutcome } from '@/features/devices/parameters/parameter'
import { encodePickedValue } from '@/near-end/codec'
import type { CurrentDevice } from '@/near-end/devices'
import { failureText } from '@/near-end/parameters/failure-text'
import type { LocalParamItem } from '@/near-end/parameters/rows'
import { useLocalDebugParams } from '@/near-end/parameters/use-local-debug-params'
import { showToast } from '@/runtime'
import { needTables } from './need-tables'
import { siteRows } from './settings/site-parameters'
import { unknownIfCut } from './unknown-if-cut'

/** Parameters of a device on site with what it holds, to be set. `find` is asked once the tables are there. */
export function useSiteParameters(
  device: CurrentDevice,
  find: () => readonly LocalParamItem[],
  hasLogger: boolean,
) {
  const { readShownValues, writeAndReadBack } = useLocalDebugParams()
  const stop = new AbortController()
  onScopeDispose(() => stop.abort())
  /** Why nothing came. */
  const problem = ref('')
  const { value, state, reload } = useReading(async () => {
    try {
      await needTables()
      const items = find()
      const addresses = items.map(({ modbusAddr }) => modbusAddr)
      const held = items.length ? await readShownValues(device, addresses, { signal: stop.signal }) : {}
      return { items, held }
    } catch (error) {
      problem.value = failureText(error)
      if (value.value && problem.value) showToast(problem.value)
      throw error
    }
  })
  // Nothing is set before its value was read: bits that no option stands for would be lost.
  const rows = computed(() =>
    value.value ? siteRows(device, value.value.items, value.value.held, hasLogger) : [],
  )

  async function write({ id, field }: ParameterRow, given: number | string): Promise<WriteOutcome> {
    const item = value.value!.items.find(({ modbusAddr }) => modbusAddr === id)!
    const isTyped = field.kind === 'text' || field.kind === 'number'
    const raw = isTyped ? given : encodePickedValue(item.paramFormat, given)
    const { state: outcome, paramValue } = await writeAndReadBack(device, id, raw).catch((error) => ({
      state: unknownIfCut(error),
      paramValue: undefined,
    }))
    // Unconfirmed and not told: nobody knows what it holds.
    if (paramValue !== undefined || outcome === 'unconfirmed') {
      const { items, held } = value.value!
      value.value = { items, held: { ...held, [id]: paramValue ?? '--' } }
    }
    return { state: outcome }
  }

  return { rows, state, problem, reload, write }
}
