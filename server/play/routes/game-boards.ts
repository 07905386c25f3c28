/** Who plays best, whom one could challenge, and what was played lately. */
import type { gameApi, GameBoard, GameFeedSummary, GameRankRow } from '@/api/modules/game'
import { GAMES_BY_CHANCE } from '@/game-kit/catalogue/by-chance'
import { friendsOf } from '../../friends/follows'
import { boardOf, COUNTS_IN_HALL, HAS_PLACE, peersOf, WEEK_PRIZES } from '../game-boards'
import type { Place } from '../../members/standings'
import { countText, gameCode, gameOf, hasScore, LISTED_GAMES } from '../game-rows'
import type { Round } from '../round'
import { canWinToday } from '../round-worth'
import { IS_TRY } from '../../sales/draws'
import { answers, defineFamily, listPage, pageOf, type Call } from '../../family'
import { DAY, dayText, momentOf, mondayOf, startOfDay } from '../../time'
import { notBlocked } from '../../friends/blocks'

/** How far back the news go of players whom one doesn't know. */
const LATELY = 7 * DAY

const isDrawn = (code: string) => LISTED_GAMES.some((game) => game.code === code && game.isDrawn)

const codeOf = ({ input }: Call) => gameCode(input.text('game_type', input.text('game_id', '')))

/** Where a period begins; "all" at the beginning of time. */
const sinceOf = (period: string, now: number) =>
  momentOf(period === 'weekly' ? mondayOf(now) : ['daily', 'today'].includes(period) ? dayText(now) : '1970-01-01')

const rowOf = (place: Place, me: number | undefined): GameRankRow => ({ ...place, total_score: place.score, is_me: place.user_id === me })

/** What a point is on a board; nothing where it is simply one of the game. */
function pointsText(game: string): string {
  if (!game) return '每个游戏按最好的一局算，最多 100 分。本周榜里玩满一分钟才有 100 分，放置游戏不算'
  if (isDrawn(game)) return '按手气最好的一次算，1 枚金蛋 1 分'
  return GAMES_BY_CHANCE.has(game) ? '每看一次 1 分' : ''
}

function ranking(call: Call): GameBoard {
  const { db, input, visitorId, now } = call
  const game = codeOf(call)
  const wish = input.page(20)
  const { places, total, mine, above } = boardOf(db, game, { since: sinceOf(input.text('period', 'all'), now), me: visitorId, ...wish })
  return {
    ...pageOf(
      places.map((place) => rowOf(place, visitorId)),
      total,
      wish,
    ),
    my_rank: mine?.rank ?? 0,
    my_score: mine?.score ?? 0,
    // Of two with the same points the one who came to Pembrik first stands above.
    gap: mine && above ? above.score - mine.score + Number(above.member_id < visitorId!) : 0,
    rewards: game ? {} : { weekly: Object.fromEntries(WEEK_PRIZES.map((eggs, i) => [i + 1, eggs])) },
    rewards_text: '周一发给前三名',
    points_text: pointsText(game),
  }
}

