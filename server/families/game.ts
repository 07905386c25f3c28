/** The game hall: rounds, records and rankings. */
import type { gameApi, GameFeed, HallStats } from '@/api/modules/game'
import { answers, defineFamily, listPage, type Call, type Database } from '../family'
import { finishRound, gameOf, paidRoundsLeft, RULE, startRound, type Game, type Round } from '../domain/games'
import { dayAfter, dayText, HOUR, momentOf, timeText } from '../time'

/** Beyond this the sum of a member's scores is no number any more. */
const MOST_SCORE = 1e9

/** Where a period begins; "all" at the beginning of time. */
function sinceOf(period: string, now: number): number {
  const today = dayText(now)
  return period === 'daily' || period === 'today'
    ? momentOf(today)
    : period.startsWith('week')
      ? momentOf(dayAfter(today, -((new Date(today).getUTCDay() + 6) % 7)))
      : 0
}

interface Row {
  user_id: number
  nickname: string
  avatar: string
  score: number
  total_games: number
}

/** One game ranks by the best round, all games together by the sum of them. */
function board(db: Database, game: string, since: number): (Row & { rank: number })[] {
  return db
    .all<Row>(
      `
    SELECT m.id AS user_id, m.nickname, m.avatar, ${game ? 'MAX' : 'SUM'}(r.score) AS score, COUNT(*) AS total_games
    FROM game_round r JOIN member m ON m.id = r.member_id
    WHERE m.disabled_at IS NULL AND r.finished_at >= :since AND (:game = '' OR r.game = :game) GROUP BY m.id ORDER BY score DESC, m.id`,
      { game, since },
    )
    .map((row, i) => ({ ...row, rank: i + 1 }))
}

/** The ranking page writes codes with hyphens. */
const codeOf = ({ input }: Call) => input.text('game_type', input.text('game_id', '')).replaceAll('-', '_')

function ranking(call: Call) {
  const { db, input, visitorId, now } = call
  const rows = board(db, codeOf(call), sinceOf(input.text('period', 'all'), now))
  const place = rows.findIndex(({ user_id }) => user_id === visitorId)
  const mine = rows[place]
  return {
    list: rows.slice(0, input.page(20).size).map((row) => ({ ...row, total_score: row.score, is_me: row.user_id === visitorId })),
    total: rows.length,
    my_rank: mine?.rank ?? 0,
    my_score: mine?.score ?? 0,
    gap: place > 0 ? rows[place - 1]!.score - mine!.score : 0,
  }
}

const gameRecord = (game: Game) => {
  const tags = JSON.parse(game.tags) as string[]
  return {
    game_type: game.code,
    game_id: game.code,
    code: game.code,
    name: game.name,
    display_name: game.name,
    description: game.description,
    category: game.category,
    cost_points: 0,
    max_reward_per_round: RULE.max_reward_per_round,
    is_new: tags.includes('new'),
    is_hot: tags.includes('hot'),
  }
}

