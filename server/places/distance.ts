/** Metres between two places. */
export function distance(a: { latitude: number; longitude: number }, b: { latitude: number; longitude: number }): number {
  const rad = Math.PI / 180
  // Meridians draw together away from the equator: at latitude 30 a degree of longitude counts
  // about 0.87 of one of latitude.
  const x = (b.longitude - a.longitude) * rad * Math.cos(((a.latitude + b.latitude) / 2) * rad)
  const y = (b.latitude - a.latitude) * rad
  return Math.round(Math.hypot(x, y) * 6371000)
}
