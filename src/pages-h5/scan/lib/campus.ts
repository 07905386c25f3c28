/** What the code of a school opens, whichever names it came under. */
import type { ScannedCampus } from '@/api/modules/campus'
import { figureIn, flagIn, numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { activitiesIn } from './records'

/**
 * Participants and tags are read from the raw rows by index, which holds only while activitiesIn
 * keeps every row in its place: filtering or sorting there would give an activity the figures of
 * another. They stand after the spread, so that this reading of participants replaces the one from
 * activitiesIn, which doesn't know the name "participants". Tags that are no list become an empty
 * one.
 */
export function campusIn(answer: ScannedCampus) {
  const { campus, activities, benefits } = answer
  const school: Foreign<ScannedCampus['campus']> = recordOf(campus)
  const rawActivities = rowsOf(activities)
  return {
    key: textIn(school, 'univ_key'),
    name: textIn(school, 'campus_name'),
    banner: textIn(school, 'qr_code'),
    type: textIn(school, 'campus_type') || t('scanCampus.university'),
    city: textIn(school, 'location'),
    isVerified: flagIn(answer, 'is_verified'),
    activities: activitiesIn(rawActivities).map((activity, index) => ({
      ...activity,
      participants: figureIn(rawActivities[index]!, 'participants', 'participant_count'),
      tags: Array.isArray(rawActivities[index]!.tags) ? rawActivities[index]!.tags.map(String) : [],
    })),
    benefits: rowsOf(benefits).map((benefit) => ({
      id: numberIn(benefit, 'id'),
      name: textIn(benefit, 'name'),
      desc: textIn(benefit, 'desc', 'description'),
      icon: textIn(benefit, 'icon'),
    })),
  }
}