export default defineFamily({
  spoken: { '/game/': 'name description' },
  routes: {
    'POST /game/play/start': answers<typeof gameApi.startGamePlay>(({ db, memberId, input, now }) =>
      startRound(db, memberId, input.text('game_type', undefined, 60), input.text('idempotency_key', '', 200), now),
    ),
    'POST /game/play/finish': answers<typeof gameApi.finishGamePlay>(({ db, memberId, input, body, now }) => {
      const { reward, score, game } = finishRound(
        db,
        memberId,
        input.id('session_id'),
        Math.min(MOST_SCORE, Math.max(0, Math.floor(input.number('score', 0)))),
        body,
        now,
      )
      return {
        reward_points: reward,
        reward_integral: reward,
        score,
        ranking: board(db, game, 0).find(({ user_id }) => user_id === memberId)?.rank ?? 0,
        remaining_rewarded: paidRoundsLeft(db, memberId, now),
        result: input.text('result', ''),
      }
    }),

    'GET /game/tasks': answers<typeof gameApi.getGameTasks>((call) => {
      const code = codeOf(call)
      const games = call.db.all<Game & { play_count: number }>(
        "SELECT g.*, (SELECT COUNT(*) FROM game_round r WHERE r.game = g.code) AS play_count FROM game g WHERE :code IN ('', g.code)",
        { code },
      )
      return { list: games.map((game) => ({ ...gameRecord(game), play_count: game.play_count })), configured: true }
    }),

    'GET /game/records': answers<typeof gameApi.getRecords>(({ db, memberId, input }) =>
      listPage(
        db,
        `SELECT r.*, COALESCE(g.category, 'skill') AS category FROM game_round r LEFT JOIN game g ON g.code = r.game
        WHERE r.member_id = :memberId AND r.finished_at IS NOT NULL AND (:game = '' OR r.game = :game) AND (:category = '' OR g.category = :category) ORDER BY r.finished_at DESC`,
        { memberId, game: input.text('game_type', ''), category: input.text('category', '') },
        input.page(20),
        ({ id, game, category, score, reward, finished_at }: Round & { category: string }) => ({
          id,
          record_id: id,
          game_type: game,
          game_name: gameOf(db, game).name,
          category,
          score,
          reward_points: reward,
          reward_integral: reward,
          cost_points: 0,
          played_at: timeText(finished_at!),
        }),
      ),
    ),
    'GET /game/stats': answers<typeof gameApi.getUserStats>(({ db, memberId, now }) => {
      const sums = db.one<{ total_games: number; total_gain: number; today_played: number }>(
        `
        SELECT COUNT(*) AS total_games, COALESCE(SUM(reward), 0) AS total_gain, COALESCE(SUM(finished_at >= :today), 0) AS today_played
        FROM game_round WHERE member_id = :memberId AND finished_at IS NOT NULL`,
        { memberId, today: momentOf(dayText(now)) },
      )!
      return {
        ...sums,
        today_games: sums.today_played,
        total_points_earned: sums.total_gain,
        total_consume: 0,
        remaining_rewarded: paidRoundsLeft(db, memberId, now),
      }
    }),
    'GET /game/hall-stats': answers<typeof gameApi.getGameHallStats>(({ db, visitorId, now }) => {
      const rows = db.all<HallStats[string]>(
        `
        SELECT game AS code, COALESCE(SUM(finished_at >= :today), 0) AS today_plays, COUNT(DISTINCT member_id) AS played_count,
          COALESCE(SUM(member_id = :me), 0) AS my_plays, MAX(CASE WHEN member_id = :me THEN score END) AS my_best
        FROM game_round WHERE finished_at IS NOT NULL GROUP BY game`,
        { today: momentOf(dayText(now)), me: visitorId ?? 0 },
      )
      return { list: Object.fromEntries(rows.map((row) => [row.code, row])) }
    }),
    'GET /game/detail-stats': answers<typeof gameApi.getGameDetailStats>((call) => {
      const { db, visitorId, now } = call
      const code = codeOf(call)
      const rows = board(db, code, 0)
      const mine = rows.find(({ user_id }) => user_id === visitorId)
      return {
        my_best: mine?.score ?? null,
        global_best: rows[0]?.score ?? null,
        today_plays: db.one<{ count: number }>('SELECT COUNT(*) AS count FROM game_round WHERE game = :code AND finished_at >= :today', {
          code,
          today: momentOf(dayText(now)),
        })!.count,
        board: rows.slice(0, 5).map(({ rank, nickname, score, user_id }) => ({ rank, nickname, score, is_me: user_id === visitorId })),
        my_rank: mine?.rank ?? 0,
        board_has_score: rows.length > 0,
      }
    }),
    'GET /game/leaderboard': answers<typeof gameApi.getRanking>(ranking),
    'GET /game/game-ranking': answers<typeof gameApi.getGameRanking>(ranking),

    'GET /game/feed': answers<typeof gameApi.getGameFeed>(({ db, visitorId, input, now }) => {
      const scope = input.text('scope', 'all')
      const page = listPage(
        db,
        `SELECT r.*, m.nickname, m.avatar FROM game_round r JOIN member m ON m.id = r.member_id
          WHERE r.finished_at >= :since AND (:scope = 'all' OR EXISTS (SELECT 1 FROM follow f WHERE f.kind = 'member' AND f.member_id = :me AND f.target_id = m.id)) ORDER BY r.finished_at DESC`,
        { since: now - 24 * HOUR, scope, me: visitorId ?? 0 },
        input.page(20),
        ({ id, nickname, avatar, game, reward, score, finished_at }: Round & { nickname: string; avatar: string }) => ({
          id,
          nickname,
          avatar,
          initial: nickname.slice(0, 1),
          game_name: gameOf(db, game).name,
          game_type: game,
          reward_integral: reward,
          metric_text: `${score} 分`,
          played_at: timeText(finished_at!).slice(5, 16),
        }),
      )
      const summary = db.one<GameFeed['summary']>(
        'SELECT COUNT(*) AS players, COALESCE(SUM(reward), 0) AS reward FROM game_round WHERE finished_at >= :today',
        {
          today: momentOf(dayText(now)),
        },
      )
      return { ...page, summary }
    }),
  },
})
