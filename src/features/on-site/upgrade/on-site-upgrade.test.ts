/*
 * Runs the on-site upgrade against a simulated phone, access point and module, on fake timers, so
 * that minutes of waiting pass at once. Each test starts from a fresh join, opens the page as an
 * effect scope, starts a package and moves the clock on. The outcome is read from the page's
 * progress, the record in the store and the version that the simulated device then holds. In the
 * progress, status 1 is success and 2 is failure.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { StoredPackage } from '@/features/device-kit/firmware/library'
import { DeviceBusy, OldModule } from '@/on-site/errors'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { phone } from '@/phone'
import { createAccessPoint } from '@sim/devices/access-point'
import { createFaults, type FaultRates } from '@sim/devices/faults'
import { createSimModule } from '@sim/devices/module'
import { param, pointTable } from '@sim/devices/small-tables'
import { startSimPhone } from '@sim/phone'
import { useOnSiteUpgrade, type UpgradedDevice } from './use-on-site-upgrade'

const inverter = { sn: 'INV1', productTypeCode: '202', productProtocol: '600.000.000' }
const wifi = { sn: 'WIFI1', productTypeCode: '707', productProtocol: '000.000.001' }
const VERSION = '2002'
const table = pointTable([param(VERSION, 'ver')])
const minute = 60_000

/**
 * With 0 parts the package is one file; otherwise each part names the same stored file. The cast
 * is needed because only some fields of a stored package are filled in.
 */
const firmware = (parts = 0) =>
  ({
    id: '1',
    type: '1',
    fileName: 'INV.binw',
    timeStampFileName: '1.binw',
    fileBytes: 20,
    chunkList: parts
      ? Array.from({ length: parts }, (_, chunkIndex) => ({
          chunkIndex,
          chunkSize: 20,
          timeStampFileName: '1.binw',
        }))
      : undefined,
  }) as unknown as StoredPackage

let rates: FaultRates
let point: ReturnType<typeof createAccessPoint>
let module: ReturnType<typeof createSimModule>

/**
 * Replaces the module, the access point, the phone and the store together, so a second call within
 * a test acts like a restart that forgot everything. The module's version can be set to get an old
 * one.
 */
async function join(moduleVersion = 201_000_000) {
  rates = {}
  module = createSimModule({
    module: {
      type: '707',
      version: wifi.productProtocol,
      sn: wifi.sn,
      table,
      values: { [VERSION]: moduleVersion },
    },
    devices: [
      { type: '202', version: inverter.productProtocol, sn: inverter.sn, table, values: { [VERSION]: 1 } },
    ],
  })
  // The faults are made from this very `rates` object. Tests must change its fields; a new object
  // would not reach this access point.
  point = createAccessPoint(module, { faults: createFaults(rates) })
  await startSimPhone({
    system: 'android',
    networks: [{ SSID: wifi.sn, internet: false, http: { '192.168.4.1': point.answer } }],
    joined: wifi.sn,
  })
  // Padded to 20 bytes, as `fileBytes` says. The text is the version that a device reports after
  // the upgrade: 201.004.000 is read as 201_004_000.
  await phone.files.write('saved/1.binw', new TextEncoder().encode('201.004.000'.padEnd(20)))
  setActivePinia(createPinia())
  // Only after setActivePinia, or the tables would land in the store of the test before.
  const store = useWifiStore()
  store.groupJsonData = { 707: { [wifi.productProtocol]: table } }
  store.specia1ParamJsonData = {
    707: { [wifi.productProtocol]: [{ firmwareUpgradeDeviceCurrentVersion: [VERSION] }] },
  }
}

/** A visit to the upgrade page; `leave` is what closing the app does. */
function visit(device: UpgradedDevice) {
  // The upgrade registers its abort with onScopeDispose, so stopping the scope cuts the page off
  // as leaving it would.
  const scope = effectScope()
  const own = scope.run(() => useOnSiteUpgrade(device))!
  return { ...own, leave: () => scope.stop() }
}
async function begin(device: UpgradedDevice, parts = 0) {
  const page = visit(device)
  // Both outcomes are handled before the clock moves, so that a rejection isn't reported as
  // unhandled. `refusal` is the error of start() itself; a failure later on shows in the progress
  // instead.
  const started = page.start(firmware(parts)).then(
    () => undefined,
    (error) => error as Error,
  )
  await vi.advanceTimersByTimeAsync(1000)
  return { page, refusal: await started }
}
/**
 * Index 0 is the module itself, 1 the inverter behind it.
 */
const versionOf = (index: number) => module.devices[index]!.read(VERSION)

beforeEach(async () => {
  vi.useFakeTimers()
  await join()
})
afterEach(() => void vi.useRealTimers())

test.each([0, 3])(
  'a device has the new version after a package in %i parts, though answers get lost',
  async (parts) => {
    const { page } = await begin(inverter, parts)
    await vi.advanceTimersByTimeAsync(15_000)
    // Answers are lost for 8 seconds in the midst of the upgrade, which has to outlast that.
    rates.lose = 1
    await vi.advanceTimersByTimeAsync(8000)
    rates.lose = 0
    await vi.advanceTimersByTimeAsync(4 * minute)
    expect(page.progress.value).toMatchObject({ upgradeStatus: 1, progress: 100, isUpgrading: false })
    expect(versionOf(1)).toBe(201_004_000)
    expect(useWifiStore().pinaUpgradeResult).toEqual({})
  },
)

