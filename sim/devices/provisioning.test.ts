/*
 * Gives a simulated module the settings of a home network, over its access point and over
 * Bluetooth, and checks the outcome that the app's provisioning reports. `meet` builds the module,
 * a phone, and a second network whose server records what reaches it; an entry of `links` then
 * brings the phone to the module and hands back the matching provisioning function. The timers are
 * fake, so an attempt runs inside `inTime`, which moves the clock until the attempt settles.
 * Trouble comes from changing `module.troubles` or the phone's surroundings, in several tests
 * while the attempt is under way.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { openBleAdapter } from '@/core/phone-bridge/bluetooth'
import { BluetoothTransport } from '@/on-site/ble/bluetooth-transport'
import { LinkCancelled } from '@/on-site/errors'
import { provisionOverAccessPoint } from '@/on-site/provisioning/over-access-point'
import { provisionOverBluetooth } from '@/on-site/provisioning/over-bluetooth'
import { startSimPhone, type SimPhone, type SimWorld } from '@sim/phone'
import { createAccessPoint } from './access-point'
import { createPeripheral } from './bluetooth'
import { createSimModule, type SimModule } from './module'

const home = { ssid: 'Home', password: 'sun & moon' }
const homeNetworks = [
  { SSID: 'Home', password: 'sun & moon' },
  { SSID: 'Garden' },
  { SSID: 'Cellar', internet: false },
]

/**
 * Moves the fake clock in steps of 100 ms until the work settles. A plain await would hang, as
 * nothing else lets the timers inside the work fire.
 */
async function inTime<T>(work: Promise<T>): Promise<T> {
  let running = true
  const end = () => void (running = false)
  // Both outcomes end the loop. This also gives a rejection a handler at once, since the caller
  // receives it only after the current step of the clock.
  work.then(end, end)
  while (running) await vi.advanceTimersByTimeAsync(100)
  return work
}

async function meet(system: SimWorld['system']) {
  const module = createSimModule({
    module: { type: '707', version: '000.000.001', sn: 'WIFI00000000000001' },
    homeNetworks,
  })
  const { answer, isAway } = createAccessPoint(module)
  // Answers at the same address as the module, so a request meant for the module lands here while
  // the phone is on Café. As a mock it keeps its calls, in which the tests look for the password.
  const elsewhere = vi.fn((): { body: object } => ({ body: { ok: true } }))
  const phone = await startSimPhone({
    system,
    networks: [
      { SSID: module.sn, internet: false, isOff: isAway, http: { '192.168.4.1': answer } },
      { SSID: 'Café', http: { '192.168.4.1': elsewhere } },
    ],
    peripherals: [createPeripheral(module, { deviceId: 'AA:01' })],
  })
  setActivePinia(createPinia())
  return { module, phone, elsewhere }
}

/**
 * Each entry makes its link first and then returns a function with the same arguments, so the
 * shared tests run unchanged over both links.
 */
const links: Record<
  string,
  (phone: SimPhone, module: SimModule) => Promise<typeof provisionOverAccessPoint>
> = {
  'access point': async ({ sim }, module) => {
    sim.join(module.sn)
    return provisionOverAccessPoint
  },
  Bluetooth: async () => {
    await openBleAdapter()
    await inTime(BluetoothTransport.connect('AA:01'))
    // Bound to the device id and not to the connection made above, so it can still be used after
    // connecting anew.
    return (...args) => provisionOverBluetooth('AA:01', ...args)
  },
}

beforeEach(() => void vi.useFakeTimers())
afterEach(async () => {
  // The connection is reached through the class and could outlive the test. It is closed while the
  // fake timers are still in place.
  await BluetoothTransport.closeConnection()
  vi.useRealTimers()
})

