/** A round of the pipes: what taps do to it, and what is heard, said and sent. */
import { computed } from 'vue'
import { useClockGame } from '@/composables/useClockGame'
import { playLoseCue, playTapCue } from '@/game-kit/sound'
import { pipePresetOf } from './levels'
import { computePipeResult, findPipeHint, flowOf, generatePipePuzzle, isSolved, lostPipeResult, rotateTile } from './rules'

/**
 * State and phase come from `useClockGame`; a tap never changes them itself, but hands over the
 * next state through `game.turn`.
 */
export function usePipeConnect() {
  const game = useClockGame('pipe_connect', {
    levelOf: pipePresetOf,
    /** `rotations` counts the taps that turned a pipe. */
    deal: (levelId) => ({ puzzle: generatePipePuzzle(levelId), rotations: 0 }),
    opening: ({ size, time_limit }, { puzzle }) => ({ grid_size: size, reference_rotations: puzzle.reference_rotations, time_limit }),
    findHint: ({ puzzle }) => findPipeHint(puzzle),
    noHint: 'pipeConnectPage.noHint',
    // The score is 0 here; `resultOf` works out the real one.
    figures: (_, { puzzle, rotations }) => ({
      moves: rotations,
      minimum_steps: puzzle.reference_rotations,
      event_count: rotations,
      score: 0,
    }),
    // A board that is not solved gets 0 for everything but `rotation_delta`, however many tiles
    // were lit.
    resultOf({ puzzle, rotations }, played) {
      const referenceRotations = puzzle.reference_rotations
      return isSolved(puzzle)
        ? computePipeResult({ ...played, rotations, referenceRotations })
        : lostPipeResult(rotations, referenceRotations)
    },
    timeUp: 'lose',
    hintMs: 3200,
    noticeMs: 1800,
  })
  const { phase, state } = game

  function tap(index: number) {
    const { puzzle, rotations } = state.value
    const tile = puzzle.tiles[index]
    if (phase.value !== 'playing' || !tile) return
    // Has to come before `game.turn`: `rotateTile` leaves a fixed tile alone, but the tap would
    // still be counted.
    if (tile.fixed) return game.say({ key: `pipeConnectPage.${tile.source ? 'sourceFixed' : 'sinkFixed'}`, refused: index })
    game.turn({ puzzle: rotateTile(puzzle, index, 'cw'), rotations: rotations + 1 })
    // Read from the state again, since `rotateTile` gives a new puzzle and `puzzle` is still the
    // one before the tap. The winning tap plays no tap cue.
    if (isSolved(state.value.puzzle)) game.end('win')
    else playTapCue()
  }

  return {
    ...game,
    /** For each lit tile, how far the light has come to it. */
    flow: computed(() => flowOf(state.value.puzzle)),
    tap,
    leave() {
      // Once the round has ended, leaving adds no sound here.
      if (phase.value === 'playing' || phase.value === 'paused') playLoseCue()
    },
  }
}
