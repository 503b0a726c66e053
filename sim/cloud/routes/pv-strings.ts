/*
 * Serves the PV string settings of a device and the module catalogue they are picked from. A read
 * returns the list last saved for that serial number in the call's world, and otherwise builds
 * starting strings from the first catalogue entry. A save replaces the whole list of a device.
 */
import type { ModuleManufacturer, PvModuleType, PvStringConfig } from '@/core/records/pv-component'
import type { Call, Routes } from '../call'
import { isBound } from '../bound-devices'
import { memory } from '../memory'

const remembered = memory(() => new Map<string, PvStringConfig[]>())

/**
 * Both currents follow from the power, so types differ consistently: 550 gives 550 / 42.1 = 13.06
 * and 550 / 40 = 13.75. The rest of the sheet is shared by all types.
 */
const type = (id: string, moduleName: string, maxPower: number, twoSideModules: number): PvModuleType => ({
  id,
  moduleName,
  maxPower,
  moduleLength: 2278,
  moduleWidth: 1134,
  optimumVoltage: 42.1,
  optimumCurrent: Number((maxPower / 42.1).toFixed(2)),
  openVoltage: 50.2,
  shortCurrent: Number((maxPower / 40).toFixed(2)),
  maxPowerRate: -0.3,
  openVoltageRate: -0.25,
  shortCurrentRate: 0.046,
  moduleTypeName: 'Mono',
  cellNum: 144,
  cellTechnologyName: 'TOPCon',
  twoSideModules,
  moduleEfficiency: 22.3,
  minAndMaxPowerTolerance: '0~3',
  moduleWeight: 32.3,
  moduleThickness: 30,
  nominalTemperature: 45,
  designLifespan: 30,
  maxSystemVoltage: 1500,
  firstYearDecayRate: 1,
  annualDecayRate: 0.4,
})
const manufacturers: ModuleManufacturer[] = [
  {
    manufacturersId: 'M1',
    manufacturersName: 'Aurelia Solar',
    moduleList: [type('T11', 'AS-550M', 550, 0), type('T12', 'AS-580M-BF', 580, 1)],
  },
  { manufacturersId: 'M2', manufacturersName: 'Heliodor', moduleList: [type('T21', 'HD-620N', 620, 1)] },
]

/** Eight strings: the last two have no modules yet, those of a new device have none at all. */
const startStrings = (sn: string, isNew: boolean): PvStringConfig[] =>
  Array.from({ length: 8 }, (_, index) => {
    // The id is taken out of the sheet because the sheet is spread after the string's own id below
    // and would overwrite it.
    const { id, ...sheet } = manufacturers[0]!.moduleList[0]!
    const modules = { manufacturerId: 'M1', manufacturerName: 'Aurelia Solar', moduleTypeId: id, ...sheet }
    return {
      id: `${sn}-${index + 1}`,
      sn,
      pvStringNo: index + 1,
      ...(index < 6 && !isNew && { ...modules, moduleSize: 18, orientationAngle: 180, dipAngle: 25 }),
    }
  })

export const routes: Routes = {
  getPvStringConfigApi: ({ world, body }: Call<{ snCode: string }>) =>
    remembered(world).get(body.snCode) ?? startStrings(body.snCode, isBound(world, body.snCode)),
  getAllModuleNameApi: () => manufacturers,
  saveOrUpdateApi: ({ world, body }: Call<PvStringConfig[]>) => {
    // The list is filed under the serial number of its first string. An empty list has none, so it
    // leaves the stored strings as they were.
    if (body[0]) remembered(world).set(body[0].sn, body)
    return null
  },
  handlePlantOtherDeviceApi: () => null,
}
