/**
 * Figures that can be drawn in one stroke: lines between neighbours on a square of points, each to be drawn once. Points are
 * counted row by row, lines in the order in which a known solution draws them.
 */
import { hashText, seededRandom, type Random } from '@/game-kit/rules/random'
import type { StrokeLevel } from './levels'

export interface Line {
  from: number
  to: number
}

export interface Figure {
  size: number
  lines: readonly Line[]
  start: number
  end: number
}

export interface Stroke {
  figure: Figure
  /** Where the pen is. */
  pen: number
  /** The drawn lines, in their order. */
  drawn: readonly number[]
  /** Moves that were refused. */
  blocked: number
}

const joins = ({ from, to }: Line, one: number, other: number) => (from === one && to === other) || (from === other && to === one)
const otherEnd = ({ from, to }: Line, point: number) => (from === point ? to : from)

function neighbours(size: number, point: number): number[] {
  const [row, col] = [Math.floor(point / size), point % size]
  const sides: [number, boolean][] = [
    [point - size, row > 0],
    [point + 1, col < size - 1],
    [point + size, row < size - 1],
    [point - 1, col > 0],
  ]
  return sides.filter(([, isInside]) => isInside).map(([next]) => next)
}

/** A walk that takes no line twice and ends elsewhere than it began. Nothing when it gets stuck. */
function walkOnce(size: number, random: Random): Line[] | undefined {
  const start = Math.floor(random() * size * size)
  const lines: Line[] = []
  const isFree = (one: number, other: number) => !lines.some((line) => joins(line, one, other))
  let at = start
  while (lines.length < size * size - 1) {
    const here = at
    // Any way will do, but one from which no further line leads on comes last.
    const [next] = neighbours(size, here)
      .filter((point) => isFree(here, point))
      .map((point) => {
        const leadsOn = neighbours(size, point).some((beyond) => beyond !== here && isFree(point, beyond))
        return { point, weight: 18 * random() + (leadsOn ? 0 : 100) }
      })
      .sort((one, other) => one.weight - other.weight)
    if (!next) return undefined
    lines.push({ from: here, to: next.point })
    at = next.point
  }
  return at === start ? undefined : lines
}

/** A figure without loops leaves no choice on the way. */
const countLoops = (lines: readonly Line[]) => lines.length + 1 - new Set(lines.flatMap(({ from, to }) => [from, to])).size

export function dealFigure({ size }: Pick<StrokeLevel, 'size'>, seed: string): Stroke {
  const random = seededRandom(hashText(seed), 0)
  let lines: Line[] | undefined
  while (!lines || countLoops(lines) < size - 2) lines = walkOnce(size, random)
  const [start, end] = [lines[0]!.from, lines.at(-1)!.to]
  return { figure: { size, lines, start, end }, pen: start, drawn: [], blocked: 0 }
}

export const isDone = ({ figure, drawn }: Stroke): boolean => drawn.length === figure.lines.length

/** The lines that are left at the pen. */
export const linesAhead = ({ figure, pen, drawn }: Stroke): number[] =>
  figure.lines.flatMap(({ from, to }, i) => ((from === pen || to === pen) && !drawn.includes(i) ? [i] : []))

/** Draws the line to a point beside the pen. A refused one is counted. */
export function drawTo(stroke: Stroke, point: number): { stroke: Stroke; refused?: 'apart' | 'twice' } {
  const { figure, pen, drawn, blocked } = stroke
  const line = figure.lines.findIndex((one) => joins(one, pen, point))
  if (line < 0 || drawn.includes(line)) return { stroke: { ...stroke, blocked: blocked + 1 }, refused: line < 0 ? 'apart' : 'twice' }
  return { stroke: { ...stroke, pen: point, drawn: [...drawn, line] } }
}

/**
 * Each point but the pen's and the last one has an even number of lines left, whatever was drawn. So the figure can be finished
 * exactly if the pen can still get to all of them.
 */
function canFinish({ figure, pen, drawn }: Stroke): boolean {
  const linesLeft = figure.lines.filter((_, i) => !drawn.includes(i))
  const reached = new Set([pen])
  for (const point of reached)
    for (const line of linesLeft) if (line.from === point || line.to === point) reached.add(otherEnd(line, point))
  return linesLeft.every(({ from }) => reached.has(from))
}

/** The next line of a way to finish the figure. Nothing in a dead end. */
export const findLine = (stroke: Stroke): number | undefined =>
  linesAhead(stroke).find((line) => canFinish(drawTo(stroke, otherEnd(stroke.figure.lines[line]!, stroke.pen)).stroke))

export interface StrokeSummary {
  score: number
  stars: number
  time_bonus: number
}

interface Used {
  elapsed: number
  hintsUsed: number
  undosUsed: number
}

/** An unfinished figure has a small part of the base. */
export function scoreStroke(stroke: Stroke, { base, time }: StrokeLevel, { elapsed, hintsUsed, undosUsed }: Used): StrokeSummary {
  const isWhole = isDone(stroke)
  const share = Math.min(1, elapsed / time)
  const time_bonus = Math.round(220 * (1 - share))
  const penalty = 55 * hintsUsed + 18 * undosUsed + 8 * stroke.blocked
  const score = Math.max(100, Math.round(isWhole ? base : 0.18 * base) + time_bonus - penalty)
  const stars =
    isWhole && share <= 0.65 && !hintsUsed && stroke.blocked <= 1
      ? 3
      : isWhole && share <= 0.85 && hintsUsed <= 1 && stroke.blocked <= 3
        ? 2
        : 1
  return { score, stars, time_bonus }
}
