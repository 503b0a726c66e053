/*
 * Drives the app's Bluetooth code against a simulated module, from a page's command down to the
 * bytes of its frames, on a faked clock. joinRoof builds the module, the phone and fresh stores
 * and connects them; a test then alters the shared `rates` or `options` while commands are under
 * way, to lose answers or make them late. inTime moves the clock until a promise settles. Many of
 * the cases turn on an answer that comes after its command has ended. BluetoothTransport outlives
 * a single test, so its connection is closed after each one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { LocalDebugMode } from '@/core/enums'
import { closeBleAdapter, connectBleDevice, openBleAdapter } from '@/core/phone-bridge/bluetooth'
import { useBluetoothStore } from '@/core/phone-bridge/bluetooth-store'
import { BluetoothTransport } from '@/on-site/ble/bluetooth-transport'
import { buildBleReadRequest, writePayload } from '@/on-site/ble/frames'
import { isEcho, useBleCommand } from '@/on-site/ble/use-ble-command'
import { LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'
import { startSimPhone, type SimWorld } from '@sim/phone'
import { createPeripheral, type SimBluetoothOptions } from './bluetooth'
import { feedDamagedFrames } from './bluetooth-fuzz'
import { createFaults, type FaultRates } from './faults'
import { createSimModule } from './module'
import { param, pointTable } from './small-tables'

const sn = 'INV0000000000000A1'
const other = 'INV0000000000000B2'
const moduleSn = 'WIFI00000000000001'

/**
 * Address 100 is shown divided by its scale, so a raw -55 reads as -5.5. The forty rows from 200
 * on make a list too long for one frame. They stand at index 4 to 43 of paramList, which later
 * tests slice by position.
 */
const table = pointTable([
  param('100', 'int16', { scale: '10', param_unit: 'A' }),
  param('101', 'string2', { count: '6' }),
  param('110', 'int32'),
  param('112', 'double'),
  ...Array.from({ length: 40 }, (_, i) => param(String(200 + i), 'uint16')),
])

function createRoof() {
  const own = { type: '202', version: '600.000.000', table }
  // Each of these registers holds its distance from 200, so 217 reads 17 and a value under a wrong
  // address shows at once.
  const counted = Object.fromEntries(Array.from({ length: 40 }, (_, i) => [200 + i, i]))
  // The second inverter lacks the counted values and shows the simulator's usual 1 there, so a
  // whole answer of the first can't pass for one of the second. Only 201 reads the same on both.
  return createSimModule({
    module: { type: '707', version: '000.000.001', sn: moduleSn },
    devices: [
      { ...own, sn, values: { 100: -55, 101: 'HELLO DEVICE', 110: -70_000, 112: 2.5, ...counted } },
      { ...own, sn: other, values: { 100: 20 } },
    ],
  })
}

/**
 * Hands back the very `rates` and `options` objects that the peripheral works with, so a test can
 * change them once the link stands. The table is stored under type 202 and version 600.000.000,
 * the pair that createRoof gives its inverters and that the tests name when they read.
 */
async function joinRoof(rates: FaultRates = {}, system: SimWorld['system'] = 'android') {
  const module = createRoof()
  const options: SimBluetoothOptions = { deviceId: 'AA:01', faults: createFaults(rates) }
  const peripheral = createPeripheral(module, options)
  const write = vi.spyOn(peripheral, 'onWrite')
  await startSimPhone({ system, peripherals: [peripheral] })
  setActivePinia(createPinia())
  useWifiStore().groupJsonData = { 202: { '600.000.000': table } }
  useLocalDebugStore().updateLocalDebugMode(LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH)
  await openBleAdapter()
  await connectBleDevice('AA:01')
  useBluetoothStore().updateDeviceId('AA:01')
  return { module, options, rates, write }
}

/** Runs the clock until the work has its result. */
async function inTime<T>(work: Promise<T>): Promise<T> {
  let running = true
  const end = () => void (running = false)
  // Either outcome stops the loop. Handling the rejection here also keeps it from counting as
  // unhandled while the clock still moves; the caller gets the error from the returned promise.
  work.then(end, end)
  while (running) await vi.advanceTimersByTimeAsync(100)
  return work
}

beforeEach(() => void vi.useFakeTimers())
// The connection is closed before the real clock returns, because the timers set under it belong
// to the faked one.
afterEach(async () => {
  await BluetoothTransport.closeConnection()
  vi.useRealTimers()
})

