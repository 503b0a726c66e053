import type { Tcp, TcpConnection } from '@/phone'
import type { SimDevice } from './device'
import { noFaults, type Faults } from './faults'
import { encodeRegister } from './registers'

/** What one side of a device has recorded. */
export interface SimRecords {
  waves: SimWave[]
  /** Numbered from 1; the oldest gives way to the newest. */
  ring: { size: number; oldest: number; newest: number; event: (slot: number) => SimEvent | undefined }
}

export interface SimEvent {
  /** Seconds since 1970 by the device's clock. */
  time: number
  type: number
  code: number
}

export interface SimWave {
  flowId: number
  /** Seconds since 1970. */
  time: number
  codes: number[]
  /** What the device sends: the head and the samples. */
  data: Uint8Array
}

export interface SimSciLink extends Pick<Tcp, 'connect'> {
  /** Every request that arrived whole, newest last. */
  readonly requests: Uint8Array[]
  /** The device ends the connection. */
  hangUp(): void
}

export interface SimSciOptions {
  /** By device number; a request to any other number stays unanswered. */
  records?: Record<number, SimRecords>
  faults?: Faults
  /** Group and id of the parameter that tells the number of waves; device generations differ. */
  waveTotal?: [group: number, id: number]
}

const frameData = 512
const anyDevice = 0xff

/** A device that answers on port 3000 of its access point. */
export function createSciLink(device: SimDevice, options: SimSciOptions = {}): SimSciLink {
  const { records = usualRecords(device.now()), faults = noFaults, waveTotal = [0, 19] } = options
  const requests: Uint8Array[] = []
  let connected: { send(frame: Uint8Array): void; end(): void } | undefined

  const [major = 0, middle = 0, minor = 0] = device.dataVersion.split('.').map(Number)
  const protocol = major * 1_000_000 + middle * 1000 + minor

  function parameter(target: number, group: number, id: number): number | undefined {
    const own = records[target]
    if (group === waveTotal[0] && id === waveTotal[1]) return own?.waves.length
    if (group === 0 && (own || target === anyDevice)) {
      if (id === 0) return Number(device.type)
      if (id === 4) return protocol
      if (own && id === 13) return own.ring.size
      if (own && id === 14) return own.ring.oldest
      if (own && id === 15) return own.ring.newest
    }
    const address = target * 65536 + group * 256 + id
    const value = device.read(address)
    return typeof value === 'number' ? value : textAt(address)
  }

  /** What a register holds of a text, which fills several. */
  function textAt(address: number): number | undefined {
    for (const row of device.rows.values()) {
      const place = address - Number(row.modbus_addr)
      if (!row.param_format.startsWith('string') || place < 0 || place >= Number(row.count)) continue
      const memory = encodeRegister(row, device.read(row.modbus_addr) ?? '')
      const width = memory.length / Number(row.count)
      return memory
        .subarray(place * width, (place + 1) * width)
        .reduceRight((value, byte) => value * 256 + byte, 0)
    }
    return undefined
  }

  function answer(request: Uint8Array): void {
    const view = new DataView(request.buffer)
    const [target = 0, command, byte5 = 0, byte6 = 0, sub] = request.subarray(3)
    const own = records[target]
    const echo = (value: number | undefined) => {
      if (value === undefined) return
      const reply = new DataView(request.slice(0, 11).buffer)
      reply.setUint32(7, value, true)
      connected?.send(sealed(new Uint8Array(reply.buffer)))
    }
    if (command === 1) return echo(parameter(target, byte5, byte6))
    if (command === 17) return echo(own?.ring.event(byte5 + 256 * byte6)?.time)
    if (command === 18) {
      const event = own?.ring.event(byte5 + 256 * byte6)
      return echo(event && event.type * 65536 + event.code)
    }
    if (command !== 2 || byte5 !== 0 || byte6 !== 18 || !own) return
    const number = view.getUint32(7, true) >>> 8
    if (sub === 3) {
      const wave = own.waves[number - 1]
      if (wave) connected?.send(waveFrame(target, 26, 0, indexEntry(wave, number), number))
    }
    const wave = own.waves.find(({ flowId }) => flowId === number)
    if (sub === 4 && wave) {
      for (let at = 0, n = 0; at < wave.data.length; at += frameData, n++) {
        const frame = waveFrame(target, 29, n, wave.data.subarray(at, at + frameData))
        setTimeout(() => connected?.send(frame), n)
      }
    }
  }

  return {
    requests,
    hangUp: () => connected?.end(),
    async connect(): Promise<TcpConnection> {
      const hearers: ((chunk: Uint8Array) => void)[] = []
      const enders: (() => void)[] = []
      const mine = {
        send: (frame: Uint8Array) =>
          faults(frame, (arriving) => {
            if (connected === mine) for (const hear of hearers) hear(arriving)
          }),
        end() {
          if (connected !== mine) return
          connected = undefined
          for (const ended of enders) ended()
        },
      }
      connected = mine
      return {
        async write(bytes) {
          if (connected !== mine) throw new Error('The connection is closed')
          const request = bytes.slice()
          if (!isRequest(request)) return
          requests.push(request)
          setTimeout(() => answer(request), 5)
        },
        close: mine.end,
        onMessage: (listener) => void hearers.push(listener),
        onClose: (listener) => void enders.push(listener),
      }
    },
  }
}

/** Bit by bit, so that a slip in the app's table shows. */
function checksum(bytes: Uint8Array): number {
  let crc = 0xffff
  for (const byte of bytes) {
    crc ^= byte
    for (let bit = 0; bit < 16; bit++) crc = crc % 2 ? (crc >>> 1) ^ 0x8408 : crc >>> 1
  }
  return crc ^ 0xffff
}

