/** A round of the duck blocks: what fingers do to a piece, what flashes up on the table, and what the server is told. */
import { newestFinger } from '@/composables/newest-finger'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import type { Point } from '@/composables/usePointer'
import { textsOf } from '@/utils/i18n'
import { roundEntry } from '../no-stake'
import { drawFalling, drawTrail, flashRow, tableIn, type FallingRun } from './draw'
import { COLUMNS, TARGET_LINES } from './levels'
import {
  buildDuckFallingSummary,
  cellsOf,
  createDuckFallingState,
  hardDropDuckFallingPiece,
  moveDuckFallingPiece,
  roomBelow,
  rotateDuckFallingPiece,
  stepDuckFallingState,
  type DuckFallingPiece,
  type DuckFallingScoreEvent,
  type DuckFallingState,
} from './rules'
import './texts'

export const DUCK_FALLING_BEST_KEY = 'duck_falling_best_score'
/** In px: what a swipe takes, and how far the finger of a tap may move. */
const [SWIPE, TAP] = [56, 22]

/** The seed of what is seen before a round. */
const PREVIEW = 1

/** Before a round some pieces lie there already, each where it fell furthest, so that one sees what it is about. */
function previewTable(): DuckFallingState {
  const table = createDuckFallingState(20261009)
  for (let piece = 0; piece < 16; piece++) {
    const current = table.current!
    const places = Array.from({ length: COLUMNS }, (_, x) => ({ ...current, x })).filter((place) => roomBelow(table, place) > 0)
    table.current = places.sort((one, other) => roomBelow(table, other) - roomBelow(table, one))[0] ?? current
    hardDropDuckFallingPiece(table)
  }
  return table
}

const sumOf = (events: DuckFallingScoreEvent[], reason: DuckFallingScoreEvent['reason']) =>
  events.reduce((sum, event) => sum + (event.reason === reason ? event.amount : 0), 0)

export function useDuckFalling() {
  let from: Point | undefined
  const entry = roundEntry('duck_falling')
  const game = useCanvasRound('duck_falling', {
    opened: entry.opened,
    levels: [{ id: 'usual' }],
    every: 1 / 30,
    bestAt: DUCK_FALLING_BEST_KEY,
    deal: (_, seed): FallingRun => ({
      table: seed === PREVIEW ? previewTable() : createDuckFallingState(seed),
      slide: { columns: 0, at: 0 },
    }),
    opening: () => ({ mode: 'pve', wager: 0, player_settlement: false }),
    look: ({ table }) => ({
      ...buildDuckFallingSummary(table),
      nextKind: table.next!.kind,
      nextSpecial: table.next!.special,
      special: table.current?.special ?? 'normal',
      left: Math.max(0, TARGET_LINES - table.lines),
    }),
    figures({ table }) {
      const { pieces, lines, ...summary } = buildDuckFallingSummary(table)
      return {
        ...summary,
        pieces_locked: pieces,
        lines_cleared: lines,
        seed: table.seed,
        ...entry.figures(),
        mode: 'pve',
        wager: 0,
        player_settlement: false,
        cash_settlement: false,
      }
    },
    onLeave: (figures) => ({ ...figures }),
    step: (run, seconds) => act(run, () => stepDuckFallingState(run.table, seconds)),
    draw: drawFalling,
    fingers: 2,
    touch: newestFinger({
      start: (point) => void (from = point),
      move: swipe,
      end: tap,
      cancel: letGo,
      letGo,
    }),
  })

  const wayOf = ({ x, y }: Point) => ({ dx: x - from!.x, dy: y - from!.y })

  function letGo() {
    from = undefined
  }

  /** One column or one drop for each touch. */
  function swipe(point: Point) {
    if (!from) return
    const { dx, dy } = wayOf(point)
    const isSideways = Math.abs(dx) >= Math.abs(dy)
    if (Math.hypot(dx, dy) < SWIPE || (!isSideways && dy < 0)) return
    from = undefined
    act(game.state, (run) => (isSideways ? shift(run, dx > 0 ? 1 : -1) : drop(run)))
    game.show()
  }

  function tap(point: Point) {
    if (!from) return
    const { dx, dy } = wayOf(point)
    from = undefined
    if (Math.hypot(dx, dy) > TAP) return
    act(game.state, ({ table }) => rotateDuckFallingPiece(table))
    game.show()
  }

  function shift(run: FallingRun, columns: -1 | 1) {
    if (moveDuckFallingPiece(run.table, columns).ok) run.slide = { columns, at: run.table.elapsed_seconds }
  }

  function drop({ table }: FallingRun) {
    const { current } = table
    if (current) {
      const { x, y, cell } = tableIn(game.size)
      const [rows, columns] = [roomBelow(table, current), new Set(cellsOf(current).map(([, column]) => current.x + column))]
      for (const column of columns)
        game.effects.add(0.24, (context, _, share) =>
          drawTrail(context, x + column * cell, y + current.y * cell, y + (current.y + rows) * cell, cell, share),
        )
    }
    hardDropDuckFallingPiece(table)
  }

  /** Whatever happens to the table, what it scored is seen there, and its end is told. */
  function act(run: FallingRun, change: (run: FallingRun) => void) {
    const { table } = run
    const { current, event_count, lines } = table
    const landing = current && { ...current, y: current.y + roomBelow(table, current) }
    change(run)
    const scored = table.score_events.slice(event_count)
    if (table.lines > lines) showRows(table.flash_rows, sumOf(scored, 'line_clear') + sumOf(scored, 'egg_bonus'))
    if (landing && sumOf(scored, 'bomb_clear')) showBomb(landing)
    if (table.status !== 'PLAYING') game.end(table.status === 'TARGET' ? 'win' : 'lose')
  }

  function showRows(rows: number[], points: number) {
    const { x, y, cell } = tableIn(game.size)
    const width = cell * COLUMNS
    for (const row of rows) {
      game.effects.add(0.36, (context, _, share) => flashRow(context, x, y + row * cell, width, cell, share))
      for (const part of [0.2, 0.5, 0.8]) game.effects.sparks(x + width * part, y + (row + 0.5) * cell, { count: 5 })
    }
    game.effects.words(x + width / 2, y + (rows[0]! + 0.5) * cell, `+${points}`)
  }

  function showBomb(piece: DuckFallingPiece) {
    const { x, y, cell } = tableIn(game.size)
    const [row, column] = cellsOf(piece)[piece.special_index]!
    const [left, top] = [x + (piece.x + column + 0.5) * cell, y + (piece.y + row + 0.5) * cell]
    game.effects.shake()
    game.effects.ring(left, top)
    game.effects.sparks(left, top, { colour: '#F26D5B', count: 14, speed: 130 })
  }

  return Object.assign(game, useLeaveQuestion(game, textsOf('duckFallingPage')))
}