describe.each(['android', 'ios', 'harmony'] as const)('on %s', (system) => {
  test('a module tells its devices, and an inverter its values', async () => {
    await joinRoof({}, system)
    const ble = useBleCommand()
    expect(await inTime(ble.getTopoDataList())).toMatchObject([
      { sn: moduleSn, type: 707, ver: '000.000.001' },
      { sn, type: 202, ver: '600.000.000' },
      { sn: other, type: 202 },
    ])
    const { getParamsObjByModbus } = useLocalDebugParams()
    const read = (...addresses: string[]) => inTime(getParamsObjByModbus(sn, '202', '600.000.000', addresses))
    // The addresses were asked for in reverse, but the result is keyed by address. The text has 12
    // characters, which fill the 6 registers of 2 that its row declares.
    expect(await read('112', '110', '101', '100')).toEqual({
      100: -5.5,
      101: 'HELLO DEVICE',
      110: -70_000,
      112: 2.5,
    })
    // Without addresses the whole table is read, up to its last row, 239.
    const all = await read()
    expect(all).toMatchObject({ 101: 'HELLO DEVICE', 239: 39 })
  })
})

test('a long list is read in frames that fit the link', async () => {
  const { write } = await joinRoof()
  const addresses = Array.from({ length: 40 }, (_, i) => String(200 + i))
  const { getParamsObjByModbus } = useLocalDebugParams()
  const values = await inTime(getParamsObjByModbus(sn, '202', '600.000.000', addresses))
  expect(Object.values(values)).toEqual(Array.from({ length: 40 }, (_, i) => i))
  // A request takes 13 bytes of frame head, 36 of serial number and count, and 8 for each address.
  // 18 addresses make 13 + 36 + 144 = 193 bytes, and the 4 that remain of 40 make 81.
  expect(write.mock.calls.map(([frame]) => frame.length)).toEqual([193, 193, 81])
})

test('a value is written once and confirmed by its echo', async () => {
  const { module, write } = await joinRoof()
  const service = useLocalDebugParams()
  const [item] = service.formatPointTableChildrenParams(table.paramList)
  // setParamValue takes the raw value: the device then holds -42, which a page would show as -4.2.
  expect(await inTime(service.setParamValue(sn, -42, item!))).toEqual({ params: [{ state: 1 }] })
  expect(module.find(sn)!.read('100')).toBe(-42)
  expect(write).toHaveBeenCalledOnce()

  // The device lacks 999 and answers with two zero bytes in place of the 1 that was sent. That is
  // no echo, so no success is told.
  const unknown = { ...item!, modbusAddr: '999' }
  expect(await inTime(service.setParamValue(sn, 1, unknown))).toEqual({})
})

test.each([
  ['lost, and the value has arrived', { lose: 1 }, 'written', -4.2],
  ['damaged on the way', { damage: 1 }, 'written', -4.2],
])('the answer to a write is %s: what the device holds tells', async (_name, faults, state, paramValue) => {
  const { module, rates, write } = await joinRoof()
  const { writeAndReadBack, getParamsObjByModbus } = useLocalDebugParams()
  const device = { sn, productTypeCode: 202, productProtocol: '600.000.000' }
  expect(await inTime(getParamsObjByModbus(sn, 202, '600.000.000', ['100']))).toEqual({ 100: -5.5 })
  write.mockClear()
  // The faults act only on what the module sends, so the write itself arrives and just its answer
  // suffers. The object is changed in place because createFaults was given this one.
  Object.assign(rates, faults)
  const writing = writeAndReadBack(device, '100', -42)
  // The fault lasts for 15.1 s; after that the link is good again, and reading back can settle
  // what became of the write.
  await vi.advanceTimersByTimeAsync(15_100)
  Object.assign(rates, { lose: 0, damage: 0 })
  expect(await inTime(writing)).toEqual({ state, paramValue })
  // Byte 7 is the low byte of the command: 570 is 0x023a for a write, 561 is 0x0231 for a read. A
  // single 0x3a means that the write was not repeated, although its answer went missing.
  expect(write.mock.calls.filter(([frame]) => frame[7] === 0x3a)).toHaveLength(1)
  expect(module.find(sn)!.read('100')).toBe(-42)
})

