/** The day's tasks and the streak, as the games show them. */
import { countOf, numberIn, numberOf, presentIn, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import type { MascotIcon } from '@/utils/game-icons'

export interface CheckinTaskRow {
  id: number
  title: string
  brandId: string
  target: number
  current: number
  percent: number
  done: boolean
  icon: MascotIcon
}

/** Of a member's task: done, approved earlier, and claimed. */
const DONE = [4, 7, 11]

const iconOf = (title: string): MascotIcon => (/游戏|玩/.test(title) ? 'joystick' : /金蛋|奖励/.test(title) ? 'coin_bag' : 'target')

export function checkinTask(task: PlainRecord): CheckinTaskRow {
  const title = textIn(task, 'title')
  const target = countOf(task.target, 1)
  const current = numberIn(task, 'current_progress')
  return {
    id: numberOf(task.id),
    title,
    brandId: textIn(task, 'brand_id'),
    target,
    current,
    percent: Math.min(100, Math.round((current / target) * 100)),
    done: DONE.includes(numberOf(task.user_task_status)) || current >= target,
    icon: iconOf(title),
  }
}

/** Day 1 to 7 of a streak. */
export function weekStrip(streak: number, signedToday: boolean) {
  const today = Math.min(7, signedToday ? streak : streak + 1)
  return Array.from({ length: 7 }, (_, i) => ({ day: i + 1, done: i + 1 <= streak, isToday: i + 1 === today }))
}

/** The streak reward that comes next. */
export function nextReward(rewards: unknown, streak: number): { days: number; points: number } | undefined {
  const [next] = rowsOf(rewards)
    .filter((reward) => numberOf(reward.days) > streak)
    .sort((one, other) => numberOf(one.days) - numberOf(other.days))
  return next && { days: numberOf(next.days) - streak, points: numberOf(presentIn(next, 'points')) }
}
