/*
 * Lists the versions that each kind of device shows, as a label, a version and sometimes a field
 * of the device record. The field is checked against DeviceRecord when compiling, so a misspelt
 * one doesn't build.
 */
import type { DeviceRecord } from '@/core/records/device'

/** A device that knows a version of its own names it in the field. */
export type Version = [label: string, version: string, field?: keyof DeviceRecord]

/**
 * All labels but gridCode also name rows of the string inverter's versionInformation group, so
 * both places have to change together.
 */
export const stringInverter: Version[] = [
  ['backgroundProtocol', '600.000.000'],
  ['gridCode', '--'],
  ['softwareDcac', '106.007.000', 'sysVersionDcac'],
  ['softwareDcdc', '569.006.000', 'sysVersionDcdc'],
  ['softwareFpga', '508.000.000'],
  ['parametersDcac', '049.106.029', 'paramVersionDcac'],
  ['softwareBootloader', '102.004.000', 'softwareVersionBootloader'],
  ['communicationProtocol', '001.000.000'],
  ['parametersDcdc', '049.106.029', 'paramVersionDcdc'],
]

/**
 * The six software and parameter labels equal the rows of the hybrid inverter's
 * versionInformation.
 */
export const hybridInverter: Version[] = [
  ['protocolType', '001.000.000'],
  ['pointTable', '001.000.000'],
  ['backgroundProtocol', '600.000.000'],
  ['acSoftware', '100.009.000', 'sysVersionDcac'],
  ['dcSoftware', '100.908.000', 'sysVersionDcdc'],
  ['fpgaSoftware', '500.001.000'],
  ['bootloadSoftware', '102.009.500', 'softwareVersionBootloader'],
  ['acParameters', '100.000.001', 'paramVersionDcac'],
  ['dcParameters', '100.000.000', 'paramVersionDcdc'],
  ['gridCode', '049.001.001'],
]

export const module: Version[] = [['software', '200.013.001', 'cmSysVersion']]

/**
 * Reuses labels of the inverters, such as softwareBootloader, with versions of its own.
 */
export const dataLogger: Version[] = [
  ['softwareApp', '102.016.000', 'softwareVersionApp'],
  ['softwareBootloader', '102.003.000', 'softwareVersionBootloader'],
  ['communicationProtocol', '001.000.000'],
  ['platform', '102.012.000', 'platformVersion'],
  ['port1', '001.000.000'],
  ['port2', '001.000.000'],
  ['port3', '002.000.000'],
  ['port4', '001.000.000'],
  ['port5', '001.000.000'],
]
