/*
 * Runs the app's parameter service against a simulated inverter, over the access point and over
 * Bluetooth with the same expectations. `join` wires module, phone and stores together and hands
 * back the inverter and the fault rates. The tests compare what the service reports with what
 * `inverter.read` holds, and change the rates midway to silence or disturb the link. Time is fake
 * throughout: work that waits for a timer must go through `inTime` or have the clock moved by
 * hand, or it never ends.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { LocalDebugMode } from '@/core/enums'
import { openBleAdapter } from '@/core/phone-bridge/bluetooth'
import { BluetoothTransport } from '@/on-site/ble/bluetooth-transport'
import { DeviceBusy, LinkTimeout, UnknownDevice } from '@/on-site/errors'
import { readDevices } from '@/on-site/parameters/read-devices'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { startSimPhone } from '@sim/phone'
import { createAccessPoint } from './access-point'
import { createPeripheral } from './bluetooth'
import { createFaults, seededRandom, type FaultRates } from './faults'
import { createSimModule } from './module'
import { param, pointTable, text } from './small-tables'

/**
 * Has to agree with the type, version and serial number that `join` gives the inverter, and with
 * the keys it files `table` under.
 */
const device = { sn: 'INV0000000000000A1', productTypeCode: '202', productProtocol: '600.000.000' }
const places = { deviceList: ['100'], curingParameters: ['99'] }
const table = pointTable([
  param('99', 'enum'),
  param('100', 'int16', { scale: '1000' }),
  param('101', 'float'),
  param('102', 'string2', { count: '4' }),
  param('103', 'time'),
  ...Array.from({ length: 70 }, (_, i) => param(String(200 + i), 'uint16')),
  param('98', 'enum', { children: [{ enum_bit16: '1', description: text('Execute') }] }),
])
/**
 * One value for each of the addresses 200 to 269, rising by one: `many(500)` puts 500 at 200 and
 * 569 at 269, so the first and last register show which call was written.
 */
const many = (from: number) =>
  Array.from({ length: 70 }, (_, i) => ({ address: String(200 + i), value: from + i }))

/**
 * `rates` starts empty, which means no faults. `createFaults` looks at the same object again for
 * each message, so a test that sets `rates.lose = 1` later silences a link that is already open.
 */
async function join(link: string) {
  const rates: FaultRates = {}
  const faults = createFaults(rates)
  const module = createSimModule({
    module: { type: '707', version: '000.000.001', sn: 'WIFI00000000000001' },
    devices: [
      {
        type: '202',
        version: '600.000.000',
        sn: device.sn,
        table,
        places,
        values: { 100: 5, 101: 1, 102: 'A' },
      },
    ],
  })
  const point = createAccessPoint(module, { faults })
  await startSimPhone({
    system: 'android',
    networks: [{ SSID: module.sn, internet: false, http: { '192.168.4.1': point.answer } }],
    joined: module.sn,
    peripherals: [createPeripheral(module, { deviceId: 'AA:01', faults })],
  })
  // A new Pinia for each call, so no store keeps anything from the test before. The table and the
  // places are filed under 600.000.000 only; other protocol versions are unknown to the app.
  setActivePinia(createPinia())
  useWifiStore().groupJsonData = { 202: { '600.000.000': table } }
  useWifiStore().specia1ParamJsonData = { 202: { '600.000.000': [places] } }
  // The access point needs no step of its own, as the phone starts out joined to the module's
  // network.
  if (link === 'Bluetooth') {
    useLocalDebugStore().updateLocalDebugMode(LocalDebugMode.CHINA_OR_INTERNATIONAL_BLUETOOTH)
    await openBleAdapter()
    await inTime(BluetoothTransport.connect('AA:01'))
  }
  return { module, inverter: module.find(device.sn)!, point, rates }
}

/**
 * Moves the fake clock on in steps of 100 ms until the work has settled, well or badly. `end`
 * handles both outcomes, so a failure during the loop isn't reported as unhandled; returning
 * `work` still passes it on to the caller.
 */
async function inTime<T>(work: Promise<T>): Promise<T> {
  let running = true
  const end = () => void (running = false)
  work.then(end, end)
  while (running) await vi.advanceTimersByTimeAsync(100)
  return work
}

// Months count from 0, so this is 21 June 2026, 12:05 local time. The chart test depends on it.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 5, 21, 12, 5) }))
// The link is closed while the fake timers are still in place. Nothing moves the clock here, so
// closing must not wait for a timer.
afterEach(async () => {
  await BluetoothTransport.closeConnection()
  vi.useRealTimers()
})

