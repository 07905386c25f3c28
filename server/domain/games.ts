/** Rounds of games: opened by the server, settled once, and rewarded by its own rule. */
import { randomBytes } from 'node:crypto'
import { GAME_REGISTRY } from '../../src/utils/game-catalogue/registry'
import { defineFamily, refuse, type Database } from '../family'
import { SAMPLE_GAMES } from '../samples/games'
import { gameRounds } from '../samples/history'
import { dayText, momentOf } from '../time'
import { recordAction } from './actions'
import { grow } from './growth'
import { book } from './ledger'
import { levelOf } from './levels'
import { memberById } from './members'

export interface Game {
  code: string
  name: string
  category: string
  description: string
  /**
   * A list as JSON text; a game known only from the catalogue gets an empty one.
   */
  tags: string
}

export interface Round {
  id: number
  no: string
  member_id: number
  game: string
  started_at: number
  /**
   * Null while the round is open. `finishRound` settles only such a round.
   */
  finished_at: number | null
  score: number
  /**
   * Eggs paid. A round with 0 here uses up none of the day's paid rounds.
   */
  reward: number
}

/** Two eggs for each hundred points, at most this many a round, and never more than one a second. */
export const RULE = { mode: 'score', points_per_100_score: 2, max_reward_per_round: 24 }
/**
 * It has the fields of `RULE`, so the app reads both alike. It only announces: `finishRound`
 * decides about the eggs for itself.
 */
const NO_REWARD = { mode: 'none', points_per_100_score: 0, max_reward_per_round: 0 }

/** A game without settings of its own is called as in the app's catalogue. */
export function gameOf(db: Database, code: string): Game {
  // A row in the table goes before the catalogue.
  const game = db.one<Game>('SELECT * FROM game WHERE code = :code', { code })
  if (game) return game
  // `Object.hasOwn` keeps a code such as `constructor` from finding an inherited property and
  // passing for a game.
  const { name, category } = Object.hasOwn(GAME_REGISTRY, code) ? GAME_REGISTRY[code]! : refuse(404, '这个游戏暂未开放')
  return { code, name, category, description: '', tags: '[]' }
}

/**
 * The day is that of the finish, not of the start: a round begun before midnight and settled after
 * it counts for the new day.
 */
const paidToday = (db: Database, memberId: number, now: number) =>
  db.one<{ count: number }>(
    'SELECT COUNT(*) AS count FROM game_round WHERE member_id = :memberId AND reward > 0 AND finished_at >= :today',
    { memberId, today: momentOf(dayText(now)) },
  )!.count

/** Rounds that still bring eggs today. After them one may play on for fun. */
export const paidRoundsLeft = (db: Database, memberId: number, now: number) =>
  Math.max(0, levelOf(memberById(db, memberId).growth).privileges.game_daily_play_limit - paidToday(db, memberId, now))

/** The same key gives the same round: a repeated request opens no second one. */
export function startRound(db: Database, memberId: number, code: string, key: string, now: number) {
  // An unknown game is refused here, before any row is written.
  const game = gameOf(db, code)
  // Also stands in for a missing key, so each request without one opens a round of its own and
  // `UNIQUE (member_id, key)` still holds.
  const no = randomBytes(12).toString('hex')
  if (!key || !db.one('SELECT 1 FROM game_round WHERE member_id = :memberId AND key = :key', { memberId, key }))
    db.insert('game_round', { no, member_id: memberId, game: game.code, key: key || no, started_at: now })
  // Read back whether the row is new or old, so a repeated request gets the same id and number.
  const round = db.one<Round>('SELECT * FROM game_round WHERE member_id = :memberId AND key = :key', { memberId, key: key || no })!
  // Only a forecast: several rounds can be open while one paid round is left, and the count is
  // taken again when each is settled.
  const left = paidRoundsLeft(db, memberId, now)
  return { session_id: round.id, session_no: round.no, entry_cost: 0, reward_rule: left ? RULE : NO_REWARD, remaining_rewarded: left }
}

/**
 * Closes the round and books its eggs in one transaction, so that neither stays without the other.
 * The score comes from the caller; what it can earn is bounded by the server's clock.
 */
export function finishRound(db: Database, memberId: number, id: number, score: number, summary: object, now: number): Round {
  return db.transaction(() => {
    const round =
      db.one<Round>('SELECT * FROM game_round WHERE id = :id AND member_id = :memberId', { id, memberId }) ?? refuse(404, '对局不存在')
    // This makes a second settlement fail before anything is booked.
    if (round.finished_at) refuse(40003, '本局已经结算')
    // Of rounds that were open at the same time, each earns from where the last one ended.
    const { last } = db.one<{ last: number }>('SELECT COALESCE(MAX(finished_at), 0) AS last FROM game_round WHERE member_id = :memberId', {
      memberId,
    })!
    const seconds = Math.floor((now - Math.max(round.started_at, last)) / 1000)
    // A score of 1,250 gives 12 full hundreds, so 24 eggs after 40 seconds, but only 9 after 9
    // seconds. A score of 99 gives none.
    const earned = Math.min(Math.floor(score / 100) * RULE.points_per_100_score, RULE.max_reward_per_round, seconds)
    // Must be counted before the update below: this round is still unfinished and does not use up
    // its own place. A negative score ends at 0 eggs.
    const reward = paidRoundsLeft(db, memberId, now) ? Math.max(0, earned) : 0
    db.update('game_round', id, { finished_at: now, score, reward, summary: JSON.stringify(summary).slice(0, 2000) })
    const { name } = gameOf(db, round.game)
    if (reward) {
      book(db, { memberId, amount: reward, kind: 'game', title: name, source: `game:${id}` }, now)
      grow(db, memberId, 'game', name, now)
    }
    // Reached by rounds without eggs too.
    recordAction(db, memberId, 'game', round.game, now)
    // `round` was read before the update, so the new values are laid over it.
    return { ...round, finished_at: now, score, reward }
  })
}

/**
 * The index on member and finish serves the two lookups of each settlement: when the last round
 * ended, and how many were paid today.
 */
export default defineFamily({
  tables: `
    CREATE TABLE game (code TEXT PRIMARY KEY, name TEXT NOT NULL, category TEXT NOT NULL, description TEXT NOT NULL, tags TEXT NOT NULL);
    CREATE TABLE game_round (
      id INTEGER PRIMARY KEY AUTOINCREMENT, no TEXT NOT NULL, member_id INTEGER NOT NULL, game TEXT NOT NULL, key TEXT NOT NULL, started_at INTEGER NOT NULL, finished_at INTEGER,
      score INTEGER NOT NULL DEFAULT 0, reward INTEGER NOT NULL DEFAULT 0, summary TEXT NOT NULL DEFAULT '{}', UNIQUE (member_id, key));
    CREATE INDEX game_round_game ON game_round (game, score);
    CREATE INDEX game_round_member ON game_round (member_id, finished_at);
  `,
  // Sample rounds last a minute each. Their `r` is no hex digit, so their keys never meet one that
  // `startRound` makes from random bytes.
  firstData: (now) => ({
    game: SAMPLE_GAMES.map((game) => ({ ...game })),
    game_round: gameRounds(now).map(({ id, member_id, game, score, reward, created_at }) => ({
      id,
      no: `r${id}`,
      member_id,
      game,
      key: `r${id}`,
      started_at: created_at - 60_000,
      finished_at: created_at,
      score,
      reward,
    })),
  }),
})
