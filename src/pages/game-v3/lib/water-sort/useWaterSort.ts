/** A round of the water sort. */
import { usePourGame } from '@/composables/usePourGame'
import { BOTTLE_CAPACITY } from '@/utils/game-rules/pour'
import { waterSortPresetOf } from './levels'
import { computeWaterSortResult, findPourHint, generateWaterSortLevel } from './rules'

/** A hint is searched for in so many positions. */
const HINT_NODES = 6000

export function useWaterSort() {
  const game = usePourGame('water_sort', {
    words: 'waterSortPage',
    aidsOf(levelId) {
      const { hintCount, undoCount } = waterSortPresetOf(levelId)
      return { hints: hintCount, undos: undoCount }
    },
    deal(levelId) {
      const level = generateWaterSortLevel(levelId)
      return { ...level, bottles: level.tubes }
    },
    opening: ({ color_count, empty_tubes }) => ({ color_count, empty_tubes, tube_capacity: BOTTLE_CAPACITY }),
    findHint: (tubes, { minimum_steps }) =>
      findPourHint(tubes, { maxNodes: HINT_NODES, maxDepth: Math.max(48, Math.min(110, minimum_steps + 20)) }),
    hintMs: 2800,
    resultOf: computeWaterSortResult,
  })
  return { ...game, play: game.playNew }
}
