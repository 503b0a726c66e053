type Version = [label: string, version: string]

export const stringInverter: Version[] = [
  ['backgroundProtocol', '600.000.000'],
  ['gridCode', '--'],
  ['softwareDcac', '106.007.000'],
  ['softwareDcdc', '569.006.000'],
  ['softwareFpga', '508.000.000'],
  ['parametersDcac', '049.106.029'],
  ['softwareBootloader', '102.004.000'],
  ['communicationProtocol', '001.000.000'],
  ['parametersDcdc', '049.106.029'],
]

export const hybridInverter: Version[] = [
  ['protocolType', '001.000.000'],
  ['pointTable', '001.000.000'],
  ['backgroundProtocol', '600.000.000'],
  ['acSoftware', '100.009.000'],
  ['dcSoftware', '100.908.000'],
  ['fpgaSoftware', '500.001.000'],
  ['bootloadSoftware', '102.009.500'],
  ['acParameters', '100.000.001'],
  ['dcParameters', '100.000.000'],
  ['gridCode', '049.001.001'],
]

export const module: Version[] = [['software', '200.013.001']]

export const dataLogger: Version[] = [
  ['softwareApp', '102.016.000'],
  ['softwareBootloader', '102.003.000'],
  ['communicationProtocol', '001.000.000'],
  ['platform', '102.012.000'],
  ['port1', '001.000.000'],
  ['port2', '001.000.000'],
  ['port3', '002.000.000'],
  ['port4', '001.000.000'],
  ['port5', '001.000.000'],
]
