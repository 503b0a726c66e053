/*
 * Runs the app's access point code against a simulated module and checks both what the app returns
 * and what the module then holds. Each test calls `joinAccessPoint`, which builds the module,
 * wraps its `answer` in a spy, starts a phone joined to its network and fills the table store. The
 * spy's call count shows how many requests a call cost, retries included. Time is faked, so
 * timeouts, waits before a read back and upgrade steps pass only when a test moves the clock.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import * as api from '@/on-site/access-point/api'
import { DamagedFrame, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import {
  readParamValueMap,
  readParamValues,
  readVersionParams,
  writeParamValue,
} from '@/on-site/parameters/access-point-params'
import { useLocalDebugParams } from '@/on-site/parameters/use-local-debug-params'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { hideLoading, hideToast } from '@/runtime'
import { loading, toast } from '@/runtime/overlays'
import { startSimPhone } from '@sim/phone'
import { createAccessPoint } from './access-point'
import { createFaults, type FaultRates } from './faults'
import { createSimModule } from './module'
import { param, pointTable, text } from './small-tables'

const sn = 'INV0000000000000A1'
const device = { sn, productTypeCode: '202', productProtocol: '600.000.000' }
const children = [{ enum_bit16: '3', description: text('Run') }]

/**
 * Values in the module are raw and the app applies the scale: row 100 holds -55 and is shown as
 * -5.5, row 120 holds 405 and means 40.5. Address 5, which the tests ask for, is left out on
 * purpose of every row here, and so is 999 in the range formula.
 */
const table = pointTable([
  param('100', 'int16', { scale: '10' }),
  param('101', 'string1', { count: '4' }),
  param('110', 'uint32'),
  param('111', 'float'),
  param('112', 'enum', { children }),
  param('113', 'ver'),
  param('114', 'ver', { permission_level: '9' }),
  param('120', 'uint16', { scale: '10', range_formula: '[p[],100]&&[p[100]*-2,p[999]]' }),
])

async function joinAccessPoint(rates: FaultRates = {}, withoutTopology = false) {
  const module = createSimModule({
    module: { type: '707', version: '000.000.001', sn: 'WIFI00000000000001' },
    devices: [
      {
        type: '202',
        version: '600.000.000',
        sn,
        table,
        values: { 100: -55, 101: 'AB', 110: 4_000_000_000, 111: 12.5, 112: 3, 113: 201_003_007, 120: 405 },
      },
    ],
    withoutTopology,
  })
  // `createFaults` sits between module and phone, so a lost or cut reply still belongs to a
  // request that the module has carried out.
  const point = createAccessPoint(module, { faults: createFaults(rates) })
  const answer = vi.fn(point.answer)
  await startSimPhone({
    system: 'android',
    networks: [{ SSID: module.sn, internet: false, http: { '192.168.4.1': answer } }],
    joined: module.sn,
  })
  setActivePinia(createPinia())
  // The store finds a table by product type and then protocol version, so a device that gives
  // 601.000.000 has no table.
  useWifiStore().groupJsonData = { 202: { '600.000.000': table } }
  return { module, point, answer, rates }
}

beforeEach(() => void vi.useFakeTimers())
// Overlays are shared by all tests of this module, and some tests end with a toast or a loading
// overlay still up.
afterEach(() => {
  hideLoading()
  hideToast()
  vi.useRealTimers()
})

test('the devices behind a module, and a module too old to name them', async () => {
  await joinAccessPoint()
  // The module lists itself first, ahead of the devices behind it.
  expect((await api.localTopologyApi()).records).toEqual([
    { SN: 'WIFI00000000000001', device_type: 707, protocol_ver: '000.000.001' },
    { SN: sn, device_type: 202, protocol_ver: '600.000.000' },
  ])
  await joinAccessPoint({}, true)
  // With `needCompleteResponseBody` the caller gets the reply and its status to judge; without it
  // the same 404 is thrown.
  expect(await api.localTopologyApi({ needCompleteResponseBody: true })).toMatchObject({ statusCode: 404 })
  await expect(api.localTopologyApi()).rejects.toThrow('404')
})

