import { delay } from 'es-toolkit'
import { formatParamValue, type RawValueMap } from '@/near-end/codec'
import { LinkCancelled, LinkError } from '@/near-end/errors'
import type { PointTableParam } from '@/near-end/tables/types'
import type { ParamLink } from './links'
import { currentLang, formatPointTableChildrenParams } from './rows'

export interface WriteOutcome {
  /** Unconfirmed: no answer said so, and the value could not be read back either. The device may hold it or not. */
  state: 'written' | 'refused' | 'unconfirmed'
  /** What the device holds now, as the pages show it; nothing when it did not tell. */
  paramValue?: number | string
}

/** The device needs a moment until its registers show what was written. */
const SETTLE_TIME = 1500
const readBack = { timeout: 5000, timeoutRetry: 0, failRetry: 0 }

/** Writes a raw value once. Where the answer is lost, what the device holds tells whether the value arrived. */
export async function writeAndReadBack(
  link: ParamLink,
  sn: string,
  row: PointTableParam,
  value: number | string,
): Promise<WriteOutcome> {
  const [item] = formatPointTableChildrenParams([row])
  const state = await link.write(sn, value, item!).then(
    ({ params }) => params?.[0]?.state,
    (error) => {
      if (error instanceof LinkError && !(error instanceof LinkCancelled)) return undefined
      throw error
    },
  )
  if (state !== undefined && state !== 1) return { state: 'refused' }

  await delay(SETTLE_TIME)
  const address = row.modbus_addr
  const shown = (values: RawValueMap) =>
    values[address] === undefined ? undefined : formatParamValue(row, values, currentLang())
  const sent = shown({ [address]: value })
  const held = await link.read(sn, [row], readBack).then(shown, (error) => {
    if (error instanceof LinkCancelled) throw error
    return undefined
  })
  if (state === 1) return { state: 'written', paramValue: held ?? sent }
  if (held === undefined) return { state: 'unconfirmed' }
  return { state: held === sent ? 'written' : 'refused', paramValue: held }
}
