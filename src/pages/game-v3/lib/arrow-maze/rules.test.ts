/*
 * Checks the rules of the maze on generated boards and on small ones drawn as text. Drawn rows
 * become a full state through the normalizer, and taps are then chained, each on the state that
 * the one before returned. The cases cover clearing by hints, blocking, the tap limit, the choice
 * of a hint and the score.
 */
import { expect, it } from 'vitest'
import { ARROW_MAZE_DIFFICULTIES, type ArrowWay } from './levels'
import {
  createArrowMazeBoard,
  findArrowExit,
  findArrowHint,
  generateArrowLayout,
  makeArrowId,
  normalizeArrowMazeState,
  summarizeArrowMaze,
  tapArrow,
  type Arrow,
  type ArrowMazeState,
} from './rules'

const WAYS: Record<string, ArrowWay> = { '^': 'up', '>': 'right', v: 'down', '<': 'left' }

/** A board as one sees it: dots are free cells. */
function read(rows: string[], more: Partial<ArrowMazeState> = {}): ArrowMazeState {
  const arrows = rows.flatMap((line, row) =>
    [...line].flatMap((mark, col): Arrow[] => {
      // A dot has no entry here, so it yields no arrow. The row '.>>' gives '0-1-right' and
      // '0-2-right'.
      const direction = WAYS[mark]
      return direction ? [{ id: makeArrowId(row, col, direction), row, col, direction }] : []
    }),
  )
  // The width is that of the first row, so rows must be equally long. With 99 taps the limit stays
  // out of the way unless a test overrides it.
  return normalizeArrowMazeState({ rows: rows.length, cols: rows[0]!.length, arrows, totalArrows: arrows.length, maxMoves: 99, ...more })
}
const tapAll = (state: ArrowMazeState, ids: string[]) => ids.reduce((now, id) => tapArrow(now, id).state, state)

it.each(ARROW_MAZE_DIFFICULTIES)('lays boards of the difficulty $id that can be cleared', (difficulty) => {
  for (let seed = 0; seed < 500; seed++) {
    const board = createArrowMazeBoard(difficulty.id, seed)
    expect(board).toMatchObject({ totalArrows: difficulty.arrows, maxMoves: difficulty.arrows + difficulty.moveSlack })
    // Each hint leaves a board that can still be cleared.
    let state = board
    // The loop also stops on a stuck board, so the check for 'won' below is what proves that it
    // was emptied.
    for (let hint = findArrowHint(state); hint; hint = findArrowHint(state)) state = tapArrow(state, hint.arrow.id).state
    expect(state).toMatchObject({ phase: 'won', blockedTaps: 0, moves: difficulty.arrows })
  }
  // Numeric seeds lose their sign, so 7 and -7 lay the same arrows.
  expect(generateArrowLayout(difficulty, 7)).toEqual(generateArrowLayout(difficulty, -7))
})

it('holds an arrow back while another one stands in its way', () => {
  const board = read(['.>>', '^..'])
  const [back, front] = ['0-1-right', '0-2-right']
  const { state, event } = tapArrow(board, back)
  // The path is empty because the blocker stands on the very next cell.
  expect(event).toMatchObject({ type: 'blocked', path: [], blocker: { id: front }, reason: 'blocked', ended: false })
  expect(state).toMatchObject({ blockedTaps: 1, moves: 1, totalArrows: 3 })
  expect(findArrowExit(state, '1-0-up')).toMatchObject({ clear: true, path: [{ row: 0, col: 0 }] })
  expect(tapAll(state, [front, back, '1-0-up'])).toMatchObject({ phase: 'won', arrows: [], removalOrder: [front, back, '1-0-up'] })
  expect(tapArrow(state, 'gone')).toMatchObject({ state: { moves: 1 }, event: { type: 'ignored' } })
  // The tap worked on a copy: the board it was given still counts no moves.
  expect(board.moves).toBe(0)
})

it('ends with the last tap that is allowed, unless it clears the board', () => {
  const rows = ['^^', '^.']
  expect(tapAll(read(rows, { maxMoves: 3 }), ['0-0-up', '0-1-up', '1-0-up']).phase).toBe('won')
  const blocked = tapAll(read(rows, { maxMoves: 3 }), ['1-0-up', '1-0-up'])
  expect(blocked).toMatchObject({ phase: 'playing', blockedTaps: 2 })
  // The third of three taps does send its arrow off, but two others remain, so the round is lost
  // all the same.
  expect(tapArrow(blocked, '0-0-up')).toMatchObject({
    state: { phase: 'failed' },
    event: { type: 'exit', ended: true, reason: 'move_limit' },
  })
  expect(tapArrow(blocked, '1-0-up').event).toMatchObject({ type: 'blocked', ended: true, reason: 'move_limit' })
  expect(tapArrow(blocked, '1-0-up', { ignoreMoveLimit: true }).state.phase).toBe('playing')
})

it('hints at the shortest way out, and of equal ones at the first', () => {
  // The left arrow is at the edge with no cell to cross, while the right one has one cell before
  // it.
  expect(findArrowHint(read(['...', '<..', '.>.']))?.arrow.id).toBe('1-0-left')
  expect(findArrowHint(read(['^.^']))?.arrow.id).toBe('0-0-up')
  // Two arrows that face each other block one another for good.
  expect(findArrowHint(read(['><']))).toBeUndefined()
})

it('takes 180 points from a round whose taps ran out, not from one whose time did', () => {
  const aids = { timeLeft: 0, hintsUsed: 0, undosUsed: 0 }
  const board = { ...read(['><>^^^^^^^^^']), arrows: [], totalArrows: 12, moves: 12 }
  const scoreOf = (phase: ArrowMazeState['phase']) => summarizeArrowMaze({ ...board, phase }, aids).score
  // Twelve arrows bring 360 on top of the base of 80, and twelve taps cost 4 each, which makes
  // 392.
  expect([scoreOf('playing'), scoreOf('failed')]).toEqual([80 + 360 - 48, 80 + 360 - 48 - 180])
  expect(summarizeArrowMaze({ ...board, blockedTaps: 1 }, { timeLeft: 10, hintsUsed: 1, undosUsed: 2 }).score).toBe(392 + 40 - 10 - 30 - 30)
})