test('a write that nothing confirms is called so', async () => {
  const { rates } = await joinRoof()
  const { writeAndReadBack } = useLocalDebugParams()
  // Here the link stays bad, so reading back fails too and nobody can tell whether the value was
  // taken.
  rates.lose = 1
  const device = { sn, productTypeCode: 202, productProtocol: '600.000.000' }
  expect(await inTime(writeAndReadBack(device, '100', -42))).toEqual({ state: 'unconfirmed' })
})

test('many values are written in pieces, also after a request that was lost', async () => {
  const { module, rates, write } = await joinRoof({ lose: 1 })
  const ble = useBleCommand()
  // The lost request comes first so that whatever it leaves behind would show in the long write
  // that follows.
  await expect(inTime(ble.getRealTimeParameters(ble.totalParamsRead(sn)))).rejects.toThrow(LinkTimeout)
  rates.lose = 0
  write.mockClear()
  const items = Array.from(
    { length: 30 },
    (_, i) =>
      ble.writeSingleParamData(sn, i + 500, { modbusAddr: 200 + i, paramFormat: 'uint16', count: 1 })
        .hexSendDataStr,
  )
  // Each item has 8 bytes of head and 2 of value, so 30 items and the 36 bytes before them make
  // 336. That is too much for one frame and goes out in the four counted below.
  const echo = await inTime(ble.getSetParameters(writePayload(sn, items), 200))
  expect(isEcho(echo, items.join(' '))).toBe(true)
  // The order of the items counts: the same ones in reverse are no echo.
  expect(isEcho(echo, items.toReversed().join(' '))).toBe(false)
  expect(write).toHaveBeenCalledTimes(4)
  expect(module.find(sn)!.read('229')).toBe(529)
})

test('a chart of a day holds what has passed of it', async () => {
  vi.setSystemTime(new Date(2026, 6, 1, 12, 5))
  await joinRoof()
  const { timeX, dataY, sumValue } = await inTime(useBleCommand().getChart(sn, 1, '2026-07-01'))
  expect(timeX).toHaveLength(144)
  // Ten-minute steps put 12:00 at index 72. The sun stands highest then, so the power is the full
  // 50 kW; 12:10 lies ahead of the clock and has no value yet.
  expect([timeX[72], dataY[72], dataY[73]]).toEqual(['12:00', 50, undefined])
  // From six to noon the model sun gives 12 / π = 3.82 full-load hours, times 50 kW about 191 kWh.
  expect(sumValue).toBeCloseTo(191, 0)
})

test('who comes while a command is under way waits for his turn', async () => {
  const { write } = await joinRoof()
  const ble = useBleCommand()
  const reads = [sn, other].map((device) => ble.getRealTimeParameters(ble.totalParamsRead(device)))
  // By now the first command has been written but its answer, 20 ms later, isn't in yet. A second
  // write at this point would mean that the two commands overlap.
  await vi.advanceTimersByTimeAsync(1010)
  expect(write).toHaveBeenCalledOnce()
  const [first, second] = await inTime(Promise.all(reads))
  // This way of reading knows no formats, so the raw -55 shows as unsigned: 65536 - 55 = 65481.
  expect([first![100], second![100]]).toEqual([65481, 20])
})

test('a late answer of one inverter never shows as that of the next', async () => {
  const { options } = await joinRoof()
  const ble = useBleCommand()
  options.answerTime = 16_500
  const late = ble.getRealTimeParameters(ble.totalParamsRead(sn))
  const next = ble.getRealTimeParameters(ble.totalParamsRead(other))
  // The delay is looked up at each write. The first request has gone out by now and keeps its 16.5
  // s, while the next one is answered after 2 s. The late answer thus falls into the time of the
  // second command.
  await vi.advanceTimersByTimeAsync(1100)
  options.answerTime = 2000
  await expect(inTime(late)).rejects.toThrow(LinkTimeout)
  expect(await inTime(next)).toMatchObject({ 100: 20, 239: 1 })
})

