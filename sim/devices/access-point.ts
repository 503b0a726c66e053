/*
 * Plays the HTTP server of a WLAN module for the simulated phone. `answer` looks up a service by
 * path, runs it against the module, turns its reply into bytes and passes them through `faults`,
 * which decides what reaches the phone and when. Upgrade paths are handed to `createUpgrades`,
 * which shares the `upgradeFaults` object and the list of files with the returned point, so a test
 * can change or inspect them while it runs.
 */
import type { SimHttpReply, SimHttpRequest, SimHttpServer } from '@sim/phone/world'
import { simChart } from './chart'
import type { SimDevice } from './device'
import { noFaults, type Faults } from './faults'
import type { SimModule } from './module'
import { encodeRegister } from './registers'
import { createUpgrades, type SimUpgradeFaults, type UpgradeRequest } from './upgrade'

export interface SimAccessPointOptions {
  /** Between what the module answers and what the phone hears. */
  faults?: Faults
  /** ms that a device takes to install a file. */
  upgradeTime?: number
}

export interface SimAccessPoint {
  answer: SimHttpServer
  /** Answers every read of parameters with a request to wait. */
  busy: boolean
  /**
   * Set or delete its fields rather than replace it: the upgrades hold the same object.
   */
  readonly upgradeFaults: SimUpgradeFaults
  /** Files that were sent, newest last. */
  readonly files: Uint8Array[]
  isAway(): boolean
}

interface ParamsRequest {
  SN: string
  /**
   * 0 asks for every row of the device, and `params` is then ignored.
   */
  param_num: number
  params?: { modbus_addr: number; value?: number | string }[]
}

/** What answers at the module's own address while a phone is on its access point. */
export function createAccessPoint(module: SimModule, options: SimAccessPointOptions = {}): SimAccessPoint {
  const { faults = noFaults, upgradeTime = 30_000 } = options
  const upgradeFaults: SimUpgradeFaults = {}
  const upgrades = createUpgrades(module, upgradeTime, upgradeFaults)

  const ok = (body: unknown = {}): SimHttpReply => ({ body })
  const missing: SimHttpReply = { status: 404, body: 'not found' }

  const services: Record<string, (request: SimHttpRequest) => SimHttpReply> = {
    '/topology': () =>
      ok({
        records: module.devices.map(({ sn, type, version }) => ({
          SN: sn,
          device_type: Number(type),
          protocol_ver: version,
        })),
      }),
    '/params/read': (request) => {
      // Checked before the serial number, so even an unknown device gets this text, with an
      // ordinary status. `point` is declared further down, which works because services run only
      // once a request comes.
      if (point.busy) return ok('wait wait me')
      const { SN, param_num: count, params = [] } = bodyOf<ParamsRequest>(request)
      const device = module.find(SN)
      if (!device) return missing
      const addresses = count ? params.map(({ modbus_addr }) => String(modbus_addr)) : [...device.rows.keys()]
      // Each address gives its own small map of words, merged into one here. An address without a
      // row or value adds nothing, so the phone sees it missing and not as an error.
      return ok({ params: Object.assign({}, ...addresses.map((address) => words(device, address))) })
    },
    '/params/write': (request) => {
      const { SN, params = [] } = bodyOf<ParamsRequest>(request)
      const device = module.find(SN)
      if (!device) return missing
      // One state for each parameter, in the order sent, so that one refused value does not hide
      // that others were taken.
      const written = params.map(({ modbus_addr, value = 0 }) => device.write(modbus_addr, value))
      return ok({ params: written.map((done) => ({ state: done ? 1 : 0 })) })
    },
    '/chart': (request) => {
      const { SN, type, time } = bodyOf<{ SN: string; type: number; time: string }>(request)
      const device = module.find(SN)
      if (!device) return missing
      const { labels, values, sum } = simChart(device, type, time)
      // `type` counts from 1: type 2 picks "eqMonthSum" as the name under which the sum is sent.
      const period = ['eqDaySum', 'eqMonthSum', 'eqYearSum', 'eqTotalSum'][type - 1]!
      // Labels without a value yet get 0, which keeps both lists equally long.
      return ok({ timeX: labels, dataY: labels.map((_, i) => values[i] ?? 0), [period]: sum })
    },
    '/station/config': ({ body }) => {
      const form = new URLSearchParams(String(body))
      const taken = module.station.join(form.get('sta_ssid') ?? '', form.get('sta_key') ?? '')
      return taken ? ok() : { status: 500, body: 'not now' }
    },
    '/station/status': () => {
      const state = module.station.state()
      if (state === 'failed') return ok({ ConnectStatus: 2, ErrReason: module.station.reason() })
      return ok({ ConnectStatus: state === 'joined' ? 1 : 0, ErrReason: 0 })
    },
    '/station/disconnect': () => ok(),
    '/upgrade/start': (request) => upgrades.start(bodyOf<UpgradeRequest>(request)),
    '/upgrade/chunk': (request) => upgrades.announce(bodyOf<UpgradeRequest>(request)),
    '/upgrade/file': ({ body }) => upgrades.take(body),
    '/upgrade/status': (request) => ok({ requst_list: [upgrades.status(bodyOf<UpgradeRequest>(request))] }),
    '/firmware/start': upgrades.startOld,
    '/firmware/file': ({ body }) => upgrades.takeOld(body),
  }

  const point: SimAccessPoint = {
    busy: false,
    upgradeFaults,
    files: upgrades.files,
    isAway: () => upgrades.isAway() || module.isAway(),
    answer(request) {
      const path = request.path.split('?')[0]!
      // Asked anew for each request, so a module that learns its topology through an upgrade opens
      // the other paths at once.
      const known = !module.withoutTopology || /^\/(station|firmware)\//.test(path)
      const service = known ? services[path] : undefined
      const { status, body } = service?.(request) ?? missing
      // Comes after the service has run: the request has its effect although the phone hears
      // nothing of it.
      if (module.isAway()) return Promise.reject(new Error('The module has gone.'))
      // Strings go out as they are, since JSON would put quotes around the text of a busy module.
      const bytes = new TextEncoder().encode(typeof body === 'string' ? body : JSON.stringify(body))
      // If `faults` drops the reply this never settles, and the phone's own timeout has to end the
      // wait.
      return new Promise((resolve) => {
        faults(bytes, (arriving) => resolve({ status, body: arriving }))
      })
    },
  }
  return point
}

const bodyOf = <Body>({ body }: SimHttpRequest) => JSON.parse(String(body)) as Body

/** Registers as this link tells them: 16 bits without a sign, 32 bits with one, texts register by register. */
function words(device: SimDevice, address: string): Record<string, number> {
  const row = device.rows.get(address)
  const value = device.read(address)
  if (!row || value === undefined) return {}
  const memory = encodeRegister(row, value)
  const view = new DataView(memory.buffer)
  // Formats of four bytes or more are read as 32 bits, except texts, where only string4 is.
  const width =
    row.param_format === 'string4' || (memory.length >= 4 && !row.param_format.startsWith('string')) ? 4 : 2
  // Keys go up by one for each word, whatever its width: eight bytes at 101 give 101 to 104 as 16
  // bits, but 101 and 102 as 32 bits. The bytes C9 FF of an int16 -55 go out as 65481, and the
  // reader has to restore the sign.
  return Object.fromEntries(
    Array.from({ length: memory.length / width }, (_, i) => [
      Number(address) + i,
      width === 4 ? view.getInt32(i * 4, true) : view.getUint16(i * 2, true),
    ]),
  )
}
