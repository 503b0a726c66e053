/*
 * Tests that the Bluetooth parsers refuse broken input in an orderly way. It first records real
 * replies from a simulated module, then sends damaged copies and random bytes through the same
 * reader and parsers that the app uses. Only `DamagedFrame` counts as a refusal; any other error
 * reaches the caller.
 */
import { parseChartHex } from '@/on-site/ble/chart'
import { chartFrame, readAllFrame, topologyFrame, writeFrame, writeItem } from '@/on-site/ble/frames'
import { bufferToHex, hexToBuffer } from '@/on-site/ble/hex'
import { commandOf, createReplyReader, itemsOf, parseReadParamsHex, topologyOf } from '@/on-site/ble/replies'
import { DamagedFrame } from '@/on-site/errors'
import { createPeripheral } from './bluetooth'
import { createFaults, seededRandom } from './faults'
import { createSimModule } from './module'
import { param, pointTable } from './small-tables'

/**
 * Tells the parser that address 101 holds text, to match the table below.
 */
const texts = [{ modbus: '101', format: 'string2' }]

/** Every frame that a module sends in answer to every kind of request. */
async function recordReplies(): Promise<Uint8Array[]> {
  const sn = 'INV0000000000000A1'
  const table = pointTable([
    param('101', 'string2', { count: '6' }),
    ...Array.from({ length: 40 }, (_, i) => param(String(200 + i), i % 2 ? 'int16' : 'int32')),
  ])
  const module = createSimModule({
    module: { type: '707', version: '000.000.001', sn: 'WIFI00000000000001' },
    devices: [{ type: '202', version: '600.000.000', sn, table }],
  })
  const frames: Uint8Array[] = []
  const peripheral = createPeripheral(module, { answerTime: 0 })
  const link = { notify: (_to: string, frame: Uint8Array) => void frames.push(frame), drop() {}, mtu: 200 }
  const item = writeItem({ modbusAddr: 200, paramFormat: 'int32', count: 1 }, -7)
  for (const request of [
    topologyFrame(),
    readAllFrame(sn),
    writeFrame(sn, item),
    chartFrame(sn, 1, '2026-07-01'),
  ]) {
    peripheral.onWrite(hexToBuffer(request), '', link)
    // Answers come by timer even with an `answerTime` of 0, so this lets them arrive before the
    // next request.
    await new Promise((resolve) => setTimeout(resolve, 1))
  }
  return frames
}

/** Reads what arrives as the link does; a frame may be refused in one way only. */
function read(frame: string, reader: ReturnType<typeof createReplyReader>): boolean {
  try {
    const command = commandOf(frame)
    const payload = reader(frame)
    // No complete reply yet, so there is nothing to parse.
    if (payload === undefined) return false
    // The parsed results are dropped; what matters is whether parsing throws.
    if (command === 103) topologyOf(payload)
    else if (command === 104) parseChartHex(itemsOf(payload), 1, '2026-07-01')
    else parseReadParamsHex(itemsOf(payload), texts)
    return true
  } catch (error) {
    if (error instanceof DamagedFrame) return false
    throw error
  }
}

/** Feeds damaged frames and mere noise to every parser; gives how many replies were read nevertheless. */
export async function feedDamagedFrames(count: number, seed = 1): Promise<number> {
  const frames = await recordReplies()
  // Choice of frames and damage both follow from the seed, so a failing run can be repeated.
  const random = seededRandom(seed)
  const faults = createFaults({ cut: 0.2, damage: 0.8 }, seed)
  let reader = createReplyReader()
  let replies = 0
  for (let n = 0; n < count; n++) {
    // A reader lives for 20 frames, so leftovers of one frame meet the next ones.
    if (n % 20 === 0) reader = createReplyReader()
    const noise = n % 4 === 0
    // Lengths run from 0 to 199, so empty frames occur too.
    const frame = noise
      ? Uint8Array.from({ length: Math.floor(random() * 200) }, () => random() * 256)
      : frames[Math.floor(random() * frames.length)]!
    faults(frame, (arriving) => {
      if (read(bufferToHex(arriving), reader)) replies++
    })
  }
  return replies
}
