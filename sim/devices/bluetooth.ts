/*
 * Plays the module's side of the Bluetooth link: it takes the frames that the phone writes and
 * notifies the phone of the answers. A written frame waits for the answer time, then goes through
 * hear and receive, which either answer a provisioning frame or put a long request together and
 * pass it to execute. The result returns through reply, which splits it where needed, and through
 * send, where the faults act. The pieces of a request and the last provisioning answer are kept
 * for each peripheral, so a long request must arrive with its first piece first and its last piece
 * last.
 */
import type { SimBleLink, SimPeripheral } from '@sim/phone/world'
import { simChart } from './chart'
import type { SimDevice } from './device'
import { noFaults, type Faults } from './faults'
import type { SimModule } from './module'
import { decodeRegister, encodeRegister } from './registers'

const service = '0000FF00-0000-1000-8000-00805F9B34FB'
const characteristic = '0000FF01-0000-1000-8000-00805F9B34FB'

/**
 * Bytes 0 and 1 mark a frame, 2 and 3 give the payload length, 5 is 6 for a piece of a longer
 * payload, 6 holds a provisioning command, 7 and 8 the ordinary command. The payload begins at 13.
 */
const headLength = 13
const pieceLength = 100
const topology = 103
const chart = 104
const readParams = 561
const writeParams = 570

export interface SimBluetoothOptions {
  deviceId?: string
  /** Between what the module sends and what the phone hears. */
  faults?: Faults
  /** ms until it answers; may be changed at any time. */
  answerTime?: number
  /** dBm */
  RSSI?: number
  /** ms until a connection stands. */
  connectTime?: number
}

/** The module as a phone finds it over Bluetooth LE. */
export function createPeripheral(module: SimModule, options: SimBluetoothOptions = {}): SimPeripheral {
  const { deviceId = `BLE:${module.sn}`, faults = noFaults } = options
  /** Pieces of a long write. */
  let pieces: Uint8Array[] = []
  // Kept for onRead, so the phone can also fetch the answer by reading; undefined until a first
  // provisioning frame has come.
  let provisioned: Uint8Array | undefined

  function send(link: SimBleLink, frame: Uint8Array): void {
    faults(frame, (arriving) => link.notify(characteristic, arriving))
  }

  // A payload of 250 bytes goes out as three frames with 100, 100 and 50 bytes of data. Each
  // carries 16 bytes before its data: the total length, the piece length, the count, its index and
  // its own length.
  function reply(link: SimBleLink, command: number, payload: Uint8Array): void {
    if (payload.length <= pieceLength) return send(link, frameOf(command, 0, payload))
    const count = Math.ceil(payload.length / pieceLength)
    for (let index = 0; index < count; index++) {
      const piece = payload.subarray(index * pieceLength, (index + 1) * pieceLength)
      const sub = new DataView(new ArrayBuffer(16))
      sub.setUint32(0, payload.length, true)
      sub.setUint16(6, pieceLength, true)
      sub.setUint16(8, count, true)
      sub.setUint16(10, index, true)
      sub.setUint16(14, piece.length, true)
      send(link, frameOf(command, 6, Uint8Array.of(...new Uint8Array(sub.buffer), ...piece)))
    }
  }

  function receive(frame: Uint8Array, link: SimBleLink): void {
    if (frame[0] !== 0x9f || frame[1] !== 0xf9 || frame.length < headLength) return
    // Ordinary frames have 0 in byte 6, so any other value leads to provisioning.
    if (frame[6]) {
      provisioned = provisioningReply(module, frame)
      send(link, provisioned)
      if (module.troubles.answerTwice) send(link, provisioned)
      if (module.troubles.drop && module.station.state() !== 'idle') link.drop()
      return
    }
    const view = new DataView(frame.buffer, frame.byteOffset, frame.byteLength)
    const command = view.getUint16(7, true)
    let payload = frame.subarray(headLength)
    if (frame[5] === 6) {
      // The 16 bytes that reply describes begin at 13 here too, so the count is at 21, the index
      // at 23 and the data at 29.
      const index = view.getUint16(23, true)
      if (index === 0) pieces = []
      pieces[index] = frame.slice(29)
      if (index + 1 < view.getUint16(21, true)) return
      // flatMap passes over the holes of the array, so a missing piece shows as a shorter payload:
      // 336 bytes without their second piece give 236.
      payload = Uint8Array.from(pieces.flatMap((piece) => [...piece]))
      // A gap: what is left makes no sense to the device.
      if (payload.length !== view.getUint32(13, true)) return
    }
    const answer = execute(module, command, payload)
    if (answer) reply(link, command, answer)
  }

  /** A request that was cut on its way gets no answer. */
  function hear(frame: Uint8Array, link: SimBleLink): void {
    if (module.isAway()) return link.drop()
    try {
      receive(frame, link)
    } catch (error) {
      // A DataView throws a RangeError when it reads past the end, as it does in a cut frame. Any
      // other error is passed on.
      if (!(error instanceof RangeError)) throw error
    }
  }

  return {
    deviceId,
    // Searches know modules by the maker's tag.
    name: `QX_${module.sn}`,
    RSSI: options.RSSI,
    connectTime: options.connectTime,
    isOff: module.isAway,
    services: [
      { uuid: '00001800-0000-1000-8000-00805F9B34FB', characteristics: [] },
      {
        uuid: service,
        characteristics: [
          { uuid: characteristic, properties: { read: true, write: true, notify: true, indicate: false } },
        ],
      },
    ],
    // The frame is copied because it is looked at only later, when the caller may have reused its
    // buffer. The delay is read anew for each write, so a frame keeps the one it started with.
    onWrite: (value, _characteristic, link) =>
      void setTimeout(hear, options.answerTime ?? 20, value.slice(), link),
    onRead: () => provisioned,
  }
}

