/** Rounds of games: opened by the server, settled once, and rewarded by its own clock and rules. */
import { randomBytes } from 'node:crypto'
import type { GamePlaySession, GameSettlement } from '../../src/api/modules/game'
import { defineFamily, refuse, type Database } from '../family'
import { gameRounds } from '../samples/history'
import { startOfDay } from '../time'
import { recordAction } from '../tasks/actions'
import { standingIn } from './game-boards'
import { countText, eggsFor, gameOf, hardestOf, hasScore, mostEggsWithin, playableGame, type Game } from './game-rows'
import { grow } from '../eggs/growth'
import { book } from '../eggs/ledger'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'

export interface Round {
  id: number
  no: string
  member_id: number
  game: string
  /** As named when the round began: a harder one pays more. */
  difficulty: string
  started_at: number
  finished_at: number | null
  cost: number
  score: number
  reward: number
  /** Why it counts nowhere: given up, or a score that nobody can reach. */
  mark: '' | 'left' | 'impossible'
  /** What was answered to its settlement. */
  answer: string
}

/** Results of a round that was given up. */
const LEFT = ['cancelled', 'restart']
/** Whoever ends a round so soon, without a point, has not played. */
const GLANCE_SECONDS = 5
/** Beyond this a sum of scores is no number any more. */
const MOST_SCORE = 1e9

/** So many rounds a day bring growth: whoever settles hundreds of the shortest would otherwise reach the highest level in weeks. */
const GROWING_ROUNDS = 10
const grownToday = (db: Database, memberId: number, now: number) =>
  db.one<{ rounds: number }>(
    "SELECT COUNT(*) AS rounds FROM growth_log WHERE member_id = :memberId AND kind = 'game' AND created_at >= :today",
    {
      memberId,
      today: startOfDay(now),
    },
  )!.rounds

/** What games may still bring and cost the member today. */
export function leftToday(db: Database, memberId: number, now: number) {
  const { rounds, won, spent } = db.one<{ rounds: number; won: number; spent: number }>(
    `SELECT COALESCE(SUM(finished_at >= :today AND reward > 0), 0) AS rounds, COALESCE(SUM((finished_at >= :today) * reward), 0) AS won,
      COALESCE(SUM((started_at >= :today) * cost), 0) AS spent
    FROM game_round WHERE member_id = :memberId AND (finished_at >= :today OR started_at >= :today)`,
    { memberId, today: startOfDay(now) },
  )!
  const { privileges, games } = levelOf(memberById(db, memberId).growth)
  return {
    rounds: Math.max(0, privileges.game_daily_play_limit - rounds),
    eggs: Math.max(0, games.eggs - won),
    spend: Math.max(0, games.spend - spent),
  }
}

/** The rule as the app foretells the reward by it. It never promises more than the day still holds. */
function ruleOf(game: Game, difficulty: string, { rounds, eggs }: ReturnType<typeof leftToday>) {
  if (!rounds || !eggs || !game.eggsPer100) return { mode: 'none', points_per_100_score: 0, max_reward_per_round: 0 }
  return {
    mode: 'score',
    points_per_100_score: game.eggsPer100,
    max_reward_per_round: mostEggsWithin(game, eggs, difficulty),
  }
}

/** What the next round costs; the first ones of a day may be free. */
function priceOf(db: Database, memberId: number, { code, price, freeRounds, dailyLimit }: Game, spend: number, now: number): number {
  const { begun, played } = db.one<{ begun: number; played: number }>(
    `SELECT COUNT(*) AS begun, COALESCE(SUM(mark <> 'left'), 0) AS played FROM game_round
    WHERE member_id = :memberId AND game = :code AND started_at >= :today`,
    { memberId, code, today: startOfDay(now) },
  )!
  if (dailyLimit && played >= dailyLimit) refuse(40003, '今天的次数用完了，明天再来')
  if (!price || begun < freeRounds) return 0
  return price <= spend ? price : refuse(40003, '今天玩游戏花的金蛋到上限了，明天再来')
}

/** The same key gives the same round: a repeated request opens no second one, and costs nothing. */
export function startRound(
  db: Database,
  memberId: number,
  { code, key, difficulty }: { code: string; key: string; difficulty: string },
  now: number,
): GamePlaySession {
  const game = playableGame(code)
  return db.transaction(() => {
    const left = leftToday(db, memberId, now)
    const no = randomBytes(12).toString('hex')
    const known = () => db.one<Round>('SELECT * FROM game_round WHERE member_id = :memberId AND key = :key', { memberId, key: key || no })
    let round = known()
    if (!round) {
      const cost = priceOf(db, memberId, game, left.spend, now)
      const row = { no, member_id: memberId, game: game.code, difficulty, key: key || no, cost, started_at: now }
      const id = db.insert('game_round', row)
      if (cost) book(db, { memberId, amount: -cost, kind: 'game', title: game.name, source: `game:${id}:price` }, now)
      round = known()!
    }
    return {
      session_id: round.id,
      session_no: round.no,
      entry_cost: round.cost,
      reward_rule: ruleOf(gameOf(round.game), round.difficulty, left),
    }
  })
}

