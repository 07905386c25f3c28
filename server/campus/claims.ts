/** What students have claimed in the campus channel: samples, with a code to pick them up, and what follow tasks bring. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { counterCode, defineCounterCode } from '../coupons/counter-codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { hadBefore } from '../members/former-logins'
import { notify } from '../messages/notifications'
import { CAMPUS_CLAIMS, campusEvents } from '../samples/campus-channel'
import { DAY, dayText, timeText } from '../time'
import { eventById, eventCounts, eventStatus, OF_THIS_ROUND, type CampusEvent } from './events'
import { schoolById } from './partner'
import { mustStudy } from './students'
import { isStillComing } from './task-progress'
import { hasCome } from '../members/sample-members'

export type CampusClaim = RowOf<typeof TABLES, 'campus_claim'>

export const CLAIM = { open: 0, used: 2, expired: 3 } as const
const STATUS_TEXT = { 0: '待使用', 2: '已使用', 3: '已过期' }
export const claimStatus = ({ used_at, expires_at }: CampusClaim, now: number) =>
  used_at ? CLAIM.used : expires_at < now ? CLAIM.expired : CLAIM.open

export const claimRecord = (db: Database, claim: CampusClaim, now: number) => ({
  claim_id: claim.id,
  claim_no: `${dayText(claim.claimed_at).replaceAll('-', '')}${String(claim.id).padStart(4, '0')}`,
  reward_title: claim.title,
  status: claimStatus(claim, now),
  // Eggs have come at once, or do so over some days, and stay.
  ...(claim.delivery === 'instant'
    ? { status_text: isStillComing(db, claim) ? '陆续到账' : '已到账' }
    : { status_text: STATUS_TEXT[claimStatus(claim, now)], expires_at: timeText(claim.expires_at).slice(0, 16), pickup_code: claim.code }),
})

export const sampleOf = (db: Database, eventId: number, memberId: number | undefined): CampusClaim | undefined =>
  db.one<CampusClaim>(`SELECT * FROM campus_claim WHERE event_id = :eventId AND member_id = :memberId AND ${OF_THIS_ROUND}`, {
    eventId,
    memberId,
  })

/** An event that comes round again has a sample for each student again, so what somebody had before also names its last day. */
const DAYS_PLACE = 100_000
const roundOf = ({ id, ends_at }: CampusEvent) => id * DAYS_PLACE + Math.floor(ends_at / DAY)

/** Whether this student can have the sample now: pages ask before they offer it. */
export function checkSample(db: Database, event: CampusEvent, memberId: number, now: number): void {
  const status = eventStatus(event, now)
  if (status !== 2) refuse(REFUSED.notClaimable, status === 1 ? '活动还没有开始' : '活动已经结束')
  if (mustStudy(db, memberId, now).school_id !== event.school_id)
    refuse(REFUSED.notClaimable, `这份样品只给${schoolById(event.school_id)?.school_name ?? '本校'}的同学`)
  if (hadBefore(db, memberId, 'campus-sample', roundOf(event))) refuse(REFUSED.notClaimable, '每人一份，你以前的账号已经领过')
  const { stock_left, left_today } = eventCounts(db, event, now)
  if (!stock_left) refuse(REFUSED.notClaimable, '这份样品已经领完了')
  if (!left_today) refuse(REFUSED.notClaimable, '今天的份数领完了，明天再来')
}

/** Workers on site type the code: six digits that no code of any kind has. */
function newCode(db: Database, now: number): string {
  const code = String(randomInt(100_000, 1_000_000))
  return counterCode(db, code, now) ? newCode(db, now) : code
}

