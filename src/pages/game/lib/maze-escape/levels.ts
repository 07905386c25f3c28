/** The difficulties of the maze. */
import { soloLevels } from '../solo-board/levels'

/** `spare` steps are allowed beyond the shortest way. */
const row = (size: number, time: number, spare: number, base: number) => ({ size, time, spare, base })

export const MAZE_LEVELS = soloLevels([row(6, 90, 16, 500), row(8, 150, 30, 700), row(10, 240, 40, 950), row(12, 360, 50, 1200)])
export type MazeLevel = (typeof MAZE_LEVELS)[number]

/** One sees as far as so many steps lead. */
export const SIGHT = 2