describe.each(['access point', 'Bluetooth'])('over %s', (link) => {
  // Made while the tests are collected, before `join` has set up a Pinia, and shared by all tests
  // of the block. It has to find its stores when a method is called, not here.
  const service = useLocalDebugParams()

  test('the same devices and the same chart', async () => {
    await join(link)
    expect(await inTime(service.getTopology())).toEqual([
      { sn: 'WIFI00000000000001', productTypeCode: '707', productProtocol: '000.000.001' },
      device,
    ])
    const { timeX, dataY, sumValue } = await inTime(service.getChart(device.sn, 1, '2026-06-21'))
    // A day in steps of ten minutes with both ends: 24 * 6 + 1 = 145. Point 72 is 12:00, the last
    // one before the fake now of 12:05; point 73 is 12:10 and has no value yet.
    expect([timeX.length, dataY.length, timeX.at(-1)]).toEqual([145, 145, '24:00'])
    expect([dataY[72], dataY[73]]).toEqual([50, undefined])
    expect(sumValue).toBeCloseTo(191, 0)
    expect((await inTime(service.getChart(device.sn, 4, ''))).timeX).toEqual(['2023', '2024', '2025', '2026'])
    expect((await inTime(service.getChart(device.sn, 2, '2026-07'))).dataY).toEqual([])
  })

  test.each([
    ['100', 855, 0.855],
    ['101', 12.3, 12.300000190734863],
    ['102', 'HELLO', 'HELLO'],
  ])(
    'the value at %s counts as written when the device holds it, to the last digit',
    async (address, value, shown) => {
      const { inverter } = await join(link)
      const write = () => inTime(service.writeAndReadBack(device, address, value))
      expect(await write()).toEqual({ state: 'written', paramValue: shown })
      // An inverter that confirms what it doesn't keep.
      const other = { 100: 860, 101: 12.31, 102: 'HELL' }[address]!
      // From here on the device says yes but stores nothing, and reads back a value close to the
      // wanted one, such as 860 for 855. The answer alone must not count as success.
      vi.spyOn(inverter, 'write').mockReturnValue(true)
      // Taken before the spy replaces it, so that other addresses reach the real `read` and not
      // the mock itself.
      const { read } = inverter
      vi.spyOn(inverter, 'read').mockImplementation((own) => (own === address ? other : read(own)))
      expect(await write()).toMatchObject({ state: 'refused' })
    },
  )

  test('a lost answer proves nothing while the old value stands', async () => {
    const { inverter, rates } = await join(link)
    vi.spyOn(inverter, 'write').mockReturnValue(true)
    rates.lose = 1
    const writing = service.writeAndReadBack(device, '100', 7)
    // The link stays silent for 15.2 s and then works again. What can be read by then is still the
    // old 5, shown as 0.005 by the scale of 1000, which doesn't tell whether the write arrived.
    await vi.advanceTimersByTimeAsync(15_200)
    rates.lose = 0
    expect(await inTime(writing)).toEqual({ state: 'unconfirmed', paramValue: 0.005 })
  })

  test('a clock goes on after it was set', async () => {
    await join(link)
    // The clock reads some seconds more by the time it is read back, so an exact comparison would
    // wrongly refuse it. The pattern allows 1 to 9 seconds.
    const seconds = Date.UTC(2026, 0, 1, 8) / 1000
    const written = await inTime(service.writeAndReadBack(device, '103', seconds))
    expect(written).toEqual({
      state: 'written',
      paramValue: expect.stringMatching(/^2026-01-01 08:00:0[1-9]$/),
    })
  })

  test('a command is obeyed, not kept', async () => {
    const { inverter } = await join(link)
    // Nothing is stored, as in the test of refused values, yet here the device's yes is enough:
    // reading a command back would prove nothing.
    vi.spyOn(inverter, 'write').mockReturnValue(true)
    expect(await inTime(service.writeAndReadBack(device, '98', 1))).toMatchObject({ state: 'written' })
  })

  test('what a register cannot hold never leaves the phone', async () => {
    const { inverter } = await join(link)
    const write = vi.spyOn(inverter, 'write')
    // An int16 ends at 32,767, so 40,000 doesn't fit. In the list below, 1.5 is no whole number,
    // and that one value holds back the 70 good ones too.
    expect(await inTime(service.writeAndReadBack(device, '100', 40_000))).toEqual({ state: 'refused' })
    expect(await inTime(service.writeMany(device, [...many(0), { address: '100', value: 1.5 }]))).toBe(
      'refused',
    )
    const [item] = service.formatPointTableChildrenParams(table.paramList.slice(1, 2))
    await expect(service.setParamValue(device.sn, 40_000, item!)).rejects.toThrow(RangeError)
    expect(write).not.toHaveBeenCalled()
  })

  test('many values are written whole, or said not to be', async () => {
    const { inverter, rates } = await join(link)
    // The table has no address 7. It is passed over beside values that can be written; alone it
    // leaves nothing to do and gives undefined, without any timer having to run.
    expect(await inTime(service.writeMany(device, [...many(500), { address: '7', value: 1 }]))).toBe(
      'written',
    )
    expect([inverter.read(200), inverter.read(269)]).toEqual([500, 569])
    expect(await service.writeMany(device, [{ address: '7', value: 1 }])).toBeUndefined()

    // Neither a refusal nor a lost answer keeps back what comes after it.
    inverter.refused.add('210')
    expect(await inTime(service.writeMany(device, many(600)))).toBe('refused')
    // 210 keeps 510 from the first round, while 269 after it has moved on to 600 + 69.
    expect([inverter.read(210), inverter.read(269)]).toEqual([510, 669])
    inverter.refused.clear()
    rates.lose = 1
    const writing = service.writeMany(device, many(650))
    await vi.advanceTimersByTimeAsync(15_200)
    rates.lose = 0
    expect(await inTime(writing)).toBe('written')

    // Silent until the service gives up, unlike the round before. The write that follows shows
    // that giving up leaves nothing behind that blocks the next one.
    rates.lose = 1
    expect(await inTime(service.writeMany(device, many(700)))).toBe('unconfirmed')
    rates.lose = 0
    expect(await inTime(service.writeMany(device, many(800)))).toBe('written')
    expect([inverter.read(200), inverter.read(269)]).toEqual([800, 869])
  })

  test('who sends something else before the first has arrived mixes nothing', async () => {
    const { inverter } = await join(link)
    // Both calls start without waiting for each other. The later one must win as a whole, so 200
    // and 269 both end up with its values.
    const all = [many(500), many(600)].map((values) => service.writeMany(device, values))
    await vi.advanceTimersByTimeAsync(200)
    await inTime(service.allSent(device))
    // Awaited without moving the clock, so both results have to be there once `allSent` is done.
    expect(await Promise.all(all)).toEqual(['written', 'written'])
    expect([inverter.read(200), inverter.read(269)]).toEqual([600, 669])
  })

  test('whatever the link does, nothing counts as done that the device does not hold', async () => {
    const { inverter, rates } = await join(link)
    const random = seededRandom(7)
    const { write } = inverter
    // A request may get lost, too, and the device may keep to its own mind, also when it says yes.
    vi.spyOn(inverter, 'write').mockImplementation((...args) =>
      random() > 0.4 ? write(...args) : random() > 0.5,
    )
    Object.assign(rates, { lose: 0.2, cut: 0.1, repeat: 0.2, reorder: 0.1, delay: 0.3, longestDelay: 20_000 })
    if (link === 'Bluetooth') rates.damage = 0.1
    const states = new Set<string>()
    const wrong = []
    for (let n = 1; n <= 150; n++) {
      const { state } = await inTime(service.writeAndReadBack(device, '100', n))
      states.add(state)
      // An unconfirmed write claims nothing and is left out. Otherwise "written" must go with the
      // device holding `n`, and "refused" with it holding something else. Each round writes a new
      // number, so the value of the last round can't pass for this one.
      if (state !== 'unconfirmed' && (state === 'written') !== (inverter.read(100) === n)) wrong.push(n)
    }
    expect(wrong).toEqual([])
    // All three outcomes must have come up, or the check above would have proved less than it
    // seems to.
    expect(states).toEqual(new Set(['written', 'refused', 'unconfirmed']))
  })

  test('settings outlive a restart once they are cured', async () => {
    const { inverter } = await join(link)
    expect(service.canCure(device)).toBe(true)
    inverter.write(100, 7)
    inverter.restart()
    // Back to the 5 that `join` started it with, since the 7 was written but not cured.
    expect(inverter.read(100)).toBe(5)
    inverter.write(100, 7)
    expect(await inTime(service.cure(device))).toBe('written')
    inverter.restart()
    expect(inverter.read(100)).toBe(7)
    expect(service.canCure({ ...device, productProtocol: '1' })).toBe(false)
  })

  test('a list tells of each device by itself, and does not wait for all on a silent link', async () => {
    const { rates } = await join(link)
    const known = [device, { ...device, productProtocol: '999.000.000' }, device, device, device, device]
    const read = async () => {
      const failures = []
      for await (const { failure, values } of readDevices(known, ['deviceList'])) {
        failures.push(failure?.constructor ?? values[100])
      }
      return failures
    }
    // The entry with the unknown version fails by itself and keeps its place; the others give the
    // raw 5, not the scaled 0.005.
    expect(await inTime(read())).toEqual([5, UnknownDevice, 5, 5, 5, 5])
    rates.lose = 1
    const since = Date.now()
    expect(await inTime(read())).toEqual([LinkTimeout, UnknownDevice, ...Array(4).fill(LinkTimeout)])
    // Measured on the fake clock: five entries that get no answer have to be done within 35 s
    // together.
    expect(Date.now() - since).toBeLessThan(35_000)
  })
})

test('a busy device, a silent one and an unknown one are told apart', async () => {
  const { point, rates } = await join('access point')
  const { readShownValues } = useLocalDebugParams()
  const read = (productProtocol = device.productProtocol) =>
    inTime(readShownValues({ ...device, productProtocol }, ['100']))
  expect(await read()).toEqual({ 100: 0.005 })
  await expect(read('999.000.000')).rejects.toThrow(UnknownDevice)
  point.busy = true
  await expect(read()).rejects.toThrow(DeviceBusy)
  // The point is still busy, but its answer no longer gets through, so the silence is what has to
  // be reported.
  rates.lose = 1
  await expect(read()).rejects.toThrow(LinkTimeout)
})
