/** Chinese maps use GCJ-02, which lies a few hundred metres beside what satellites report. */

export interface Coordinates {
  latitude: number
  longitude: number
}

const ELLIPSOID_RADIUS = 6378245
const ECCENTRICITY = 0.00669342162296594323
const EARTH_RADIUS = 6371000
const RADIAN = Math.PI / 180

/** The waves that both directions of the offset have in common. */
const ripple = (x: number, y: number, along: number) =>
  ((20 * Math.sin(6 * x * Math.PI) +
    20 * Math.sin(2 * x * Math.PI) +
    20 * Math.sin(along * Math.PI) +
    40 * Math.sin((along / 3) * Math.PI)) *
    2) /
    3 +
  0.1 * x * y

const northOffset = (x: number, y: number) =>
  -100 +
  2 * x +
  3 * y +
  0.2 * y * y +
  0.2 * Math.sqrt(Math.abs(x)) +
  ripple(x, y, y) +
  ((160 * Math.sin((y / 12) * Math.PI) + 320 * Math.sin((y * Math.PI) / 30)) * 2) / 3

const eastOffset = (x: number, y: number) =>
  300 +
  x +
  2 * y +
  0.1 * x * x +
  0.1 * Math.sqrt(Math.abs(x)) +
  ripple(x, y, x) +
  ((150 * Math.sin((x / 12) * Math.PI) + 300 * Math.sin((x / 30) * Math.PI)) * 2) / 3

const isInChina = ({ latitude, longitude }: Coordinates) =>
  latitude > 0.8293 && latitude < 55.8271 && longitude > 72.004 && longitude < 137.8347

export function wgs84ToGcj02(place: Coordinates): Coordinates {
  if (!isInChina(place)) return { latitude: place.latitude, longitude: place.longitude }
  const x = place.longitude - 105
  const y = place.latitude - 35
  const angle = place.latitude * RADIAN
  const flattening = 1 - ECCENTRICITY * Math.sin(angle) ** 2
  const north = northOffset(x, y) / ((ELLIPSOID_RADIUS * (1 - ECCENTRICITY)) / flattening ** 1.5)
  const east = eastOffset(x, y) / ((ELLIPSOID_RADIUS / Math.sqrt(flattening)) * Math.cos(angle))
  return { latitude: place.latitude + north / RADIAN, longitude: place.longitude + east / RADIAN }
}

/** Metres along the great circle. */
export function distanceBetween(from: Coordinates, to: Coordinates): number {
  const half = (degrees: number) => Math.sin((degrees * RADIAN) / 2) ** 2
  const chord =
    half(to.latitude - from.latitude) +
    Math.cos(from.latitude * RADIAN) * Math.cos(to.latitude * RADIAN) * half(to.longitude - from.longitude)
  return 2 * EARTH_RADIUS * Math.asin(Math.min(1, Math.sqrt(chord)))
}
