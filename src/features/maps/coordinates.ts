import { toGcj02 } from '@/phone/browser/gcj02'

interface Coordinates {
  longitude: number
  latitude: number
}
type Degrees = number | string

/** Baidu's maps are shifted once more. */
const TURN = (Math.PI * 3000) / 180

/** Between the datum of Chinese maps, in which the cloud keeps places, and others. */
export const TransformCoordinate = {
  gcj02tobd09(longitude: Degrees, latitude: Degrees): Coordinates {
    const x = Number(longitude)
    const y = Number(latitude)
    const distance = Math.hypot(x, y) + 0.00002 * Math.sin(y * TURN)
    const angle = Math.atan2(y, x) + 0.000003 * Math.cos(x * TURN)
    return { longitude: distance * Math.cos(angle) + 0.0065, latitude: distance * Math.sin(angle) + 0.006 }
  },

  /** Takes the shift at the given place for that of its satellite point: a metre or two off. Outside China nothing moves. */
  gcj02towgs84(longitude: Degrees, latitude: Degrees): Coordinates {
    const place = { longitude: Number(longitude), latitude: Number(latitude) }
    const shifted = toGcj02(place)
    return {
      longitude: 2 * place.longitude - shifted.longitude,
      latitude: 2 * place.latitude - shifted.latitude,
    }
  },
}
