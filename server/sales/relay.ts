/**
 * The reunion relay: each week's begins on Monday at its first leg. A won leg has its reward once for each member, and all of a
 * week are paid when it has ended.
 */
import { relayOwnTarget, relayTarget, relayTeamScore, partnersFor, RELAY_TEAM } from '@/game-kit/rules/relay'
import type { GameStats } from '@/api/modules/game'
import { bookReward } from '../eggs/reward-news'
import { addVipDays } from '../eggs/vip'
import { defineFamily, type Database } from '../family'
import { hasReceived, usualAddress } from '../members/addresses'
import { isReturning } from '../members/former-logins'
import { notify } from '../messages/notifications'
import { defineRound } from '../play/special-rounds'
import type { Prize } from '../samples/odds'
import { mondayOf } from '../time'
import { givePrize, giveTry } from './draws'
import { hadReward } from '../eggs/ledger'

const GAME = 'yuxiang_relay'
const GIFT_BOX: Prize = { id: 101, name: '限量柚子礼盒', type: 'physical', value: 0, weight: 0, stock: 20 }

/** Where the boxes of others will go. */
const PROMISED_TO = `SELECT a.phone, a.province || a.city || a.district || a.detail AS place
  FROM draw d JOIN address a ON a.member_id = d.member_id AND a.is_default WHERE d.type = 'physical' AND d.prize_id = ${GIFT_BOX.id} AND d.member_id <> :memberId`

/** Each receiver gets one, so no second one is kept for them: there are few. */
function hasBox(db: Database, memberId: number): boolean {
  const home = usualAddress(db, memberId)
  if (!home) return false
  const { phone, province, city, district, detail } = home
  return hasReceived(db, PROMISED_TO, { memberId }, { phone, place: province + city + district + detail })
}

interface Leg {
  points: number
  bonus: string
  /** Gives what comes besides eggs, and answers what the member is told of it, with the page where it goes on. */
  give?: (db: Database, memberId: number, now: number) => { note: string; route?: string }
}
export const RELAY_LEGS: readonly Leg[] = [
  { points: 50, bonus: '' },
  {
    points: 100,
    bonus: '抽奖机会×1',
    give(db, memberId) {
      giveTry(db, memberId, 'lucky_wheel')
      return { note: '幸运转盘多送你转一次。', route: '/pages/activity/lucky-wheel/index' }
    },
  },
  {
    points: 200,
    bonus: GIFT_BOX.name,
    give(db, memberId, now) {
      if (hasBox(db, memberId)) return { note: '柚子礼盒每个收货人一份。' }
      const prize = givePrize(db, memberId, GAME, GIFT_BOX, now)
      if (!prize) return { note: '柚子礼盒已经送完了。' }
      return {
        note: '柚子礼盒也是你的，去填收货地址吧。',
        route: `/pages/activity/lucky-wheel/prizes?recordId=${prize.id}&needAddress=true`,
      }
    },
  },
  {
    points: 500,
    bonus: 'VIP试用卡',
    give(db, memberId, now) {
      addVipDays(db, memberId, 7, now)
      return { note: '还有 7 天 VIP。' }
    },
  },
]

/** The own scores of this week by their leg, the first one first. */
const scoresOf = (db: Database, memberId: number, now: number): number[] =>
  db
    .all<{ score: number }>('SELECT score FROM relay_leg WHERE member_id = :memberId AND monday = :monday ORDER BY leg', {
      memberId,
      monday: mondayOf(now),
    })
    .map(({ score }) => score)

/** The one that comes next: after the last that was won. */
function nextLeg(scores: number[]): number {
  const open = scores.findIndex((score, i) => score < relayOwnTarget(i + 1))
  return (open < 0 ? scores.length : open) + 1
}

defineRound(GAME, {
  settled({ db, memberId, round, input }) {
    const leg = input.integer('stage', 0, 0)
    // It belongs to the week in which it was run, which may have been paid when its score comes.
    const at = round.started_at
    // Nobody skips one.
    if (round.mark || !leg || leg > nextLeg(scoresOf(db, memberId, at))) return
    db.run(
      `INSERT INTO relay_leg (member_id, monday, leg, score) VALUES (:memberId, :monday, :leg, :score)
      ON CONFLICT DO UPDATE SET score = MAX(score, excluded.score), is_over = 0`,
      { memberId, monday: mondayOf(at), leg, score: Math.floor(input.number('score', 0)) },
    )
  },
})

/** How far the team came in the leg that is next. */
export function relayFigures(db: Database, memberId: number, now: number): GameStats {
  const scores = scoresOf(db, memberId, now)
  const round = nextLeg(scores)
  const ownScore = scores[round - 1] ?? 0
  return {
    round,
    my_score: ownScore,
    team_score: relayTeamScore(ownScore),
    // Without it that of the team match stands there.
    teamScore: relayTeamScore(ownScore),
    members: RELAY_TEAM + partnersFor(ownScore),
    target_score: relayTarget(round),
  }
}

const sourceOf = (memberId: number, leg: number) => `relay:${memberId}:${leg}`

/** Where the member stands with the reward of a leg. */
export function legStatus(db: Database, memberId: number, leg: number, now: number): string {
  if (hadReward(db, memberId, sourceOf(memberId, leg))) return '已到账'
  const score = scoresOf(db, memberId, now)[leg - 1] ?? 0
  return score >= relayOwnTarget(leg) && !isReturning(db, memberId) ? '下周一发' : ''
}

function payLeg(db: Database, memberId: number, leg: number, now: number): void {
  const source = sourceOf(memberId, leg)
  const reward = RELAY_LEGS[leg - 1]
  if (!reward || isReturning(db, memberId) || hadReward(db, memberId, source)) return
  const { points, give } = reward
  const title = `团圆接力第 ${leg} 棒的奖励`
  bookReward(db, { memberId, amount: points, kind: 'activity', title, source }, now)
  const { note = '', route = '/pages/marketing/reunion/index' } = give?.(db, memberId, now) ?? {}
  const content = `${points} 枚金蛋已经到账。${note}`
  notify(db, memberId, { category: 'activity', title, content, route, bizType: 'game_board' }, now)
}

/** Many players' weeks end together, and others must not wait for all of them. */
const AT_ONCE = 40

/** Legs of weeks that are over, each once. Whoever ran first comes first, as the gift boxes are few. */
function payWeeks(db: Database, now: number): void {
  const legs = db.all<{ id: number; member_id: number; leg: number; score: number }>(
    `SELECT l.* FROM relay_leg l JOIN member m ON m.id = l.member_id AND m.disabled_at IS NULL
    WHERE NOT l.is_over AND l.monday < :monday ORDER BY l.id LIMIT ${AT_ONCE}`,
    { monday: mondayOf(now) },
  )
  for (const { id, member_id, leg, score } of legs)
    db.transaction(() => {
      db.update('relay_leg', id, { is_over: 1 })
      if (score >= relayOwnTarget(leg)) payLeg(db, member_id, leg, now)
    })
}

export default defineFamily({
  tables: `
    CREATE TABLE relay_leg (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, monday TEXT NOT NULL, leg INTEGER NOT NULL, score INTEGER NOT NULL,
      is_over INTEGER NOT NULL DEFAULT 0, UNIQUE (member_id, monday, leg));
    CREATE INDEX relay_leg_open ON relay_leg (monday) WHERE NOT is_over;
  `,
  personal: { relay_leg: 'delete' },
  passTime: payWeeks,
})