describe('parameters by table', () => {
  test('are read in one request and shown by their rows', async () => {
    const { answer } = await joinAccessPoint()
    const { getParamsObjByModbus } = useLocalDebugParams()
    // Address 5 has no row and drops out without spoiling the rest. Row 112 holds 3 and is joined
    // with the description of the child whose `enum_bit16` is 3, which gives "3-Run".
    expect(
      await getParamsObjByModbus(sn, 202, '600.000.000', ['112', '111', '110', '101', '100', '5']),
    ).toEqual({ 100: -5.5, 101: 'AB', 110: 4_000_000_000, 111: 12.5, 112: '3-Run' })
    expect(answer).toHaveBeenCalledOnce()
    // With no table for the version, or no row for any address, there is nothing to ask, so the
    // count of requests stays at one.
    expect(await getParamsObjByModbus(sn, 202, '601.000.000', ['100'])).toEqual({})
    expect(await getParamsObjByModbus(sn, 202, '600.000.000', ['5'])).toEqual({})
    expect(answer).toHaveBeenCalledOnce()
    expect(await getParamsObjByModbus('gone', 202, '600.000.000', ['100'])).toEqual({})
  })

  test('as lists and maps, with what is missing', async () => {
    const { answer } = await joinAccessPoint()
    // A list keeps the order of the addresses and fills a missing one with 0, so that positions
    // still match. The map below leaves it out. Enums stay plain numbers in both.
    expect(await readParamValues(sn, ['112', '5', '100'], table, 'en_US')).toEqual([3, 0, -5.5])
    expect(await readParamValueMap(sn, table, ['112', '100'])).toEqual({ 100: -5.5, 112: 3 })
    // When none of the addresses has a row the result is an empty string, not a list, and no
    // request is sent: three reads make two calls.
    expect(await readParamValues(sn, ['5'], table, 'en_US')).toBe('')
    expect(answer).toHaveBeenCalledTimes(2)
  })

  test('versions that the user may see', async () => {
    const { point } = await joinAccessPoint()
    // Row 114 is a version too, but it asks for permission level 9 and must not show up. The
    // number 201003007 is split into groups of three digits.
    const versions = [{ name: 'Parameter 113', value: '201.003.007' }]
    expect(await readVersionParams(table, sn, 'en_US')).toEqual(versions)
    expect(await useLocalDebugParams().getVersionParams(table, sn, false)).toEqual(versions)
    // A busy module answers with a plain text in place of parameters; this must end as an empty
    // list with the overlay gone.
    point.busy = true
    expect(await readVersionParams(table, sn, 'en_US')).toEqual([])
    expect(loading.value).toBeUndefined()
  })

  test('a write tells whether the device took it, and leaves the overlay for the read that follows', async () => {
    const { module } = await joinAccessPoint()
    // The value goes out raw: 77 is stored as 77, without the scale of 10.
    expect(await writeParamValue(sn, 77, table.paramList[0]!)).toBe(true)
    expect(module.find(sn)!.read('100')).toBe(77)
    // After success the overlay stays up, because the caller is expected to read next. A refused
    // write has no such read, so it takes the overlay down and shows a toast.
    expect(loading.value).toBeDefined()
    expect(await writeParamValue(sn, 77, param('5', 'int16'))).toBe(false)
    expect(loading.value).toBeUndefined()
    expect(toast.value).toBeDefined()
  })
})

test('a written value is read back, and a refusal leaves the old one', async () => {
  const { module, answer } = await joinAccessPoint()
  const { writeAndReadBack } = useLocalDebugParams()
  const write = async (address: string, value: number) => {
    // The promise is not awaited before the clock moves: the read back waits on a faked timer, and
    // awaiting first would hang.
    const outcome = writeAndReadBack(device, address, value)
    await vi.advanceTimersByTimeAsync(1500)
    return outcome
  }
  expect(await write('100', 77)).toEqual({ state: 'written', paramValue: 7.7 })
  vi.spyOn(module.find(sn)!, 'write').mockReturnValue(false)
  expect(await write('100', 99)).toEqual({ state: 'refused' })
  // Two requests for the first write and its read back, one for the refused write, which is not
  // followed by a read.
  expect(answer).toHaveBeenCalledTimes(3)
})

