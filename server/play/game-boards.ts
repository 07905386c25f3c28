/** Who plays best: in one game, in all together, among friends, and in the week whose first three get eggs. */
import { friendsOf } from '../friends/follows'
import { defineFamily, type Database } from '../family'
import { dayAfter, MINUTE, momentOf, mondayOf } from '../time'
import { GAMES_BY_CHANCE } from '@/game-kit/catalogue/by-chance'
import { LISTED_GAMES, UNLISTED_GAMES } from './game-rows'
import { bookReward } from '../eggs/reward-news'
import { notify } from '../messages/notifications'
import { nearest, placesOf, standings, type Board } from '../members/standings'

/** Rounds that records, tasks and figures know: neither given up nor with a score that nobody can reach. */
export const COUNTS = "finished_at IS NOT NULL AND mark IN ('', 'unpaid')"
const isNoneOf = (codes: string[]) => `game NOT IN (${codes.map((code) => `'${code}'`).join()})`
/** Those among them that were played in a game of the hall, which a game's figures are about. */
export const IN_HALL = isNoneOf(UNLISTED_GAMES.map(({ code }) => code))
export const COUNTS_IN_HALL = `${COUNTS} AND ${IN_HALL}`
/** And of these the ones whose scores stand on boards and in the news. */
export const HAS_PLACE = `${COUNTS_IN_HALL} AND mark = '' AND ${isNoneOf([...GAMES_BY_CHANCE])}`

/** Games that go on while nobody plays: what lay ready when one came wins no week. */
const IS_NOT_IDLE = isNoneOf(LISTED_GAMES.filter(({ paysForTimeAway }) => paysForTimeAway).map(({ code }) => code))

/** Eggs for the first three of a week, all games together. */
export const WEEK_PRIZES = [50, 30, 20]

/** What a best round is worth where all games count together: up to 100 points for each, for how close it came to the best that anybody plays. */
const MOST = JSON.stringify(Object.fromEntries(LISTED_GAMES.map(({ code, most, best }) => [code, best || most])))
const together = (most = '100') =>
  `SUM(CAST(MIN(${most}, ROUND(100.0 * score / json_extract('${MOST}', '$.' || game))) AS INTEGER)) AS score, SUM(rounds) AS rounds`
const BEST = 'MAX(score) AS score, COUNT(*) AS rounds'

/** Luck has no score: its best try counts, in eggs. Readings and boxes of fortune, which the stars decide, are counted. */
const luckBoard = (game: string) =>
  LISTED_GAMES.some(({ code, isDrawn }) => code === game && isDrawn)
    ? `SELECT member_id, MAX(value) AS score, COUNT(*) AS rounds FROM draw
        WHERE game = :game AND type = 'integral' AND NOT is_closed AND created_at >= :since AND created_at < :until GROUP BY member_id`
    : `SELECT member_id, COUNT(*) AS score, COUNT(*) AS rounds FROM game_round
        WHERE +game = :game AND ${COUNTS} AND finished_at >= :since AND finished_at < :until GROUP BY member_id`

/**
 * One game ranks by the best round. All together add up, where a week's full points take a minute in each game: some are won at a
 * glance. What is older than a period is known from running totals.
 */
function boardFor(game: string, since: number, until: number, isWanted = '1'): Board {
  const values = { game, since, until }
  if (GAMES_BY_CHANCE.has(game)) return { sql: luckBoard(game), values }
  if (since <= 0) return { sql: 'SELECT member_id, score, rounds FROM game_best WHERE game = :game', values, isKept: true }
  // The plus leaves the search to the time: a game has far more rounds than a week.
  const rounds = `FROM game_round WHERE ${HAS_PLACE} AND ${isWanted} AND finished_at >= :since AND finished_at < :until`
  const each = 'GROUP BY member_id, game HAVING MAX(score) > 0'
  if (game) return { sql: `SELECT member_id, ${BEST} ${rounds} AND +game = :game ${each}`, values }
  // Nobody plays two at once.
  const ends = 'MIN(finished_at, LEAD(started_at, 1, finished_at) OVER (PARTITION BY member_id ORDER BY started_at))'
  const played = `SELECT game, member_id, score, ${ends} - started_at AS time ${rounds} AND ${IS_NOT_IDLE}`
  const best = `SELECT game, member_id, ${BEST}, SUM(time) AS time FROM (${played}) ${each}`
  return { sql: `SELECT member_id, ${together(`100, time / ${MINUTE / 100}`)} FROM (${best}) GROUP BY member_id`, values }
}

