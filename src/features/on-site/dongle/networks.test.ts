/*
 * Checks which networks are offered, in what order, and how a hidden one gets in.
 */
import { expect, test } from 'vitest'
import { listNetworks } from './networks'

test('networks are listed once by name, the strongest first, the hidden one that the phone is on among them', () => {
  const found = [
    ['Home', -75],
    ['', -40],
    ['Garden', -60],
    ['Home', -55],
    ['Cellar', -60],
  ] as const
  // Garden and Cellar tie at -60 and keep the order in which they were found.
  const entries = found.map(([SSID, signalStrength], id) => ({ id, SSID, signalStrength }))
  const listed = listNetworks(entries, 'Home')
  expect(listed.map(({ SSID, signalStrength }) => `${SSID} ${signalStrength}`)).toEqual([
    'Home -55',
    'Garden -60',
    'Cellar -60',
  ])
  // No entry is named Attic, so the present network is added.
  expect(listNetworks(entries, 'Attic').map(({ SSID }) => SSID)).toContain('Attic')
})
