/*
 * Runs the page's own device code against a simulated site and checks what the device holds
 * afterwards. start yields a handle to the module behind window.onSite; the tests pass it into the
 * page and call stores and links directly, without buttons. Work is begun without awaiting it, and
 * inTime then drives the page's faked clock until it settles. The first test keeps one page for
 * both links, so a value written over the access point has to be found again over Bluetooth.
 */
import type { JSHandle } from '@playwright/test'
import type * as OnSite from '../sim/devices/on-site'
import type { SimRoof } from '../sim/devices/roof'
import { expect, test, type Page } from './app'

declare global {
  interface Window {
    onSite: () => Promise<typeof OnSite>
    roof: SimRoof
  }
}

const inverter = { sn: 'INV6000000000000A1', productTypeCode: '202', productProtocol: '600.000.000' }
const dayEnergy = '66356'
/**
 * Set as a whole number and read back as a tenth of it: 123 becomes 12.3, 456 becomes 45.6.
 */
const exportLimit = '66750'

/** Lets the page's time run until the work is done. */
async function inTime<Result>(page: Page, work: Promise<Result>): Promise<Result> {
  let running = true
  const end = () => void (running = false)
  // A rejection ends the loop just as success does; returning the same promise then passes the
  // error on to the caller.
  work.then(end, end)
  while (running) await page.clock.runFor(500)
  return work
}

async function start(page: Page, system: string): Promise<JSHandle<typeof OnSite>> {
  // Installed before the page loads, so that its scripts start with the faked timers. The second
  // test expects this date and hour in a file name.
  await page.clock.install({ time: new Date('2026-06-21T12:00:00+02:00') })
  await page.goto(`/?phone=${system}`)
  await expect(page.locator('.page').first()).toBeAttached()
  const near = await page.evaluateHandle(() => window.onSite())
  await near.evaluate(({ useWifiStore }) => useWifiStore().loadJsonFile())
  return near
}

/** What an installer does on either link: the values, one of them set, and what the device then holds. */
const commission = (near: JSHandle<typeof OnSite>, value: number) =>
  near.evaluate(
    async ({ useLocalDebugParams }, { device, dayEnergy, exportLimit, value }) => {
      const { getParamsObjByModbus, writeAndReadBack } = useLocalDebugParams()
      const { sn, productTypeCode, productProtocol } = device
      const read = () => getParamsObjByModbus(sn, productTypeCode, productProtocol, [dayEnergy, exportLimit])
      const before = await read()
      // The properties are evaluated in order, so the write has ended before the last read begins.
      return { before, outcome: await writeAndReadBack(device, exportLimit, value), after: await read() }
    },
    { device: inverter, dayEnergy, exportLimit, value },
  )

for (const system of ['android', 'ios', 'harmony']) {
  test(`an inverter over the access point and Bluetooth, on ${system}`, async ({ page }) => {
    const near = await start(page, system)

    const topology = near.evaluate(({ useLocalDebugParams, useLocalDebugStore }) => {
      window.sim.join('WIFI00000000000001')
      useLocalDebugStore().updateLocalDebugMode(1)
      return useLocalDebugParams().getTopology()
    })
    const devices = await inTime(page, topology)
    expect(devices?.map((device) => device.productTypeCode)).toEqual([
      '707',
      '202',
      '202',
      '220',
      '209',
      '706',
    ])
    expect(devices?.[1]).toEqual(inverter)

    const first = await inTime(page, commission(near, 123))
    expect(first.before[dayEnergy]).toBeCloseTo(191, 0)
    expect(first.outcome).toEqual({ state: 'written', paramValue: 12.3 })
    expect(first.after[exportLimit]).toBe(12.3)

    const connected = near.evaluate(async (app) => {
      window.sim.join()
      app.useLocalDebugStore().updateLocalDebugMode(2)
      const { deviceId } = window.roof.peripherals[0]!
      await app.openBleAdapter()
      await app.BluetoothTransport.connect(deviceId)
      return app.useLocalDebugParams().getTopology()
    })
    expect(await inTime(page, connected)).toEqual(devices)

    const second = await inTime(page, commission(near, 456))
    // Still the 12.3 of the first round: the value stayed with the device when the link changed.
    expect(second.before[exportLimit]).toBe(12.3)
    expect(second.outcome).toEqual({ state: 'written', paramValue: 45.6 })
    expect(second.after[exportLimit]).toBe(45.6)
  })
}

test('a parameter file comes over TCP and stays on the phone', async ({ page }) => {
  const near = await start(page, 'android')
  const saved = near.evaluate(async (app, device) => {
    window.sim.join('WIFI00000000000001')
    const link = app.useTcpSocket(app.phone.tcp)
    await link.connectWithRetry()
    // A missing handshake is a plain false; thrown as an error, it rejects the evaluate and fails
    // the test here.
    if (!(await link.waitForHandshake())) throw new Error('The device does not answer')
    const progress: number[] = []
    const status = await app.initGetParamFile(
      {
        link,
        device,
        sources: [{ key: '1', text: 'Grid side' }],
        onProgress: (now) => void progress.push(now),
      },
      app.useWifiStore().groupJsonData[202]![device.productProtocol]!.paramList,
    )
    link.closeTcpSocket()
    const [record] = app.useLocalDebugStore().localFaultRecordList
    if (record?.businessType !== '3') throw new Error('No parameter file was saved')
    const file = await app.phone.files.read(record.savedFilePath)
    // The bytes leave the page as a plain array of numbers.
    return { status, progress: progress.at(-1), name: record.fileName, file: Array.from(file) }
  }, inverter)
  const { status, progress, name, file } = await inTime(page, saved)
  expect([status, progress]).toEqual([1, 100])
  expect(name).toMatch(/^INV6000000000000A1_600\.000\.000_3_1_2026-06-21 12-\d\d-\d\d\.qxd$/)
  expect(String.fromCharCode(...file.slice(0, 10))).toBe('ZTALLPARAM')
  // Two bytes, the low one first: 44 and 1 give 44 + 256 * 1 = 300, and the file must then be 236
  // + 8 * 300 = 2636 bytes long.
  const count = file[232]! + 256 * file[233]!
  expect(count).toBeGreaterThan(100)
  expect(file).toHaveLength(236 + 8 * count)
})