describe.each(Object.keys(links))('over %s', (link) => {
  test.each(['android', 'ios', 'harmony'] as const)(
    'a module joins, or says why not, on %s',
    async (system) => {
      const { module, phone } = await meet(system)
      const provision = await links[link]!(phone, module)
      const join = (ssid: string, password = '') => inTime(provision({ ssid, password }))
      // One module goes through all the cases in turn, so a failed attempt must not spoil the
      // next. 2 stands for a wrong password, 1 for a network that is not around, 3 for one without
      // internet and 4 for an empty name.
      expect(await join('Home', 'wrong')).toBe(2)
      expect(await join('Nobody')).toBe(1)
      expect(await join('Cellar')).toBe(3)
      expect(await join('')).toBe(4)
      expect(await join('Garden')).toBe('joined')
      expect(await join(home.ssid, home.password)).toBe('joined')
      expect(module.station).toMatchObject(home)
    },
  )

  test('a module that needs several tries, and one that never ends', async () => {
    const { module, phone } = await meet('android')
    const provision = await links[link]!(phone, module)
    module.troubles.refuse = 3
    module.troubles.answerTwice = true
    expect(await inTime(provision(home))).toBe('joined')
    // The module stays on its network.
    module.troubles.refuse = Infinity
    // Refusing without end must still lead to an outcome, 6, and not to an endless wait.
    expect(await inTime(provision({ ssid: 'Garden', password: '' }))).toBe(6)
    module.troubles.refuse = 0
    module.troubles.pending = true
    // `Date` is fake as well, so the 90 seconds below are simulated time.
    const since = Date.now()
    expect(await inTime(provision(home))).toBe(6)
    expect(Date.now() - since).toBeLessThan(90_000)
  })

  test('a module that starts anew once it has the settings', async () => {
    const { module, phone } = await meet('android')
    const provision = await links[link]!(phone, module)
    module.troubles.restart = 15_000
    expect(await inTime(provision(home))).toBe('joined')
  })

  test('who leaves stops it, until the module has the password', async () => {
    const { module, phone } = await meet('android')
    const provision = await links[link]!(phone, module)
    const early = new AbortController()
    // The expectation is attached before the abort, so the rejection finds a handler when it
    // comes.
    const stopped = expect(inTime(provision(home, early.signal))).rejects.toThrow(LinkCancelled)
    early.abort()
    await stopped
    // Gives anything still scheduled 20 seconds to run. The module must not have received a
    // network even then.
    await vi.advanceTimersByTimeAsync(20_000)
    expect(module.station.ssid).toBe('')

    // Bluetooth needs a new connection after the stopped attempt. Over the access point the phone
    // is still on the module's network.
    if (link === 'Bluetooth') await links[link]!(phone, module)
    const late = new AbortController()
    const accessPoint = module.sn
    // The abort comes at the moment the settings have been sent. From there on it no longer
    // counts, and the attempt runs to its end.
    expect(await inTime(provision({ ...home, accessPoint, onSent: () => late.abort() }, late.signal))).toBe(
      'joined',
    )
  })
})

test('a module that drops the link in the middle is joined again', async () => {
  const { module, phone } = await meet('android')
  const provision = await links.Bluetooth!(phone, module)
  module.troubles.drop = true
  // This timer is fake too: it fires once `inTime` below has moved the clock by 12 seconds.
  setTimeout(() => (module.troubles.drop = false), 12_000)
  expect(await inTime(provision(home))).toBe('joined')
})

test('a module that has gone ends the attempt early', async () => {
  const { module, phone } = await meet('android')
  const provision = await links.Bluetooth!(phone, module)
  // With no peripheral left to find, connecting again cannot succeed, so the limit is only half of
  // the 90 seconds allowed above.
  phone.sim.peripherals = []
  module.troubles.drop = true
  const since = Date.now()
  expect(await inTime(provision(home))).toBe(6)
  expect(Date.now() - since).toBeLessThan(45_000)
})

test('HarmonyOS asks once to switch Bluetooth on', async () => {
  const { module, phone } = await meet('harmony')
  const provision = await links.Bluetooth!(phone, module)
  const enable = vi.fn(() => Promise.reject(new Error('The user has refused.')))
  // Taken before the spy replaces `createManager`, so everything but `enable` stays the phone's
  // own. Bluetooth goes off only after the link has been made.
  const manager = phone.ble.createManager!()
  vi.spyOn(phone.ble, 'createManager').mockReturnValue({ ...manager, enable })
  phone.sim.setBluetooth(false)
  expect(await inTime(provision(home))).toBe(6)
  expect(enable).toHaveBeenCalledOnce()
})

