/*
 * Builds what a simulated phone finds on site: modules with devices behind them, each offered both
 * as a Wi-Fi network and as a Bluetooth peripheral, among home networks and a stranger's
 * peripheral. `simRoof` completes the options of each device from the app's own JSON tables, makes
 * modules of them and wraps each module for both links. One faults object serves all the links,
 * and the caller gets the rates it was made from. Positions matter: the signal levels and access
 * points are matched to the modules by index.
 */
import type { GridCodeCountry } from '@/core/grid-code/types'
import { tableReader } from '@/on-site/tables/load'
import type { PointTable } from '@/on-site/tables/types'
import type { SimNetwork, SimPeripheral, SimTcpServer, SimWorld } from '@sim/phone/world'
import { createAccessPoint, type SimAccessPoint } from './access-point'
import { createPeripheral } from './bluetooth'
import type { SimDevice, SimDeviceOptions } from './device'
import { editorsTable, editorsVersion } from './editors-table'
import { createFaults, type FaultRates } from './faults'
import { createSimModule, type HomeNetwork, type SimModule } from './module'
import { createSciLink } from './sci'
import { wired } from './wired'

/**
 * Maps each path to a function that loads the file, so a table is read only when a device asks for
 * it.
 */
const files = import.meta.glob('/src/static/{debug-*,grid-code-cache}/**/*.json', { import: 'default' })
/**
 * A path that is not in the map gives undefined and no error, so a device may have a version
 * without tables.
 */
const readFile = async (path: string) => files[`/src/${path}`]?.()
const readTable = tableReader(readFile)

type Unwired = Omit<SimDeviceOptions, 'places'>

/** A device with the registers of its type and version. */
async function deviceFromTables(options: Unwired): Promise<SimDeviceOptions> {
  const { type, version, dataVersion } = options
  // A table given in the options goes before the one on file. Without a `dataVersion` the third
  // entry stays undefined and nothing is merged.
  const [own, map, more] = await Promise.all([
    options.table ?? readTable('debug-group-config', type, version),
    readTable('debug-special-param-config', type, version),
    dataVersion && readTable('debug-group-config', type, dataVersion),
  ])
  // The parameters of the second version are appended behind the device's own; everything else in
  // the table stays as it was. Without an own table the second one is not used either.
  const table = own && more ? { ...own, paramList: [...own.paramList, ...more.paramList] } : own
  return { ...options, table, places: map?.[0], values: await gridCodeValues(options, table) }
}

const startCountry = '276'

/** A device leaves the factory with a German standard. */
async function gridCodeValues(
  { type, version }: Unwired,
  table?: PointTable,
): Promise<Record<string, number>> {
  const countries = (await readFile('static/grid-code-cache/gridCodeCache.json')) as GridCodeCountry[]
  const standard = countries
    .flatMap(({ grisStdCodeStandardBOList: list }) => list)
    .find(
      ({ country, productTypeCode, productModelCode }) =>
        country === startCountry && productTypeCode === type && productModelCode === version,
    )
  // A type and version without a standard for the start country gets an empty set, and so no
  // values.
  const params = JSON.parse(String(standard?.params ?? '{}')) as Record<string, number | string>
  return Object.fromEntries(
    (table?.paramList ?? []).flatMap(({ modbus_addr: address, param_format: format, scale }) => {
      const shown = params[address]
      // Only parameters that occur both in the table and in the standard get a value.
      if (shown === undefined) return []
      // The standard lists values as they are shown, the register needs them raw. A version loses
      // its dots, "1.2.3" becoming 123; a number is multiplied by its scale, so 1.5 with a scale
      // of 10 becomes 15. A missing or zero scale counts as 1, and rounding removes what the
      // multiplication leaves behind the point.
      const digits =
        format === 'ver' ? String(shown).replaceAll('.', '') : Number(shown) * (Number(scale) || 1)
      return [[address, Math.round(Number(digits))]]
    }),
  )
}

/**
 * With a version of its own for records, without a map of places, of a version that the app does not know, and with settings of
 * every format.
 */
const odd: Unwired[] = [
  { type: '220', version: '001.000.000', dataVersion: '600.000.000', sn: 'HYB0010000000000I9' },
  { type: '220', version: '600.000.000', sn: 'HYB6000000000000F6' },
  { type: '202', version: '999.000.000', sn: 'INV9990000000000G7' },
  { type: '202', version: editorsVersion, sn: 'INV9000000000000H8', table: editorsTable },
]

