// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { persistence } from '@/core/settings/persistence'
import { phone } from '@/phone'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { useUsersStore } from './users-store'

test('a password that an earlier version stored in the clear moves to the secure storage', async () => {
  await startSimPhone({ system: 'android' })
  const ann = { userName: 'ann', password: 'Solar2026', rememberPassword: true }
  const { text } = phone.storage
  text.setItem('users', JSON.stringify({ allRememberPasswordUsers: [ann] }))
  const pinia = createPinia().use(persistence(text))
  createApp({}).use(pinia)
  setActivePinia(pinia)

  await useUsersStore().restorePasswords()
  expect(useUsersStore().allRememberPasswordUsers).toEqual([ann])
  expect(await phone.secure.get('password:ann')).toBe('Solar2026')
  expect(JSON.parse(text.getItem('users')!)).toMatchObject({
    allRememberPasswordUsers: [{ userName: 'ann' }],
  })
  expect(text.getItem('users')).not.toContain('Solar2026')
})
