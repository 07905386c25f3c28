/** Who plays best, whom one could challenge, and what was played lately. */
import type { gameApi, GameBoard, GameFeedSummary, GameRankRow } from '@/api/modules/game'
import { boardOf, COUNTS_IN_HALL, friendsOf, HAS_PLACE, WEEK_PRIZES, type Place } from '../game-boards'
import { countText, gameCode, gameOf, hasScore } from '../game-rows'
import type { Round } from '../games'
import { leftToday } from '../round-worth'
import { answers, defineFamily, listPage, pageOf, type Call } from '../../family'
import { dayText, momentOf, mondayOf, startOfDay, timeText } from '../../time'

const codeOf = ({ input }: Call) => gameCode(input.text('game_type', input.text('game_id', '')))

/** Where a period begins; "all" at the beginning of time. */
const sinceOf = (period: string, now: number) =>
  momentOf(period === 'weekly' ? mondayOf(now) : ['daily', 'today'].includes(period) ? dayText(now) : '1970-01-01')

const rowOf = (place: Place, me: number | undefined): GameRankRow => ({ ...place, total_score: place.score, is_me: place.user_id === me })

function ranking(call: Call): GameBoard {
  const { db, input, visitorId, now } = call
  const game = codeOf(call)
  const places = boardOf(db, game, sinceOf(input.text('period', 'all'), now))
  const mine = places.find(({ user_id }) => user_id === visitorId)
  const above = mine && places[mine.rank - 2]
  const { offset, size, page } = input.page(20)
  const rows = places.slice(offset, offset + size).map((place) => rowOf(place, visitorId))
  return {
    ...pageOf(rows, places.length, { offset, size, page }),
    my_rank: mine?.rank ?? 0,
    my_score: mine?.score ?? 0,
    // Of two with the same points the one who came to Pembrik first stands above.
    gap: above ? above.score - mine.score + Number(above.user_id < mine.user_id) : 0,
    rewards: game ? {} : { weekly: Object.fromEntries(WEEK_PRIZES.map((eggs, i) => [i + 1, eggs])) },
  }
}

/** Friends who play, or without any the members whose scores are nearest. */
function peersOf({ db, memberId }: Call, game: string) {
  const places = boardOf(db, game)
  const mine = places.find(({ user_id }) => user_id === memberId)?.score ?? 0
  const others = places.filter(({ user_id }) => user_id !== memberId)
  const friends = friendsOf(db, memberId)
  const known = others.filter(({ user_id }) => friends.includes(user_id))
  const distance = ({ score }: Place) => Math.abs(score - mine)
  return known.length
    ? { mode: 'friends', peers: known, mine }
    : { mode: 'similar', peers: others.sort((one, other) => distance(one) - distance(other)), mine }
}

export default defineFamily({
  routes: {
    'GET /game/leaderboard': answers<typeof gameApi.getRanking>(ranking),
    'GET /game/game-ranking': answers<typeof gameApi.getGameRanking>(ranking),

    'GET /game/friends-board': answers<typeof gameApi.getFriendsBoard>((call) => {
      const { db, memberId, input } = call
      const { mode, peers } = peersOf(call, '')
      const me = boardOf(db).find(({ user_id }) => user_id === memberId)
      const list = [...peers.slice(0, input.page(20).size - 1), ...(me ? [me] : [])]
        .sort((one, other) => one.rank - other.rank)
        .map((place, i) => rowOf({ ...place, rank: i + 1 }, memberId))
      return { list, total: list.length, mode, my_rank: list.find(({ is_me }) => is_me)?.rank ?? 0, my_score: me?.score ?? 0 }
    }),

    // First whom one nearly reaches, then those already beaten.
    'GET /game/challenge-candidates': answers<typeof gameApi.getChallengeCandidates>((call) => {
      const { mode, peers, mine } = peersOf(call, codeOf(call))
      const list = peers
        .map(({ user_id, nickname, avatar, score }) => ({
          user_id,
          nickname,
          avatar,
          score,
          gap: mine > score ? 0 : score - mine + 1,
          beaten: mine > score,
        }))
        .sort((one, other) => Number(one.beaten) - Number(other.beaten) || one.gap - other.gap || other.score - one.score)
      return { mode, list: list.slice(0, call.input.page(3).size) }
    }),

    'GET /game/detail-stats': answers<typeof gameApi.getGameDetailStats>((call) => {
      const { db, visitorId, now } = call
      const code = codeOf(call)
      const places = boardOf(db, code)
      const mine = places.find(({ user_id }) => user_id === visitorId)
      const today_plays = db.value<number>(
        `SELECT COUNT(*) FROM game_round WHERE game = :code AND ${COUNTS_IN_HALL} AND finished_at >= :today`,
        { code, today: startOfDay(now) },
      )!
      const left = visitorId && leftToday(db, visitorId, now)
      return {
        is_day_full: !!left && !(left.rounds && left.eggs),
        my_best: mine?.score ?? null,
        global_best: places[0]?.score ?? null,
        today_plays,
        board: places
          .slice(0, 5)
          .map(({ rank, nickname, avatar, score, user_id }) => ({ rank, nickname, avatar, score, is_me: user_id === visitorId })),
        my_rank: mine?.rank ?? 0,
        board_has_score: places.length > 0,
      }
    }),

    'GET /game/feed': answers<typeof gameApi.getGameFeed>(({ db, visitorId, input, now }) => {
      const scope = input.oneOf('scope', ['all', 'friends', 'following'], 'all')
      const follows = `SELECT target_id FROM follow WHERE kind = 'member' AND member_id = :me`
      const page = listPage(
        db,
        `SELECT r.*, m.nickname, m.avatar FROM game_round r JOIN member m ON m.id = r.member_id
          WHERE ${HAS_PLACE} AND m.disabled_at IS NULL AND (r.score > 0 OR r.reward > 0)
            AND (:scope = 'all' OR (:scope = 'following' AND m.id IN (${follows})) OR m.id IN (SELECT value FROM json_each(:friends)))
          ORDER BY r.finished_at DESC, r.id DESC`,
        { scope, me: visitorId ?? 0, friends: scope === 'friends' && visitorId ? friendsOf(db, visitorId) : [] },
        input.page(20),
        ({ id, member_id, nickname, avatar, game, reward, score, finished_at }: Round & { nickname: string; avatar: string }) => ({
          id,
          user_id: member_id,
          nickname,
          avatar,
          initial: nickname.slice(0, 1),
          game_name: gameOf(game).name,
          game_type: game,
          reward_integral: reward,
          metric_text: hasScore(gameOf(game)) ? `${countText(score)} 分` : '',
          played_at: timeText(finished_at!),
        }),
      )
      const summary = db.one<GameFeedSummary>(
        `SELECT COUNT(*) AS players, COALESCE(SUM(reward), 0) AS reward FROM game_round WHERE ${COUNTS_IN_HALL} AND finished_at >= :today`,
        { today: startOfDay(now) },
      )
      return { ...page, summary }
    }),
  },
})
