/** What is counted of a topic, under the names it comes by; nothing where nobody counts. */
import type { TrialTopicRecord } from '@/api/modules/trial'
import { figureIn, recordOf, textIn } from '@/utils/fields'
import { t } from '@/utils/i18n'

export const titleOf = (topic: TrialTopicRecord): string => textIn(recordOf(topic), 'title', 'name')
export const postsOf = (topic: TrialTopicRecord): number | undefined => figureIn(recordOf(topic), 'discuss_count', 'count', 'post_count')
export const aboutOf = (topic: TrialTopicRecord): string => topic.description || t('trialTopicsPage.about')
export const membersOf = (topic: TrialTopicRecord): number | undefined => figureIn(recordOf(topic), 'participant_count')
