/*
 * Takes the dark theme through both sites in turn: it survives the change to the China site, and
 * the change to the International one ends in 'intl'.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { ServerSite } from '@/core/enums'
import { applyDarkTheme, currentThemeName } from '@/core/theme/theme'
import { changeSite } from './server-site'

it('the dark look stays behind on the site that can switch it off', () => {
  setActivePinia(createPinia())
  applyDarkTheme()
  changeSite(ServerSite.CHINA_STATION)
  expect(currentThemeName()).toBe('dark')
  changeSite(ServerSite.INTERNATIONAL_STATION)
  expect(currentThemeName()).toBe('intl')
})
