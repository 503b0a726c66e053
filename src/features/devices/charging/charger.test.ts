import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { DeviceType, ServerSite } from '@/core/enums'
import { useLocaleStore } from '@/core/locale/locale-store'
import { deviceState } from '@/features/device-kit/device-state'
import { chargerLook, needsOrder } from './charger'

beforeEach(() => setActivePinia(createPinia()))

it.each([
  [100, 'run', 'charging-pile'],
  [200, 'online', 'gun-pile'],
  [400, 'waring', 'standby-pile'],
  [null, 'offline', 'standby-pile'],
  [7, 'offline', 'standby-pile'],
])('a charger in state %s', (status, text, picture) => {
  const look = chargerLook(status)
  expect([look.text, look.picture]).toEqual([
    expect.stringMatching(`${text}$`),
    expect.stringContaining(picture),
  ])
})

it('stands by like any device where cars are not charged from the app', () => {
  useLocaleStore().serverSite = ServerSite.INTERNATIONAL_STATION
  expect(deviceState(DeviceType.CHARGINGPILE, 200)?.text).toMatch(/halt$/)
})

it('orders nothing that is already so', () => {
  expect([100, 200, 1000].map((status) => needsOrder('start', status))).toEqual([false, true, true])
  expect([100, 200, 1000].map((status) => needsOrder('stop', status))).toEqual([true, false, false])
})
