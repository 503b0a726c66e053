/*
 * Checks the masks, the menu and the decision about an update on a simulated phone. Permissions,
 * site and installed version are written into the stores, and the cloud's answer is set through
 * `installEndpoints`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { useMyStore } from '@/app/settings/my-store'
import { ServerSite } from '@/core/enums'
import { installEndpoints } from '@/core/http/endpoint'
import { useHeadersStore } from '@/core/http/headers-store'
import { useLocaleStore } from '@/core/locale/locale-store'
import { useUsersStore } from '@/core/session/users-store'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { useAppUpdate } from './app-update'
import { useMyMenu } from './menu'
import { maskEmail, maskPhone } from './user-details'

beforeEach(async () => {
  // A new pinia drops the permissions, the site and the version that the test before has set.
  setActivePinia(createPinia())
  await startSimPhone({ system: 'android' })
})

// The e-mail pattern needs two characters at each end of the name: 'anna' just fits, 'ben' does
// not and stays whole. The phone pattern wants eleven digits, so a number with a plus sign stays
// as well.
test.each([
  [maskPhone, '13900000003', '139****0003'],
  [maskPhone, '+49301234567', '+49301234567'],
  [maskEmail, 'olivia@solvane.test', 'ol***ia@solvane.test'],
  [maskEmail, 'anna@solvane.test', 'an***na@solvane.test'],
  [maskEmail, 'ben@solvane.test', 'ben@solvane.test'],
])('%o hides the middle of %s', (mask, value, masked) => {
  expect(mask(value)).toBe(masked)
})

test('the menu holds what the user may open on his site', () => {
  // Made once and read again after each change, so the test also shows that the menu follows the
  // stores.
  const { groups } = useMyMenu(() => '')
  const targets = () => groups.value.map(({ entries }) => entries.map(({ opens }) => opens))
  expect(targets()).toEqual([])

  // The currency entry exists only in the international menu and the theme only in the other, so
  // these three rights leave one entry in each group on both sites.
  useUsersStore().updateButtonsPermissions(['MyThemeMode', 'MyIncomeUnit', 'MyAboutApp'])
  expect(targets()).toEqual([['DarkPage'], ['About']])

  useLocaleStore().setSeverSite(ServerSite.INTERNATIONAL_STATION)
  expect(targets()).toEqual([['Intl_IncomeUnit'], ['Intl_About']])
  // The currency changes once.
  useMyStore().appGeneralSetting = { monetaryUnitUpdatedStatus: true }
  expect(targets()).toEqual([[undefined], ['Intl_About']])
})

/**
 * Offered as it stands: 101 against the installed 100, and released. The cases change only the
 * fields that tip the decision.
 */
const newer = { versionCode: '101', status: 1, packageType: '0', silenceFlag: 0, url: '' }
test.each([
  ['a newer version is offered', newer, 'open'],
  ['a difference that asks first, too', { ...newer, packageType: '1' }, 'open'],
  ['a silent one is not', { ...newer, packageType: '1', silenceFlag: 1 }, ''],
  ['the installed one is up to date', { ...newer, versionCode: 100 }, 'upToDate'],
  ['so is one whose successor is not released', { ...newer, status: 0 }, 'upToDate'],
  ['and one that the cloud does not know', null, 'upToDate'],
])('%s', async (_, record, expected) => {
  useHeadersStore().systemInfo = { appVersionCode: '100' }
  installEndpoints(
    async () => ({ success: true, message: '', code: 10000, result: record, timestamp: 0 }),
    () => undefined,
  )
  // Stays empty when neither callback runs, which is how the silent case shows.
  let answer = ''
  const { update } = useAppUpdate({ open: () => (answer = 'open'), upToDate: () => (answer = 'upToDate') })
  await update()
  expect(answer).toBe(expected)
})
