/** What is counted of a topic, under the names it comes by. */
import type { TopicRecord } from '@/api/modules/content'
import { countIn, recordOf, textIn } from '@/utils/fields'

export const titleOf = (topic: TopicRecord): string => textIn(recordOf(topic), 'title', 'name')
export const postsOf = (topic: TopicRecord): number => countIn(recordOf(topic), 'discuss_count', 'count', 'post_count')
export const membersOf = (topic: TopicRecord): number => countIn(recordOf(topic), 'participant_count')
