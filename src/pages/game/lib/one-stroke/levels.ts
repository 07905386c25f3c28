/** The difficulties of the figures. */
import { soloLevels } from '../solo-board/levels'

/** `size` is the number of points on a side. Long figures need many steps back. */
const row = (size: number, time: number, undos: number, base: number) => ({ size, time, undos, base })

export const STROKE_LEVELS = soloLevels([row(4, 60, 12, 400), row(5, 120, 16, 600), row(6, 180, 20, 800), row(7, 240, 24, 1000)])
export type StrokeLevel = (typeof STROKE_LEVELS)[number]
