/** Quiet games of sorting, counting and thinking. */
import type { GameRows } from '../play/game-rows'

export default {} satisfies GameRows
