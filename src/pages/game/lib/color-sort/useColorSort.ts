/** A round of the colour sort. */
import { usePourGame } from '@/composables/usePourGame'
import { BOTTLE_CAPACITY } from '@/game-kit/rules/pour'
import { getColorSortDifficulty } from './levels'
import { generateColorSortPuzzle, pickColorSortHint, scoreColorSortRound } from './rules'

export function useColorSort() {
  const game = usePourGame('color_sort', {
    words: 'colorSortPage',
    aidsOf: (levelId) => ({ hints: getColorSortDifficulty(levelId).hint_count }),
    deal(levelId) {
      const puzzle = generateColorSortPuzzle(levelId)
      return { ...puzzle, minimum_steps: puzzle.reference_steps }
    },
    opening: ({ color_count, empty_bottles }) => ({ color_count, empty_bottles, bottle_capacity: BOTTLE_CAPACITY }),
    findHint: pickColorSortHint,
    hintMs: 2600,
    resultOf: ({ minimumSteps, ...played }) => scoreColorSortRound({ ...played, referenceSteps: minimumSteps }),
  })
  return { ...game, play: game.playSame, next: game.playNew }
}
