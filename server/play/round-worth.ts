/** What a round is worth: whether it counts, and the eggs that it may still bring today. */
import type { GameRewardRule, GameSettlement } from '@/api/modules/game'
import { partUsed } from '@/game-kit/rules/used'
import type { Database } from '../database'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'
import { startOfDay } from '../time'
import { eggsFor, hasScore, timesFor, type Game } from './game-rows'
import type { Round } from './round'

/** Words for a round that was given up. */
const LEFT = ['cancelled', 'restart', 'exit']
/** Whoever ends a round so soon, without a point, has not played, unless they paid for it: cards can lose at once. */
const GLANCE_SECONDS = 5
/** Between two rounds one looks at how it went. So many seconds of that count for the eggs of the next, which may be won at a glance. */
const BREAK_SECONDS = 3

export interface Settled {
  score: number
  result: string
  /** What some games call the way out of a round, beside its result. */
  exitReason: string
  /** Fingers, clicks and keys during the round; apps that don't count them leave it out. */
  touches?: number
}

/** Nobody played: the round went on by itself. What was paid for may be won at once, and some games go on while nobody looks. */
export const isUntouched = ({ cost }: Round, game: Game, { touches }: Settled): boolean =>
  touches === 0 && !cost && !game.paysForTimeAway && hasScore(game)

/** What the round before brought, if it was won and counts: this one may go on from there. */
function pointsBefore(db: Database, { id, member_id, game: code }: Round, { countsOn, most }: Game): number {
  if (!countsOn) return 0
  const last = db.value<number | null>(
    `SELECT score FROM game_round WHERE id = (SELECT MAX(id) FROM game_round WHERE member_id = :member_id AND game = :code AND id < :id)
      AND mark = '' AND json_extract(answer, '$.result') = 'win'`,
    { id, member_id, code },
  )
  return last && last % most === 0 ? last : 0
}

/** Points of the rounds before that this one counts on from. They have been paid. */
export function broughtAlong(db: Database, round: Round, game: Game, { score, result }: Settled): number {
  // Won from nothing, maybe not for the first time.
  if (score <= game.most && result === 'win') return 0
  const before = pointsBefore(db, round, game)
  return before <= score ? before : 0
}

/** What can have come since the first visit, in a game that goes on alone. A new member's page may hold more, which boards don't count. */
export function mostSoFar(db: Database, { member_id, game: code }: Round, game: Game, now: number): number {
  if (!game.paysForTimeAway || !game.secondsPerEgg) return Infinity
  const first = db.value<number>('SELECT MIN(started_at) FROM game_round WHERE member_id = :member_id AND game = :code', {
    member_id,
    code,
  })!
  return Math.floor((game.most * (now - first)) / 1000 / game.fastest)
}

/** Why the round counts nowhere, or for less than others. What was `brought` along took none of its seconds. */
export function markOf(round: Round, game: Game, settled: Settled, seconds: number, brought = 0): Round['mark'] {
  const { score, result, exitReason } = settled
  const isGivenUp = !game.paysWhenLeft && (LEFT.includes(result) || LEFT.includes(exitReason))
  if (isGivenUp || isUntouched(round, game, settled) || (score === brought && !round.cost && seconds < GLANCE_SECONDS && hasScore(game)))
    return 'left'
  if (!hasScore(game)) return round.mark
  const pace = game.paysForTimeAway || !game.fastest ? 1 : seconds / game.fastest
  if (score - brought > game.most * (game.isEndless ? pace : Math.min(1, pace))) return 'impossible'
  return game.pays.length && !game.pays.includes(result) ? 'unpaid' : round.mark
}

/** What games may still bring and cost the member today, tries at one's luck too. Eggs that only give back a round's price are no gain. */
export function leftToday(db: Database, memberId: number, now: number) {
  const { rounds, won, spent } = db.one<{ rounds: number; won: number; spent: number }>(
    `SELECT COALESCE(SUM(finished_at >= :today AND reward > cost), 0) AS rounds,
      COALESCE(SUM((finished_at >= :today) * MAX(0, reward - cost)), 0) AS won, COALESCE(SUM((started_at >= :today) * cost), 0) AS spent
    FROM game_round WHERE member_id = :memberId AND (finished_at >= :today OR started_at >= :today)`,
    { memberId, today: startOfDay(now) },
  )!
  const drawn = db.value<number>('SELECT COALESCE(SUM(cost), 0) FROM draw WHERE member_id = :memberId AND created_at >= :today', {
    memberId,
    today: startOfDay(now),
  })!
  const { privileges, games } = levelOf(memberById(db, memberId).growth)
  return {
    rounds: Math.max(0, privileges.game_daily_play_limit - rounds),
    eggs: Math.max(0, games.eggs - won),
    spend: Math.max(0, games.spend - spent - drawn),
  }
}

/** Whether games can still bring the member anything today. */
export function canWinToday(db: Database, memberId: number, now: number): boolean {
  const { rounds, eggs } = leftToday(db, memberId, now)
  return rounds > 0 && eggs > 0
}

