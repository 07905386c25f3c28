/** A round of the timed number slide: what taps and swipes do to it, and what is heard, said and sent. */
import { useClockGame } from '@/composables/useClockGame'
import type { Way } from '@/composables/useSwipe'
import { playErrorCue, playTapCue } from '@/game-kit/sound'
import { slidePresetOf } from './levels'
import { applySlideMove, createSlidePuzzleState, findSlideHint, moveSlideBlank, scoreSlideRound } from './rules'

/** A swipe moves the tile, so the free cell goes the other way. */
const BLANK_WAY = { up: 'down', down: 'up', left: 'right', right: 'left' } as const

export function useNumberSlide() {
  const game = useClockGame('grid_puzzle', {
    levelOf: slidePresetOf,
    deal: createSlidePuzzleState,
    opening: ({ size, timeLimit }, { referenceMoves }) => ({ board_size: size, reference_steps: referenceMoves, time_limit: timeLimit }),
    findHint: findSlideHint,
    noHint: 'numberSlidePage.noStep',
    figures: ({ size }, { referenceMoves, moves, correctTiles }) => ({
      board_size: size,
      reference_steps: referenceMoves,
      moves,
      correct_tiles: correctTiles,
      event_count: moves,
      score: 20 * correctTiles,
    }),
    resultOf: (state, played) => scoreSlideRound({ state, ...played }),
    hintMs: 3000,
    noticeMs: 1700,
  })
  const { phase, state, aids, turn, end, say } = game

  function tap(cell: number) {
    if (phase.value !== 'playing') return
    const move = applySlideMove(state.value, cell)
    if (!move.moved) {
      playErrorCue()
      return say({ key: 'numberSlidePage.refused', refused: cell })
    }
    turn(move.state)
    if (move.completed) return end('win')
    playTapCue()
    say({ key: 'numberSlidePage.moved', values: { n: move.result!.tileValue } })
  }

  function swipe(way: Way) {
    game.dropHint()
    tap(moveSlideBlank(state.value.board, BLANK_WAY[way]).from)
  }

  function undo() {
    if (game.undo()) say({ key: 'gameKit.undone', values: { n: aids.undos } })
  }

  return { ...game, tap, swipe, undo }
}
