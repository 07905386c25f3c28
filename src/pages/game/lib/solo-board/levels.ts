/** The four difficulties of the boards that one plays alone. Each game adds its own figures. */
import type { TextKey } from '@/utils/i18n'

const LEVELS: { id: string; name: TextKey; icon: string; hints: number; undos: number }[] = [
  { id: 'easy', name: 'gameKit.easy', icon: 'smile', hints: 5, undos: 10 },
  { id: 'normal', name: 'gameKit.medium', icon: 'fire', hints: 4, undos: 8 },
  { id: 'hard', name: 'gameKit.hard', icon: 'crown', hints: 3, undos: 6 },
  { id: 'expert', name: 'gameKit.expert', icon: 'skull', hints: 2, undos: 5 },
]

/** `time` is in seconds. */
export type SoloLevel = (typeof LEVELS)[number] & { time: number }

/** From one row for each difficulty, the easiest first. */
export const soloLevels = <Row extends { time: number }>(rows: Row[]): (SoloLevel & Row)[] =>
  LEVELS.map((level, i) => ({ ...level, ...rows[i]! }))
