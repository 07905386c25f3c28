/** The day's tasks and the streak, as the games show them. */
import type { SigninRewardTier } from '@/api/modules/signin'
import type { TaskRecord } from '@/api/modules/task'
import { countIn, numberOf, rowsOf, type Foreign } from '@/utils/fields'
import { taskOf } from '@/subjects/tasks/task'
import type { MascotIcon } from '@/game-kit/icons'

export interface CheckinTaskRow {
  id: number
  title: string
  brandId: string
  target: number
  current: number
  percent: number
  done: boolean
  icon: MascotIcon
  reward: number
  /** Playing is all it takes. */
  isGame: boolean
  /** Taken part in, as the server counts. */
  status: number
}

/** Of a member's task: done, approved earlier, and claimed. */
export const FETCHED = [4, 7, 11]

const iconOf = (title: string): MascotIcon => (/游戏|玩/.test(title) ? 'joystick' : /金蛋|奖励/.test(title) ? 'coin_bag' : 'target')

export function checkinTask(record: Foreign<TaskRecord>): CheckinTaskRow {
  const task = taskOf(record)
  const { title, current, user_task_status: status = 0 } = task
  const isGame = task.task_type === 'game'
  const target = task.target || 1
  return {
    id: task.id,
    title,
    brandId: task.brand_id ? String(task.brand_id) : '',
    target,
    current,
    percent: Math.min(100, Math.round((current / target) * 100)),
    done: FETCHED.includes(status) || current >= target,
    icon: isGame ? 'joystick' : iconOf(title),
    reward: task.reward_integral,
    isGame,
    status,
  }
}

/** Day 1 to 7 of a streak: what signing in brings today, and on other days the reward that a full streak still brings. */
export function weekStrip(streak: number, signedToday: boolean, daily = 0, rewards: Foreign<SigninRewardTier>[] = []) {
  const streakToday = signedToday ? streak : streak + 1
  const today = Math.min(7, streakToday)
  const tiers = rowsOf(rewards).filter(({ type, claimed }) => type !== 'milestone' && !claimed)
  return Array.from({ length: 7 }, (_, i) => {
    const day = i + 1
    const isToday = day === today
    const full = tiers.find((tier) => numberOf(tier.days) === day)
    return { day, done: day <= streak, isToday, eggs: isToday ? daily : countIn(full, 'points', 'reward_integral') }
  })
}
