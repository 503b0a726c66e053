import { DeviceType, ParamFormat } from '@/core/enums'
import { charactersPerRegister, versionToNumber } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { LinkCancelled, LinkError } from '@/on-site/errors'
import { tablesOf } from '@/on-site/tables/wifi-store'
import { currentLink, type RegisterWrite } from './links'
import { sendInTurn } from './one-sender'
import { pickParamsByAddress } from './rows'
import type { WriteState } from './write-and-read-back'

/** Frames over Bluetooth carry no longer one. */
const MOST_CHARACTERS = 32

/** From this version on, string inverters take a new number in pieces at a place of its own. */
const TAKES_PIECES = 600_000_000
export const takesSnInPieces = ({ productTypeCode, productProtocol }: CurrentDevice): boolean =>
  String(productTypeCode) === DeviceType.INVERTER && versionToNumber(productProtocol) >= TAKES_PIECES

const pieceRow = { modbus_addr: '65541', param_format: ParamFormat.UINT32, count: '1' }
const PIECES = 11

/** Three characters a piece, the first in the lower byte; the lowest byte counts from 1, and 255 ends them. */
export const packSnRegisters = (sn: string): RegisterWrite[] =>
  Array.from({ length: PIECES }, (_, piece) => {
    const codes = [0, 1, 2].map((i) => sn.charCodeAt(3 * piece + i) || 0)
    const index = piece === PIECES - 1 ? 255 : piece + 1
    return { row: pieceRow, value: index + codes[0]! * 2 ** 8 + codes[1]! * 2 ** 16 + codes[2]! * 2 ** 24 }
  })

const ownRow = (device: CurrentDevice) => {
  const { table, places } = tablesOf(device)
  return table && pickParamsByAddress(table, places?.deviceSn ?? [])[0]
}

/** Characters that the device has room for. */
export function longestSn(device: CurrentDevice): number {
  const row = takesSnInPieces(device) ? undefined : ownRow(device)
  const room = row && charactersPerRegister(row.param_format) * Number(row.count)
  return Math.min(room || MOST_CHARACTERS, MOST_CHARACTERS)
}

/**
 * Gives a device another serial number, by which alone it is reached from then on. One that another device of the module has is
 * taken: neither could be reached any more, nor set back.
 */
export async function writeSn(device: CurrentDevice, sn: string): Promise<WriteState | 'taken'> {
  const row = ownRow(device)
  const values = takesSnInPieces(device) ? packSnRegisters(sn) : row ? [{ row, value: sn }] : []
  if (!values.length) return 'refused'
  /** The module lists a device by the number that it has, though not always at once. */
  const readListed = async () => new Set((await currentLink().topology())?.map((own) => own.sn))
  if (sn !== device.sn) {
    const listed = await readListed()
    // Without the old number in the list it may be this device's own by now, from an earlier try whose answer got lost.
    if (listed.has(sn)) return listed.has(device.sn) ? 'taken' : 'unconfirmed'
  }
  try {
    const written = await sendInTurn(device.sn, () => currentLink().write(device.sn, values))
    if (written !== undefined) return written ? 'written' : 'refused'
  } catch (error) {
    if (!(error instanceof LinkError) || error instanceof LinkCancelled) throw error
  }
  // The answer got lost.
  const listed = await readListed().catch(() => new Set())
  return listed.has(sn) && (sn === device.sn || !listed.has(device.sn)) ? 'written' : 'unconfirmed'
}
