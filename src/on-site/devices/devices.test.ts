/*
 * Exercises the device lookups through the folder's index: type code to series, serial number to
 * model, firmware package to device, and shown status to state. The tests need no device, only a
 * fresh Pinia for the locale store and the model lists that the serial number test puts into phone
 * storage.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test } from 'vitest'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { phone } from '@/phone'
import {
  decodeStatusValue,
  findProductConfig,
  getDeviceModelByDeviceCode,
  getDeviceModelBySn,
  getLocalDetailPageName,
  getProductTypeName,
  getSupportedDevicesCodeMap,
  isFirmwareFileMatch,
  toDeviceStatusCode,
} from '.'

beforeEach(() => setActivePinia(createPinia()))

test('types fall into series with their page and name', () => {
  expect(getSupportedDevicesCodeMap().join()).toBe('202,201,206,220,706,707,705,209,302')
  // Codes are compared as strings, so the number 220 and the text "705" are both found, while 730
  // belongs to no supported series.
  expect([220, '705', '730'].map(getDeviceModelByDeviceCode)).toEqual(['PCS', 'Gateway', ''])
  expect(['705', '730'].map(getLocalDetailPageName)).toEqual(['CommunicationModuleDetailLocalDebug', ''])
  expect(['302', '888'].map(getProductTypeName)).toEqual(['PCS', '--'])
  // Has to come last: from here on the page lookup no longer asks for the series, so even 730 gets
  // a page.
  useLocaleStore().setSeverSite(ServerSite.INTERNATIONAL_STATION)
  expect(getLocalDetailPageName('730')).toBe('Intl_LocalDebug_DeviceDetails')
})

test('the longest product code in a serial number names its model', () => {
  // Every string contains "", so a record with an empty product code would match any serial number
  // if it were not filtered out.
  phone.storage.set('Digitizer', [{ productCode: 'ABC', deviceModel: 'Short' }, { productCode: '' }])
  phone.storage.set('WiFi', [{ productCode: 'ABCD1', deviceModel: 'Long' }])
  // Both ABC and ABCD1 occur in this serial number, and the five characters win over the three.
  expect(getDeviceModelBySn('XXABCD1234', 'Gateway')).toBe('Long')
  expect(getDeviceModelBySn('XXABC', 'Gateway')).toBe('Short')
  // The colon ends the lookup before any list is read, although ABC occurs here too.
  expect(findProductConfig('AB:CD:ABC', 'Gateway')).toBeUndefined()
  expect(findProductConfig('XXABC', 'Meter')).toBeUndefined()
})

describe('a firmware package', () => {
  const inverter = { sn: 'S1', productCode: 'ABC123', productTypeCode: '202', productProtocol: '600.000.000' }
  test.each([
    ['firmware of its product code', { typeGroup: '1' }, {}, true],
    ['firmware of another', { typeGroup: '1' }, { productCode: 'X' }, false],
    ['a patch of its protocol', { typeGroup: '2', fileDeviceType: 202 }, {}, true],
    ['a patch of another', { typeGroup: '2' }, { productProtocol: '610.000.000' }, false],
    ['a point table', { typeGroup: '3' }, {}, false],
    ['a point table for a module', { typeGroup: '3' }, { productTypeCode: 707 }, true],
    ['an unknown kind', { typeGroup: '' }, {}, false],
  ])('%s: %o', (_name, record, device, matches) => {
    // Each case changes only what it names; otherwise type 202, protocol 600.000.000 and the
    // product code, compared without regard to case, all fit.
    const file = { fileDeviceType: '202', fileProtocolVersion: '600.000.000', ...record }
    expect(isFirmwareFileMatch({ ...inverter, ...device }, file, 'abc123')).toBe(matches)
  })
})

test('a status word becomes one of the five states, or none', () => {
  // Only leading digits are read: "200-Standby" gives 200, "--" gives NaN, which equals no state,
  // and 7 is a number without a state.
  const states = [100, '200-Standby', '1000', '--', 7].map((value) =>
    toDeviceStatusCode(decodeStatusValue(value)),
  )
  expect(states).toEqual([100, 200, 1000, undefined, undefined])
})