/** A round is settled once. Whoever asks again, with whatever score, gets the same answer. */
export function finishRound(
  db: Database,
  memberId: number,
  id: number,
  { score, result }: { score: number; result: string },
  now: number,
): GameSettlement {
  return db.transaction(() => {
    const round =
      db.one<Round>('SELECT * FROM game_round WHERE id = :id AND member_id = :memberId', { id, memberId }) ?? refuse(404, '对局不存在')
    if (round.finished_at) return JSON.parse(round.answer) as GameSettlement

    const game = gameOf(round.game)
    const seconds = secondsOf(db, round, now)
    const reachable = game.most * Math.min(1, seconds / game.fastest)
    const isGlance = !score && seconds < GLANCE_SECONDS && hasScore(game)
    const mark = LEFT.includes(result) || isGlance ? 'left' : score > reachable ? 'impossible' : ''
    const { reward, limit } = mark ? { reward: 0, limit: undefined } : rewardOf(db, round, game, score, seconds, now)
    db.update('game_round', id, { finished_at: now, score: Math.min(score, MOST_SCORE), reward, mark })
    if (reward) {
      book(db, { memberId, amount: reward, kind: 'game', title: game.name, source: `game:${id}` }, now)
      if (grownToday(db, memberId, now) < GROWING_ROUNDS) grow(db, memberId, 'game', game.name, now)
    }
    if (!mark) recordAction(db, memberId, 'game', round.game, now)

    const answer = {
      reward_points: reward,
      reward_integral: reward,
      ...(limit && { reward_limit: limit }),
      ...(mark === 'left' ? { ranking: 0 } : standingIn(db, game.code, memberId, mark ? 0 : score)),
      result: result || (score ? 'win' : 'lose'),
    }
    db.update('game_round', id, { answer })
    return answer
  })
}

/** A round ends when the next one begins at the latest, however late it is settled: nobody plays ten at once. */
function secondsOf(db: Database, { id, member_id, started_at }: Round, now: number): number {
  const { next } = db.one<{ next: number | null }>(
    'SELECT MIN(started_at) AS next FROM game_round WHERE member_id = :member_id AND id > :id',
    {
      id,
      member_id,
    },
  )!
  return (Math.min(now, next ?? now) - started_at) / 1000
}

/** An egg for each second at most, and what kept the member from more. */
function rewardOf(
  db: Database,
  { member_id, difficulty }: Round,
  game: Game,
  score: number,
  seconds: number,
  now: number,
): { reward: number; limit?: GameSettlement['reward_limit'] } {
  const { rounds, eggs } = leftToday(db, member_id, now)
  const earned = Math.max(0, Math.min(eggsFor(game, score, difficulty), Math.floor(seconds)))
  const reward = rounds ? Math.min(earned, eggs) : 0
  if (reward < earned) return { reward, limit: 'day' }
  return { reward, limit: earned || !game.eggsPer100 ? undefined : 'score' }
}

/** What the best possible round brings, and half and a quarter of it, with the score that each takes. */
export function prizesOf(game: Game) {
  const hardest = hardestOf(game)
  const best = eggsFor(game, game.most, hardest)
  const shares = [best, Math.floor(best / 2), Math.floor(best / 4)].filter((eggs, i, all) => eggs && all.indexOf(eggs) === i)
  return shares.map((eggs) => {
    let score = 100
    while (eggsFor(game, score, hardest) < eggs) score += 100
    return {
      type: 'integral' as const,
      name: `${eggs} 枚金蛋`,
      probability_text: `${hardest ? '最高难度得' : '得'} ${countText(score)} 分`,
      value_numeric: eggs,
    }
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE game_round (
      id INTEGER PRIMARY KEY AUTOINCREMENT, no TEXT NOT NULL, member_id INTEGER NOT NULL, game TEXT NOT NULL, difficulty TEXT NOT NULL DEFAULT '',
      key TEXT NOT NULL, started_at INTEGER NOT NULL, finished_at INTEGER, cost INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 0,
      reward INTEGER NOT NULL DEFAULT 0, mark TEXT NOT NULL DEFAULT '', answer TEXT NOT NULL DEFAULT '{}',
      UNIQUE (member_id, key));
    CREATE INDEX game_round_game ON game_round (game, score);
    CREATE INDEX game_round_member ON game_round (member_id, finished_at);
    CREATE INDEX game_round_time ON game_round (finished_at);
  `,
  firstData: (now) => ({
    game_round: gameRounds(now).map(({ id, member_id, game, cost, score, reward, created_at }) => ({
      id,
      no: `r${id}`,
      member_id,
      game,
      key: `r${id}`,
      started_at: created_at - 60_000,
      finished_at: created_at,
      cost,
      score,
      reward,
    })),
  }),
})
