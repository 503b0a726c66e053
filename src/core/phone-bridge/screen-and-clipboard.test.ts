/*
 * Runs the screen and clipboard helpers against a simulated Android phone and checks both the
 * shared state they leave behind and the calls the phone logged. Refusals are made by replacing a
 * phone method with a rejecting mock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { unsupported } from '@/phone'
import { frameMode } from '@/runtime/frame'
import { toast } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone, type SimPhone } from '@sim/phone'
import { copyToClipboard } from './clipboard'
import { lockLandscape, lockPortrait } from './screen'

let phone: SimPhone
beforeEach(async () => {
  phone = await startSimPhone({ system: 'android' })
  // A bare EventTarget is enough for the resize listener, and a new one for each test drops
  // listeners left on the last.
  vi.stubGlobal('window', Object.assign(new EventTarget(), { innerWidth: 390, innerHeight: 844 }))
})

test('a page turns itself only where the phone does not turn', async () => {
  await lockLandscape()
  expect(frameMode.value).toBe('wide')
  await lockPortrait()
  expect(frameMode.value).toBe('phone')
  expect(phone.sim.log).toEqual(['turn landscape-primary', 'turn portrait-primary'])

  // Rejects from here to the end of the test, so the later calls also take the unlocked path.
  vi.spyOn(phone.orientation, 'lock').mockRejectedValue(unsupported('left to the user'))
  await lockLandscape()
  expect(frameMode.value).toBe('turned')
  const turn = (innerWidth: number, innerHeight: number) => {
    Object.assign(window, { innerWidth, innerHeight }).dispatchEvent(new Event('resize'))
    return frameMode.value
  }
  expect([turn(844, 390), turn(390, 844)]).toEqual(['wide', 'turned'])
  await lockPortrait()
  expect(turn(844, 390)).toBe('phone')
  // The portrait call starts before this one resumes, so it is no longer the latest and must leave
  // the mode alone.
  const late = lockLandscape()
  await lockPortrait()
  await late
  expect(frameMode.value).toBe('phone')
})

test('only what was copied is confirmed', async () => {
  await copyToClipboard('')
  vi.spyOn(phone.clipboard, 'write').mockRejectedValueOnce(unsupported('refused'))
  await copyToClipboard('SN1', 'Copied')
  expect(toast.value).toBeUndefined()
  await copyToClipboard('SN2', 'Copied')
  expect(toast.value?.text).toBe('Copied')
  // Neither the empty text nor the refused SN1 leaves an entry.
  expect(phone.sim.log).toEqual(['copy SN2'])
})
