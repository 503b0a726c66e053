/*
 * Builds and checks the edits of a plant's PV strings. Choosing a manufacturer or a module type
 * yields a partial record to spread over the string being edited; `editedStrings` then puts the
 * result into the list, and `stringProblem` names what still prevents saving. The two field lists
 * drive all of this: a field missing from them is neither emptied nor handed on to other strings.
 * Nothing here changes its arguments.
 */
import { pick } from 'es-toolkit'
import type {
  ModuleManufacturer,
  PvModuleData,
  PvModuleType,
  PvStringConfig,
} from '@/core/records/pv-component'
import { endedDecimal, isSignedDecimal } from '@/core/validate'

/** The data sheet of a module type, which each string has a copy of. */
const sheetFields = [
  'maxPower',
  'moduleLength',
  'moduleWidth',
  'optimumVoltage',
  'optimumCurrent',
  'openVoltage',
  'shortCurrent',
  'maxPowerRate',
  'openVoltageRate',
  'shortCurrentRate',
  'moduleTypeName',
  'cellNum',
  'cellTechnologyName',
  'twoSideModules',
  'moduleEfficiency',
  'minAndMaxPowerTolerance',
  'moduleWeight',
  'moduleThickness',
  'nominalTemperature',
  'designLifespan',
  'maxSystemVoltage',
  'firstYearDecayRate',
  'annualDecayRate',
] as const satisfies readonly (keyof PvModuleData)[]

/**
 * What is chosen or typed for a string, as opposed to copied from the data sheet. `id`, `sn` and
 * `pvStringNo` are in neither list, as they tell the strings apart.
 */
const choiceFields = [
  'manufacturerId',
  'manufacturerName',
  'moduleTypeId',
  'moduleName',
  'moduleSize',
  'orientationAngle',
  'dipAngle',
] as const

const empty = (fields: readonly string[]) => Object.fromEntries(fields.map((field) => [field, '']))
const noModule = (): Partial<PvStringConfig> => ({ moduleTypeId: '', moduleName: '', ...empty(sheetFields) })

export const emptyString = (): Partial<PvStringConfig> => empty([...choiceFields, ...sheetFields])

/**
 * A module belongs to its manufacturer, so the old one goes with its whole data sheet. Size and
 * angles aren't mentioned and therefore survive the spread.
 */
export const ofManufacturer = (one: ModuleManufacturer): Partial<PvStringConfig> => ({
  ...noModule(),
  manufacturerId: one.manufacturersId,
  manufacturerName: one.manufacturersName,
})
/**
 * The blanks come first: `pick` skips keys that the type lacks, and without them the former
 * module's values would show through.
 */
export const ofModuleType = (type: PvModuleType): Partial<PvStringConfig> => ({
  ...empty(sheetFields),
  ...pick(type, [...sheetFields]),
  moduleTypeId: type.id,
  moduleName: type.moduleName,
})

/** All strings with the edited one in its place; `forAll` gives its modules to the others, too. */
export function editedStrings(
  strings: readonly PvStringConfig[],
  place: number,
  edited: PvStringConfig,
  forAll: boolean,
): PvStringConfig[] {
  const shared = pick(edited, [...choiceFields, ...sheetFields])
  return strings.map((string, index) => {
    if (index === place) return edited
    return forAll ? { ...string, ...shared } : string
  })
}

const NO_MINUS = 'solvane.app.my.incomeEp.enterNumberNoNegative'
const NO_NUMBER = 'solvane.app.component.deviceDetails.setting.specialNumber'

const numberFields = ['moduleSize', 'orientationAngle', 'dipAngle'] as const
export type NumberField = (typeof numberFields)[number]
type Fields = Partial<PvStringConfig>

/** What is wrong with a typed number, as a translation key. Nobody is held up by one that he hasn't typed. */
export function numberProblem(field: NumberField, string: Fields, stored: Fields = {}): string | undefined {
  const text = endedDecimal(String(string[field] ?? ''))
  // Compared as it is, without conversion: a stored 18 and a typed "18" differ, and the text is
  // checked.
  if (!text || string[field] === stored[field]) return undefined
  // Comes before the general check so that "-5" gets the message about negative numbers.
  if (text.includes('-')) return NO_MINUS
  if (!isSignedDecimal(text)) return NO_NUMBER
  const decimals = text.split('.')[1]?.length ?? 0
  if (field === 'moduleSize') {
    // Decimals are looked at before the limit, so "100.5" is told to be whole, not too large.
    if (decimals) return 'solvane.app.common.setting.onlyInt'
    return Number(text) > 99 ? 'solvane.app.deviceDetail.componentConfigure.moduleSizeNot99' : undefined
  }
  if (decimals > 2) return 'solvane.app.deviceDetail.componentConfigure.decimalLengthNot2'
  if (field === 'orientationAngle')
    return Number(text) > 360
      ? 'solvane.app.deviceDetail.componentConfigure.moduleOrientationAngleNot360'
      : undefined
  return Number(text) > 90 ? 'solvane.app.deviceDetail.componentConfigure.moduleDipAngleNot90' : undefined
}

/** The first thing that keeps a string from being saved, as a translation key. */
export function stringProblem(string: Fields, stored?: Fields): string | undefined {
  // These three are required even if the stored string lacks them as well; `stored` excuses only
  // the numbers below.
  if (!string.manufacturerId)
    return 'solvane.app.deviceDetail.componentConfigure.pleaseSelectManufacturerName'
  if (!string.moduleTypeId) return 'solvane.app.deviceDetail.componentConfigure.pleaseSelectModuleName'
  if (!string.moduleSize) return 'solvane.app.warningDetails.createWorkOrder.pleaseEnterModuleSize'
  const problems = numberFields.map((field) => numberProblem(field, string, stored))
  return problems.find((problem) => problem !== undefined)
}
