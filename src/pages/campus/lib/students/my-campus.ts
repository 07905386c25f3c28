/** What "my campus" says: to students, to people of the partner, and to whoever has no access yet. */
import type { MyCampus } from '@/api/modules/campus-students'
import { sayRegion, textsOf, type TextKeys } from '@/utils/i18n'
import { pageUrl } from '@/utils/navigation'

const say = textsOf('myCampusPage')

/** Nothing else is known of somebody without a session. */
export type CampusView = Omit<MyCampus, 'state'> & { state?: MyCampus['state'] | 'guest' }

/** The head, in either view. */
export function headOf({ campus_staff, partner, member_role_text, school, counts = {} }: CampusView) {
  const fact = (key: TextKeys['myCampusPage'], value: number | undefined) => ({ key, label: say(key), value: value ?? 0 })
  if (campus_staff)
    return {
      name: partner?.name || 'Tessmoor',
      logo: '/static/campus/tessmoor-mark.png',
      badge: member_role_text || say('staff'),
      line: say('staffLine'),
      facts: [fact('brands', counts.brands), fact('cases', counts.cases), fact('runningTasks', counts.tasks)],
    }
  return {
    name: school?.school_name ?? '',
    logo: '',
    badge: say('verified'),
    line: sayRegion(school?.city, school?.district),
    facts: [
      fact('placements', counts.placements),
      fact('tasks', counts.tasks),
      // Not every school has said how many it has.
      ...(school?.campus_n === undefined ? [] : [fact('campuses', school.campus_n)]),
    ],
  }
}

/** Why there is no access, and the way on. */
export function obstacleOf({ state = 'guest', verify }: CampusView) {
  const { reject_reason, school } = verify ?? {}
  const key = (['guest', 'pending', 'rejected'] as const).find((one) => one === state) ?? 'none'
  return {
    title: say(`${key}Title`),
    note: (key === 'rejected' && reject_reason) || say(`${key}Note`),
    action: say(`${key}Action`),
    /** Whoever has named no school yet finds it in the archive. */
    url: school?.univ_key ? pageUrl('/pages/campus/verify', { univ_key: school.univ_key }) : '/pages/campus/index',
    isGuest: key === 'guest',
  }
}
