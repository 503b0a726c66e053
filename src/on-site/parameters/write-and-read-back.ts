import { fitsRegister, holdsValue, type RawValueMap } from '@/on-site/codec'
import { LinkCancelled, LinkError } from '@/on-site/errors'
import type { PointTableParam } from '@/on-site/tables/types'
import { pause, withinLimit } from '@/on-site/waiting'
import type { ParamLink, RegisterWrite } from './links'
import { sendInTurn } from './one-sender'

/** Unconfirmed: no answer said so, and the device may take the values yet. */
export type WriteState = 'written' | 'refused' | 'unconfirmed'

export interface WriteResult {
  state: WriteState
  /** Raw, what the device holds now; nothing when it did not tell. */
  held?: RawValueMap
}

/** The device needs a moment until its registers show what was written. */
const SETTLE_TIME = 1500

/** Restart, shut down: what can only be chosen is obeyed, not kept. */
const isCommand = (row: PointTableParam) => row.param_format === 'enum' && row.children.length === 1

/** The device's own clock goes on after it was set. Two seconds are what the phone's may be off. */
function hasMovedOn(row: PointTableParam, held: RawValueMap, value: number | string, since: number): boolean {
  const seconds = Number(held[row.modbus_addr]) - Number(value)
  return row.param_format === 'time' && seconds >= 0 && seconds <= (Date.now() - since) / 1000 + 2
}

type ShownWrite = RegisterWrite & { row: PointTableParam }

/**
 * Writes raw values once and looks what the device then holds: only that counts. Nobody stops it half-way, or the device would
 * run a mix of two settings. Not for registers that change by themselves after a write.
 */
export async function writeAndReadBack(
  link: ParamLink,
  sn: string,
  values: readonly ShownWrite[],
): Promise<WriteResult> {
  try {
    return await sendInTurn(sn, () => send(link, sn, values))
  } catch (error) {
    // Leaving Bluetooth cuts the link for a value that is on its way.
    if (error instanceof LinkCancelled) return { state: 'unconfirmed' }
    throw error
  }
}

async function send(link: ParamLink, sn: string, values: readonly ShownWrite[]): Promise<WriteResult> {
  if (!values.every(({ row, value }) => fitsRegister(row, value))) return { state: 'refused' }
  const start = Date.now()
  let answered = true
  const confirmed = await withinLimit(link.writeLimit, undefined, (signal) =>
    link.write(sn, values, { signal }),
  ).catch((error) => {
    if (!(error instanceof LinkError) || error instanceof LinkCancelled) throw error
    answered = false
    return undefined
  })
  if (confirmed === false) return { state: 'refused' }
  if (values.every(({ row }) => isCommand(row))) return { state: confirmed ? 'written' : 'unconfirmed' }

  const rows = values.map(({ row }) => row)
  const timeout = values.length > 1 ? 15_000 : 5000
  // Two must agree, the confirmation among them: the device may be slow, and what comes over a weak link may be
  // damaged, or a late answer to an earlier question.
  for (let yes = confirmed ? 1 : 0, no = 0, untold = 0; ;) {
    await pause(SETTLE_TIME)
    const held = await link
      .read(sn, rows, { timeout, timeoutRetry: 0, failRetry: 0 })
      .catch((error): undefined => {
        if (error instanceof LinkCancelled) throw error
      })
    const holds = values.map(
      ({ row, value }) => held && (hasMovedOn(row, held, value, start) || holdsValue(row, held, value)),
    )
    if (holds.includes(false)) no++
    else if (!holds.includes(undefined)) yes++
    else if (!confirmed || ++untold === 3) {
      // A device that answers, but never with these values, can't be asked for them.
      return { state: confirmed && held ? 'written' : 'unconfirmed', held }
    }
    if (yes === 2) return { state: 'written', held }
    if (no === 2) return { state: answered ? 'refused' : 'unconfirmed', held }
  }
}