test('the allowed range follows formula, limits or format', async () => {
  await joinAccessPoint()
  const { getMinAndMaxRange, formatPointTableChildrenParams } = useLocalDebugParams()
  // Starts from row 120, the last of the table, and replaces only the fields under test.
  const range = (row: Partial<ReturnType<typeof param>>) =>
    getMinAndMaxRange(formatPointTableChildrenParams([{ ...table.paramList.at(-1)!, ...row }])[0]!, device)
  // `p[]` is the row's own value, 405 / 10 = 40.5. `p[100]*-2` is -5.5 * -2 = 11, and `p[999]` has
  // no row, which gives "--".
  expect(await range({})).toEqual({ value: '[40.5,100]&&[11,--]', label: '[40.5,100] || [11,--]' })
  expect(await range({ range_formula: '', max_value: '5' })).toMatchObject({ value: '[,5]' })
  // Without formula or limits the format decides: the largest uint16 is 65535, which the scale of
  // 10 turns into 6553.5.
  expect(await range({ range_formula: '' })).toMatchObject({ value: '[0,6553.5]' })
  expect(await range({ range_formula: '', param_format: 'time' })).toMatchObject({ value: '[--,--]' })
})

describe('a device that does not answer', () => {
  test('a read is sent again, a write never is', async () => {
    const { answer } = await joinAccessPoint({ lose: 1 })
    // The catch is attached at once, so that the rejection has a handler when the clock makes it
    // happen.
    const read = api.localReadParamsApi({ SN: sn, param_num: 0 }).catch((error) => error)
    await vi.advanceTimersByTimeAsync(40_000)
    expect(await read).toBeInstanceOf(LinkTimeout)
    expect(answer).toHaveBeenCalledTimes(2)

    // The module may have carried out a write whose answer was lost, so repeating it could apply
    // it twice. The count rises by just one, from 2 to 3.
    const write = writeParamValue(sn, 1, table.paramList[0]!)
    await vi.advanceTimersByTimeAsync(40_000)
    expect(await write).toBe(false)
    expect(answer).toHaveBeenCalledTimes(3)
  })

  test('a read back after a write gives up when it is told to', async () => {
    const { answer } = await joinAccessPoint({ lose: 1 })
    const options = { timeout: 5000, timeoutRetry: 0, failRetry: 0 }
    const values = useLocalDebugParams().getParamsObjByModbus(sn, 202, '600.000.000', ['100'], options)
    await vi.advanceTimersByTimeAsync(5000)
    expect(await values).toEqual({})
    expect(answer).toHaveBeenCalledOnce()
  })
})

test('a home network reaches the module whole', async () => {
  const { module } = await joinAccessPoint()
  // The form is split at "&" and "=", so both must be escaped in a password or the module would
  // store only a part of it. An empty password switches security off.
  expect(api.stationForm('My Net', 'a&b=c')).toBe('sta_ssid=My%20Net&sta_sec=enable&sta_key=a%26b%3Dc')
  expect(api.stationForm('Café', '')).toBe('sta_ssid=Caf%C3%A9&sta_sec=disable&sta_key=')
  expect(await api.localStaConfigApi(api.stationForm('My Net', 'a&b=c'))).toMatchObject({ statusCode: 200 })
  expect([module.station.ssid, module.station.password]).toEqual(['My Net', 'a&b=c'])
  expect(await api.localStaStatusApi()).toMatchObject({ ConnectStatus: 0 })
  vi.advanceTimersByTime(6000)
  expect(await api.localStaStatusApi()).toMatchObject({ ConnectStatus: 1 })
})

