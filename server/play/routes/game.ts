/** Rounds of games, the list of games, and what the member has played. */
import type { gameApi, GameEntry, GameTale, HallStats } from '@/api/modules/game'
import { COUNTS, COUNTS_IN_HALL, IN_HALL } from '../game-boards'
import { freeTries, hasFreeTries, IS_TRY } from '../../sales/draws'
import { luckFigures, triesInHall } from '../../sales/luck-figures'
import { prizePool } from '../../sales/prize-pools'
import { bestEggs, gameCode, gameOf, hasScore, LISTED_GAMES, type Game } from '../game-rows'
import { DUCK_FARM_DEFAULTS, DUCK_FARM_GAME_TYPE } from '@/game-kit/rules/duck-farm'
import { farmOf } from '../duck-farm'
import type { Round } from '../round'
import { canWinToday } from '../round-worth'
import { finishRound, freeRoundsLeft, prizesOf, startRound } from '../games'
import { levelOf } from '../../eggs/levels'
import { memberById } from '../../members/members'
import { answers, defineFamily, listPage, type Call } from '../../family'
import { DAY, momentOf, startOfDay, timeText } from '../../time'

/** What a reading told when it was settled. */
const TOLD = ['pair', 'level', 'title', 'zodiac', 'card_name', 'orientation'] as const satisfies (keyof GameTale)[]
function taleOf(answer: string): GameTale {
  const tale = JSON.parse(answer) as GameTale
  return Object.fromEntries(TOLD.flatMap((name) => (tale[name] ? [[name, tale[name]]] : [])))
}

const NEW_FOR = 30 * DAY
/** What a team is asked for first; less does not help it, nor does a level that was lost. */
const TEAM_TARGET = 500

/**
 * Two pages play the slide puzzle; the older one does not name its board. A minute of tapping names the game that its link meant.
 * Two rains of red packets differ by their names: the hall's is "red_packet", that of twenty packets has the hall's own code.
 */
const playedCode = ({ input }: Call) => {
  const name = input.text('game_type', undefined, 60)
  const code = gameCode(name)
  if (code !== 'pk' && input.text('page', '', 10) === 'play') return gameOf(code) && 'timed'
  if (name === 'redpacket_rain') return 'red_rain'
  return code === 'grid_puzzle' && !input.has('board_size') ? 'jiugongge' : code
}

interface Played {
  game: string
  play_count: number
  today_points: number
}

function gameRecord(game: Game, played: Played | undefined, dailyEggs: number, freeLeft: number, now: number): GameEntry {
  const since = momentOf(game.since)
  const pool = prizePool(game.code)
  return {
    id: game.id,
    game_type: game.code,
    game_id: game.code,
    name: game.name,
    description: game.line[0],
    content: game.about[0],
    category: game.category,
    points_cost: game.price,
    daily_free_times: game.freeRounds,
    free_left: freeLeft,
    daily_limit: game.dailyLimit,
    max_reward_per_round: pool ? Math.max(0, ...pool.map(({ value_numeric = 0 }) => value_numeric)) : bestEggs(game),
    // What is drawn comes on top of what a day's scores can bring, and a reading brings none.
    daily_reward_limit: pool || !hasScore(game) ? 0 : dailyEggs,
    today_points: played?.today_points ?? 0,
    prize_pool: pool ?? prizesOf(game),
    play_count: played?.play_count ?? 0,
    difficulty: game.difficulty,
    is_new: now - since < NEW_FOR,
    created_at: since,
  }
}

/** One game by code or number, those that a brand can lend its products to, or all. */
function wantedGames({ db, input }: Call): Game[] {
  const name = input.text('game_type', input.text('game_id', ''))
  if (name) return LISTED_GAMES.filter(({ code, id }) => code === gameCode(name) || String(id) === name)
  const brand = input.integer('brand_id', 0, 0)
  if (!brand) return LISTED_GAMES
  return db.has('SELECT 1 FROM product WHERE brand_id = :brand AND on_shelf', { brand })
    ? LISTED_GAMES.filter(({ showsProducts }) => showsProducts)
    : []
}

