import type { OpeningBooking } from '../family'
import { DAY, HOUR } from '../time'

/** What the sample members have tried, or are trying. */
export interface SampleApplication {
  id: number
  member: number
  trial: number
  state: 'approved' | 'completed' | 'reviewed' | 'rejected'
  /** Eggs that it has cost. */
  points: number
  hoursAgo: number
  /** Of the report that was handed in, 0 without one. */
  report: number
}

const tried = (
  id: number,
  member: number,
  trial: number,
  state: SampleApplication['state'],
  hoursAgo: number,
  report = 0,
  points = 0,
): SampleApplication => ({ id, member, trial, state, points, hoursAgo, report })

export const SAMPLE_APPLICATIONS = [
  tried(100001, 1, 2, 'reviewed', 34 * 24, 1),
  tried(100002, 2, 2, 'reviewed', 30 * 24, 2),
  tried(100003, 3, 3, 'completed', 22 * 24, 3),
  tried(100004, 4, 8, 'reviewed', 19 * 24, 4),
  tried(100005, 5, 6, 'completed', 15 * 24, 5),
  tried(100006, 1, 3, 'completed', 12 * 24, 6),
  tried(100007, 1, 6, 'rejected', 7 * 24),
  tried(100008, 1, 8, 'approved', 52),
  tried(100009, 1, 10, 'approved', 21, 0, 60),
]

/** What some have cost, and for the report of each. */
export const trialBookings = (now: number): OpeningBooking[] =>
  SAMPLE_APPLICATIONS.flatMap(({ id, member: member_id, points, report, hoursAgo }) => {
    const [source, created_at] = [`trial:${id}`, now - hoursAgo * HOUR]
    const cost = { member_id, amount: -points, kind: 'exchange', title: '申请试用', source, created_at }
    const reward = {
      ...cost,
      amount: 50,
      kind: 'activity',
      title: '试用报告',
      source: `${source}:reward`,
      created_at: created_at + 4 * DAY,
    }
    return [...(points ? [cost] : []), ...(report ? [reward] : [])]
  })
