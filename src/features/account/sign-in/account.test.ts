/*
 * Checks how a typed account is sorted into phone number, e-mail address or user name, and which
 * error key a contact gets on each site.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { contactError, readAccount } from './account'

// Every case ends on the international site in the second test, so each needs a new store.
beforeEach(() => setActivePinia(createPinia()))

test.each([
  [' 13900000001 ', { phone: '13900000001', loginWay: 2 }],
  // As phones copy it from their contacts.
  ['\u202d139 0000 0001\u202c', { phone: '13900000001', loginWay: 2 }],
  ['owner@solvane.test', { email: 'owner@solvane.test', loginWay: 3 }],
  // No mobile number of China, so it can only be a name.
  ['12900000001', { userName: '12900000001', loginWay: 1 }],
])('%s signs in as what it is', (text, filled) => {
  // The filled field overrides its empty default, and the comparison proves that the others stay
  // empty.
  expect(readAccount(text)).toEqual({ userName: '', phone: '', email: '', ...filled })
})

test.each([
  ['13900000001', '', 'pleaseEnterEmailApp'],
  ['owner@solvane.test', '', ''],
  ['owner', 'pleaseMobile', 'pleaseEnterEmailApp'],
  ['', 'pleaseEnterPhone', 'pleaseEnterEmail'],
])('a code goes to "%s" in China: %s, elsewhere: %s', (text, china, elsewhere) => {
  const locale = useLocaleStore()
  const found = [ServerSite.CHINA_STATION, ServerSite.INTERNATIONAL_STATION].map((site) => {
    locale.setSeverSite(site)
    // Leaves just the ending of the key; an empty result stays empty.
    return contactError(text).replace('solvane.app.login.', '')
  })
  expect(found).toEqual([china, elsewhere])
})