function frameOf(command: number, flag: number, payload: Uint8Array): Uint8Array {
  const frame = new Uint8Array(headLength + payload.length)
  const view = new DataView(frame.buffer)
  // The mark is written high byte first, all other numbers low byte first: command 561 becomes
  // 0x31, 0x02.
  view.setUint16(0, 0x9ff9)
  view.setUint16(2, payload.length, true)
  frame[5] = flag
  view.setUint16(7, command, true)
  frame.set(payload, headLength)
  return frame
}

/** Nothing for a device that isn't there or a request that makes no sense. */
function execute(module: SimModule, command: number, request: Uint8Array): Uint8Array | undefined {
  if (command === topology) {
    // 72 bytes for each device: 32 empty, 32 of serial number, 4 of type and 4 of version, where
    // "600.000.000" becomes 600000000.
    const records = module.devices.flatMap((device) => [
      ...new Uint8Array(32),
      ...text(device.sn, 32),
      ...number(Number(device.type), 4),
      ...number(Number(device.version.replaceAll('.', '')), 4),
    ])
    return Uint8Array.of(0, ...new Uint8Array(32), ...records)
  }
  const device = module.find(String.fromCharCode(...request.subarray(0, 32).filter(Boolean)))
  if (!device) return undefined
  // An answer starts with a zero and the first 36 bytes of its request. For a chart these cover
  // the period at 32 but not the date at 36.
  const head = [0, ...request.subarray(0, 36)]
  const view = new DataView(request.buffer, request.byteOffset, request.byteLength)

  if (command === readParams) {
    // A count of 0 asks for every register in the order of the table.
    const count = request[32]!
    const addresses = count
      ? Array.from({ length: count }, (_, i) => String(view.getUint32(36 + i * 8, true)))
      : [...device.rows.keys()]
    return Uint8Array.from([...head, ...addresses.flatMap((address) => item(device, address))])
  }
  if (command === writeParams) {
    const echo: number[] = []
    // Entries differ in length, so each one tells where the next begins. If a cut request breaks
    // off here, the entries before are already written although no answer follows.
    for (let at = 36; at < request.length;) {
      const address = String(view.getUint32(at, true))
      const length = view.getUint16(at + 4, true)
      const value = request.subarray(at + 8, at + 8 + length)
      const row = device.rows.get(address)
      const taken = row && device.write(address, decodeRegister(row, value))
      // An accepted entry is repeated byte for byte. Otherwise the phone gets what the device
      // holds, or two zero bytes for an address it lacks.
      echo.push(...(taken ? request.subarray(at, at + 8 + length) : item(device, address)))
      at += 8 + length
    }
    return Uint8Array.from([...head, ...echo])
  }
  if (command === chart) {
    const period = view.getUint32(32, true)
    // The request gives the day in seconds since 1970, and the UTC date is the one that counts.
    const date = new Date(view.getUint32(36, true) * 1000).toISOString().slice(0, 10)
    const { values, sum, firstYear } = simChart(device, period, date)
    // The sum, the first year and the count take 8 bytes, each value 4 more. The 73 values of a
    // day at 12:05 need 300.
    const body = new DataView(new ArrayBuffer(8 + 4 * values.length))
    body.setFloat32(0, sum, true)
    body.setUint16(4, firstYear, true)
    body.setUint16(6, values.length, true)
    values.forEach((value, i) => body.setFloat32(8 + 4 * i, value, true))
    return Uint8Array.from([...head, ...new Uint8Array(body.buffer)])
  }
  return undefined
}

function item(device: SimDevice, address: string): number[] {
  const row = device.rows.get(address)
  const value = row ? encodeRegister(row, device.read(address)!) : new Uint8Array(2)
  return [...number(Number(address), 4), ...number(value.length, 2), 0, 0, ...value]
}

/**
 * Low byte first. Division is used because shifts would turn numbers from 2 ** 31 on negative.
 */
const number = (value: number, bytes: number) =>
  Array.from({ length: bytes }, (_, i) => Math.floor(value / 256 ** i) % 256)

const text = (value: string, bytes: number) =>
  Array.from({ length: bytes }, (_, i) => value.charCodeAt(i) || 0)

/** The home network comes in frames of their own: 0x64 sets it, 0x65 asks whether it was taken, 0x66 for the end. */
function provisioningReply(module: SimModule, frame: Uint8Array): Uint8Array {
  const { station } = module
  const field = (start: number) =>
    decodeURIComponent(String.fromCharCode(...frame.subarray(start, start + 32).filter(Boolean)))
  const command = frame[6]!
  // Only 0x64 gets as far as join; the other commands just ask for the state.
  const taken = command === 0x64 && station.join(field(12), field(44))
  const state = station.state()
  const answers: Record<number, number> = {
    0x64: taken ? 1 : 0,
    0x65: state === 'idle' ? 0 : 1,
    0x66: state === 'joining' ? 2 : state === 'joined' ? 1 : 0,
  }
  const reply = new Uint8Array(16)
  reply.set([0x9f, 0xf9, 12, 0, 0, 0, command])
  reply[12] = answers[command] ?? 0
  if (command === 0x66 && state === 'failed') reply[15] = station.reason()
  return reply
}
