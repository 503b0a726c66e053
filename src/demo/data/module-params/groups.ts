/*
 * Lists the parameters that a mobile module, a WiFi module and a data logger show, group by group.
 * A row has a key and a render type, then, where it is fixed here, the text and for a choice also
 * its code, as in '4G' with '1'. The rows are shown as plain data and nothing is computed but the
 * port frames.
 */
import { RenderType } from '@/core/enums'
import type { ParamGroupTable, ParamRow } from '../../param-groups'

const { DOUBLE, FLOAT, INT, RADIO, TEXT, VER } = RenderType

export const mobileModule: ParamGroupTable = {
  module: [
    ['imsi', TEXT],
    ['iccid', TEXT],
    ['imei', TEXT],
    ['longitude', DOUBLE],
    ['latitude', DOUBLE],
    ['signalStrength', INT],
    ['operator', RADIO, 'chinaMobile', '0'],
    ['network', RADIO, '4G', '1'],
  ],
  versions: [
    ['software', VER],
    ['build', INT, '4950'],
  ],
  communication: [
    ['commState', RADIO, 'online', '1'],
    ['commBaudRate', RADIO, '9600', '1'],
    ['masterStaCommAddr', INT],
    ['slaveAddress', INT, '0'],
  ],
}

/**
 * ethernetIpAddr stands in two groups, without a fixed text under `wifi` and as '--' under
 * `ethernet`, so the key alone doesn't tell which is meant.
 */
export const wifiModule: ParamGroupTable = {
  wifi: [
    ['rssi', TEXT, '50'],
    ['ethernetIpAddr', TEXT],
    ['macAddr', TEXT],
    ['ssid', TEXT],
    ['nwFreqBand', RADIO, '2.4GHz', '1'],
  ],
  versions: [
    ['software', VER],
    ['build', INT, '5128'],
  ],
  communication: [
    ['commState', RADIO, 'online', '1'],
    ['commBaudRate', RADIO, '9600', '1'],
    ['masterStaCommAddr', INT],
  ],
  // The module is on the WiFi: its cable is not plugged in.
  ethernet: [
    ['ipAllocation', RADIO, '--'],
    ['ethernetIpAddr', TEXT, '--'],
    ['subnetMask', TEXT, '--'],
    ['gateway', TEXT, '--'],
  ],
}

/**
 * In `frames`, flatMap puts the two rows of each port into one flat list of ten: port1Sent,
 * port1Errors, port2Sent and so on. The stated return type keeps the rows tuples; without it they
 * would widen to plain arrays.
 */
export const dataLogger: ParamGroupTable = {
  system: [
    ['softwareApp', VER],
    ['softwareBootloader', VER],
    ['communicationProtocol', VER],
    ['platform', VER],
    ['runningStatus', INT, '1'],
  ],
  zeroExport: [
    ['feedInPower', FLOAT],
    ['gridPower', FLOAT],
    ['loadPower', FLOAT],
    ['feedInEnergy', FLOAT],
    ['gridEnergy', FLOAT],
    ['loadEnergy', FLOAT],
    ['powerFactor', INT, '1.00'],
    ['ctRatio', FLOAT, '400.00'],
    ['exportControl', RADIO, 'steady', '1'],
    ['meterLink', RADIO, 'noAbnormality', '0'],
  ],
  inverters: [
    ['onlineCount', INT],
    ['offlineCount', INT, '0'],
    ['onGridCount', INT],
    ['faultCount', INT, '0'],
    ['acPower', INT],
    ['reactivePower', INT, '0.00kVar'],
    ['todayYield', INT],
    ['totalYield', INT],
    ['activeRegulation', INT],
    ['reactiveRegulation', INT, '0.0kVar'],
    ['ratedPower', INT],
  ],
  frames: [1, 2, 3, 4, 5].flatMap((port): ParamRow[] => [
    [`port${port}Sent`, INT, '--'],
    [`port${port}Errors`, INT, '--'],
  ]),
}