/** The brand's own staff may hand out the sample too: it is used once, whoever is first. */
defineCounterCode((db, code, now) => {
  const claim = db.one<CampusClaim>("SELECT * FROM campus_claim WHERE code = :code AND code <> ''", { code })
  if (!claim) return undefined
  return {
    type: 'campus_pickup',
    action: 'campus_pickup_verify',
    store_id: 0,
    worth: 0,
    member_id: claim.member_id,
    title: claim.title,
    brand_id: eventById(db, claim.event_id).brand_id,
    status: ({ 0: 'available', 2: 'used', 3: 'expired' } as const)[claimStatus(claim, now)],
    use: (at) => db.update('campus_claim', claim.id, { used_at: at }),
  }
})

/** Asked for twice, it is the same one. */
export function claimSample(db: Database, eventId: number, memberId: number, now: number): CampusClaim {
  return db.transaction(() => {
    const event = eventById(db, eventId)
    const ownSample = sampleOf(db, event.id, memberId)
    if (ownSample) return ownSample
    checkSample(db, event, memberId, now)
    db.insert('campus_claim', {
      member_id: memberId,
      event_id: event.id,
      title: event.sample,
      delivery: 'pickup_code',
      code: newCode(db, now),
      claimed_at: now,
      expires_at: event.ends_at,
    })
    return sampleOf(db, event.id, memberId)!
  })
}

/** With the brand goes its stall: nobody is there to hand out what still waits. */
function endClaims(db: Database, brandId: number, now: number): void {
  const waiting = db.all<CampusClaim>(
    `SELECT * FROM campus_claim WHERE used_at IS NULL AND expires_at > :now AND event_id IN (SELECT id FROM campus_event WHERE brand_id = :brandId)`,
    { brandId, now },
  )
  for (const { id, member_id, title } of waiting) {
    db.update('campus_claim', id, { expires_at: now })
    const content = `「${title}」的品牌停止营业，活动提前结束了，取货码不能再用。`
    const route = `/pages/campus/gift-code?claim_id=${id}`
    notify(db, member_id, { category: 'system', title: '校园样品取不到了', content, route, bizType: 'campus_claim', bizId: id }, now)
  }
}

const TABLES = `
  CREATE TABLE campus_claim (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, event_id INTEGER NOT NULL DEFAULT 0, task_id INTEGER NOT NULL DEFAULT 0,
    title TEXT NOT NULL, delivery TEXT NOT NULL, code TEXT NOT NULL DEFAULT '', claimed_at INTEGER NOT NULL, expires_at INTEGER NOT NULL,
    used_at INTEGER, is_unseen INTEGER NOT NULL DEFAULT 0, rating INTEGER NOT NULL DEFAULT 0, feedback TEXT NOT NULL DEFAULT '');
  CREATE INDEX campus_claim_member ON campus_claim (member_id);
  CREATE INDEX campus_claim_event ON campus_claim (event_id);
  CREATE UNIQUE INDEX campus_claim_code ON campus_claim (code) WHERE code <> '';
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // What was handed out stays counted; what waits goes to somebody else.
    campus_claim(db, memberId) {
      db.run('DELETE FROM campus_claim WHERE member_id = :memberId AND used_at IS NULL', { memberId })
      db.run("UPDATE campus_claim SET member_id = 0, feedback = '' WHERE member_id = :memberId", { memberId })
    },
  },
  onShopClosed: endClaims,
  once: {
    'campus-sample': `SELECT event_id * ${DAYS_PLACE} + CAST(expires_at / ${DAY} AS INTEGER) AS id FROM campus_claim
      WHERE member_id = :memberId AND event_id > 0`,
  },
  renews: { campus_claim: hasCome() },
  firstData: (now) => ({
    campus_claim: CAMPUS_CLAIMS.map(([member_id, event_id, code, claimed, used], index) => {
      const { sample, ends_at } = campusEvents(now).find(({ id }) => id === event_id)!
      return {
        id: index + 1,
        member_id,
        event_id,
        title: sample,
        delivery: 'pickup_code',
        code,
        claimed_at: Math.round(now - claimed * DAY),
        expires_at: ends_at,
        ...(used && { used_at: Math.round(now - used * DAY) }),
      }
    }),
  }),
})
