/** Tasks as the lists of popular ones read them. */
import type { TaskRecord } from '@/api/modules/task'
import { figureIn, hasOwn, numberIn, textIn, wordOf, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { taskOf, type TaskItem } from '@/subjects/tasks/task'

export interface HotTask extends TaskItem {
  /** Whether the server counts who takes part. */
  isCounted: boolean
  /** Such as "62%"; empty while nobody has begun. */
  rate: string
  /** What a shared card tells of it: only what the server calls so. */
  told: { participants: number; reward: number }
}

export const hotTask = (record: Foreign<TaskRecord>): HotTask => ({
  ...taskOf(record),
  isCounted: figureIn(record, 'participants', 'join_count', 'participant_count', 'joined_count', 'taken_count') !== undefined,
  rate: textIn(record, 'completion_rate').replace(/^[\d.]+$/, '$&%'),
  told: { participants: numberIn(record, 'participants', 'join_count'), reward: numberIn(record, 'reward_integral', 'points') },
})

export const joinedWords = ({ participants: n, isCounted }: HotTask) =>
  n ? t('taskHotPage.participantCount', { n }) : isCounted ? t('taskHotPage.nobodyYet') : ''

const STATES: Record<string, TextKey> = {
  available: 'taskPopularPage.stAvailable',
  in_progress: 'taskPopularPage.stProgress',
  completed: 'taskPopularPage.stCompleted',
  full: 'taskPage.noPlaces',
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
        participants: first.told.participants,
        reward: Math.max(...tasks.map(({ told: figures }) => figures.reward)),
      }
    : undefined
}