export default defineFamily({
  spoken: { '/game/': 'name description content probability_text' },
  routes: {
    'POST /game/play/start': answers<typeof gameApi.startGamePlay>((call) =>
      startRound(call.db, call.memberId, playedCode(call), call.input, call.now),
    ),
    'POST /game/play/finish': answers<typeof gameApi.finishGamePlay>(({ db, memberId, input, now }) =>
      finishRound(db, memberId, input, now),
    ),

    'GET /game/tasks': answers<typeof gameApi.getGameTasks>((call) => {
      const { db, visitorId, now } = call
      const played = db.all<Played>(
        `SELECT game, rounds AS play_count, (SELECT COALESCE(SUM(reward), 0) FROM game_round r
          WHERE r.member_id = :me AND r.finished_at >= :today AND +r.game = t.game AND ${COUNTS}) AS today_points FROM game_total t
        UNION ALL SELECT game, tries, 0 FROM draw_total WHERE ${IS_TRY}`,
        { me: visitorId ?? 0, today: startOfDay(now) },
      )
      const dailyEggs = levelOf(visitorId ? memberById(db, visitorId).growth : 0).games.eggs
      const games = wantedGames(call)
      const isDayFull = !!visitorId && !canWinToday(db, visitorId, now)
      return {
        list: games.map((game) => ({
          ...gameRecord(
            game,
            played.find(({ game: code }) => code === game.code),
            dailyEggs,
            game.isDrawn && game.freeRounds ? freeTries(db, visitorId, game.code, now) : freeRoundsLeft(db, visitorId, game, now),
            now,
          ),
          ...(game.code === DUCK_FARM_GAME_TYPE && {
            reward_rule: DUCK_FARM_DEFAULTS,
            material_config: {},
            ...(visitorId && { farm: farmOf(db, visitorId, now) }),
          }),
          // What can bring nothing any more costs nothing.
          ...(isDayFull && !prizePool(game.code) && !game.isPurchase && { points_cost: 0, is_day_full: true }),
        })),
        configured: games.length > 0,
      }
    }),

    // A round that was given up is no record, but what it cost is. Tries at one's luck stand among the rounds.
    'GET /game/records': answers<typeof gameApi.getRecords>(({ db, memberId, input }) => {
      const category = input.text('category', input.text('type', ''))
      const askedGame = input.text('game_type', '')
      // A page may name its game where others name a kind.
      const games = LISTED_GAMES.filter(
        (game) => (!category || [game.category, game.code].includes(category)) && (!askedGame || game.code === gameCode(askedGame)),
      )
      return listPage(
        db,
        `SELECT * FROM (
          SELECT id, game, score, reward, cost, answer, COALESCE(finished_at, started_at) AS at FROM game_round
            WHERE member_id = :memberId AND ((${COUNTS}) OR cost > 0) AND game <> 'fortune_box'
          UNION ALL SELECT -id, game, 0, (type = 'integral') * value, cost, '{}', created_at FROM draw WHERE member_id = :memberId AND NOT is_closed AND game <> 'yuxiang_relay')
        WHERE :any OR game IN (SELECT value FROM json_each(:codes)) ORDER BY at DESC, id DESC`,
        { memberId, any: !category && !askedGame, codes: games.map(({ code }) => code) },
        input.page(20),
        ({
          id,
          game: code,
          score,
          reward,
          cost,
          answer,
          at,
        }: Pick<Round, 'id' | 'game' | 'score' | 'reward' | 'cost' | 'answer'> & { at: number }) => {
          const game = gameOf(code)
          return {
            ...taleOf(answer),
            id,
            game_type: code,
            game_name: game.name,
            category: game.category,
            score,
            reward_points: reward,
            cost_points: cost,
            played_at: timeText(at),
          }
        },
      )
    }),

    'GET /game/stats': answers<typeof gameApi.getUserStats>(({ db, memberId, input, now }) => {
      const { best, ...sums } = db.one<
        Record<'total_games' | 'total_gain' | 'today_played' | 'teamScore', number> & { best: number | null }
      >(
        `SELECT COUNT(*) AS total_games, COALESCE(SUM(reward), 0) AS total_gain, COALESCE(SUM(finished_at >= :today), 0) AS today_played,
          COALESCE(SUM((game = 'team_match3' AND score >= :target AND json_extract(answer, '$.result') IS NOT 'lose') * (score / 10)), 0) AS teamScore,
          MAX(CASE WHEN game = 'jiugongge' THEN score END) AS best
        FROM game_round WHERE member_id = :memberId AND ${COUNTS} AND game <> 'fortune_box'`,
        { memberId, today: startOfDay(now), target: TEAM_TARGET },
      )!
      const { won, spent, tries, triesToday } = db.one<Record<'won' | 'spent' | 'tries' | 'triesToday', number>>(
        `SELECT (SELECT COUNT(*) FROM draw WHERE member_id = :memberId AND NOT is_closed AND game <> 'yuxiang_relay') AS tries,
          (SELECT COUNT(*) FROM draw WHERE member_id = :memberId AND NOT is_closed AND game <> 'yuxiang_relay' AND created_at >= :today) AS triesToday,
          (SELECT COALESCE(SUM(value), 0) FROM draw WHERE member_id = :memberId AND type = 'integral' AND NOT is_closed) AS won,
          (SELECT COALESCE(SUM(cost), 0) FROM draw WHERE member_id = :memberId)
            + (SELECT COALESCE(SUM(cost), 0) FROM game_round WHERE member_id = :memberId) AS spent`,
        { memberId, today: startOfDay(now) },
      )!
      const game = gameCode(input.text('game_type', ''))
      return {
        ...sums,
        total_games: sums.total_games + tries,
        today_played: sums.today_played + triesToday,
        nickname: memberById(db, memberId).nickname,
        today_games: sums.today_played + triesToday,
        total_gain: sums.total_gain + won,
        total_points_earned: sums.total_gain + won,
        total_consume: spent,
        ...(best !== null && { best_grid_puzzle: String(best) }),
        ...(hasFreeTries(game) && { chances: freeTries(db, memberId, game, now) }),
        ...(game &&
          db.one<Record<'high_score' | 'played_count' | 'total_points', number>>(
            `SELECT COALESCE(MAX(score), 0) AS high_score, COUNT(*) AS played_count, COALESCE(SUM(reward), 0) AS total_points
            FROM game_round WHERE member_id = :memberId AND game = :game AND ${COUNTS}`,
            { memberId, game },
          )),
        ...luckFigures(db, memberId, game, now),
      }
    }),

    'GET /game/hall-stats': answers<typeof gameApi.getGameHallStats>(({ db, visitorId, now }) => {
      const rows = db.all<HallStats[string]>(
        `WITH today AS MATERIALIZED (SELECT game, COUNT(*) AS plays FROM game_round WHERE ${COUNTS_IN_HALL} AND finished_at >= :today GROUP BY +game),
          own AS MATERIALIZED (
            SELECT game, COUNT(*) AS plays, MAX(CASE WHEN mark = '' AND score > 0 THEN score END) AS best
            FROM game_round WHERE ${COUNTS} AND member_id = :me GROUP BY game)
        SELECT t.game AS code, COALESCE(today.plays, 0) AS today_plays, t.players AS played_count, COALESCE(own.plays, 0) AS my_plays, own.best AS my_best
        FROM game_total t LEFT JOIN today ON today.game = t.game LEFT JOIN own ON own.game = t.game WHERE t.${IN_HALL}`,
        { today: startOfDay(now), me: visitorId ?? 0 },
      )
      return { list: Object.fromEntries([...rows, ...triesInHall(db, visitorId, now)].map((row) => [row.code, row])) }
    }),
  },
})
