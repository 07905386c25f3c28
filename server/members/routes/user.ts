/** The member's own record and its level. */
import { join } from 'node:path'
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { payFirstSteps } from '../../tasks/task-proof'
import type { levelApi } from '@/api/modules/level'
import type { userApi } from '@/api/modules/user'
import { answers, defineFamily, refuse, type Call, type Input } from '../../family'
import { countToUse } from '../../coupons/brand-benefits'
import { creatorMarks } from '../../creators/creators'
import { followerCount, followingCount } from '../../friends/follows'
import { grownToday } from '../../eggs/growth'
import { levelOf, LEVELS, type Level } from '../../eggs/levels'
import { isReserved, memberBy, memberById } from '../members'
import { noteAddress } from '../tries'
import { LISTED } from '../../orders/whole-orders'
import { MEAL_ROWS } from '../../dining/dining'
import { COMBO_ROWS } from '../../dining/combo-orders'
import { DISH_ORDER_ROWS } from '../../dining/dish-orders'
import { signinState } from '../../tasks/signin'
import { jobsOf, merchantOf } from '../../staff/staff'
import { statusesOf, TABS } from '../../tasks/task-record'
import { looksWorn } from '../../products/props'
import { dayText, isDay } from '../../time'
import { profileOf } from '../../tasks/profile'
import { hasAvatarFrame } from '../../community/member-marks'
import { openSent } from '../../sent-files'

function profile({ db, memberId, now }: Call) {
  const count = (sql: string) => db.value<number>(`SELECT COUNT(*) FROM ${sql}`, { memberId, now })!
  const { days, streak, rows } = signinState(db, memberId, now)
  return {
    ...profileOf(db, memberId, now),
    followers_count: followerCount(db, 'member', memberId),
    following_count: followingCount(db, memberId),
    // As the pages behind these figures count.
    order_count: count(`purchase WHERE ${LISTED}`) + count(`(${MEAL_ROWS})`) + count(`(${DISH_ORDER_ROWS})`) + count(`(${COMBO_ROWS})`),
    task_count: count(`participation WHERE member_id = :memberId AND status IN (${TABS.flatMap(statusesOf).join()})`),
    coupon_count: countToUse(db, memberId, now),
    merchant_verified: !!merchantOf(db, memberId),
    is_staff: jobsOf(db, memberId).length > 0,
    is_moderator: db.has('SELECT 1 FROM moderator WHERE member_id = :memberId', { memberId }),
    ...creatorMarks(db, memberId),
    avatar_frame_unlocked: hasAvatarFrame(db, memberId),
    worn: looksWorn(db, memberId),
    signed_days: streak,
    total_days: days.size,
    last_sign_date: rows[0]?.day ?? '',
  }
}

const FIELDS: Record<string, (input: Input) => string | number> = {
  nickname: (input) => {
    const nickname = input.text('nickname', undefined, 20)
    return isReserved(nickname) ? refuse(REFUSED.badEntry, '这个昵称不能用，换一个吧') : nickname
  },
  avatar: (input) => input.picture('avatar'),
  gender: (input) => input.integer('gender', 0, 0, 2),
  birthday: (input) => {
    const day = input.text('birthday', '')
    return !day || isDay(day) ? day : refuse(REFUSED.badEntry, '没有这一天，请再选一次')
  },
  province: (input) => input.text('province', '', 20),
  city: (input) => input.text('city', '', 20),
  area: (input) => input.text('area', '', 20),
  signature: (input) => input.text('signature', '', 60),
  email: (input) =>
    /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(input.text('email', undefined, 100))
      ? input.text('email').toLowerCase()
      : refuse(REFUSED.badEntry, '邮箱格式不正确'),
}

export const levelRecord = (level: Level, current: Level) => {
  const next = LEVELS[level.level]
  return {
    id: level.level,
    value: level.level,
    level: level.level,
    name: level.name,
    level_name: level.name,
    min_growth: level.minGrowth,
    growth_min: level.minGrowth,
    min_points: level.minGrowth,
    max_growth: next?.minGrowth ?? 99999999,
    growth_max: next?.minGrowth ?? 99999999,
    max_points: next?.minGrowth ?? 99999999,
    exchange_ratio: level.exchangeRatio,
    integral_rate: level.growthRate,
    color: level.color,
    badge_color: level.color,
    icon: '',
    description: level.description,
    // Only what the level really has: pages count the entries.
    privileges: Object.fromEntries(Object.entries(level.privileges).filter(([, value]) => value > 0)),
    is_current: level.level === current.level,
  }
}

export function levelState({ db, memberId, now }: Call) {
  const member = memberById(db, memberId)
  const level = levelOf(member.growth)
  const next = LEVELS[level.level]
  const { nickname, avatar, is_verified, credit_score, available_integral } = profileOf(db, memberId, now)
  return {
    current_level: levelRecord(level, level),
    current_level_value: level.level,
    level: level.level,
    level_name: level.name,
    next_level: next ? { ...levelRecord(next, level), need_growth: next.minGrowth - member.growth } : null,
    current_growth: member.growth,
    today_growth: grownToday(db, memberId, now),
    upgrade_progress: next ? Math.floor(((member.growth - level.minGrowth) / (next.minGrowth - level.minGrowth)) * 100) : 100,
    upgrade_remaining: next ? next.minGrowth - member.growth : 0,
    is_max_level: !next,
    metrics: {
      points_balance: available_integral,
      growth_value: member.growth,
      experience_value: member.exp,
      credit_score: credit_score.credit_score,
      credit_level_text: credit_score.level_text,
    },
    nickname,
    avatar,
    user_id: memberId,
    is_verified,
    avatar_frame_unlocked: hasAvatarFrame(db, memberId),
    worn: looksWorn(db, memberId),
  }
}

export default defineFamily({
  spoken: {
    '/user/level': 'current_level.name current_level.description next_level.name next_level.description',
    '/user/levels': 'list.name list.description',
  },
  routes: {
    'GET /user/profile': answers<typeof userApi.getUserInfo>(profile),
    'PUT /user/profile': answers<typeof userApi.updateUserInfo>(async (call) => {
      const { db, memberId, input, body, folder, now } = call
      const fields = Object.fromEntries(
        Object.entries(FIELDS)
          .filter(([name]) => Object.hasOwn(body, name))
          .map(([name, read]) => [name, read(input)]),
      )
      if (/^\/uploads\//.test(String(fields.avatar))) await openSent(memberId, 'still', join(folder, String(fields.avatar)))
      if (typeof fields.birthday === 'string' && fields.birthday > dayText(now)) refuse(REFUSED.badEntry, '生日不能晚于今天')
      if (typeof fields.email === 'string') {
        const owner = memberBy(db, 'email', fields.email)
        if (owner?.id !== memberId) noteAddress(call, fields.email)
        if (owner && owner.id !== memberId) refuse(ACCOUNT_REFUSED.inUse, '这个邮箱已用于其他账号')
      }
      db.update('member', memberId, fields)
      payFirstSteps(db, memberId, now)
      return profile(call)
    }),
    'GET /user/level': answers<typeof levelApi.getUserLevel>(levelState),
    'POST /user/level/refresh': answers<typeof levelApi.refreshUserLevel>(levelState),
    'GET /user/levels': answers<typeof levelApi.getUserLevels>(({ db, visitorId }) => {
      const current = levelOf(visitorId === undefined ? 0 : memberById(db, visitorId).growth)
      return { list: LEVELS.map((level) => levelRecord(level, current)) }
    }),
  },
})
