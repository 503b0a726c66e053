/*
 * Builds the simulated site: two modules, the devices wired to the first, and the ways a phone
 * reaches them by access point, Bluetooth and TCP. Registers are read from the app's own JSON
 * tables by type and version. All links draw on one fault source, whose rates the caller can
 * change later through the returned `faults`.
 */
import { tableReader } from '@/near-end/tables/load'
import type { SimTcpServer, SimWorld } from '@sim/phone/world'
import { createAccessPoint, type SimAccessPoint } from './access-point'
import { createPeripheral } from './bluetooth'
import type { SimDevice, SimDeviceOptions } from './device'
import { createFaults, type FaultRates } from './faults'
import { createSimModule, type SimModule } from './module'
import { createSciLink } from './sci'

/**
 * Without `eager`, each entry is a function that loads its file when called. The keys start with
 * `/src/`, which is why `readTable` puts that in front; a path without a file gives undefined.
 */
const files = import.meta.glob('/src/static/debug-*/**/*.json', { import: 'default' })
const readTable = tableReader(async (path) => files[`/src/${path}`]?.())

type Unwired = Omit<SimDeviceOptions, 'table' | 'places'>

/** A device with the registers of its type and version. */
async function deviceFromTables(options: Unwired): Promise<SimDeviceOptions> {
  const [table, map] = await Promise.all([
    readTable('debug-group-config', options.type, options.version),
    readTable('debug-special-param-config', options.type, options.version),
  ])
  // Only the first entry of the special parameters is used, and `places` stays undefined where a
  // type has none.
  return { ...options, table, places: map?.[0] }
}

/**
 * The same five devices stand in `wired.ts` under the first module's serial number; change both
 * together.
 */
const wired: Unwired[] = [
  { type: '202', version: '600.000.000', sn: 'INV6000000000000A1', ratedPower: 50 },
  { type: '202', version: '001.000.000', sn: 'INV0010000000000B2', ratedPower: 30 },
  { type: '220', version: '001.000.000', sn: 'HYB0010000000000C3', ratedPower: 10 },
  { type: '209', version: '001.000.000', sn: 'PCS0010000000000D4', ratedPower: 100 },
  { type: '706', version: '001.000.000', sn: 'LOG0010000000000E5' },
]

export interface SimSite extends Pick<SimWorld, 'networks' | 'peripherals'> {
  /** A module with its devices, and one from before modules could list theirs. */
  modules: SimModule[]
  accessPoints: SimAccessPoint[]
  /** Of every link to these devices; may be changed at any time. */
  faults: FaultRates
}

/** The devices that a phone finds on site. */
export async function simSite({ seed = 1, now }: { seed?: number; now?: () => Date } = {}): Promise<SimSite> {
  // This very object goes to `createFaults` and back to the caller. Returning a copy would leave
  // the caller changing rates that no link reads.
  const rates: FaultRates = {}
  const faults = createFaults(rates, seed)
  const modules = [
    createSimModule({
      module: await deviceFromTables({ type: '707', version: '000.000.001', sn: 'WIFI00000000000001' }),
      devices: await Promise.all(wired.map((device) => deviceFromTables({ ...device, now }))),
    }),
    createSimModule({
      module: await deviceFromTables({ type: '707', version: '000.000.001', sn: 'WIFI00000000000002' }),
      withoutTopology: true,
    }),
  ]
  // Kept in the order of `modules`, because the networks below find their access point by index.
  const accessPoints = modules.map((module) => createAccessPoint(module, { faults }))
  return {
    modules,
    accessPoints,
    faults: rates,
    peripherals: modules.map((module) => createPeripheral(module, { faults })),
    networks: modules.map(({ sn, devices }, i) => ({
      SSID: sn,
      internet: false,
      http: { '192.168.4.1': accessPoints[i]!.answer },
      tcp: devices[1] && { '192.168.4.1:3000': sciServer(devices[1], faults) },
    })),
  }
}

/**
 * Each socket gets a link of its own, so a second connection does not replace the first, as it
 * would on a shared link.
 */
const sciServer =
  (device: SimDevice, faults: ReturnType<typeof createFaults>): SimTcpServer =>
  (socket) => {
    void createSciLink(device, { faults })
      .connect({ address: '192.168.4.1', port: 3000 })
      .then((connection) => {
        connection.onMessage((chunk) => socket.send(chunk))
        connection.onClose(() => socket.close())
        socket.onData((bytes) => void connection.write(bytes))
        // Closing either side closes the other. This does not go round in circles, since the
        // simulated connection ignores a second close.
        socket.onClose(() => void connection.close())
      })
  }
