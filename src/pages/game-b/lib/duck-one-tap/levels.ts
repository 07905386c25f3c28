/** The ten levels of one tap, in the order of play. Times are seconds. */
import type { TextKey } from '@/utils/i18n'
import { joined } from '@/utils/tables'

export interface OneTapLevel {
  id: string
  icon: string
  labelKey: TextKey
  hintKey: TextKey
  /** The level is lost when it lasts so long. */
  duration: number
  /** Hits that win it. */
  target: number
  /** From one beat to the next. */
  interval: number
  /** So far from the beat a tap still hits. */
  window: number
  /** When the first beat comes. */
  lead_in: number
  max_misses: number
  points: number
  bonus: number
}

type Mode =
  | 'charge_jump'
  | 'turn_run'
  | 'rhythm_tap'
  | 'gravity_flip'
  | 'stack_tower'
  | 'launch_target'
  | 'dodge_runner'
  | 'catch_item'
  | 'flip_platform'
  | 'time_grab'

const level = (id: Mode, icon: string, ...rest: [number, number, number, number, number, number, number, number]): OneTapLevel => {
  const [duration, target, interval, window, lead_in, max_misses, points, bonus] = rest
  const labelKey = `duckOneTapPage.level${joined(id)}` as const
  return { id, icon, labelKey, hintKey: `${labelKey}Hint`, duration, target, interval, window, lead_in, max_misses, points, bonus }
}

export const ONE_TAP_LEVELS: OneTapLevel[] = [
  level('charge_jump', 'rocket', 22, 12, 1.5, 0.27, 1.2, 3, 10, 40),
  // There is time for fifteen beats, so a second miss cannot be made good.
  level('turn_run', 'run', 24, 14, 1.55, 0.25, 1.1, 2, 8, 38),
  level('rhythm_tap', 'fire', 30, 16, 1.68, 0.2, 1, 3, 8, 42),
  level('gravity_flip', 'full_moon', 24, 12, 1.72, 0.25, 1.1, 3, 10, 30),
  level('stack_tower', 'climb', 24, 10, 1.92, 0.3, 1, 2, 11, 30),
  level('launch_target', 'target', 24, 12, 1.76, 0.24, 1, 3, 10, 30),
  level('dodge_runner', 'lightning', 28, 15, 1.67, 0.25, 1, 3, 9, 25),
  // The basket never catches up after a miss.
  level('catch_item', 'star', 28, 14, 1.78, 0.25, 1, 1, 9, 24),
  level('flip_platform', 'refresh', 26, 12, 1.92, 0.25, 1, 3, 11, 28),
  level('time_grab', 'full_moon', 32, 12, 2.26, 0.22, 1.2, 3, 11, 38),
]

export const oneTapLevelByMode = (mode: unknown): OneTapLevel => ONE_TAP_LEVELS.find(({ id }) => id === mode) ?? ONE_TAP_LEVELS[0]!

/** What a run without a single miss brings. */
export const ONE_TAP_MOST = ONE_TAP_LEVELS.reduce((sum, { target, points, bonus }) => sum + target * points + bonus, 0)