test('answers that lag behind by one never change places', async () => {
  const { options } = await joinRoof()
  const ble = useBleCommand()
  // 18 rows fill one frame. From index 4 they are the addresses 200 to 217, from index 22 they are
  // 218 to 235.
  const rows = (from: number) => table.paramList.slice(from, from + 18)
  const read = (device: string, from: number) =>
    ble.getRealTimeParameters(ble.singleParamsRead(buildBleReadRequest(rows(from)), device))
  options.answerTime = 17_000
  const lost = inTime(read(sn, 4))
  await expect(lost).rejects.toThrow(LinkTimeout)
  options.answerTime = 3000
  // The answer to the first request comes while its repetition waits.
  expect(await inTime(read(sn, 4))).toMatchObject({ 200: 0, 217: 17 })
  // The answer to the repeated request is still on its way when this one starts. It names the same
  // inverter but other addresses.
  expect(await inTime(read(sn, 22))).toMatchObject({ 218: 18, 235: 35 })
  // Now the addresses are the same and only the serial number differs, so an answer has to match
  // in both.
  expect(await inTime(read(other, 22))).toMatchObject({ 218: 1, 235: 1 })
})

test('a slow answer to the list before never shows as all that a device has', async () => {
  const { options } = await joinRoof()
  const leaving = new AbortController()
  const before = useBleCommand({ signal: leaving.signal })
  options.answerTime = 6000
  const list = before.singleParamsRead(buildBleReadRequest(table.paramList.slice(4, 8)), sn)
  // The expectation is attached before the clock moves, so the rejection finds a handler whenever
  // it comes. Other tests here do the same.
  const left = expect(before.getRealTimeParameters(list)).rejects.toThrow(LinkCancelled)
  await vi.advanceTimersByTimeAsync(1100)
  leaving.abort()
  await left
  const ble = useBleCommand()
  // The answer to the four rows arrives during this read and bears the same serial number. It
  // differs in the count it repeats, 4 against 0 for everything, and in its items.
  expect(await inTime(ble.getRealTimeParameters(ble.totalParamsRead(sn)))).toMatchObject({ 200: 0, 239: 39 })
})

test('the chart of a day that was left behind never shows as that of the next', async () => {
  vi.setSystemTime(new Date(2026, 6, 1, 12, 5))
  const { options } = await joinRoof()
  options.answerTime = 1500
  // The answer to a chart repeats the serial number and the period but not the date, so two days
  // can't be told apart by what comes back.
  const chart = (date: string, signal?: AbortSignal) => useBleCommand({ signal }).getChart(sn, 1, date)
  const leaving = new AbortController()
  const left = expect(chart('2026-07-01', leaving.signal)).rejects.toThrow(LinkCancelled)
  await vi.advanceTimersByTimeAsync(1200)
  leaving.abort()
  await left
  // A day that is over has all 144 values. Today ends at 12:00, so its last one is missing; if the
  // charts changed places, both lines would fail.
  expect((await inTime(chart('2026-06-30'))).dataY.at(-1)).toBeDefined()
  expect((await inTime(chart('2026-07-01'))).dataY.at(-1)).toBeUndefined()
})

test('a device that goes away ends its command at once, and answers again when it is back', async () => {
  const { options, write } = await joinRoof()
  const ble = useBleCommand()
  options.answerTime = 5000
  const lost = expect(ble.getRealTimeParameters(ble.totalParamsRead(sn))).rejects.toThrow(LinkTimeout)
  await vi.advanceTimersByTimeAsync(1100)
  // The third argument of onWrite is the link, and dropping it acts as the device going out of
  // reach. The answer was due after 5 s, yet the command must end without the clock moving on.
  write.mock.lastCall![2].drop()
  await vi.advanceTimersByTimeAsync(0)
  await lost
  // Nothing connects by hand here: the command has to bring the link back itself.
  expect(await inTime(ble.getRealTimeParameters(ble.totalParamsRead(sn)))).toMatchObject({ 239: 39 })
})

test('a phone that never ends a write does not hold up the next command', async () => {
  await joinRoof()
  const ble = useBleCommand()
  const { invoke } = phone.ble
  const stuck = vi
    .spyOn(phone.ble, 'invoke')
    .mockImplementation((name, args) =>
      name === 'writeValue' ? new Promise(() => undefined) : invoke(name, args),
    )
  await expect(inTime(ble.getTopoDataList())).rejects.toThrow(LinkTimeout)
  stuck.mockRestore()
  expect(await inTime(ble.getTopoDataList())).toHaveLength(3)
})

