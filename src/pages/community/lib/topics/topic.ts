/** What the lists of topics read of a topic, under whichever name the server sends it. */
import type { TopicRecord } from '@/api/modules/content'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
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

/** As the topic square writes it: 2500 → "2.5千", 15000 → "1.5万", in English "2.5k" and "15.0k". */
export function roundCount(value: unknown): string {
  const count = numberOf(value)
  if (count < 1000) return String(count)
  if (count < 10_000) return (count / 1000).toFixed(1) + t('topicSquarePage.thousand')
  return (count / Number(t('communityPage.largeUnitSize'))).toFixed(1) + t('topicSquarePage.largeUnit')
}
