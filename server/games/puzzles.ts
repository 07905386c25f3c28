/** Quiet games of sorting, counting and thinking. */
import type { GameRows } from '../play/game-rows'

export default {
  quiz: { line: ['十道题，看看你知道多少', 'Ten questions. How much do you know?'], difficulty: 'medium' },
} satisfies GameRows
