/*
 * Describes the 4G module, the WiFi module and the data logger as tables keyed by protocol
 * version, each with display groups and register rows. A group lists quantity names and finds its
 * rows through them, so one group list can serve devices with different registers. The two modules
 * share their groups this way, while the logger has its own.
 */
import { at } from '../rows.mjs'
import { energyMeters } from './common.mjs'

/**
 * Both modules have these three in this order, at 1030 for 4G and at 3000 for WiFi.
 */
const deviceLink = ['communicationStatus', 'baudRate', 'masterAddress']
/**
 * Covers both modules at once: longitude has a row in the 4G table alone, subnetMask in the WiFi
 * table alone. The name plain gathers the rows that carry their own label, such as IMEI or SSID.
 */
const moduleGroups = [
  [
    '1',
    '1',
    'networkGroup',
    [
      'plain',
      'longitude',
      'latitude',
      'signalStrength',
      'networkOperator',
      'networkType',
      'macAddress',
      'ipAddress',
      'frequencyBand',
      'ipAssignment',
      'subnetMask',
      'gateway',
    ],
  ],
  ['2', '1', 'versionInformation', ['softwareVersion', 'protocolVersion']],
  ['3', '1', 'communicationGroup', ['communicationStatus']],
  ['100', '2', 'basicSettings', ['baudRate', 'masterAddress']],
]

/**
 * Gaps between the start addresses are real, so these calls can't be joined into one run.
 */
export const module4G = {
  '000.000.001': {
    groups: moduleGroups,
    rows: [
      ...at(1000, 'plain:IMSI @string4*4', 'plain:ICCID @string4*5'),
      ...at(1010, 'plain:IMEI @string4*4', 'longitude', 'latitude', 'signalStrength'),
      ...at(1020, 'softwareVersion:4G', 'protocolVersion'),
      ...at(1030, ...deviceLink),
      ...at(1034, 'networkOperator', 'networkType'),
    ],
  },
}

/**
 * Shares no address with the 4G table, although many names are the same.
 */
export const moduleWifi = {
  '000.000.001': {
    groups: moduleGroups,
    rows: [
      ...at(2002, 'softwareVersion:WiFi', 'protocolVersion'),
      ...at(2010, 'signalStrength', 'plain:SSID @string4*8', 'macAddress'),
      ...at(2026, 'ipAddress'),
      ...at(2032, 'frequencyBand'),
      ...at(2040, 'ipAssignment', 'subnetMask', 'gateway'),
      ...at(3000, ...deviceLink),
    ],
  },
}

/**
 * Powers get an explicit 32-bit form here in place of the default one. With two registers for each
 * of the six meter values, the run from 2300 ends at 2311 and powerFactor follows at 2312.
 */
const logger = {
  groups: [
    [
      '1',
      '1',
      'overview',
      [
        'devicesOnline',
        'devicesOffline',
        'devicesOnGrid',
        'devicesFaulty',
        'activePower',
        'reactivePower',
        'dayEnergy',
        'totalEnergy',
        'ratedPower',
      ],
    ],
    ['2', '1', 'antiBackflowMonitor', [...energyMeters, 'powerFactor', 'antiBackflowState', 'meterStatus']],
    ['3', '1', 'versionInformation', ['softwareVersion', 'protocolVersion']],
    ['100', '2', 'basicSettings', ['activePowerLimit', 'baudRate', 'masterAddress']],
    ['101', '2', 'antiBackflowGroup', ['antiBackflow', 'exportLimit', 'ctRatio']],
  ],
  rows: [
    ...at(2600, 'devicesOnline', 'devicesOffline', 'devicesOnGrid', 'devicesFaulty'),
    ...at(2604, 'activePower @int32/100 kW', 'reactivePower @int32/100 kvar', 'dayEnergy', 'totalEnergy'),
    ...at(2612, 'ratedPower @uint32/10 kW'),
    ...at(2300, ...energyMeters.slice(0, 3).map((key) => `${key} @int32/100 kW`), ...energyMeters.slice(3)),
    ...at(2312, 'powerFactor', 'antiBackflowState', 'meterStatus'),
    ...at(1000, 'softwareVersion:APP,Bootloader', 'protocolVersion'),
    ...at(2202, 'antiBackflow', 'exportLimit', 'ctRatio'),
    ...at(2100, 'activePowerLimit', 'baudRate', 'masterAddress'),
    ...at(40001, 'saveParameters'),
  ],
}

/**
 * Both versions point to one object, so a change for one of them needs a copy first.
 */
export const dataLogger = { '001.000.000': logger, '002.000.000': logger }