test('leaving ends whoever waits, at once and without a failure to report', async () => {
  const { write } = await joinRoof({ lose: 1 })
  const ble = useBleCommand()
  const waiting = [ble.getTopoDataList(), ble.getTopoDataList()]
  // One of these commands has been written by the time of leaving, the other still waits for its
  // turn. Both must end as cancelled, not as timed out.
  const ended = Promise.allSettled(waiting)
  await vi.advanceTimersByTimeAsync(1100)
  await ble.closeBle()
  expect((await ended).map((result) => result.status === 'rejected' && result.reason)).toEqual([
    expect.any(LinkCancelled),
    expect.any(LinkCancelled),
  ])
  // Long enough for a repetition or the queued command to show, had either survived.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(write).toHaveBeenCalledOnce()
})

test('a visit that ends with the adapter leaves nothing behind for the next', async () => {
  await joinRoof()
  const ble = useBleCommand()
  const waiting = expect(ble.getTopoDataList()).rejects.toThrow(LinkCancelled)
  await closeBleAdapter()
  await waiting
  await openBleAdapter()
  await connectBleDevice('AA:01')
  expect(await inTime(useBleCommand().getTopoDataList())).toHaveLength(3)
})

describe('of several modules', () => {
  // Gives each module its own time to connect, in the order AA:01, AA:02. `closed` counts the
  // disconnections of the first one only. Nothing is connected yet when this returns.
  const meet = async (system: SimWorld['system'], ...times: number[]) => {
    const peripherals = times.map((connectTime, i) =>
      createPeripheral(createRoof(), { deviceId: `AA:0${i + 1}`, connectTime }),
    )
    const [first] = peripherals
    const closed = vi.fn()
    first!.onDisconnect = closed
    await startSimPhone({ system, peripherals })
    setActivePinia(createPinia())
    await openBleAdapter()
    return { closed, store: useBluetoothStore() }
  }

  test.each(['android', 'ios', 'harmony'] as const)(
    'the one tapped last is connected, on %s',
    async (system) => {
      const { closed, store } = await meet(system, 5000, 1000)
      const late = expect(BluetoothTransport.connect('AA:01')).rejects.toThrow(LinkCancelled)
      await vi.advanceTimersByTimeAsync(100)
      await inTime(BluetoothTransport.connect('AA:02'))
      expect([store.deviceId, store.isConnected]).toEqual(['AA:02', true])
      // The connection to AA:01 comes to stand only now, at 5 s, when AA:02 is already in use. It
      // has to be closed without touching the store.
      await vi.advanceTimersByTimeAsync(5000)
      await late
      expect(closed).toHaveBeenCalledOnce()
      expect([store.deviceId, store.isConnected]).toEqual(['AA:02', true])
      await inTime(BluetoothTransport.connect('AA:01'))
      expect(store.deviceId).toBe('AA:01')
    },
  )

  test('one that never answers is given up, and one that connects after the user has left is closed', async () => {
    const { closed, store } = await meet('android', 5000, Infinity)
    await expect(inTime(BluetoothTransport.connect('AA:02'))).rejects.toThrow(LinkTimeout)
    expect(store.isConnected).toBe(false)
    const left = expect(BluetoothTransport.connect('AA:01')).rejects.toThrow(LinkCancelled)
    await vi.advanceTimersByTimeAsync(100)
    await BluetoothTransport.closeConnection()
    // The adapter is open again when the abandoned connection comes to stand, so it can't be the
    // closed adapter that ends it.
    await openBleAdapter()
    await vi.advanceTimersByTimeAsync(5000)
    await left
    expect(closed).toHaveBeenCalledOnce()
  })

  test('the one in hand stays connected when the set-up of another one ends', async () => {
    const { store, closed } = await meet('android', 0, 0)
    await inTime(BluetoothTransport.connect('AA:01'))
    // take lets a set-up hold the connection: the store no longer counts it as connected, and it
    // stays open until letGo is called.
    const letGo = BluetoothTransport.take('AA:01', () => undefined)
    await inTime(BluetoothTransport.connect('AA:02'))
    const devices = useBleCommand().getTopoDataList()
    expect(closed).not.toHaveBeenCalled()
    // letGo closes AA:01 while a command to AA:02 is under way, and that command must still get
    // its answer.
    await inTime(letGo())
    expect(closed).toHaveBeenCalledOnce()
    expect([store.deviceId, store.isConnected]).toEqual(['AA:02', true])
    expect(await inTime(devices)).toHaveLength(3)
  })

  test('one that the user turns to again is taken from its set-up', async () => {
    const { store } = await meet('android', 0)
    await inTime(BluetoothTransport.connect('AA:01'))
    const end = vi.fn()
    const letGo = BluetoothTransport.take('AA:01', end)
    expect(store.isConnected).toBe(false)
    await inTime(BluetoothTransport.connect('AA:01'))
    // The set-up is told that it has lost the module. Its letGo may still be called later, but
    // must no longer close the connection that the user now has.
    expect(end).toHaveBeenCalledOnce()
    await inTime(letGo())
    expect(await inTime(useBleCommand().getTopoDataList())).toHaveLength(3)
  })

  test('a phone that never ends a connection does not hold up the next module', async () => {
    const { store } = await meet('android', 0, 0)
    await inTime(BluetoothTransport.connect('AA:01'))
    const { invoke } = phone.ble
    vi.spyOn(phone.ble, 'invoke').mockImplementation((name, args) =>
      name === 'closeConnection' ? new Promise(() => undefined) : invoke(name, args),
    )
    await inTime(BluetoothTransport.connect('AA:02'))
    expect(store.deviceId).toBe('AA:02')
  })
})

