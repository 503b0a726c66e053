/*
 * Checks the words and picture that a charger's status gets, and when a wish needs an order.
 */
import { expect, it } from 'vitest'
import { chargerLook, needsOrder } from './charger'

// Both null and the unknown 7 have no look of their own and fall back to the offline one.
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

it('orders nothing that is already so', () => {
  expect([100, 200, 1000].map((status) => needsOrder('start', status))).toEqual([false, true, true])
  expect([100, 200, 1000].map((status) => needsOrder('stop', status))).toEqual([true, false, false])
})
