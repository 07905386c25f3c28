/** The daily sign-in, its streaks and rankings. */
import type { signinApi } from '@/api/modules/signin'
import { answers, defineFamily, pageFrom, pageOf, type Call, type Database } from '../../family'
import { balanceOf } from '../../eggs/ledger'
import { memberById } from '../../members/members'
import { answerOnce } from '../../eggs/requests'
import { standings, type Place } from '../../members/standings'
import {
  claimSigninReward,
  dailyReward,
  makeUp,
  makeupState,
  rewardToday,
  ROUND,
  signIn,
  signinsOf,
  signinState,
  TIERS,
  type Signin,
} from '../signin'
import { dayAfter, dayText, timeText } from '../../time'

/**
 * One amount and one moment go out under several names, so a change to one of them belongs in all.
 */
const historyRow = ({ id, day, type, earned, created_at }: Signin) => ({
  id,
  date: day,
  type,
  source: type === 'makeup' ? '补签' : '每日签到',
  points: earned,
  points_earned: earned,
  integral: earned,
  signTime: timeText(created_at),
  sign_time: timeText(created_at),
})

const joinedOf = (db: Database, memberId: number) => dayText(memberById(db, memberId).created_at)

/**
 * The four signed flags carry the same value. today_reward is the whole sum, while
 * continuous_reward is only the bonus within it.
 */
function status({ db, memberId, now }: Call) {
  const { signed, streak, days, tiers } = signinState(db, memberId, now)
  const { points, bonus } = rewardToday(db, memberId, now)
  return {
    has_signed_today: signed,
    today_signed: signed,
    signed,
    is_signed_today: signed,
    continuous_days: streak,
    total_days: days.size,
    signed_dates: [...days],
    joined_date: joinedOf(db, memberId),
    base_points: dailyReward(db, memberId),
    today_reward: points + bonus,
    continuous_reward: bonus,
    rewards: tiers,
    reward_round: ROUND,
  }
}

/**
 * Tiers and milestones go out twice: together in rewards, told apart by type, and each in a list
 * of its own. recent_records takes the first ten rows as they come, so the order in signinState
 * decides which days count as recent.
 */
function rewards({ db, memberId, now }: Call) {
  const { rows, streak, days, tiers, milestones } = signinState(db, memberId, now)
  const balance = balanceOf(db, memberId)
  return {
    rewards: [
      ...tiers.map((tier) => ({ ...tier, type: 'continuous' })),
      ...milestones.map((milestone) => ({ ...milestone, type: 'milestone' })),
    ],
    continuous_rewards: tiers,
    milestones,
    base_points: dailyReward(db, memberId),
    current_streak: streak,
    continuous_days: streak,
    total_days: days.size,
    total_points: balance,
    available_integral: balance,
    reward_round: ROUND,
    recent_records: rows.slice(0, 10).map(({ day, earned }) => ({ date: day, points: earned })),
  }
}

/** From the first to the last day of the week, month or year around a day. */
function rangeAround(day: string, range: string): [string, string] {
  if (range === 'week') {
    // getUTCDay gives 0 for Sunday, so adding 6 modulo 7 yields the days since Monday: Monday 0,
    // Wednesday 2, Sunday 6. A bare date is parsed as UTC, so the UTC weekday is right whatever
    // the server's time zone.
    const monday = dayAfter(day, -((new Date(day).getUTCDay() + 6) % 7))
    return [monday, dayAfter(monday, 6)]
  }
  // Any range other than 'week' and 'year' is taken as a month.
  const length = range === 'year' ? 4 : 7
  // These bounds are for comparing as text and are not real days. For 2024-05-17 and a month they
  // are '2024-05' and '2024-05~': the bare prefix sorts before 2024-05-01, and '~' sorts after '-'
  // and the digits, so 2024-05-31 is still inside without knowing how long the month is.
  return [day.slice(0, length), `${day.slice(0, length)}~`]
}

/** Days in a row now, or signed days in this month, or ever. */
const BOARDS: Record<string, string> = {
  month: "SELECT member_id, COUNT(*) AS score FROM signin WHERE day >= SUBSTR(:today, 1, 7) || '-01' GROUP BY member_id",
  total: 'SELECT member_id, COUNT(*) AS score FROM signin GROUP BY member_id',
  // From the last day back to the first one without another before it.
  continuous: `SELECT member_id, CAST(JULIANDAY(last) - JULIANDAY((SELECT s.day FROM signin s WHERE s.member_id = l.member_id AND s.day <= last
      AND NOT EXISTS (SELECT 1 FROM signin b WHERE b.member_id = s.member_id AND b.day = DATE(s.day, '-1 day')) ORDER BY s.day DESC LIMIT 1)) AS INTEGER) + 1 AS score
    FROM (SELECT member_id, MAX(day) AS last FROM signin WHERE day IN (:today, DATE(:today, '-1 day')) GROUP BY member_id) l`,
}

