/** Where the bottles stand on their table. All in px. */

/** A bottle takes so many balls of room, with its number below it and air above it. */
const [WIDTH, HEIGHT] = [1.36, 5.4]

/** Up to six stand in one row, more in two, the last of which may be shorter. */
export function layBottles(count: number, width: number, height: number, largestBall: number) {
  const rows = count > 6 ? 2 : 1
  const columns = Math.ceil(count / rows)
  const ball = Math.max(1, Math.min(width / columns / WIDTH, height / rows / HEIGHT, largestBall))
  const [pitch, rowHeight] = [width / columns, ball * HEIGHT]
  const places = Array.from({ length: count }, (_, i) => {
    const row = Math.floor(i / columns)
    const inRow = Math.min(columns, count - row * columns)
    return { x: ((i % columns) + (columns - inRow) / 2) * pitch, y: row * rowHeight }
  })
  return { ball, pitch, rowHeight, height: rows * rowHeight, places }
}
