/*
 * Puts the frame code through damaged and random input, and measures how long the page is held up
 * while a large wave is decoded or a firmware file is read. The frames come from a generator with
 * a fixed seed, so every run meets the same ones; each goes through a new cutter and through all
 * parsers. The inputs of the second part are built before timing starts, and its result is the
 * longest gap between timer ticks.
 */
import { bench, describe } from 'vitest'
import { getBufferbyFileName } from '@/on-site/firmware/read-firmware-file'
import { buildWaveFile, parseQxdFile, waveOfFile } from '@/on-site/records/qxd-file'
import { FlashRecordHead } from '@/on-site/records/qxd-layouts'
import { decodeWave } from '@/on-site/records/wave-curves'
import { calculateCRC16 } from './crc16'
import {
  createFrameCutter,
  getFaultWaveTotal,
  parseIndexTableFrameData,
  replyKey,
  SciIndexCodeFrame,
  SciParamReplyFrame,
  waveFrameData,
} from './frames'
import { createUint8Array, parseHeader, setFieldValue } from './layout'

/**
 * With no time to fill and no warm-up, one iteration is the whole run; the work is too long to
 * repeat.
 */
const once = { iterations: 1, time: 0, warmupIterations: 0, warmupTime: 0 }

let state = 20_240_501
/**
 * Gives a whole number from 0 up to, but not including, `end`. `Math.imul` keeps the low 32 bits
 * of the product and `>>> 0` makes the sum unsigned, so `state / 2 ** 32` stays below 1.
 */
function below(end: number): number {
  state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0
  return Math.floor((state / 2 ** 32) * end)
}

const pool = Uint8Array.from({ length: 2 ** 20 }, () => below(256))

function randomBytes(length: number): Uint8Array {
  const start = below(pool.length - length)
  return pool.slice(start, start + length)
}

/** Sound replies of every kind. */
function sound(): Uint8Array {
  // Kind 1 has a 12-byte head, and its checksum covers that head alone; kind 2 has 11 bytes, and
  // its checksum covers the data too. Both append the checksum low byte first.
  const kind = below(3)
  if (kind === 0) return getFaultWaveTotal(below(256), below(4))
  const length = below(60)
  const head = [0xff, kind === 1 ? 0xdd : 0xbb, 0, 1, kind === 1 ? 29 : 81, 0, 0, 0, 0, length, 0]
  const frame = Uint8Array.from([...head, ...(kind === 1 ? [0] : []), ...randomBytes(length)])
  const crc = calculateCRC16(kind === 1 ? frame.subarray(0, 12) : frame)
  return Uint8Array.of(...frame, crc & 0xff, crc >> 8)
}

/** Turns one bit over, in the part that the checksum guards. */
function damaged(): Uint8Array {
  const frame = sound()
  // In a 0xdd frame a bit turned after byte 12 would leave the checksum right, so the damage stays
  // within the head.
  const guarded = frame[1] === 0xdd ? 12 : frame.length
  frame[below(guarded)]! ^= 1 << below(8)
  return frame
}

const parsers: ((bytes: Uint8Array) => unknown)[] = [
  replyKey,
  parseIndexTableFrameData,
  waveFrameData,
  (bytes) => parseHeader(bytes, SciParamReplyFrame),
  (bytes) => parseHeader(bytes, SciIndexCodeFrame),
  parseQxdFile,
]

/** Does the work and tells for how long the page stood still at most. */
async function longestBlock(work: () => Promise<unknown>): Promise<number> {
  let last = performance.now()
  let longest = 0
  const tick = () => {
    longest = Math.max(longest, performance.now() - last)
    last = performance.now()
  }
  const ticking = setInterval(tick, 0)
  await work()
  // Counts the stretch since the last timer tick; work that never lets the timer run would
  // otherwise show as 0.
  tick()
  clearInterval(ticking)
  return longest
}

describe('frames', () => {
  bench(
    'a million random and damaged frames through every parser',
    async () => {
      // A stack for each refusal would take most of the time.
      Error.stackTraceLimit = 0
      const count = 1_000_000
      let delivered = 0
      let refused = 0
      for (let i = 0; i < count; i++) {
        // Odd turns take a damaged frame, even ones 0 to 79 random bytes.
        const frame = i % 2 ? damaged() : randomBytes(below(80))
        delivered += createFrameCutter()(frame).length
        for (const parse of parsers) {
          try {
            parse(frame)
          } catch (error) {
            // A parser may refuse a frame in this one way only; any other error, such as a read
            // past the end, ends the run.
            if ((error as Error).name !== 'DamagedFrame') throw error
            refused++
          }
        }
      }
      console.log(`${count} frames: ${delivered} delivered as good, ${refused} refused by a parser`)
      if (delivered) throw new Error('A damaged frame passed its check')
    },
    once,
  )
})

describe('without blocking the page', () => {
  const channels = 60
  const samples = 20_000
  const head = createUint8Array(FlashRecordHead)
  const fields = { nChannels: channels, nTrigAfterSampleNum: samples, nSampleRate: 10_000 }
  for (const [name, value] of Object.entries(fields)) setFieldValue(head, FlashRecordHead, name, value)
  // Two bytes a sample: 2 × 60 × 20,000 makes 2,400,000 bytes after the head.
  const wave = new Uint8Array(head.length + 2 * channels * samples)
  wave.set(head)
  const file = buildWaveFile({ sn: 'SN', productTypeCode: 202, source: 1, model: 0, protocol: 0 }, wave)

  bench(
    `a fault wave of ${channels} channels and ${samples} samples decoded`,
    async () => {
      const block = await longestBlock(() => decodeWave(waveOfFile(file), 1))
      console.log(`fault wave: the page stood still for ${block.toFixed(1)} ms at most`)
    },
    once,
  )

  const firmware = new Blob([new Uint8Array(5 * 2 ** 20)])
  const files = {
    exists: async () => true,
    read: async () => new Uint8Array(await firmware.arrayBuffer()),
  }
  bench(
    'a firmware file of 5 MB read',
    async () => {
      const block = await longestBlock(() => getBufferbyFileName('1700000000000.binw', files))
      console.log(`firmware file: the page stood still for ${block.toFixed(1)} ms at most`)
    },
    once,
  )
})
