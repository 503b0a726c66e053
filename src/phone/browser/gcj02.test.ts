/*
 * Checks one point inside the shifted area to six decimals, and one outside it that must come back
 * unchanged.
 */
import { expect, test } from 'vitest'
import { toGcj02 } from './gcj02'

test('points in China are shifted as Chinese maps are, others stay', () => {
  const { latitude, longitude } = toGcj02({ latitude: 39.915, longitude: 116.404 })
  expect(latitude).toBeCloseTo(39.916404, 6)
  expect(longitude).toBeCloseTo(116.410244, 6)
  expect(toGcj02({ latitude: 48.137, longitude: 11.575 })).toEqual({ latitude: 48.137, longitude: 11.575 })
})
