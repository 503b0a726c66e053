/*
 * Checks the way from a plant record to form values and back, and the order in which missing or
 * wrong entries are reported. The record mixes numbers, numeric text and nulls, and untouched
 * fields have to return in the type they came in. The faults are compared on both sites, because
 * each asks for different things first.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import type { PlantRecord } from '@/core/records/plant'
import { formOf, plantFault, valuesOf, type PlantValues } from './plant-fields'

const openSite = (site: ServerSite) => useLocaleStore().setSeverSite(site)
beforeEach(() => {
  setActivePinia(createPinia())
  // The locale store is new for each test, so the site is set again to give them all the same
  // start.
  openSite(ServerSite.CHINA_STATION)
})

const tip = (name: string) => `solvane.app.index.createstation.${name}`

it('changes only what was changed', () => {
  const plant = {
    ...{ id: '7', name: 'Roof', userKwp: 5e-7, powerPlantType: '3', networkType: 2, paymentType: null },
    ...{ installTime: null, subassemblyNumber: 12, ownerId: '9', latitude: '31.2' },
  } as unknown as PlantRecord
  const values = valuesOf(plant)
  // Plain conversion to text would give '5e-7', so the size has to be written out in decimals for
  // the field.
  expect(values.userKwp).toBe('0.0000005')
  values.remark = 'By the lake.'
  expect(formOf(values, plant)).toMatchObject({
    ...{ id: '7', name: 'Roof', userKwp: 5e-7, powerPlantType: '3', networkType: 2, paymentType: null },
    ...{ installTime: null, subassemblyNumber: 12, latitude: '31.2', remark: 'By the lake.' },
  })
  // The form's fields don't include the owner, so the id in the record isn't carried over.
  expect(formOf(values, plant)).not.toHaveProperty('ownerId')

  // An edited size is sent as text without the dangling point, while the untouched one above
  // stayed the number 5e-7.
  Object.assign(values, { userKwp: '12.', networkType: 4 })
  expect(formOf(values, plant)).toMatchObject({ userKwp: '12', networkType: 4 })
})

it('names the first thing that is missing, as each site asks for it', () => {
  // The entries add up: each step keeps what the earlier ones filled in. With the name 'A', one
  // site already objects to its length while the other still asks for the district.
  const steps: [Partial<PlantValues>, china: string, intl: string][] = [
    [{}, 'createstationTips3', 'createstationTips5'],
    [{ name: 'A' }, 'createstationLengthTips', 'createstationTips5'],
    [{ district: 'Xihu' }, 'createstationLengthTips', 'createstationLengthTips'],
    [{ name: 'AB' }, 'createstationTips4', 'createstationTips4'],
    [{ userKwp: '0' }, 'createstationTips6', 'powerPlantTypeSelectTip'],
    [{ address: 'Here', powerPlantType: 2 }, 'networkTypeSelectTip', 'networkTypeSelectTip'],
  ]
  const values = valuesOf()
  for (const [entry, china, intl] of steps) {
    Object.assign(values, entry)
    expect(plantFault(values)).toBe(tip(china))
    openSite(ServerSite.INTERNATIONAL_STATION)
    expect(plantFault(values)).toBe(tip(intl))
    openSite(ServerSite.CHINA_STATION)
  }
  values.networkType = 1
  expect(plantFault(values)).toBeUndefined()
  const angle = (name: string) => `solvane.app.deviceDetail.componentConfigure.${name}`
  values.dipAngle = '91'
  expect(plantFault(values)).toBe(angle('moduleDipAngleNot90'))
  // The dip angle is still 91, yet the orientation is named now, so it is checked first.
  values.orientationAngle = '-12'
  expect(plantFault(values)).toBe(angle('moduleOrientationAngleNot360'))
  // Both angles are still out of range, but they equal the values given for comparison, and
  // unchanged values are not held against the user.
  expect(plantFault(values, { ...values })).toBeUndefined()
})
