/** How far members can be relied on, why, and what has changed it. */
import type { userApi } from '@/api/modules/user'
import { answers, defineFamily, pageOf } from '../../family'
import { timeText } from '../../time'
import { submissionsOf, trustOf, TRUST_LEVELS } from '../trust'

export default defineFamily({
  spoken: {
    '/': 'level_text credit_level_text',
    '/user/trust-score': 'level_label change_type_label level_ranges.label dimensions.name dimensions.desc',
  },
  routes: {
    'GET /user/trust-score': answers<typeof userApi.getTrustScore>(({ db, memberId, now }) => {
      const { score, level } = trustOf(db, memberId, now)
      const { total, approved, rejected, rate } = submissionsOf(db, memberId)
      return {
        trust_score: score,
        trust_level: level.level,
        level_label: level.label,
        total_submissions: total,
        approved_count: approved,
        rejected_count: rejected,
        avg_approval_rate: rate,
      }
    }),
    'GET /user/trust-score/overview': answers<typeof userApi.getTrustScoreOverview>(({ db, memberId, now }) => ({
      dimensions: trustOf(db, memberId, now).parts.map(({ name, weight, score, desc }) => ({ name, weight, score, desc })),
      level_ranges: TRUST_LEVELS.map(({ level, label, from }, index) => ({
        level,
        label,
        range: `${from} – ${index ? TRUST_LEVELS[index - 1]!.from - 1 : 100}`,
      })),
    })),
    'GET /user/trust-score/history': answers<typeof userApi.getTrustScoreHistory>(({ db, memberId, input, now }) => {
      const { changes } = trustOf(db, memberId, now)
      const wish = input.page(10)
      const rows = changes.slice(wish.offset, wish.offset + wish.size)
      return pageOf(
        rows.map(({ at, reason, points }) => ({ change_type_label: reason, created_at: timeText(at).slice(0, 16), change_points: points })),
        changes.length,
        wish,
      )
    }),
  },
})