const ownBest = (row: string) => `
  DELETE FROM game_best WHERE member_id = ${row}.member_id AND game IN ('', ${row}.game);
  INSERT INTO game_best (game, member_id, score, rounds)
    SELECT game, member_id, ${BEST} FROM game_round WHERE member_id = ${row}.member_id AND game = ${row}.game AND ${HAS_PLACE}
    GROUP BY game HAVING MAX(score) > 0;
  INSERT INTO game_best (game, member_id, score, rounds)
    SELECT '', member_id, ${together()} FROM game_best WHERE member_id = ${row}.member_id GROUP BY member_id;`
const IS_ONLY = (row: string) =>
  `NOT EXISTS (SELECT 1 FROM game_round WHERE member_id = ${row}.member_id AND game = ${row}.game AND id <> ${row}.id AND ${COUNTS})`

/** Running totals of all rounds that are over. Each round that ends changes them in its own transaction. */
export const ROUND_TOTALS = `
  CREATE TABLE game_best (game TEXT NOT NULL, member_id INTEGER NOT NULL, score INTEGER NOT NULL, rounds INTEGER NOT NULL, PRIMARY KEY (game, member_id)) WITHOUT ROWID;
  CREATE INDEX game_best_member ON game_best (member_id);
  CREATE INDEX game_best_score ON game_best (game, score DESC, member_id);
  CREATE TABLE game_total (
    game TEXT PRIMARY KEY, rounds INTEGER NOT NULL, players INTEGER NOT NULL, reward INTEGER NOT NULL, cost INTEGER NOT NULL, last_at INTEGER NOT NULL);
  ${[
    ['INSERT', '1'],
    // One that is moved to another day has ended before.
    ['UPDATE OF finished_at', 'OLD.finished_at IS NULL'],
  ]
    .map(
      ([event, isNew], i) => `
  CREATE TRIGGER game_round_over${i} AFTER ${event} ON game_round WHEN NEW.finished_at IS NOT NULL AND NEW.mark IN ('', 'unpaid') AND ${isNew} BEGIN
    INSERT INTO game_total (game, rounds, players, reward, cost, last_at)
      SELECT NEW.game, 1, 1, NEW.reward, NEW.cost, NEW.finished_at WHERE 1
      ON CONFLICT (game) DO UPDATE SET rounds = rounds + 1, reward = reward + NEW.reward, cost = cost + NEW.cost, last_at = MAX(last_at, NEW.finished_at),
        players = players + ${IS_ONLY('NEW')};
    ${ownBest('NEW')}
  END;`,
    )
    .join('')}
  CREATE TRIGGER game_round_moved AFTER UPDATE OF finished_at ON game_round WHEN NEW.finished_at > OLD.finished_at BEGIN
    UPDATE game_total SET last_at = MAX(last_at, NEW.finished_at) WHERE game = NEW.game;
  END;
  CREATE TRIGGER game_round_gone AFTER DELETE ON game_round WHEN OLD.finished_at IS NOT NULL AND OLD.mark IN ('', 'unpaid') BEGIN
    UPDATE game_total SET rounds = rounds - 1, reward = reward - OLD.reward, cost = cost - OLD.cost, players = players - ${IS_ONLY('OLD')}
      WHERE game = OLD.game;
    ${ownBest('OLD')}
  END;
`

interface Wish {
  since?: number
  until?: number
  me?: number
  offset?: number
  size?: number
}