describe('a module that comes back', () => {
  const loseIt = async () => {
    const peripheral = createPeripheral(createRoof(), { deviceId: 'AA:01', connectTime: 3000 })
    const closed = vi.fn()
    peripheral.onDisconnect = closed
    const { ble } = await startSimPhone({ system: 'android', peripherals: [peripheral] })
    setActivePinia(createPinia())
    await openBleAdapter()
    // The store names a module that has no connection, as after a loss. The first command must
    // therefore connect by itself, which takes 3 s.
    useBluetoothStore().updateDeviceId('AA:01')
    return { peripheral, closed, calls: vi.spyOn(ble, 'invoke') }
  }

  test('is connected once, also for a page that asks after the one before was left', async () => {
    const { calls } = await loseIt()
    const leaving = new AbortController()
    const left = expect(useBleCommand(leaving).getTopoDataList()).rejects.toThrow(LinkCancelled)
    await vi.advanceTimersByTimeAsync(1000)
    leaving.abort()
    await left
    expect(await inTime(useBleCommand().getTopoDataList())).toHaveLength(3)
    // The first page leaves after 1 s of the 3 s. The attempt goes on and serves the second page,
    // so no other one is begun.
    expect(calls.mock.calls.filter(([name]) => name === 'createConnection')).toHaveLength(1)
  })

  test.each([
    ['is let go after the user has left', false],
    ['stays for the user who has come back, too', true],
  ])('%s', async (_name, returns) => {
    const { peripheral, closed } = await loseIt()
    const left = expect(useBleCommand().getTopoDataList()).rejects.toThrow(LinkCancelled)
    await vi.advanceTimersByTimeAsync(1000)
    await BluetoothTransport.closeConnection()
    await left
    // The search for modules begins anew.
    await openBleAdapter()
    // Whoever returns connects at once, ahead of the old attempt, which still needs its 3 s. When
    // that one ends, it must not take the user's connection with it.
    peripheral.connectTime = 0
    if (returns) await inTime(BluetoothTransport.connect('AA:01'))
    await vi.advanceTimersByTimeAsync(5000)
    expect(closed).toHaveBeenCalledTimes(returns ? 0 : 1)
  })
})

test('over a bad link an answer is right or there is none', async () => {
  const { rates } = await joinRoof()
  const ble = useBleCommand()
  // Read over a good link as the measure for all later answers. No register in this table follows
  // the sun or the clock, so every right answer equals it.
  const expected = await inTime(ble.getRealTimeParameters(ble.totalParamsRead(sn)))
  Object.assign(rates, { lose: 0.02, repeat: 0.1, reorder: 0.1, cut: 0.02, delay: 0.1 })
  const answers = []
  for (let n = 0; n < 30; n++) {
    const fresh = useBleCommand()
    // A command that fails counts as no answer. The test allows for such gaps but not for a wrong
    // value, and asks for more than ten answers so that it can't pass on silence.
    answers.push(await inTime(fresh.getRealTimeParameters(fresh.totalParamsRead(sn)).catch(() => undefined)))
  }
  const heard = answers.filter(Boolean)
  expect(heard.length).toBeGreaterThan(10)
  expect(heard).toEqual(heard.map(() => expected))
})

test('no frame, however damaged, is more than refused', async () => {
  // This test doesn't move the clock itself, so the real one has to run.
  vi.useRealTimers()
  expect(await feedDamagedFrames(20_000)).toBeGreaterThan(100)
})
