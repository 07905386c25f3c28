/** What the code of a school opens. Nobody is verified as a student yet, so there are no boards and nothing for students alone. */
import type { campusApi } from '@/api/modules/campus'
import { STATUS_SQL, type Activity } from '../../sales/activities'
import { defineFamily, refuse, type Call } from '../../family'
import { answersResult } from '../../results'
import { SAMPLE_UNIVERSITIES, SAMPLE_ZONES } from '../../samples/places'
import { timeText } from '../../time'

const schoolOf = ({ input }: Call) =>
  SAMPLE_UNIVERSITIES.find(({ school_id }) => school_id === input.integer('school_id', 0)) ?? refuse(404, '没有找到这所学校')

/** The rest is a tap away. */
const SHOWN = 3

/** What takes place in the city of the school, the next first. */
const activitiesIn = ({ db, now }: Call, city: string) =>
  db
    .all<Activity>(`SELECT * FROM activity WHERE place LIKE :city || '%' AND ${STATUS_SQL} <> 'ended' ORDER BY starts_at LIMIT ${SHOWN}`, {
      city,
      now,
    })
    .map(({ id, title, cover, category, starts_at, ends_at, taken }) => ({
      ...{ id, title, cover },
      start_time: timeText(starts_at),
      end_time: timeText(ends_at),
      participants: taken,
      tags: [category],
    }))

export default defineFamily({
  spoken: { '/h5/scan/campus': 'activities.title tags campus_type' },
  routes: {
    'GET /h5/scan/campus': answersResult<typeof campusApi.getScannedCampus>((call) => {
      const { school_id, school_name, school_type, city, zone } = schoolOf(call)
      const scene = SAMPLE_ZONES.find(({ zone_key }) => zone_key === zone)?.scene
      return {
        campus: {
          id: school_id,
          campus_name: school_name,
          qr_code: scene ? `/static/images/scenes/${scene}.png` : '',
          campus_type: school_type,
          location: city,
        },
        activities: activitiesIn(call, city),
        benefits: [],
        is_verified: 0,
      }
    }),
    'GET /h5/scan/campus-ranking': answersResult<typeof campusApi.getCampusRanking>((call) => {
      schoolOf(call)
      call.input.oneOf('type', ['integral', 'task', 'checkin'])
      return { list: [] }
    }),
  },
})