/** Around the house. The modules join them, and so does the phone. */
const homeNetworks: (SimNetwork & HomeNetwork)[] = [
  { SSID: 'Home', level: -45, password: 'sunshine' },
  // The same network from the repeater upstairs.
  { SSID: 'Home', level: -78, password: 'sunshine' },
  { SSID: 'Home 5G', level: -52, password: 'sunshine', band: 5 },
  { SSID: 'Attic', level: -60, password: 'sunshine', hidden: true },
  { SSID: 'Garden', level: -70 },
  { SSID: 'Cellar', level: -65, password: 'sunshine', internet: false },
]

const headphones: SimPeripheral = {
  deviceId: 'BLE:headphones',
  name: 'Headphones',
  RSSI: -38,
  services: [],
  // Takes a write without giving any answer.
  onWrite: () => undefined,
}

export interface SimRoof extends Pick<SimWorld, 'networks' | 'peripherals'> {
  /** A module with its devices, one from before modules could list theirs, and one with odd devices. */
  modules: SimModule[]
  /**
   * In the order of `modules`, so the same index belongs to the same module.
   */
  accessPoints: SimAccessPoint[]
  /** Faults of every link to these devices; may be changed at any time. */
  faults: FaultRates
}

export interface SimRoofOptions {
  seed?: number
  now?: () => Date
  /** ms until a Bluetooth connection stands. */
  connectTime?: number
}

/** The devices that a phone finds on site. */
export async function simRoof({ seed = 1, now, connectTime }: SimRoofOptions = {}): Promise<SimRoof> {
  // Starts empty. The same object goes to `createFaults` and back to the caller, so it must be
  // changed in place and not replaced.
  const rates: FaultRates = {}
  const faults = createFaults(rates, seed)
  // `values` replaces the start values from the tables altogether, also when it is left empty.
  // Only the devices behind the module get `now`.
  const module = async (sn: string, devices: Unwired[], values = {}, withoutTopology = false) => {
    const own = await deviceFromTables({ type: '707', version: '000.000.001', sn })
    return createSimModule({
      module: { ...own, values },
      devices: await Promise.all(devices.map((device) => deviceFromTables({ ...device, now }))),
      withoutTopology,
      homeNetworks,
    })
  }
  const modules = [
    await module('WIFI00000000000001', wired.WIFI00000000000001!),
    await module('WIFI00000000000002', [], { 2002: 100_002_000 }, true),
    await module('WIFI00000000000003', odd),
  ]
  // Made once for each module, because `isAway` and `answer` of a network must speak of the same
  // access point.
  const accessPoints = modules.map((own) => createAccessPoint(own, { faults }))
  // The connecting time grows with the position: 1000 gives 1000, 2000 and 3000 ms, while an unset
  // one stays unset. A network has a TCP server only if its module has a second device, which then
  // answers there.
  return {
    modules,
    accessPoints,
    faults: rates,
    peripherals: [
      ...modules.map((own, i) =>
        createPeripheral(own, {
          faults,
          RSSI: [-48, -66, -83][i],
          connectTime: connectTime && connectTime * (i + 1),
        }),
      ),
      headphones,
    ],
    networks: [
      ...modules.map(({ sn, devices }, i) => ({
        SSID: sn,
        level: [-48, -66, -83][i],
        internet: false,
        isOff: accessPoints[i]!.isAway,
        http: { '192.168.4.1': accessPoints[i]!.answer },
        tcp: devices[1] && { '192.168.4.1:3000': sciServer(devices[1], faults) },
      })),
      ...homeNetworks,
    ],
  }
}

/**
 * Joins a phone's socket to a new link of the device, one for each connection.
 */
const sciServer =
  (device: SimDevice, faults: ReturnType<typeof createFaults>): SimTcpServer =>
  (socket) => {
    // The handlers are set once the link stands. From then on bytes pass both ways, and closing
    // either end closes the other.
    void createSciLink(device, { faults })
      .connect({ address: '192.168.4.1', port: 3000 })
      .then((connection) => {
        connection.onMessage((chunk) => socket.send(chunk))
        connection.onClose(() => socket.close())
        socket.onData((bytes) => void connection.write(bytes))
        socket.onClose(() => void connection.close())
      })
  }