export const boardOf = (db: Database, game = '', { since = 0, until = Number.MAX_SAFE_INTEGER, me, offset = 0, size = 0 }: Wish = {}) =>
  standings(db, boardFor(game, since, until), me, { offset, size })

/** The member's place, 0 without one, and how many of a hundred others never had more points than this round brought. */
export function standingIn(db: Database, game: string, memberId: number, score: number) {
  const { total, mine } = boardOf(db, game, { me: memberId })
  const others = total - Number(!!mine)
  const beaten = db.value<number>(
    `SELECT COUNT(*) FROM game_best WHERE game = :game AND score < :score AND member_id <> :memberId
      AND member_id NOT IN (SELECT id FROM member WHERE disabled_at IS NOT NULL)`,
    { game, score, memberId },
  )!
  return { ranking: mine?.rank ?? 0, ...(others && { beat_percent: Math.floor((100 * beaten) / others) }) }
}

/**
 * Friends who play, or without any the members whose scores are nearest. The friends are in the same `order`, or the best first;
 * `better` counts all those ahead of the member, also beyond `size`.
 */
export function peersOf(db: Database, memberId: number, game: string, size: number, order?: string) {
  const values = { game, me: memberId, friends: friendsOf(db, memberId) }
  const { sql } = boardFor(game, 0, 0)
  const [me] = placesOf(db, { sql, values }, 'member_id = :me', 1)
  const board = { sql, values: { ...values, mine: me?.score ?? 0 } }
  // One of the nearest is the member.
  const similar = `member_id <> :me AND ${nearest(board, size + 1)}`
  const isFriend = 'member_id IN (SELECT value FROM json_each(:friends))'
  const friends = placesOf(db, board, isFriend, size, order)
  if (!friends.length)
    return {
      mode: 'similar',
      peers: placesOf(db, board, similar, size, order ?? 'ABS(score - :mine), score DESC, member_id'),
      me,
      better: 0,
    }
  const better = placesOf(db, board, `${isFriend} AND (score > :mine OR (score = :mine AND member_id < :me))`, values.friends.length).length
  return { mode: 'friends', peers: friends, me, better }
}

/** Made-up rounds keep the boards alive, and win nothing, also for whoever logs in as the sample member who played them. */
const IS_PLAYED = "no <> 'r' || id"

/** Pays each week that is over, once, also those that ended while the server was off. */
function payWeeks(db: Database, now: number): void {
  const thisWeek = mondayOf(now)
  for (;;) {
    const week = db.value<string>('SELECT MAX(monday) FROM game_week')!
    const [monday, end] = [dayAfter(week, 7), dayAfter(week, 14)]
    if (monday >= thisWeek) return
    db.transaction(() => {
      db.insert('game_week', { monday })
      const board = boardFor('', momentOf(monday), momentOf(end), IS_PLAYED)
      for (const [place, { user_id }] of placesOf(db, board, '1', WEEK_PRIZES.length).entries()) {
        const amount = WEEK_PRIZES[place]!
        const title = '小游戏周榜奖励'
        bookReward(db, { memberId: user_id, amount, kind: 'game', title, source: `game-week:${monday}:${place + 1}` }, now)
        notify(
          db,
          user_id,
          {
            category: 'activity',
            title,
            content: `上周玩得真好，送你 ${amount} 枚金蛋。`,
            route: '/pages/game/ranking?period=weekly',
            bizType: 'game_board',
          },
          now,
        )
      }
    })
  }
}

export default defineFamily({
  noticeKinds: [{ category: 'activity', type: 'game', name: '游戏周榜', note: '上榜和奖励', place: 30, push: 'marketing' }],
  notices: { game_board: { kind: 'game' } },
  tables: 'CREATE TABLE game_week (monday TEXT PRIMARY KEY)',
  // What the sample members played before the first start has been paid.
  firstData: (now) => ({ game_week: [{ monday: dayAfter(mondayOf(now), -7) }] }),
  passTime: payWeeks,
})
