/** What the page keeps of the server's answers. */
import { bodyOf, extractList } from '@/api/helpers'
import type { GameStats } from '@/api/modules/game'
import type { HomeNotice, NewbieTasks } from '@/api/modules/home'
import type { TaskRecord } from '@/api/modules/task'
import type { TrialRecord } from '@/api/modules/trial'
import type { PointsRankRow } from '@/api/modules/user'
import { isInReview, isStepDone, taskOf } from '@/subjects/tasks/task'
import { normalizeTrialImageUrl } from '@/subjects/trials/trials'
import { isPlainObject, numberIn, numberOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { resolveImageUrl } from '@/utils/server-address'
import { parseServerTime } from '@/utils/server-time'

/** Servers send several pictures as one text, parted by two bars. */
export const firstImage = (images: unknown): string =>
  resolveImageUrl(
    textOf(images)
      .split('||')
      .map((part) => part.trim())
      .find(Boolean),
  )

const MOST_ROWS = 5

export interface NewbieTask {
  id: number | string
  title: string
  description: string
  reward_integral: number
  is_done: boolean
  /** Handed in, and looked at by somebody. */
  isWaiting?: boolean
  type: string
  image: string
}
export interface NewbieData {
  is_newbie: boolean
  list: NewbieTask[]
}

export function normalizeNewbie(answer?: Foreign<NewbieTasks> | null): NewbieData {
  if (!isPlainObject(answer)) return { is_newbie: false, list: [] }
  return {
    // Who has first steps is new, unless the server says otherwise.
    is_newbie: !!(bodyOf<Foreign<NewbieTasks>>(answer).is_newbie ?? true),
    list: extractList<Foreign<TaskRecord>>(answer).map((step) => ({
      id: step.id as number,
      title: textIn(step, 'title', 'name'),
      description: textIn(step, 'description', 'desc'),
      reward_integral: numberIn(step, 'reward_integral', 'reward'),
      is_done: isStepDone(step),
      isWaiting: isInReview(taskOf(step)),
      type: textOf(step.task_type) || 'newbie',
      image: textOf(step.image),
    })),
  }
}

/** What a newcomer has still to do. */
export const firstSteps = ({ is_newbie, list }: NewbieData) => (is_newbie ? list.filter(({ is_done }) => !is_done) : [])
/** The one to do now: each opens when the one before it is done. */
export const nextStep = ({ is_newbie, list }: NewbieData) =>
  is_newbie ? list.find((step, at) => !step.is_done && !step.isWaiting && (!at || list[at - 1]!.is_done)) : undefined
export const eggsIn = (steps: NewbieTask[]) => steps.reduce((sum, { reward_integral }) => sum + reward_integral, 0)

/** A first step as one of the tasks. */
export const stepCard = ({ id, title, description, reward_integral, type, image }: NewbieTask): TaskCard => ({
  id,
  title,
  note: description,
  type,
  image,
  reward: reward_integral,
  isLocked: false,
  level: 0,
})

export interface TaskCard {
  id: number | string
  title: string
  /** Whose task it is, and what it takes. */
  note: string
  type: string
  image: string
  reward: number
  isLocked: boolean
  level: number
}

export const normalizeTasks = (answer: unknown): TaskCard[] =>
  extractList<Foreign<TaskRecord>>(answer)
    // One's own shop leaves its tasks to guests.
    .filter(({ lock_reason }) => lock_reason !== 'own')
    .slice(0, MOST_ROWS)
    .map((task) => ({
      id: (task.task_id ?? task.id) as number,
      title: textOf(task.title || task.name),
      note: [task.brand_name, task.description]
        .map((text) => textOf(text))
        .filter(Boolean)
        .join(' · '),
      type: textOf(task.task_type_code || task.task_type),
      image: textOf(task.cover_image || task.image),
      reward: numberOf(task.reward_integral ?? task.reward_points ?? task.reward),
      isLocked: !!task.task_locked,
      level: numberOf(task.min_user_level),
    }))

export interface Notice {
  id: number
  title: string
  content: string
  is_top: number
  created_at: string
}

export function normalizeNotices(answer: unknown): Notice[] {
  const time = ({ created_at }: Notice) => parseServerTime(created_at) ?? 0
  return extractList<Foreign<HomeNotice>>(answer)
    .map(({ id, title, content, is_top, created_at }) => ({
      id: numberOf(id),
      title: textOf(title),
      content: textOf(content),
      is_top: numberOf(is_top),
      created_at: textOf(created_at),
    }))
    .sort((one, other) => other.is_top - one.is_top || time(other) - time(one))
    .slice(0, 3)
}

export interface RankingRow {
  id: number | string
  name: string
  avatar: string
  score: number
  games: number
}

export function normalizeRanking(answer: unknown, scoreField: 'total_integral' | 'total_score'): RankingRow[] {
  const rows = extractList<Foreign<GameStats & PointsRankRow>>(answer).map((row) => ({
    id: (row.user_id ?? row.id) as number,
    name: textOf(row.nickname || row.user_name || row.name),
    avatar: textOf(row.avatar || row.portrait),
    score: numberOf(row[scoreField], ...(scoreField === 'total_integral' ? [row.points, row.score, row.integral] : [])),
    games: numberOf(row.total_games),
  }))
  if (scoreField === 'total_score') rows.sort((one, other) => other.games - one.games)
  return rows.slice(0, MOST_ROWS)
}

export interface TrialCard {
  id: number | string
  type: string
  source: string
  device_id: string
  name: string
  image: string
  price_text: string
  count: number
}

export const normalizeTrials = (answer: unknown): TrialCard[] =>
  extractList<Foreign<TrialRecord>>(answer).map((trial) => ({
    id: trial.id as number,
    type: textOf(trial.type),
    source: textOf(trial.source),
    device_id: textOf(trial.device_id),
    name: textOf(trial.name || trial.title),
    image: normalizeTrialImageUrl(trial.image || trial.product_image),
    price_text: textOf(trial.price_text),
    count: numberOf(trial.received_count ?? trial.applied_count),
  }))