/** What this round may bring at most: the rest of the day, and its own price. */
function roomFor(db: Database, { member_id, cost }: Round, now: number): number {
  const { rounds, eggs } = leftToday(db, member_id, now)
  return cost + (rounds ? eggs : 0)
}

/** A fixed deal or level has brought its eggs today already. */
const isDealPaid = (db: Database, { id, member_id, game, deal }: Round, now: number): boolean =>
  !!deal &&
  db.has(
    `SELECT 1 FROM game_round WHERE member_id = :member_id AND game = :game AND deal = :deal AND id <> :id AND reward > 0 AND finished_at >= :today`,
    { id, member_id, game, deal, today: startOfDay(now) },
  )

/** Eggs take their time, except where a round has its price. */
const isPaidBySecond = ({ price, secondsPerEgg }: Game) => !price && !!secondsPerEgg

/** The seconds before the round that its eggs count too. No second counts for two rounds. */
function secondsBefore(db: Database, round: Round, game: Game): number {
  return game.paysForTimeAway ? timeAway(db, round) : breakBefore(db, round)
}

/** Since this game last brought eggs, or was first begun. */
function timeAway(db: Database, { member_id, game, started_at }: Round): number {
  const since = db.value<number>(
    `SELECT COALESCE(MAX(CASE WHEN reward > 0 THEN finished_at END), MIN(started_at)) FROM game_round
    WHERE member_id = :member_id AND game = :game`,
    { member_id, game },
  )!
  return (started_at - since) / 1000
}

function breakBefore(db: Database, { id, member_id, started_at }: Round): number {
  const last = db.one<Pick<Round, 'finished_at'>>(
    'SELECT finished_at FROM game_round WHERE id = (SELECT MAX(id) FROM game_round WHERE member_id = :member_id AND id < :id)',
    { member_id, id },
  )
  const free = last ? (started_at - (last.finished_at ?? started_at)) / 1000 : BREAK_SECONDS
  return Math.min(BREAK_SECONDS, Math.max(0, free))
}

/** So many eggs a page may raise by itself without promising more than the day still holds; 0 would be no limit. */
const mostToRaise = ({ mostEggs }: Game, room: number, times: number) => Math.min(mostEggs, Math.max(1, Math.ceil((room + 1) / times) - 1))

/** The rule as the app foretells the reward by it. It never promises more than the day still holds. */
export function ruleOf(db: Database, round: Round, game: Game, now: number): GameRewardRule {
  const room = roomFor(db, round, now)
  if (!room || !game.eggsPer100 || round.mark || isDealPaid(db, round, now))
    return { mode: 'none', points_per_100_score: 0, max_reward_per_round: 0 }
  const times = timesFor(game, round.difficulty)
  const isRaisedByPage = game.isRaisedByPage && !!round.difficulty
  return {
    mode: 'score',
    points_per_100_score: game.eggsPer100 * (isRaisedByPage ? 1 : times),
    max_reward_per_round: isRaisedByPage ? mostToRaise(game, room, times) : Math.min(room, Math.floor(game.mostEggs * times)),
    ...(game.countsParts && { counts_parts: true }),
    ...(game.pays.length && { paying_results: [...game.pays] }),
    ...(game.hintsSolve && { hints_take_all: true }),
    ...(game.used && { used: game.used }),
    ...(isPaidBySecond(game) && { eggs_per_second: 1 / game.secondsPerEgg, seconds_before: Math.max(0, secondsBefore(db, round, game)) }),
    ...(game.countsOn && { points_before: pointsBefore(db, round, game) }),
  }
}

interface Worth {
  /** Without what was brought along. */
  score: number
  seconds: number
  /** In place of those by score. */
  eggs?: number
  isHinted?: boolean
  /** How much of the game, where that counts. */
  used?: number
}

/** What the round brings, and what kept the member from more. */
export function rewardOf(
  db: Database,
  round: Round,
  game: Game,
  { score, seconds, eggs, isHinted, used }: Worth,
  now: number,
): { reward: number; limit?: GameSettlement['reward_limit'] } {
  const room = roomFor(db, round, now)
  // On a full day nothing would have brought any: no higher score, no other level, no round without hints.
  if (!room && (eggs || game.eggsPer100)) return { reward: 0, limit: 'day' }
  if (game.hintsSolve && isHinted) return { reward: 0, limit: 'hint' }
  const whole = eggs ?? eggsFor(game, score, round.difficulty)
  const worth = Math.floor(whole * partUsed(game.used, used))
  const inTime = isPaidBySecond(game) ? Math.floor((secondsBefore(db, round, game) + seconds) / game.secondsPerEgg) : worth
  const earned = Math.max(0, Math.min(worth, inTime))
  if (earned && isDealPaid(db, round, now)) return { reward: 0, limit: 'deal' }
  const reward = Math.min(earned, room)
  if (reward < earned) return { reward, limit: 'day' }
  if (earned || !game.eggsPer100) return { reward }
  // What hints found is left out, and no higher score would bring it.
  return { reward, limit: worth > 0 ? 'pace' : isHinted && whole >= 1 ? 'hint' : 'score' }
}
