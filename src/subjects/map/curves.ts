/** Shapes of the ground as they are drawn. */
export type Point = [lat: number, lng: number]
export const pointsOf = (text: string): Point[] => text.split(',').map((pair) => pair.trim().split(' ').map(Number) as Point)

/** A line drawn through a few points without corners. */
export function smooth(points: Point[], isClosed = false): Point[] {
  const { length } = points
  const at = (index: number) => (isClosed ? points[(index + length) % length]! : points[Math.min(length - 1, Math.max(0, index))]!)
  const parts = Array.from({ length: isClosed ? length : length - 1 }, (_, index) => {
    const [before, from, to, after] = [at(index - 1), at(index), at(index + 1), at(index + 2)]
    return Array.from({ length: 8 }, (_, step) => {
      const way = step / 8
      const along = (side: 0 | 1) =>
        0.5 *
        (2 * from[side] +
          (to[side] - before[side]) * way +
          (2 * before[side] - 5 * from[side] + 4 * to[side] - after[side]) * way ** 2 +
          (3 * from[side] - before[side] - 3 * to[side] + after[side]) * way ** 3)
      return [along(0), along(1)] as Point
    })
  })
  return [...parts.flat(), ...(isClosed ? [] : [at(length - 1)])]
}