function sealed(frame: Uint8Array, covered = frame.length): Uint8Array {
  const crc = checksum(frame.subarray(0, covered))
  return Uint8Array.of(...frame, crc % 256, crc >>> 8)
}

const isRequest = (frame: Uint8Array) =>
  frame.length === 13 &&
  frame[0] === 0xee &&
  frame[1] === 0xaa &&
  sealed(frame.subarray(0, 11)).every((byte, i) => byte === frame[i])

function waveFrame(device: number, command: number, number: number, data: Uint8Array, entry = 0): Uint8Array {
  const head = new DataView(new ArrayBuffer(12))
  head.setUint16(0, 0xffdd)
  head.setUint8(3, device)
  head.setUint8(4, command)
  head.setUint16(6, number, true)
  head.setUint8(8, number >>> 16)
  head.setUint16(9, data.length, true)
  head.setUint8(11, entry)
  return sealed(Uint8Array.of(...new Uint8Array(head.buffer), ...data), 12)
}

function indexEntry(wave: SimWave, index: number): Uint8Array {
  const entry = new DataView(new ArrayBuffer(56))
  entry.setUint32(0, wave.time, true)
  wave.codes.forEach((code, i) => entry.setUint16(4 + 2 * i, code, true))
  entry.setUint16(44, wave.flowId, true)
  entry.setUint16(46, index, true)
  entry.setUint32(52, Math.ceil(wave.data.length / frameData), true)
  return new Uint8Array(entry.buffer)
}

export interface SimCurve {
  /** Id, group and power stage of the parameter. */
  parameter: [id: number, group: number, powerstage: number]
  sample: (n: number) => number
}

/** A fault wave as a device keeps it, with one quarter of its samples before the trigger. */
export function waveData(time: number, curves: SimCurve[], samples: number, rate = 10_000): Uint8Array {
  const wave = new DataView(new ArrayBuffer(2048 + 2 * curves.length * samples))
  const before = Math.floor(samples / 4)
  wave.setUint32(8, time, true)
  wave.setUint32(60, before, true)
  wave.setUint32(64, samples - before, true)
  wave.setUint16(68, 1, true)
  // One state: parameter 2 of group 12 was 5.
  wave.setUint8(76, 2)
  wave.setUint8(77, 12)
  wave.setUint16(80, 5, true)
  wave.setUint16(1100, rate, true)
  wave.setUint16(1104, curves.length, true)
  curves.forEach(({ parameter, sample }, channel) => {
    parameter.forEach((byte, i) => wave.setUint8(1108 + 4 * channel + i, byte))
    for (let n = 0; n < samples; n++) {
      wave.setInt16(2048 + 2 * (n * curves.length + channel), Math.round(sample(n)), true)
    }
  })
  return new Uint8Array(wave.buffer)
}

/** Samples of a wave; the grid fails with the trigger, at a quarter of them, and is back 40 ms later. */
const waveSamples = 1000
const hasFailed = (n: number) => n >= 250 && n < 650

/** What the grid side of an inverter keeps of a failing grid, in the units of its registers. */
function gridCurves(): SimCurve[] {
  const curve = (id: number, sample: SimCurve['sample'], group = 12, powerstage = 0): SimCurve => ({
    parameter: [id, group, powerstage],
    sample,
  })
  const phases = [0, -1, 1].map((shift) => (n: number) => Math.sin((n / 100 + (shift * 2) / 3) * Math.PI))
  const ripple = (n: number) => 40 * Math.sin((n / 100) * 6 * Math.PI)
  const bus = (n: number) => (hasFailed(n) ? 4150 : 3900) + ripple(n)
  return [
    ...phases.map((phase, i) => curve(1 + i, (n) => phase(n) * (hasFailed(n) ? 980 : 3250))),
    ...phases.map((phase, i) => curve(4 + i, (n) => phase(n) * (hasFailed(n) ? 1340 : 1020))),
    curve(7, bus),
    curve(8, (n) => -bus(n)),
    // Frequency and active power stand among the values of the whole inverter.
    curve(39, (n) => (hasFailed(n) ? 4985 : 5000), 46, 4),
    curve(40, (n) => (hasFailed(n) ? 1980 : 5000) + ripple(n), 46, 4),
  ]
}

/** Two waves and a dozen events on the grid side, a quiet second side. */
export function usualRecords(now: Date): Record<number, SimRecords> {
  // The device counts seconds by its own local clock.
  const time = Math.floor(now.getTime() / 1000) - now.getTimezoneOffset() * 60
  const curves = gridCurves()
  const wave = (flowId: number, ago: number, codes: number[]): SimWave => ({
    flowId,
    time: time - ago,
    codes,
    data: waveData(time - ago, curves, waveSamples),
  })
  // Faults, alarms and events that the tables name.
  const codes = [2001, 2003, 1001, 101, 2004, 2003, 1005, 102, 105, 2005, 1002, 2003]
  const event = (slot: number): SimEvent | undefined => {
    const code = codes[slot - 1]
    return code ? { time: time - (12 - slot) * 3600, type: Math.floor(code / 1000), code } : undefined
  }
  return {
    1: {
      waves: [wave(7, 86_400, [101]), wave(9, 3600, [102, 105])],
      ring: { size: 100, oldest: 1, newest: 12, event },
    },
    2: { waves: [], ring: { size: 100, oldest: 0, newest: 0, event: () => undefined } },
  }
}
