/*
 * Covers choosing a manufacturer and then a module type for one string, copying that choice to the
 * other strings, and the limits of the typed numbers. The first test carries one string through
 * these steps in order, so each expectation builds on the edit before it.
 */
import { expect, test } from 'vitest'
import type { PvStringConfig } from '@/core/records/pv-component'
import { editedStrings, numberProblem, ofManufacturer, ofModuleType, stringProblem } from './pv-strings'

/**
 * Has no `moduleWeight`, so the old 30 must give way to an empty text.
 */
const type = { id: 'T2', moduleName: 'New', maxPower: 620, cellNum: 144 }
const strings: PvStringConfig[] = [1, 2].map((pvStringNo) => ({
  sn: 'S1',
  pvStringNo,
  id: `row ${pvStringNo}`,
  manufacturerId: 'M1',
  manufacturerName: 'Maker',
  moduleTypeId: 'T1',
  moduleName: 'Old',
  moduleSize: 18,
  maxPower: 550,
  moduleWeight: 30,
}))

test('another manufacturer leaves no module behind; a type brings its whole data sheet', () => {
  const chosen = {
    ...strings[0]!,
    ...ofManufacturer({ manufacturersId: 'M2', manufacturersName: 'Other', moduleList: [] }),
  }
  expect(stringProblem(chosen)).toMatch(/pleaseSelectModuleName$/)
  const edited = { ...chosen, ...ofModuleType(type) }
  expect(edited).toMatchObject({ moduleName: 'New', maxPower: 620, moduleWeight: '', moduleSize: 18 })

  // `toBe` asks for the very same object: without `forAll` the other strings aren't even copied.
  expect(editedStrings(strings, 0, edited, false)[1]).toBe(strings[1])
  const [, other] = editedStrings(strings, 0, edited, true)
  expect(other).toMatchObject({ id: 'row 2', pvStringNo: 2, manufacturerName: 'Other', maxPower: 620 })
  expect(strings[1]!.moduleName).toBe('Old')
})

// Each limit belongs to the allowed range: 99 and 360 pass.
test.each([
  ['moduleSize', '99', undefined],
  ['moduleSize', '100', 'moduleSizeNot99'],
  ['moduleSize', '1.5', 'onlyInt'],
  ['moduleSize', 'x', 'specialNumber'],
  ['orientationAngle', '360', undefined],
  ['orientationAngle', '360.5', 'moduleOrientationAngleNot360'],
  ['dipAngle', '90.01', 'moduleDipAngleNot90'],
  ['dipAngle', '12.345', 'decimalLengthNot2'],
  ['dipAngle', '-5', 'enterNumberNoNegative'],
  ['dipAngle', '', undefined],
  ['dipAngle', ' 45. ', undefined],
] as const)('%s %s', (field, value, problem) => {
  expect(
    numberProblem(field, { [field]: value })
      ?.split('.')
      .at(-1),
  ).toBe(problem)
  // The same value counts as untouched when it is also the stored one, so even the wrong ones
  // pass.
  expect(numberProblem(field, { [field]: value }, { [field]: value })).toBeUndefined()
})
