/** What the member has tried and won in one game of luck, as its page shows it. */
import type { GameStats, HallStats } from '@/api/modules/game'
import { BOXES_A_DAY, FORTUNE_REWARDS } from '@/game-kit/rules/fortune-box'
import type { Database } from '../database'
import { DAY, HOUR, startOfDay } from '../time'
import { closedCard, freeTries, IS_TRY } from './draws'
import { relayFigures } from './relay'

/** Spins with a bet. */
export const BETS_A_DAY = 10

const triedToday = (db: Database, memberId: number, game: string, now: number, which = '1') =>
  db.value<number>(`SELECT COUNT(*) FROM draw WHERE member_id = :memberId AND game = :game AND created_at >= :today AND ${which}`, {
    memberId,
    game,
    today: startOfDay(now),
  })!

export const betsLeft = (db: Database, memberId: number, now: number) =>
  Math.max(0, BETS_A_DAY - triedToday(db, memberId, 'slot_machine', now, 'cost > 0'))

export const boxesLeft = (db: Database, memberId: number, now: number) =>
  Math.max(
    0,
    BOXES_A_DAY + triedToday(db, memberId, 'fortune_box', now, "type = 'free_try'") - triedToday(db, memberId, 'fortune_box', now),
  )

function slotFigures(db: Database, memberId: number, now: number): GameStats {
  const days = db.all<{ day: number; won: number }>(
    `SELECT (created_at + ${8 * HOUR}) / ${DAY} AS day, SUM(value) AS won FROM draw
    WHERE member_id = :memberId AND game = 'slot_machine' AND type = 'integral' GROUP BY 1`,
    { memberId },
  )
  const today = Math.floor((now + 8 * HOUR) / DAY)
  return {
    chances: betsLeft(db, memberId, now),
    free_chances: freeTries(db, memberId, 'slot_machine', now),
    score: days.find(({ day }) => day === today)?.won ?? 0,
    highest_score: Math.max(0, ...days.map(({ won }) => won)),
  }
}

function scratchFigures(db: Database, memberId: number, now: number): GameStats {
  const won = db.one<{ total_points: number; win_count: number }>(
    `SELECT COALESCE(SUM(value), 0) AS total_points, COUNT(*) AS win_count FROM draw
    WHERE member_id = :memberId AND game = 'guaguale' AND type = 'integral' AND NOT is_closed`,
    { memberId },
  )!
  // The card that lies there is a chance too.
  return { ...won, remaining_chances: freeTries(db, memberId, 'guaguale', now) + Number(!!closedCard(db, memberId)) }
}

function fortuneFigures(db: Database, memberId: number, now: number): GameStats {
  const opened = db.all<{ prize_id: number; count: number }>(
    "SELECT prize_id, COUNT(*) AS count FROM draw WHERE member_id = :memberId AND game = 'fortune_box' GROUP BY prize_id",
    { memberId },
  )
  return {
    available_boxes: boxesLeft(db, memberId, now),
    free_chances: freeTries(db, memberId, 'fortune_box', now),
    total_fortune: opened.reduce((sum, { prize_id, count }) => sum + count * (FORTUNE_REWARDS[prize_id - 1]?.fortune ?? 0), 0),
    opened_count: opened.reduce((sum, { count }) => sum + count, 0),
  }
}

const FIGURES = new Map([
  ['slot_machine', slotFigures],
  ['guaguale', scratchFigures],
  ['fortune_box', fortuneFigures],
  ['yuxiang_relay', relayFigures],
])
export const luckFigures = (db: Database, memberId: number, game: string, now: number): GameStats =>
  FIGURES.get(game)?.(db, memberId, now) ?? {}

/** How the games fare whose tries are no rounds: a fortune box is one. */
export const triesInHall = (db: Database, memberId: number | undefined, now: number) =>
  db.all<HallStats[string]>(
    `SELECT game AS code, (SELECT COUNT(*) FROM draw d WHERE d.game = t.game AND created_at >= :today) AS today_plays, players AS played_count,
      (SELECT COUNT(*) FROM draw d WHERE d.game = t.game AND member_id = :me) AS my_plays, NULL AS my_best
    FROM draw_total t WHERE ${IS_TRY}`,
    { today: startOfDay(now), me: memberId ?? 0 },
  )
