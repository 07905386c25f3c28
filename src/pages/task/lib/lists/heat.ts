/** Tasks as the lists of popular ones read them. */
import { hasOwn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

export interface HotTask {
  id: number
  type?: string
  title?: string
  name?: string
  status?: string
  description?: string
  desc?: string
  reward_integral?: number
  points?: number
  participants?: number
  join_count?: number
  /** Such as "62%"; empty while nobody has begun. */
  completion_rate?: string
  image?: string
  cover_image?: string
  brand_logo?: string
}

export const titleOf = ({ title, name }: HotTask) => title || name || ''
export const rewardOf = ({ reward_integral, points }: HotTask) => Number(reward_integral || points) || 0
export const participantsOf = ({ participants, join_count }: HotTask) => Number(participants || join_count) || 0
export const joinedWords = (task: HotTask) =>
  participantsOf(task) ? t('taskHotPage.participantCount', { n: participantsOf(task) }) : t('taskHotPage.nobodyYet')
export const rateOf = ({ completion_rate }: HotTask) => completion_rate ?? ''

const STATES: Record<string, { label: string; tone: string }> = {
  available: { label: 'taskPopularPage.stAvailable', tone: 'is-brand' },
  in_progress: { label: 'taskPopularPage.stProgress', tone: 'is-info' },
  completed: { label: 'taskPopularPage.stCompleted', tone: 'is-good' },
  full: { label: 'taskPage.noPlaces', tone: '' },
  expired: { label: 'taskPopularPage.stExpired', tone: '' },
  pending_review: { label: 'taskPopularPage.stReviewing', tone: 'is-warn' },
}
export const stateOf = ({ status = '' }: HotTask) => (hasOwn(STATES, status) ? STATES[status]! : STATES.available!)

/** The card of the whole list; without any picture there is none. */
export function hotShareFacts(tasks: HotTask[]) {
  const pictures = tasks.map(({ image, cover_image, brand_logo }) => image || cover_image || brand_logo).filter(Boolean)
  const [first] = tasks
  return pictures.length && first
    ? {
        image: resolveImageUrl(pictures[0]),
        participants: Number(first.participants ?? first.join_count ?? 0),
        reward: Math.max(...tasks.map(({ reward_integral, points }) => Number(reward_integral ?? points ?? 0))),
      }
    : undefined
}
