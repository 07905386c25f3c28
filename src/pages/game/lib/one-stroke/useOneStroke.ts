/** A round of one-stroke figures: what lines, hints and the clock do to it, and what is heard, said and sent. */
import { useSoloBoard } from '../solo-board/useSoloBoard'
import { STROKE_LEVELS } from './levels'
import { dealFigure, drawTo, findLine, isDone, scoreStroke, type Stroke } from './rules'

export function useOneStroke() {
  const game = useSoloBoard('one_stroke', 'oneStrokePage', {
    levels: STROKE_LEVELS,
    deal: dealFigure,
    opening: ({ size }, { figure }) => ({
      board_size: size,
      total_edges: figure.lines.length,
      reference_steps: figure.lines.length,
    }),
    figures: ({ figure, drawn, blocked }: Stroke, { undosUsed }) => ({
      board_size: figure.size,
      total_edges: figure.lines.length,
      edges_used: drawn.length,
      steps: drawn.length,
      undos_used: undosUsed,
      blocked_attempts: blocked,
      event_count: drawn.length,
    }),
    summarize: (stroke, { level, ...used }) => scoreStroke(stroke, level, used),
    noticeMs: 1800,
    hintMs: 3200,
  })
  const { phase, state } = game

  function tap(point: number) {
    if (phase.value !== 'playing') return
    if (point === state.value.pen) return game.say('here')
    const { stroke, refused } = drawTo(state.value, point)
    if (refused) {
      state.value = stroke
      return game.refuse(refused)
    }
    game.turn(stroke)
    game.say(isDone(stroke) ? 'allDrawn' : 'drawn', { used: stroke.drawn.length, total: stroke.figure.lines.length })
    if (isDone(stroke)) game.end('completed', true)
  }

  /** A finger that is drawn over the points takes the pen along, wherever there is a line. */
  function slide(point: number) {
    if (!drawTo(state.value, point).refused) tap(point)
  }

  function showHint() {
    if (!game.mayHint()) return
    const line = findLine(state.value)
    if (line === undefined) return game.say('deadEnd')
    const { figure, drawn } = state.value
    game.say('hinted', { n: figure.lines.length - drawn.length })
    game.giveHint([line])
  }

  return { ...game, tap, slide, showHint }
}

/** Before a round the picture shows a figure that has been begun. */
export const beginFigure = (stroke: Stroke): Stroke => {
  const begun = stroke.figure.lines.slice(0, Math.ceil(stroke.figure.lines.length / 3))
  return begun.reduce((now, { to }) => drawTo(now, to).stroke, stroke)
}
