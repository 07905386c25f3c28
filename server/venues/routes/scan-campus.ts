/** What the code of a school opens: what goes on there, what its students get, and who of them is ahead. */
import { REFUSED } from '@/api/codes'
import { PROVED } from '@/api/codes/task'
import type { campusApi, CampusBoard } from '@/api/modules/campus'
import { eventCounts, eventStatus, openEvents } from '../../campus/events'
import { STUDENTS, studiesAt } from '../../campus/students'
import { eggsShown } from '../../eggs/ledger'
import { standings } from '../../members/standings'
import { STATUS_SQL, type Activity } from '../../sales/activities'
import { defineFamily, refuse, type Call } from '../../family'
import { answersResult } from '../../results'
import { SAMPLE_ZONES } from '../../samples/places'
import { SAMPLE_UNIVERSITIES } from '../../samples/universities'
import { timeText } from '../../time'

const schoolOf = ({ input }: Call) =>
  SAMPLE_UNIVERSITIES.find(({ school_id }) => school_id === input.integer('school_id', 0)) ?? refuse(REFUSED.notThere, '没有找到这所学校')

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
      id,
      title,
      cover,
      start_time: timeText(starts_at),
      end_time: timeText(ends_at),
      participants: taken,
      tags: [category],
    }))

/** Samples that students pick up there now. */
const benefitsAt = ({ db, now }: Call, schoolId: number) =>
  openEvents(db, now, { schoolId })
    .filter((event) => eventStatus(event, now) === 2)
    .map((event) => ({ ...event, stockLeft: eventCounts(db, event, now).stock_left }))
    .filter(({ stockLeft }) => stockLeft > 0)
    .map(({ id, sample, venue, stockLeft }) => ({ id, name: sample, desc: `${venue} · 剩 ${stockLeft} 份` }))

const AT_SCHOOL = `SELECT member_id, department FROM (${STUDENTS}) WHERE school_id = :schoolId`
const OF_STUDENTS = `member_id IN (SELECT member_id FROM (${AT_SCHOOL}))`
/** Eggs that they have, tasks done, days signed in. */
const BOARDS: Record<CampusBoard, string> = {
  integral: `SELECT member_id, eggs AS score, 0 AS rounds FROM egg_total WHERE eggs > 0 AND ${OF_STUDENTS}`,
  task: `SELECT member_id, COUNT(*) AS score, 0 AS rounds FROM participation WHERE status IN (${PROVED.join()}) AND ${OF_STUDENTS} GROUP BY member_id`,
  checkin: `SELECT member_id, COUNT(*) AS score, 0 AS rounds FROM signin WHERE ${OF_STUDENTS} GROUP BY member_id`,
}
const PLACES = 10

function boardOf(call: Call) {
  const { db, now, input, visitorId } = call
  const values = { now, schoolId: schoolOf(call).school_id }
  const board = input.oneOf('type', Object.keys(BOARDS) as CampusBoard[])
  const departments = new Map(
    db.all<{ member_id: number; department: string }>(AT_SCHOOL, values).map(({ member_id, department }) => [member_id, department]),
  )
  const { places } = standings(db, { sql: BOARDS[board], values }, 0, { offset: 0, size: PLACES })
  return places.map(({ user_id, nickname, avatar, score }) => ({
    user_id,
    nickname,
    avatar,
    score: board === 'integral' ? eggsShown(score, user_id, visitorId) : score,
    department: departments.get(user_id),
  }))
}

export default defineFamily({
  spoken: { '/h5/scan/campus': 'activities.title tags campus_type benefits.name benefits.desc' },
  routes: {
    'GET /h5/scan/campus': answersResult<typeof campusApi.getScannedCampus>((call) => {
      const { school_id, univ_key, school_name, category, city, zone } = schoolOf(call)
      const scene = SAMPLE_ZONES.find(({ zone_key }) => zone_key === zone)?.scene
      return {
        campus: {
          id: school_id,
          univ_key,
          campus_name: school_name,
          qr_code: scene ? `/static/images/scenes/${scene}.png` : '',
          campus_type: category,
          location: city,
        },
        activities: activitiesIn(call, city),
        benefits: benefitsAt(call, school_id),
        is_verified: Number(studiesAt(call.db, call.visitorId, [school_id], call.now)),
      }
    }),
    'GET /h5/scan/campus-ranking': answersResult<typeof campusApi.getCampusRanking>((call) => ({ list: boardOf(call) })),
  },
})
