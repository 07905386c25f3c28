/** What the lists of topics read of a topic, under whichever name the server sends it. */
import type { TopicRecord } from '@/api/modules/content'
import { figureIn, flagIn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { shortCount } from '@/utils/short-count'

export type Topic = TopicRecord & { postCount?: number; participants?: number | string }

/** How topics are sorted; `id` or `value` asks for those of one kind. */
export interface TopicCategoryRecord {
  id?: number | string
  value?: string
  name?: string
  label?: string
}

export const topicOf = (record: Topic): Topic => ({ ...record, is_followed: flagIn(record, 'is_followed') })
export const nameOf = ({ name, title }: Topic): string => name || title || ''
export const postsOf = (topic: Topic) => figureIn(topic, 'post_count', 'postCount', 'content_count')
export const membersOf = (topic: Topic) => figureIn(topic, 'participant_count', 'participants')
/** Nothing where nobody counted. */
export const sayCount = (key: TextKey, count?: number, written: (count: number) => string = shortCount): string =>
  count === undefined ? '' : t(key, { n: written(count) })
export const joined = (...facts: string[]): string => facts.filter(Boolean).join(' · ')

export const openTopic = ({ id }: Topic) => openPage(pageUrl('/pages/community/topic-detail', { id }))
