/*
 * Turns a WGS-84 point into the coordinates of Chinese maps. The offset is reckoned in metres,
 * north and east, from a polynomial plus sine waves, then divided by the length of a degree at
 * that latitude.
 */
import type { Point } from '../location'

const AXIS = 6378245
const ECCENTRICITY = 0.006693421622965943

/**
 * A plain box, so places in neighbouring countries that fall inside it are shifted too.
 */
const inChina = ({ latitude, longitude }: Point) =>
  longitude > 72.004 && longitude < 137.8347 && latitude > 0.8293 && latitude < 55.8271

const waves = (value: number, ...rows: [size: number, divisor: number][]) =>
  rows.reduce((sum, [size, divisor]) => sum + size * Math.sin((value / divisor) * Math.PI), 0) * (2 / 3)

/** Chinese maps are drawn shifted by some hundred metres; outside China both systems agree. */
export function toGcj02(point: Point): Point {
  if (!inChina(point)) return { latitude: point.latitude, longitude: point.longitude }
  // The formulas count from 105° east and 35° north: longitude 116.404 and latitude 39.915 give x
  // = 11.404, y = 4.915.
  const x = point.longitude - 105
  const y = point.latitude - 35
  const root = Math.sqrt(Math.abs(x))
  const common = waves(x, [20, 1 / 6], [20, 1 / 2])
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * root +
    common +
    waves(y, [20, 1], [40, 3], [160, 12], [320, 30])
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * root +
    common +
    waves(x, [20, 1], [40, 3], [150, 12], [300, 30])
  const angle = (point.latitude / 180) * Math.PI
  const magic = 1 - ECCENTRICITY * Math.sin(angle) ** 2
  const metresNorth = ((AXIS * (1 - ECCENTRICITY)) / magic ** 1.5) * (Math.PI / 180)
  // A degree of longitude shrinks towards the poles, hence the cosine.
  const metresEast = (AXIS / Math.sqrt(magic)) * Math.cos(angle) * (Math.PI / 180)
  return { latitude: point.latitude + north / metresNorth, longitude: point.longitude + east / metresEast }
}
