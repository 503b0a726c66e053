import { packClockValue } from '@/on-site/codec'
import { decodeRegister, encodeRegister } from './registers'
import type { PointTable, PointTableParam, SpecialParamMap } from '@/on-site/tables/types'

export interface SimDeviceOptions {
  /** `DeviceType` code. */
  type: string
  /** Protocol version, such as "600.000.000". */
  version: string
  /** Told over the acquisition link, where it is another one. */
  dataVersion?: string
  sn: string
  /** The device's own registers; an unknown type or version has none. */
  table?: PointTable
  /** Names the registers that live from the sun. */
  places?: SpecialParamMap
  /** kW */
  ratedPower?: number
  /** Raw values by address, in place of the usual ones. */
  values?: Record<string, number | string>
  /** The time on site. */
  now?: () => Date
}

/** A device on site, whichever link reaches it. */
export interface SimDevice {
  readonly type: string
  readonly version: string
  readonly dataVersion: string
  readonly sn: string
  readonly ratedPower: number
  /** By address, in the order of the table. */
  readonly rows: ReadonlyMap<string, PointTableParam>
  now(): Date
  /** The raw value as a plain signed number, or a text; nothing at an address that the device lacks. */
  read(address: string | number): number | string | undefined
  /** False when the device lacks the address, or refuses it. */
  write(address: string | number, value: number | string): boolean
  /** Addresses that it won't let anybody set. */
  readonly refused: Set<string>
  /** What was set since the parameters were last saved is gone. */
  restart(): void
  /** Takes the version that the firmware names, else the next one, and restarts. */
  upgrade(version?: number): void
}

/** Takes a new serial number in packed pieces of three characters. */
const packedSerial = '65541'

export function createSimDevice(options: SimDeviceOptions): SimDevice {
  const { type, version, table, places = {}, ratedPower = 50, now = () => new Date() } = options
  const ownSerial = places.deviceSn?.[0]
  let { sn } = options
  let newSerial = ''
  const rows = new Map(table?.paramList.map((row) => [row.modbus_addr, row]))
  let stored = new Map(Object.entries(options.values ?? {}))
  let saved = new Map(stored)
  /** Seconds by which its clocks were set to another time, by address. */
  const clocks = new Map<string, number>()
  const refused = new Set<string>()
  const saving = places.curingParameters?.[0]
  const versions = [...rows.values()].filter(
    ({ param_format, modbus_addr }) => param_format === 'ver' && modbus_addr !== places.gridCode?.[0],
  )
  const live = liveRegisters(type, ratedPower, places)

  /** The lowest byte counts the pieces from 1; 255 ends them. */
  function takeSerial(piece: number): void {
    const [index, ...codes] = [0, 8, 16, 24].map((shift) => (piece >>> shift) & 0xff)
    if (index === 1) newSerial = ''
    newSerial += String.fromCharCode(...codes.filter(Boolean))
    if (index === 255) sn = newSerial
  }

  const device: SimDevice = {
    type,
    version,
    dataVersion: options.dataVersion ?? version,
    refused,
    get sn() {
      return sn
    },
    ratedPower,
    rows,
    now,
    read(address) {
      const key = String(address)
      const row = rows.get(key)
      if (!row) return undefined
      if (key === ownSerial || key === packedSerial) return sn
      if (key === saving) return 0
      if (row.param_format === 'time') return wallClock(now()) + (clocks.get(key) ?? 0)
      const shown = live.get(key)?.(sunAt(now()))
      return stored.get(key) ?? (shown === undefined ? usualValue(row) : toRaw(row, shown))
    },
    write(address, value) {
      const key = String(address)
      const row = rows.get(key)
      if (refused.has(key)) return false
      if (key === packedSerial && typeof value === 'number') takeSerial(value)
      else if (!row) return false
      else if (key === ownSerial) sn = String(value)
      else if (row.param_format === 'time') clocks.set(key, Number(value) - wallClock(now()))
      else if (key !== saving) stored.set(key, decodeRegister(row, encodeRegister(row, value)))
      else if (Number(value) === 1) saved = new Map(stored)
      return true
    },
    restart: () => void (stored = new Map(saved)),
    upgrade(version) {
      for (const { modbus_addr } of versions) {
        saved.set(modbus_addr, version ?? Number(device.read(modbus_addr)) + 1)
      }
      device.restart()
    },
  }
  return device
}

export interface Sun {
  /** Share of the rated power, 0 to 1. */
  power: number
  /** Full-load hours since midnight. */
  hours: number
}

