import { expect, test } from 'vitest'
import { listNetworks } from './networks'

test('networks are listed once by name, the strongest first, without hidden ones', () => {
  const found = [
    ['Home', -75],
    ['', -40],
    ['Garden', -60],
    ['Home', -55],
    ['Cellar', -60],
  ] as const
  const listed = listNetworks(found.map(([SSID, signalStrength], id) => ({ id, SSID, signalStrength })))
  expect(listed.map(({ SSID, signalStrength }) => `${SSID} ${signalStrength}`)).toEqual([
    'Home -55',
    'Garden -60',
    'Cellar -60',
  ])
})
