/** The way of a run as a small picture, until there is a film of it. North is up. */
const BOX = { width: 640, height: 340, edge: 50 }

export type Way = [longitude: number, latitude: number][][]

export function routeOf(way: Way): { picture: string; end: string } | undefined {
  const pieces = way.filter(({ length }) => length > 1)
  const points = pieces.flat()
  if (!points.length) return undefined
  // Metres are as long in both directions.
  const narrow = Math.cos((points[0]![1] * Math.PI) / 180)
  const [xs, ys] = [points.map(([longitude]) => longitude * narrow), points.map(([, latitude]) => -latitude)]
  const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]
  const scale = Math.min((BOX.width - 2 * BOX.edge) / (right - left || 1e-9), (BOX.height - 2 * BOX.edge) / (bottom - top || 1e-9))
  const spot = ([longitude, latitude]: [number, number]) => [
    Math.round(BOX.width / 2 + (longitude * narrow - (left + right) / 2) * scale),
    Math.round(BOX.height / 2 + (-latitude - (top + bottom) / 2) * scale),
  ]
  const lines = pieces.map((piece) => `<polyline points="${piece.map((point) => spot(point).join()).join(' ')}"/>`).join('')
  const drawn = (colour: string, width: number) => `<g stroke="${colour}" stroke-width="${width}">${lines}</g>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${BOX.width} ${BOX.height}" fill="none" stroke-linecap="round" stroke-linejoin="round">${drawn('#fff', 18)}${drawn('#0E6B5B', 8)}</svg>`
  const [x, y] = spot(pieces.at(-1)!.at(-1)!)
  return { picture: `background-image:url("data:image/svg+xml,${encodeURIComponent(svg)}")`, end: `left:${x}rpx;top:${y}rpx` }
}
