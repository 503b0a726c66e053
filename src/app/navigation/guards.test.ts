/*
 * Runs the real guards in the router, with pages that load as empty objects. Each test starts
 * signed out, on Guide alone; the hooks are set once and stay.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { navigator, router, routerHooks } from '@/core/navigation/router'
import { useUsersStore } from '@/core/session/users-store'
import { guards } from './guards'

routerHooks.guards.push(...guards)
routerHooks.load = async () => ({})
beforeEach(async () => {
  setActivePinia(createPinia())
  await router.replaceAll('Guide')
})

// `account` is dropped because the route lists it in its `memory`; the page's name stays, as
// `redirect`.
it('who must sign in first leaves no record or secret in the address', async () => {
  const addresses: string[] = []
  routerHooks.onMoved = (_, address) => void addresses.push(address)
  expect(await router.push('Authentication', { account: '13900000003' })).toBe('redirected')
  expect(navigator.top()!.name).toBe('Login')
  expect(addresses).toEqual(['/pages/login/login?redirect=Authentication'])
})

// ReportList needs a sign-in, so finding it in the stack turns the guard's push into `replaceAll`.
it('pages of a sign-in that has ended are nothing to go back to', async () => {
  useUsersStore().updateToken('ann')
  await router.replaceAll('ReportList')
  useUsersStore().clearToken()
  await router.push('MyOrder')
  expect(navigator.stack.map(({ name }) => name)).toEqual(['Login'])
})
