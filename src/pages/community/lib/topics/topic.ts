/** What the lists of topics read of a topic, under whichever name the server sends it. */
import type { TopicRecord } from '@/api/modules/content'
import { numberOf } from '@/utils/fields'
import { openPage, pageUrl } from '@/utils/navigation'

export type Topic = TopicRecord & { postCount?: number; participants?: number | string }

/** How topics are sorted; `id` or `value` asks for those of one kind. */
export interface TopicCategoryRecord {
  id?: number | string
  value?: string
  name?: string
  label?: string
}

export const nameOf = ({ name, title }: Topic): string => name || title || ''
export const postsOf = ({ post_count, postCount }: Topic): number => numberOf(post_count) || numberOf(postCount)
export const membersOf = ({ participant_count, participants }: Topic): number => numberOf(participant_count) || numberOf(participants)

export const openTopic = ({ id }: Topic) => openPage(pageUrl('/pages/community/topic-detail', { id }))