test('who is no longer on the access point hears of it, and not that the module keeps silent', async () => {
  const { module, phone } = await meet('android')
  phone.sim.join(module.sn)
  const onReach = vi.fn()
  // Not awaited yet, because the phone changes its network while the attempt runs.
  const working = inTime(provisionOverAccessPoint({ ...home, onReach }))
  await vi.advanceTimersByTimeAsync(3000)
  expect(onReach).not.toHaveBeenCalledWith(false)
  phone.sim.join('Café')
  await vi.advanceTimersByTimeAsync(8000)
  expect(onReach).toHaveBeenLastCalledWith(false)
  // 5 says that the phone is not on the module's network, unlike the 6 for a module that gives no
  // result.
  expect(await working).toBe(5)
})

test('a module that falls silent is not taken for a phone that has left it', async () => {
  const { phone, elsewhere } = await meet('android')
  // Café plays the module here: it answers with a status, and `accessPoint` names it as the
  // expected network. When it falls silent later, the phone has not moved.
  elsewhere.mockReturnValue({ body: { ConnectStatus: 0 } })
  phone.sim.join('Café')
  const onReach = vi.fn()
  const working = inTime(provisionOverAccessPoint({ ...home, accessPoint: 'Café', onReach }))
  await vi.advanceTimersByTimeAsync(3000)
  elsewhere.mockImplementation(() => {
    throw new Error('No answer')
  })
  expect(await working).toBe(6)
  expect(onReach).not.toHaveBeenCalledWith(false)
})

test('the password goes to the module alone, also when the phone leaves it for a while', async () => {
  const { module, phone, elsewhere } = await meet('android')
  phone.sim.join('Café')
  const working = inTime(provisionOverAccessPoint(home))
  await vi.advanceTimersByTimeAsync(10_000)
  // Requests did reach the other server, which gives the search for the password below its
  // meaning.
  expect(elsewhere).toHaveBeenCalled()
  phone.sim.join(module.sn)
  await vi.advanceTimersByTimeAsync(3000)
  phone.sim.join()
  await vi.advanceTimersByTimeAsync(10_000)
  phone.sim.join(module.sn)
  expect(await working).toBe('joined')
  // Looks for one word only, as the spaces and the "&" of the whole password could be encoded in a
  // request.
  expect(JSON.stringify(elsewhere.mock.calls)).not.toContain('moon')

  phone.sim.join('Café')
  expect(await inTime(provisionOverAccessPoint(home))).toBe(5)
  // Somebody there answers like a module.
  elsewhere.mockReturnValue({ body: { ConnectStatus: 0 } })
  // An answer like a module's is not enough: the phone is on Café while `accessPoint` names the
  // module, so the outcome is still 5.
  expect(await inTime(provisionOverAccessPoint({ ...home, accessPoint: module.sn }))).toBe(5)
  expect(JSON.stringify(elsewhere.mock.calls)).not.toContain('moon')
})

test('what the next module tells of itself is not taken for this one', async () => {
  const { module, phone, elsewhere } = await meet('android')
  // Café reports a status of its own while the phone is there. The 2 expected at the end is the
  // module's verdict on the wrong password, as in the first test.
  elsewhere.mockReturnValue({ body: { ConnectStatus: 1 } })
  phone.sim.join(module.sn)
  const working = inTime(
    provisionOverAccessPoint({ ssid: 'Home', password: 'wrong', accessPoint: module.sn }),
  )
  await vi.advanceTimersByTimeAsync(1000)
  // The module leaves its own network while it joins the other one.
  phone.sim.join('Café')
  await vi.advanceTimersByTimeAsync(10_000)
  phone.sim.join(module.sn)
  expect(await working).toBe(2)
})