/** A cloudless day from six to six. */
export function sunAt(time: Date): Sun {
  const hour = time.getHours() + time.getMinutes() / 60 + time.getSeconds() / 3600
  const angle = Math.PI * Math.min(Math.max((hour - 6) / 12, 0), 1)
  return { power: angle < Math.PI ? Math.sin(angle) : 0, hours: (12 / Math.PI) * (1 - Math.cos(angle)) }
}

type Quantity = (sun: Sun) => number

/** The registers behind the fixed places of the app's pages, in the units shown there. */
function liveRegisters(type: string, rated: number, places: SpecialParamMap): Map<string, Quantity> {
  const power: Quantity = (sun) => rated * sun.power
  const dayEnergy: Quantity = (sun) => rated * sun.hours
  const always = (value: number) => () => value
  const sunny = (value: number) => (sun: Sun) => (sun.power ? value : 0)
  const share = (quantity: Quantity, part: number) => (sun: Sun) => quantity(sun) * part
  const live = new Map<string, Quantity>()
  const fill = (addresses: readonly string[] = [], ...quantities: Quantity[]) =>
    addresses.forEach((address, i) => live.set(address, quantities[i] ?? quantities.at(-1)!))

  const strings = places.dcInfo?.power.length || 1
  fill(places.dcInfo?.voltage, sunny(620))
  fill(places.dcInfo?.current, (sun) => (power(sun) * 1000) / strings / 620)
  fill(places.dcInfo?.power, share(power, 1 / strings))
  fill(places.acInfo?.voltage, always(400))
  fill(places.acInfo?.current, (sun) => (power(sun) * 1000) / 400 / Math.sqrt(3))
  fill(places.acInfo?.frequency, always(50))
  fill(places.singleParameter, power, always(0), always(1), always(50))
  fill(places.energyFlowDiagramPower, power, share(power, 0.7), share(power, 0.2), share(power, 0.1))
  fill(places.batterySoc, always(72), share(power, 0.7), share(power, 0.1), always(2))
  const { day, month, year, total } = places.electricityInfo ?? {}
  for (const [period, days] of [
    [day, 1],
    [month, 30],
    [year, 365],
    [total, 1000],
  ] as const) {
    fill(period, share(dayEnergy, days * 0.4), share(dayEnergy, days * 0.3))
  }
  fill(places.cumPowerGen, (sun) => rated * 4200 + dayEnergy(sun))
  const card: Record<string, Quantity[]> = {
    705: [always(78)],
    706: [always(3), always(0), always(3)],
    707: [always(86)],
    209: [power, share(dayEnergy, 0.4), share(dayEnergy, 0.3), always(rated)],
    302: [power, share(dayEnergy, 0.4), share(dayEnergy, 0.3), always(rated)],
  }
  fill(places.deviceList?.slice(0, 4), ...(card[type] ?? [dayEnergy, power, always(rated)]))
  fill(places.deviceStatus, (sun) => (sun.power ? 100 : 200))
  fill(places.deviceAddress, always(1))
  return live
}

/** By unit, or by unit and scale where a quantity is of another size. */
const usual: Record<string, number> = {
  V: 230,
  'V/1000': 3.3,
  A: 8,
  Hz: 50,
  kWh: 1250,
  '%': 80,
  '℃': 36,
  '°C': 36,
}

const toRaw = (row: PointTableParam, shown: number) => {
  const raw = shown * (Number(row.scale) || 1) * (row.param_unit === 'W' ? 1000 : 1)
  return row.param_format === 'float' ? raw : Math.round(raw)
}

/** The device knows no time zone: it counts the seconds of the clock on the wall. */
const wallClock = (now: Date) => Math.floor(now.getTime() / 1000) - now.getTimezoneOffset() * 60

function usualValue(row: PointTableParam): number | string {
  const { param_format: format, min_value: min, max_value: max } = row
  if (format.startsWith('string')) return 'SIMULATED'.slice(0, Number(row.count) * Number(format.slice(6)))
  if (format === 'ver') return 201_003_007
  if (format === 'enum') return Number(row.children[0]?.enum_bit16 ?? 0)
  if (format === 'bit16') return 0
  // When something begins or ends each day: a setting, which stands still.
  if (format === 'clock') return packClockValue(6, 30, 0)
  if (min && max) return toRaw(row, (Number(min) + Number(max)) / 2)
  return toRaw(row, usual[`${row.param_unit}/${row.scale}`] ?? usual[row.param_unit] ?? 1)
}