describe('an upgrade', () => {
  // A Uint8Array keeps the low 8 bits, so the content runs through 0 to 255 again and again and
  // would reveal any conversion to text on the way.
  const file = Uint8Array.from({ length: 70_000 }, (_, i) => i)
  const request: Omit<api.LocalUpgradeRequest, 'upgrade_type'> = { upgrade_num: 1, sn_list: [sn] }
  const state = async () => (await api.localUpgradeStatusApi(request)).requst_list[0]
  const version = (module: { find(sn: string): { read(address: string): unknown } | undefined }) =>
    module.find(sn)!.read('113')

  test('a file arrives as it is, and goes through its steps to a new version', async () => {
    const { module, point } = await joinAccessPoint()
    // A file that no start has announced is refused.
    await expect(api.localUpgradeFileApi(file)).rejects.toThrow('400')
    await api.localUpgradeStartApi({ ...request, upgrade_type: 1 })
    await api.localUpgradeFileApi(file)
    expect(point.files).toEqual([file])
    // Installing takes 30 s by default: after 16 s it is still under way, and the next 14 s
    // complete it. Result 0 means running, 1 done and 2 failed.
    vi.advanceTimersByTime(16_000)
    expect(await state()).toMatchObject({ result: 0, status: 10 })
    vi.advanceTimersByTime(14_000)
    expect(await state()).toEqual({ result: 1, status: 18, percent: 100 })
    expect(version(module)).toBe(201_003_008)

    // The second run stops at step 12, so the version stays at what the first run installed.
    point.upgradeFaults.failsAt = 12
    await api.localUpgradeStartApi({ ...request, upgrade_type: 1 })
    await api.localUpgradeFileApi(file)
    vi.advanceTimersByTime(30_000)
    expect(await state()).toMatchObject({ result: 2, status: 12 })
    expect(version(module)).toBe(201_003_008)
  })

  test('a module that upgrades itself is away for a while', async () => {
    const { module, point } = await joinAccessPoint()
    await api.localUpgradeStartApi({ upgrade_num: 1, sn_list: [module.sn], upgrade_type: 1 })
    await api.localUpgradeFileApi(file)
    const away = [10, 20, 30].map((seconds) => {
      // This moves the date without firing timers, which is enough because being away is worked
      // out from the time.
      vi.setSystemTime(Date.now() + 10_000)
      return [seconds, point.isAway()]
    })
    expect(away).toEqual([
      [10, false],
      [20, true],
      [30, false],
    ])
  })

  test('parts are counted', async () => {
    const { module } = await joinAccessPoint()
    const announce = (index: number, size = file.length) =>
      api.localUpgradeChunkInfoApi({
        ...request,
        upgrade_type: 1,
        chunk_coun: 2,
        current_chunk_size: size,
        current_chunk_index: index,
      })
    // Parts must come in order, so part 2 cannot be the first.
    await expect(announce(2)).rejects.toThrow('400')
    for (const index of [1, 2]) {
      await announce(index)
      await api.localUpgradeFileApi(file)
      // In the second round this also proves that the 30 s after part 1 installed nothing:
      // installing starts once both parts are there.
      expect(version(module)).toBe(201_003_007)
      vi.advanceTimersByTime(30_000)
    }
    expect(version(module)).toBe(201_003_008)
    // The announced size is 5 bytes and the file has 70000, so the file is refused.
    await announce(1, 5)
    await expect(api.localUpgradeFileApi(file)).rejects.toThrow('400')
  })

  test('an old module takes a file in the old way only, and then knows its devices', async () => {
    const { point } = await joinAccessPoint({}, true)
    // Until it is upgraded, such a module knows only the station and firmware paths.
    await expect(api.localUpgradeStartApi({ ...request, upgrade_type: 1 })).rejects.toThrow('404')
    await api.localUpgradeStartOldApi('firmware=32')
    // The old calls hand back the status instead of throwing, so a refusal is checked as a value.
    expect(await api.localUpgradeFileOldApi(new Uint8Array())).toEqual({
      statusCode: 400,
      data: 'empty file',
    })
    point.upgradeFaults.oldStatus = 500
    expect(await api.localUpgradeFileOldApi(file)).toMatchObject({ statusCode: 500 })
    delete point.upgradeFaults.oldStatus
    expect(await api.localUpgradeFileOldApi(file)).toMatchObject({ statusCode: 200 })
    expect((await api.localTopologyApi()).records).toHaveLength(2)
  })

  test('a file whose answer is lost ends, by itself or by the user', async () => {
    await joinAccessPoint({ lose: 1 })
    // The expectation is set up before the clock moves, otherwise the rejection would come with
    // nobody listening.
    const sending = expect(api.localUpgradeFileOldApi(file)).rejects.toThrow(LinkTimeout)
    await vi.advanceTimersByTimeAsync(150_000)
    await sending
    const leaving = new AbortController()
    const left = expect(api.localUpgradeFileApi(file, { signal: leaving.signal })).rejects.toThrow(
      LinkCancelled,
    )
    leaving.abort()
    await left
  })
})

test('a reply that is cut off is asked for again, and never read as an empty one', async () => {
  const { answer } = await joinAccessPoint({ cut: 1 })
  const devices = expect(api.localTopologyApi()).rejects.toThrow(DamagedFrame)
  await vi.advanceTimersByTimeAsync(5000)
  await devices
  expect(answer).toHaveBeenCalledTimes(2)
  // From here the spy answers by itself with an empty body, which must count as a failed write and
  // not as success.
  answer.mockReturnValue(Promise.resolve({ body: null }))
  expect(await writeParamValue(sn, 1, table.paramList[0]!)).toBe(false)
  expect(loading.value).toBeUndefined()
})
