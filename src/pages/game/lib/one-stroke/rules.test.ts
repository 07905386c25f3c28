/*
 * Checks the figures, the hints and the score without any page. Strokes are never changed in
 * place, so one stroke can serve as the start of several attempts.
 */
import { expect, it } from 'vitest'
import { STROKE_LEVELS } from './levels'
import { dealFigure, drawTo, findLine, isDone, linesAhead, scoreStroke, type Stroke } from './rules'

const [easy] = STROKE_LEVELS
const draw = (stroke: Stroke, points: readonly number[]) => points.reduce((now, point) => drawTo(now, point).stroke, stroke)
/** By hints alone; answers how often there was a choice. */
function follow(stroke: Stroke) {
  let choices = 0
  for (let line = findLine(stroke); line !== undefined; line = findLine(stroke)) {
    const { from, to } = stroke.figure.lines[line]!
    if (linesAhead(stroke).length > 1) choices++
    stroke = drawTo(stroke, from === stroke.pen ? to : from).stroke
  }
  return { stroke, choices }
}

// The seeds are the numbers 0 to 499, so each run sees the same figures.
it.each(STROKE_LEVELS)('deals different figures with choices on the way, which hints solve: $id', (level) => {
  const seen = new Set<string>()
  for (let deal = 0; deal < 500; deal++) {
    const stroke = dealFigure(level, `${deal}`)
    const { lines, start, end } = stroke.figure
    seen.add(JSON.stringify(lines))
    expect([lines.length, start === end]).toEqual([level.size ** 2 - 1, false])
    // The lines are listed in the order of a known solution, so going to each `to` in turn must
    // draw them all.
    const solution = draw(
      stroke,
      lines.map(({ to }) => to),
    )
    expect([isDone(solution), solution.pen, solution.blocked]).toEqual([true, end, 0])
    // Hints may take another way round, yet they must stop at the same point: only `start` and
    // `end` have an odd number of lines.
    const hinted = follow(stroke)
    expect([isDone(hinted.stroke), hinted.stroke.pen, hinted.choices > 1]).toEqual([true, end, true])
  }
  expect(seen.size).toBeGreaterThan(480)
})

/** A square with a tail at its upper right corner, from which the pen begins. */
const square: Stroke = {
  figure: {
    size: 3,
    start: 0,
    end: 1,
    lines: [
      { from: 0, to: 1 },
      { from: 1, to: 4 },
      { from: 4, to: 3 },
      { from: 3, to: 0 },
      { from: 1, to: 2 },
    ],
  },
  pen: 1,
  drawn: [],
  blocked: 0,
}

it('refuses lines that are drawn or missing, and knows a dead end', () => {
  // No line of the figure touches point 8, so the pen stays at 1 and only `blocked` grows.
  expect(drawTo(square, 8)).toMatchObject({ refused: 'apart', stroke: { blocked: 1, pen: 1 } })
  const once = draw(square, [4])
  expect(drawTo(once, 1)).toMatchObject({ refused: 'twice', stroke: { blocked: 1, drawn: [1] } })
  // Round the square first: from the tail nothing leads back.
  expect(findLine(square)).toBe(0)
  // Point 2 has a single line. Once that is drawn the pen is stuck there, with the four sides of
  // the square left over.
  expect(findLine(draw(square, [2]))).toBeUndefined()
})

it('scores speed and little help', () => {
  const stroke = dealFigure(easy!, 'score')
  const whole = follow(stroke).stroke
  const used = { elapsed: 30, hintsUsed: 0, undosUsed: 3 }
  // Half of the 60 seconds is used, so the bonus is half of 220; three undos cost 18 each, which
  // makes 456.
  expect(scoreStroke(whole, easy!, used)).toEqual({ score: 400 + 110 - 54, stars: 3, time_bonus: 110 })
  // Two refused moves cost 8 each, 16 in all, and more than one rules out the third star.
  expect(scoreStroke({ ...whole, blocked: 2 }, easy!, used)).toMatchObject({ score: 440, stars: 2 })
  // Unfinished and out of time: 72 from the base less 54 is 18, which is lifted to the least score
  // of 100.
  expect(scoreStroke(stroke, easy!, { ...used, elapsed: 60 })).toMatchObject({ score: 100, stars: 1 })
})
