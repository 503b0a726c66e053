import { computed } from 'vue'
import type { ParameterRow, ParameterOutcome } from '@/features/device-kit/parameters/parameter'
import { onReturn } from '@/core/navigation/on-return'
import { encodePickedValue } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import type { LocalParamItem } from '@/on-site/parameters/rows'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { onSiteRows } from './settings/on-site-parameters'
import { useOnSiteReading } from './use-on-site-reading'

/** Parameters of a device on site with what it holds, to be set. `find` is asked once the tables are there. */
export function useOnSiteParameters(
  device: CurrentDevice,
  find: () => readonly LocalParamItem[],
  hasLogger: boolean,
) {
  const { allSent, readShownValues, writeAndReadBack } = useLocalDebugParams()
  /** Values sent so far. */
  let sent = 0
  /** The link was lost before the device told what it took. */
  let isUntold = false
  const { data, state, problem, reload } = useOnSiteReading(async (signal) => {
    const items = find()
    if (!items.length) return { items, held: {} }
    const addresses = items.map(({ modbusAddr }) => modbusAddr)
    for (;;) {
      await allSent(device)
      const before = sent
      const held = await readShownValues(device, addresses, { signal })
      // An answer from before a value was sent must not stand over the one that the device was given.
      if (before === sent) {
        isUntold = false
        return { items, held }
      }
    }
  })
  // He may have been to the phone's settings, to join the device again.
  onReturn(() => isUntold && reload())
  // Nothing is set before its value was read: bits that no option stands for would be lost.
  const rows = computed(() =>
    data.value ? onSiteRows(device, data.value.items, data.value.held, hasLogger) : [],
  )

  async function write({ id, field }: ParameterRow, given: number | string): Promise<ParameterOutcome> {
    const item = data.value!.items.find(({ modbusAddr }) => modbusAddr === id)!
    const isTyped = field.kind === 'text' || field.kind === 'number'
    const raw = isTyped ? given : encodePickedValue(item.paramFormat, given)
    sent++
    const { state: outcome, paramValue } = await writeAndReadBack(device, id, raw)
    // Unconfirmed and not told: nobody knows what it holds.
    if (paramValue !== undefined || outcome === 'unconfirmed') {
      isUntold ||= paramValue === undefined
      const { items, held } = data.value!
      data.value = { items, held: { ...held, [id]: paramValue ?? '--' } }
    }
    // The device answers again: now it can tell what it took before.
    if (isUntold && paramValue !== undefined) void reload()
    return { state: outcome }
  }

  return { rows, state, problem, reload, write }
}