export default defineFamily({
  spoken: { '/game/': 'points_text rewards_text' },
  routes: {
    'GET /game/leaderboard': answers<typeof gameApi.getRanking>(ranking),
    'GET /game/game-ranking': answers<typeof gameApi.getGameRanking>(ranking),

    'GET /game/friends-board': answers<typeof gameApi.getFriendsBoard>(({ db, memberId, input }) => {
      const { mode, peers, me, better } = peersOf(db, memberId, '', input.page(20).size - 1)
      const list = [...peers, ...(me ? [me] : [])]
        .sort((one, other) => other.score - one.score || one.user_id - other.user_id)
        .map((place, i) => rowOf({ ...place, rank: (place === me ? Math.max(i, better) : i) + 1 }, memberId))
      return { list, total: list.length, mode, my_rank: list.find(({ is_me }) => is_me)?.rank ?? 0, my_score: me?.score ?? 0 }
    }),

    // First whom one nearly reaches, then those already beaten.
    'GET /game/challenge-candidates': answers<typeof gameApi.getChallengeCandidates>((call) => {
      const { size } = call.input.page(3)
      // Nobody can be challenged to be luckier.
      if (!hasScore({ code: codeOf(call) })) return { mode: 'friends', list: [] }
      const { mode, peers, me } = peersOf(call.db, call.memberId, codeOf(call), size, 'score < :mine, ABS(score - :mine), member_id')
      const mine = me?.score ?? 0
      const list = peers.map(({ user_id, nickname, avatar, score }) => ({
        user_id,
        nickname,
        avatar,
        score,
        gap: mine > score ? 0 : score - mine + 1,
        beaten: mine > score,
      }))
      return { mode, list }
    }),

    'GET /game/detail-stats': answers<typeof gameApi.getGameDetailStats>((call) => {
      const { db, visitorId, now } = call
      const code = codeOf(call)
      // Readings are no feat: their page shows no board.
      const { places, mine } = hasScore({ code }) || isDrawn(code) ? boardOf(db, code, { me: visitorId, size: 5 }) : { places: [] }
      const today_plays = db.value<number>(
        isDrawn(code)
          ? 'SELECT COUNT(*) FROM draw WHERE game = :code AND created_at >= :today'
          : `SELECT COUNT(*) FROM game_round WHERE +game = :code AND ${COUNTS_IN_HALL} AND finished_at >= :today`,
        { code, today: startOfDay(now) },
      )!
      return {
        // What chance brings comes on top of what a day's scores can bring.
        is_day_full: !!visitorId && hasScore({ code }) && !canWinToday(db, visitorId, now),
        my_best: mine?.score ?? null,
        global_best: places[0]?.score ?? null,
        today_plays,
        board: places.map(({ rank, nickname, avatar, score, user_id }) => ({
          rank,
          nickname,
          avatar,
          score,
          is_me: user_id === visitorId,
        })),
        my_rank: mine?.rank ?? 0,
        board_has_score: places.length > 0,
      }
    }),

    'GET /game/feed': answers<typeof gameApi.getGameFeed>(({ db, visitorId, input, now }) => {
      const scope = input.oneOf('scope', ['all', 'friends', 'following'], 'all')
      const players = {
        all: 'r.finished_at >= :since',
        friends: 'm.id IN (SELECT value FROM json_each(:friends))',
        following: "m.id IN (SELECT target_id FROM follow WHERE kind = 'member' AND member_id = :me)",
      }
      const page = listPage(
        db,
        `SELECT r.*, m.nickname, m.avatar FROM game_round r JOIN member m ON m.id = r.member_id
          WHERE ${HAS_PLACE} AND m.disabled_at IS NULL AND ${notBlocked('m.id')} AND (r.score > 0 OR r.reward > 0) AND ${players[scope]}
          ORDER BY r.finished_at DESC, r.id DESC`,
        { since: now - LATELY, me: visitorId ?? 0, friends: scope === 'friends' && visitorId ? friendsOf(db, visitorId) : [] },
        input.page(20),
        ({ id, member_id, nickname, avatar, game, reward, score, finished_at }: Round & { nickname: string; avatar: string }) => ({
          id,
          ...(member_id === visitorId && { user_id: member_id }),
          nickname,
          avatar,
          initial: nickname.slice(0, 1),
          game_name: gameOf(game).name,
          game_type: game,
          reward_integral: reward,
          metric_text: hasScore(gameOf(game)) ? `${countText(score)} 分` : '',
          // The day alone: nobody asked them whether all may know when they play.
          played_at: dayText(finished_at!),
        }),
      )
      const summary = db.one<GameFeedSummary>(
        // Tries at one's luck count as they do in the figures of each member.
        `SELECT COALESCE(SUM(plays), 0) AS players, COALESCE(SUM(eggs), 0) AS reward FROM (
          SELECT 1 AS plays, reward AS eggs FROM game_round WHERE ${COUNTS_IN_HALL} AND finished_at >= :today
          UNION ALL SELECT ${IS_TRY}, (type = 'integral') * value FROM draw
            WHERE game IN (SELECT game FROM draw_total) AND created_at >= :today AND NOT is_closed)`,
        { today: startOfDay(now) },
      )
      return { ...page, summary }
    }),
  },
})
