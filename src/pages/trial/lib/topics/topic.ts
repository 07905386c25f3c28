/** What is counted of a topic, under the names it comes by. */
import type { TrialTopicRecord } from '@/api/modules/trial'
import { countIn, recordOf, textIn } from '@/utils/fields'
import { t } from '@/utils/i18n'

export const titleOf = (topic: TrialTopicRecord): string => textIn(recordOf(topic), 'title', 'name')
export const postsOf = (topic: TrialTopicRecord): number => countIn(recordOf(topic), 'discuss_count', 'count', 'post_count')
export const aboutOf = (topic: TrialTopicRecord): string => topic.description || t('trialTopicsPage.about')
export const membersOf = (topic: TrialTopicRecord): number => countIn(recordOf(topic), 'participant_count')
