/** A round of the water sort. */
import { computed } from 'vue'
import { usePourGame } from '@/composables/usePourGame'
import { BOTTLE_CAPACITY } from '@/game-kit/rules/pour'
import { WATER_SORT_PRESETS, waterSortPresetOf } from './levels'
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
  const harder = computed(() => WATER_SORT_PRESETS[WATER_SORT_PRESETS.findIndex(({ id }) => id === game.levelId.value) + 1])
  /** On to the next difficulty. When its start is refused, it stands there chosen. */
  function next() {
    if (!harder.value) return
    game.levelId.value = harder.value.id
    game.changeLevel()
    return game.playNew()
  }
  return { ...game, play: game.playNew, harder, next }
}
