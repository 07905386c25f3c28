/** Who plays best: in one game, in all together, among friends, and in the week whose first three get eggs. */
import { defineFamily, type Database } from '../family'
import { dayAfter, momentOf, mondayOf } from '../time'
import { gameOf, UNLISTED_GAMES } from './game-rows'
import { book } from '../eggs/ledger'
import { notify } from '../messages/notifications'

/** Rounds that records, tasks and figures know: neither given up nor with a score that nobody can reach. */
export const COUNTS = "finished_at IS NOT NULL AND mark IN ('', 'unpaid')"
/** Those among them that were played in a game of the hall, which a game's figures are about. */
export const COUNTS_IN_HALL = `${COUNTS} AND game NOT IN (${UNLISTED_GAMES.map(({ code }) => `'${code}'`).join()})`
/** And of these the ones whose scores stand on boards and in the news. */
export const HAS_PLACE = `${COUNTS_IN_HALL} AND mark = ''`

/** Eggs for the first three of a week, all games together. */
export const WEEK_PRIZES = [100, 60, 30]

export interface Place {
  rank: number
  user_id: number
  nickname: string
  avatar: string
  score: number
  total_games: number
}

interface Best extends Omit<Place, 'rank'> {
  game: string
}

const bestRounds = (db: Database, game: string, since: number, until: number) =>
  db.all<Best>(
    `SELECT r.game, m.id AS user_id, m.nickname, m.avatar, MAX(r.score) AS score, COUNT(*) AS total_games
    FROM game_round r JOIN member m ON m.id = r.member_id
    WHERE m.disabled_at IS NULL AND ${HAS_PLACE} AND r.finished_at >= :since AND r.finished_at < :until AND (:game = '' OR r.game = :game)
    GROUP BY m.id, r.game HAVING MAX(r.score) > 0`,
    { game, since, until },
  )

/** One game ranks by the best round. All together give up to 100 points each, for how close that came to the best possible one. */
export function boardOf(db: Database, game = '', since = 0, until = Number.MAX_SAFE_INTEGER): Place[] {
  const members = new Map<number, Omit<Place, 'rank'>>()
  for (const { game: code, ...best } of bestRounds(db, game, since, until)) {
    const score = game ? best.score : Math.min(100, Math.round((100 * best.score) / gameOf(code).most))
    const known = members.get(best.user_id)
    members.set(
      best.user_id,
      known ? { ...known, score: known.score + score, total_games: known.total_games + best.total_games } : { ...best, score },
    )
  }
  return [...members.values()]
    .sort((one, other) => other.score - one.score || one.user_id - other.user_id)
    .map((place, i) => ({ rank: i + 1, ...place }))
}

/** The member's place, 0 without one, and how many of a hundred others never had more points than this round brought. */
export function standingIn(db: Database, game: string, memberId: number, score: number) {
  const places = boardOf(db, game)
  const others = places.filter(({ user_id }) => user_id !== memberId)
  const beaten = others.filter((other) => other.score < score).length
  return {
    ranking: places.find(({ user_id }) => user_id === memberId)?.rank ?? 0,
    ...(others.length && { beat_percent: Math.floor((100 * beaten) / others.length) }),
  }
}

/** Members who follow each other. */
export const friendsOf = (db: Database, memberId: number) =>
  db
    .all<{ id: number }>(
      `SELECT f.target_id AS id FROM follow f JOIN follow b ON b.kind = 'member' AND b.member_id = f.target_id AND b.target_id = f.member_id
      WHERE f.kind = 'member' AND f.member_id = :memberId`,
      { memberId },
    )
    .map(({ id }) => id)

/** Pays each week that is over, once, also those that ended while the server was off. */
function payWeeks(db: Database, now: number): void {
  const thisWeek = mondayOf(now)
  for (;;) {
    const week = db.value<string>('SELECT MAX(monday) FROM game_week')!
    const [monday, end] = [dayAfter(week, 7), dayAfter(week, 14)]
    if (monday >= thisWeek) return
    db.transaction(() => {
      db.insert('game_week', { monday })
      const first = boardOf(db, '', momentOf(monday), momentOf(end)).slice(0, WEEK_PRIZES.length)
      for (const { rank, user_id } of first) {
        const amount = WEEK_PRIZES[rank - 1]!
        const title = `小游戏周榜第 ${rank} 名`
        book(db, { memberId: user_id, amount, kind: 'game', title, source: `game-week:${monday}:${rank}` }, now)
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
