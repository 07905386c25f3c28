/** Growth and experience: how far a member has come, why, and what it opens. */
import type { userApi } from '@/api/modules/user'
import { GROWTH_KINDS, type GrowthKind, type GrowthRow } from '../growth'
import { balanceOf } from '../ledger'
import { LEVELS, levelOf, type Level } from '../levels'
import { memberById } from '../../members/members'
import { hasUnlocked, unlock, UNLOCKS } from '../unlocks'
import { answers, defineFamily, listPage, membersOnly } from '../../family'
import { timeText } from '../../time'
import { profileOf } from '../../tasks/profile'

const PRIVILEGES: Record<keyof Level['privileges'], (count: number) => string> = {
  sign_bonus: (count) => `每次签到多得 ${count} 枚金蛋`,
  game_daily_play_limit: (count) => `每天 ${count} 局有奖小游戏`,
  ad_watch_daily_quota: (count) => `每天开 ${count} 次福利宝箱`,
  birthday_integral: (count) => `生日送 ${count} 枚金蛋`,
  exclusive_product: () => '能换会员专享商品',
}

const benefitsOf = ({ growthRate, privileges }: Level) => [
  ...(growthRate > 1 ? [`成长快 ${Math.round((growthRate - 1) * 100)}%`] : []),
  ...Object.entries(PRIVILEGES).flatMap(([name, say]) => {
    const count = privileges[name as keyof Level['privileges']]
    return count ? [say(count)] : []
  }),
]

/** Experience rises with growth and falls with what was unlocked. */
const EXP_ROWS = `
  SELECT id, kind, title, amount, created_at FROM growth_log WHERE member_id = :memberId
  UNION ALL SELECT -item_id, 'unlock', name, -cost, created_at FROM exp_unlock WHERE member_id = :memberId
  ORDER BY created_at DESC, id DESC LIMIT 200`

export default defineFamily({
  spoken: {
    '/user/growth-panel': 'level_info.benefits',
    '/user/growth-logs': 'description source_text',
    '/user/exp-': 'list.name list.desc description benefits',
  },
  routes: {
    // All that exists is open to everybody.
    'GET /user/feature-flags': answers<typeof userApi.getFeatureFlags>(membersOnly(() => ({}))),

    'GET /user/growth-panel': answers<typeof userApi.getGrowthPanel>(({ db, memberId, now }) => {
      const { growth_value, level_info, credit_score, exp } = profileOf(db, memberId, now)
      const level = levelOf(growth_value)
      return {
        integral_balance: balanceOf(db, memberId),
        growth_value,
        level_info: {
          ...level_info,
          min_growth: level.minGrowth,
          next_level_growth: LEVELS[level.level]?.minGrowth,
          benefits: benefitsOf(level),
        },
        credit_score,
        exp,
      }
    }),
    'GET /user/growth-logs': answers<typeof userApi.getGrowthLogs>(({ db, memberId, input }) =>
      listPage(
        db,
        'SELECT * FROM growth_log WHERE member_id = :memberId ORDER BY created_at DESC, id DESC',
        { memberId },
        input.page(20),
        ({ id, amount, kind, title, created_at }: GrowthRow) => ({
          id,
          growth_value: amount,
          growth_type: amount > 0 ? 1 : 2,
          description: title,
          source_text: GROWTH_KINDS[kind],
          kind,
          create_time_text: timeText(created_at).slice(0, 16),
        }),
      ),
    ),

    // These two carry an envelope of their own inside the usual one.
    'GET /user/exp-summary': answers<typeof userApi.getExpSummary>(({ db, memberId }) => {
      const { exp, growth } = memberById(db, memberId)
      const ahead = db.value<number>('SELECT COUNT(*) FROM member WHERE exp > :exp AND disabled_at IS NULL', {
        exp,
      })!
      const kinds = db.all<{ kind: GrowthKind }>(
        'SELECT kind FROM growth_log WHERE member_id = :memberId GROUP BY kind HAVING SUM(amount) > 0 ORDER BY SUM(amount) DESC',
        { memberId },
      )
      return {
        data: {
          current_exp: exp,
          // Growth is what came in: none of it is ever spent.
          total_earned: growth,
          rank: exp && ahead + 1,
          type_breakdown: kinds.filter(({ kind }) => kind !== 'earlier').map(({ kind }) => ({ type_name: GROWTH_KINDS[kind] })),
        },
      }
    }),
    'GET /user/exp-log': answers<typeof userApi.getExpLog>(({ db, memberId }) => ({
      data: {
        list: db
          .all<Pick<GrowthRow, 'id' | 'title' | 'amount' | 'created_at'> & { kind: GrowthKind | 'unlock' }>(EXP_ROWS, { memberId })
          .map(({ id, kind, title, amount, created_at }) => ({
            id,
            type: kind,
            name: title || GROWTH_KINDS[kind as GrowthKind],
            desc: timeText(created_at).slice(0, 16),
            amount,
          })),
      },
    })),

    'GET /user/exp-unlock-items': answers<typeof userApi.getExpUnlockItems>(({ db, memberId }) => {
      const { exp } = memberById(db, memberId)
      return {
        list: UNLOCKS.map(({ cost, ...item }) => ({
          ...item,
          is_unlocked: hasUnlocked(db, memberId, item.id),
          exp_cost: cost,
          user_exp: exp,
        })),
      }
    }),
    'GET /user/exp-unlocked-items': answers<typeof userApi.getExpUserUnlockedItems>(({ db, memberId }) => ({
      list: UNLOCKS.filter(({ id }) => hasUnlocked(db, memberId, id)).map(({ id, name }) => ({ id, name })),
    })),
    'POST /user/exp-unlock': answers<typeof userApi.unlockExpItem>(({ db, memberId, input, now }) => {
      unlock(db, memberId, input.id('item_id'), now)
      return { message: '解锁成功' }
    }),
  },
})