test('who left before all was sent comes back to a failure, and can begin anew', async () => {
  const { page } = await begin(inverter, 3)
  await vi.advanceTimersByTimeAsync(10_000)
  // Leaving aborts the run but keeps its record, which the next visit resumes from.
  page.leave()
  // The first part is done by now: the device alone would tell of a success.
  await vi.advanceTimersByTimeAsync(minute)
  const again = visit(inverter)
  // Moves no time, but lets the pending promises of the resumed run settle.
  await vi.advanceTimersByTimeAsync(0)
  expect(again.progress.value?.upgradeStatus).toBe(2)
  expect(useWifiStore().pinaUpgradeResult).toEqual({})
})

test.each([0, 3])('nothing of a damaged package in %i parts is sent', async (parts) => {
  const broken = firmware(parts)
  // Only the last of the three parts is damaged, so a check made part by part while sending would
  // already have sent two.
  if (parts) broken.chunkList![2]!.timeStampFileName = '2.binw'
  await phone.files.write(`saved/${parts ? 2 : 1}.binw`, 'half of it')
  const page = visit(inverter)
  // start() doesn't reject here: the damage is told through the progress.
  await page.start(broken)
  await vi.advanceTimersByTimeAsync(1000)
  expect(page.progress.value).toMatchObject({
    upgradeStatus: 2,
    upgradeStatusText: expect.stringContaining('stepTips7'),
  })
  expect(point.files).toEqual([])
})

test('an upgrade that was left goes on for its own device only', async () => {
  const { page } = await begin(inverter)
  await vi.advanceTimersByTimeAsync(10_000)
  page.leave()
  // Records are kept by serial number, so the module's page finds nothing to resume.
  const other = visit(wifi)
  expect(other.progress.value).toBeUndefined()
  other.leave()
  const again = visit(inverter)
  // Holds without moving the clock, because a resumed visit sets its progress at once from the
  // record.
  expect(again.progress.value?.isUpgrading).toBe(true)
  await vi.advanceTimersByTimeAsync(minute)
  expect(again.progress.value?.upgradeStatus).toBe(1)
})

test('a device that lost its file while nobody looked has failed after a minute', async () => {
  const { page } = await begin(inverter)
  await vi.advanceTimersByTimeAsync(10_000)
  page.leave()
  // Taken before the second join, which brings a new store, and put back after it: the phone
  // remembers the upgrade, the device doesn't.
  const { pinaUpgradeResult } = useWifiStore()
  await join()
  useWifiStore().pinaUpgradeResult = pinaUpgradeResult
  const again = visit(inverter)
  // After 30 seconds the page must still be waiting; only the further minute brings the failure.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(again.progress.value?.isUpgrading).toBe(true)
  await vi.advanceTimersByTimeAsync(minute)
  expect(again.progress.value?.upgradeStatus).toBe(2)
  expect(useWifiStore().pinaUpgradeResult).toEqual({})
})

test('the end of one upgrade leaves the record of another, which goes on elsewhere', async () => {
  const { page } = await begin(inverter)
  page.leave()
  const { page: other } = await begin(wifi)
  await vi.advanceTimersByTimeAsync(2 * minute)
  expect(other.progress.value?.upgradeStatus).toBe(1)
  // The module's finished run clears the record under its own number only.
  expect(Object.keys(useWifiStore().pinaUpgradeResult)).toEqual([inverter.sn])
  expect(visit(inverter).fileName.value).toBe('INV.binw')
})

test('a device that gives up, and one that is never heard of again, have failed', async () => {
  point.upgradeFaults.failsAt = 12
  const { page } = await begin(inverter)
  await vi.advanceTimersByTimeAsync(minute)
  expect(page.progress.value?.upgradeStatus).toBe(2)

  // The fault has to go first, or the second upgrade would fail for the same reason as the first.
  point.upgradeFaults.failsAt = undefined
  const next = await begin(inverter)
  // Lost for 3 minutes, unlike the 8 seconds that an upgrade survives above.
  rates.lose = 1
  await vi.advanceTimersByTimeAsync(3 * minute)
  expect(next.page.progress.value?.upgradeStatus).toBe(2)
})

test('a device that went on after contact was lost is not sent another file meanwhile', async () => {
  const { page } = await begin(inverter)
  await vi.advanceTimersByTimeAsync(18_000)
  page.leave()
  // With the record gone the page has nothing to resume, so the refusal has to come from asking
  // the device.
  useWifiStore().clearPinaUpgradeResult(inverter.sn)
  expect((await begin(inverter)).refusal).toBeInstanceOf(DeviceBusy)
  await vi.advanceTimersByTimeAsync(minute)
  expect(versionOf(1)).toBe(201_004_000)
  // Once the first file is installed, the same device takes another.
  expect((await begin(inverter)).refusal).toBeUndefined()
})

test('a refusal is not taken for a lost link', async () => {
  // No device behind the module has this number. The plan still goes through, and the failure has
  // to read as a failed sending.
  const { page } = await begin({ ...inverter, sn: 'UNKNOWN' })
  expect(page.progress.value).toMatchObject({
    upgradeStatus: 2,
    upgradeStatusText: expect.stringContaining('sendFailed'),
  })
})

test('an old module takes files for itself only, and only a good answer is a success', async () => {
  await join(200_000_000)
  const { page, refusal } = await begin(inverter)
  expect(refusal).toBeInstanceOf(OldModule)
  // Planning was refused before any progress was set, so the page shows no failed upgrade.
  expect(page.progress.value).toBeUndefined()

  // The same upgrade of the module itself, answered once with 500 and once with 200, ends as
  // failure and then as success.
  for (const [oldStatus, outcome] of [
    [500, 2],
    [200, 1],
  ]) {
    point.upgradeFaults.oldStatus = oldStatus
    const own = await begin(wifi)
    await vi.advanceTimersByTimeAsync(1000)
    expect(own.page.progress.value?.upgradeStatus).toBe(outcome)
  }
  expect(versionOf(0)).toBe(201_004_000)
})
