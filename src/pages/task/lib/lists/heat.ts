/** Tasks as the lists of popular ones read them. */
import type { TaskRecord } from '@/api/modules/task'
import { countIn, figureIn, hasOwn, textIn, wordOf, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { taskOf, type TaskItem } from '@/subjects/tasks/task'

export interface HotTask extends TaskItem {
  /** Whether the server counts who takes part. */
  isCounted: boolean
  /** Who has joined in the last days, where the list is sorted by them. */
  lately: { n: number; days: number }
  /** Such as "62%"; empty while nobody has begun. */
  rate: string
}

export const hotTask = (record: Foreign<TaskRecord>): HotTask => ({
  ...taskOf(record),
  isCounted: figureIn(record, 'participants', 'join_count', 'participant_count', 'joined_count', 'taken_count') !== undefined,
  lately: { n: countIn(record, 'participants'), days: countIn(record, 'participants_days') },
  rate: textIn(record, 'completion_rate').replace(/^[\d.]+$/, '$&%'),
})

export function joinedWords({ participants: n, isCounted, lately }: HotTask): string {
  if (lately.n && lately.days) return t('taskHotPage.joinedLately', lately)
  return n ? t('taskHotPage.participantCount', { n }) : isCounted ? t('taskHotPage.nobodyYet') : ''
}

const STATES: Record<string, TextKey> = {
  available: 'taskPopularPage.stAvailable',
  in_progress: 'taskPopularPage.stProgress',
  completed: 'taskPopularPage.stCompleted',
  full: 'taskPage.noPlaces',
  locked: 'taskPopularPage.stLocked',
  expired: 'taskPopularPage.stExpired',
  pending_review: 'taskPopularPage.stReviewing',
}
export const stateOf = ({ status }: Pick<TaskItem, 'status'>): TextKey => {
  const word = wordOf(status)
  return hasOwn(STATES, word) ? STATES[word]! : STATES.available!
}

/** The card of the whole list; without any picture there is none. */
export function hotShareFacts(tasks: HotTask[]) {
  const pictures = tasks.map(({ image, brand_logo }) => image || brand_logo).filter(Boolean)
  const [first] = tasks
  return pictures.length && first
    ? {
        image: resolveImageUrl(pictures[0]),
        participants: first.participants,
        reward: Math.max(...tasks.map(({ reward_integral }) => reward_integral)),
      }
    : undefined
}