function rankingPage({ db, input, visitorId = 0, now }: Call) {
  const type = input.text('type', 'continuous')
  const wish = input.page(20)
  // The type only chooses among the boards and does not become part of the SQL itself. Boards give
  // member_id and score, so rounds is added as a constant 0 for standings.
  const sql = `SELECT member_id, score, 0 AS rounds FROM (${input.pick('type', BOARDS) ?? BOARDS.continuous})`
  const { places, total, mine } = standings(db, { sql, values: { today: dayText(now) } }, visitorId, wish)
  // Looked up only when the visitor has a place, so a visitorId of 0 without one asks for no
  // member.
  const me = mine && memberById(db, visitorId)
  const row = ({ user_id, nickname, avatar, score, rank }: Omit<Place, 'total_games'>) => ({
    user_id,
    nickname,
    avatar,
    rank,
    continuous_days: score,
    days: score,
  })
  // Without a place of one's own the card is null and the number 0.
  return {
    ...pageOf(places.map(row), total, wish),
    // One page shows a number, the other a card.
    my_rank:
      type === 'continuous' ? (me ? row({ ...mine, user_id: me.id, nickname: me.nickname, avatar: me.avatar }) : null) : (mine?.rank ?? 0),
  }
}

/**
 * Both reward routes share one handler, so a field changed for one changes for the other. A claim
 * names what it is for by a prefix and a number: 7 days become 'streak:7' and milestone 7 becomes
 * 'milestone:7', so equal numbers do not collide.
 */
export default defineFamily({
  spoken: { '/signin/history': 'source' },
  routes: {
    'GET /signin/status': answers<typeof signinApi.getSignInStatus>(status),
    'POST /signin': answers<typeof signinApi.signIn>(({ db, memberId, now }) => {
      const { points, bonus } = signIn(db, memberId, now)
      // Read after signIn, so that the streak already includes today.
      const { streak } = signinState(db, memberId, now)
      // Only a streak of exactly a tier's days finds its name. Without a bonus, or without such a
      // tier, this is falsy and the plain message is sent.
      const reached = bonus && TIERS.find(({ days }) => days === streak)
      return {
        points_earned: points + bonus,
        today_integral: points + bonus,
        today_reward: points + bonus,
        base_points: dailyReward(db, memberId),
        bonus_points: bonus,
        continuous_days: streak,
        message: reached ? `签到成功，${reached.name}的奖励也到了` : '签到成功',
      }
    }),
    'GET /signin/rewards': answers<typeof signinApi.getRewardInfo>(rewards),
    'GET /signin/continuous-rewards': answers<typeof signinApi.getContinuousRewards>(rewards),
    'POST /signin/claim-reward': answers<typeof signinApi.claimContinuousReward>(({ db, memberId, input, now }) => ({
      points_awarded: claimSigninReward(db, memberId, `streak:${input.integer('days')}`, now),
      message: '领取成功',
    })),
    'POST /signin/claim-milestone': answers<typeof signinApi.claimMilestoneReward>(({ db, memberId, input, now }) => ({
      points_awarded: claimSigninReward(db, memberId, `milestone:${input.integer('milestone_id')}`, now),
      message: '领取成功',
    })),

    'GET /signin/history': answers<typeof signinApi.getSignInHistory>(({ db, memberId, input, now }) => {
      // The stats are taken from here and ignore the chosen range; only the list follows it.
      const { days, streak, rows } = signinState(db, memberId, now)
      // Without date_range the upper bound '~' sorts after every digit and cuts off no day.
      const [from, to] = input.has('date_range')
        ? rangeAround(input.text('selected_date', dayText(now), 10), input.text('date_range'))
        : ['', '~']
      // Both ends belong to the range. Days are written year first with leading zeros, so
      // comparing them as text follows the calendar.
      const chosen = signinsOf(db, memberId).filter(({ day }) => day >= from && day <= to)
      const wish = input.page(20)
      return {
        ...pageFrom(chosen, wish, historyRow),
        stats: { total_days: days.size, continuous_days: streak, total_points: rows.reduce((sum, { earned }) => sum + earned, 0) },
      }
    }),
    'GET /signin/calendar': answers<typeof signinApi.getCalendar>(({ db, memberId, input, now }) => {
      const today = dayText(now)
      // The current year and month fill in for missing ones. The leading zero matters for
      // startsWith below: January as '2025-1' would match October to December instead.
      const month = `${input.integer('year', Number(today.slice(0, 4)), 2000, 2100)}-${String(input.integer('month', Number(today.slice(5, 7)), 1, 12)).padStart(2, '0')}`
      // The streak is the one of today, whichever month is shown.
      const { rows, streak } = signinState(db, memberId, now)
      const signed = rows.filter(({ day }) => day.startsWith(month))
      // The calendar lists signed days only; a day that is absent was not signed.
      return {
        signed_count: signed.length,
        current_streak: streak,
        month_points: signed.reduce((sum, { earned }) => sum + earned, 0),
        joined_date: joinedOf(db, memberId),
        calendar: signed.map(({ day, earned }) => ({ date: day, signed: true, points: earned })),
      }
    }),

    'GET /signin/makeup-info': answers<typeof signinApi.getMakeupInfo>(({ db, memberId, now }) => makeupState(db, memberId, now)),
    'POST /signin/makeup': answers<typeof signinApi.makeupSignIn>((call) =>
      answerOnce(call, () => {
        // Entries arrive with an unknown type, so each is made text before makeUp gets it.
        const dates = call.input.list<unknown>('dates').map(String)
        return { new_continuous_days: makeUp(call.db, call.memberId, dates, call.now), message: '补签成功' }
      }),
    ),

    'GET /signin/ranking': answers<typeof signinApi.getSignInRanking>(rankingPage),
  },
})
