/** How the line between two tiles lies on the table: its parts one after the other, its ends, and the place of what it earned. */
import type { Cell } from '@/game-kit/rules/link'

export interface Link {
  id: number
  line: Cell[]
  /** What it earned. A line without it only shows a way that could be taken. */
  gain?: number
  /** Nothing joins the two: they go from where they are. */
  apart?: boolean
}

/** In cells: a line that leaves the board runs along its rim. */
const RIM = 0.12
const WIDTH = 0.24
/** What the line earned stands at least so far from the side. */
const BADGE = 0.4

export function drawLine(line: Cell[], rows: number, cols: number, cell: number): { parts: string[]; ends: string[]; middle: string } {
  const place = (index: number, count: number) => Math.min(count + RIM, Math.max(-RIM, index + 0.5)) * cell
  const points = line.map(({ row, col }) => ({ x: place(col, cols), y: place(row, rows) }))
  const width = WIDTH * cell
  let longest = -1
  let middle = ''

  const parts = points.slice(1).map((to, i) => {
    const from = points[i]!
    const [right, down] = [to.x - from.x, to.y - from.y]
    const length = Math.abs(right + down)
    if (length > longest) {
      longest = length
      const x = Math.min(cols - BADGE, Math.max(BADGE, (from.x + right / 2) / cell)) * cell
      middle = `left:${x}px;top:${from.y + down / 2}px`
    }
    return [
      `left:${Math.min(from.x, to.x) - width / 2}px`,
      `top:${Math.min(from.y, to.y) - width / 2}px`,
      `width:${Math.abs(right) + width}px`,
      `height:${Math.abs(down) + width}px`,
      // It grows out of the tile that was tapped first.
      `transform-origin:${right < 0 ? 100 : 0}% ${down < 0 ? 100 : 0}%`,
      `--from-x:${right ? 0 : 1}`,
      `--from-y:${down ? 0 : 1}`,
      `--border:${width * 0.21}px`,
      `animation-delay:${i * 60}ms,420ms`,
    ].join(';')
  })
  const ends = [points[0]!, points.at(-1)!].map(({ x, y }) => `left:${x}px;top:${y}px`)
  return { parts, ends, middle }
}
