/** What the lists of topics read of a topic, under whichever name the server sends it. */
import type { TopicRecord } from '@/api/modules/content'
import { figureIn, flagIn } from '@/utils/fields'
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

export const topicOf = <T extends Topic>(record: T): T => ({ ...record, is_followed: flagIn(record as Topic, 'is_followed') })
export const nameOf = ({ name, title }: Topic): string => name || title || ''
export const postsOf = (topic: Topic) => figureIn(topic, 'post_count', 'postCount', 'content_count')
export const membersOf = (topic: Topic) => figureIn(topic, 'participant_count', 'participants')
/** Nothing where nobody counted: the text then shows a dash. */
export const short = (count?: number) => (count === undefined ? undefined : shortCount(count))

export const openTopic = ({ id }: Topic) => openPage(pageUrl('/pages/community/topic-detail', { id }))
