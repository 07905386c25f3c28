/** Writing an announcement for creators, and sending it for review. */
import { REFUSED } from '@/api/codes'
import type { announcementApi } from '@/api/modules/daren-announcement'
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import { changeDraft, sendForReview, writeDraft, type Draft } from '../daren-publishing'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Input } from '../../family'
import { fen } from '@/utils/money'
import { isDay, momentOf } from '../../time'

/**
 * draftOf filters this list by what was sent, so tags are kept in this order, once each, and
 * unknown names drop out: wechat, x, douyin gives douyin, wechat.
 */
const PLATFORMS = ['xiaohongshu', 'douyin', 'wechat']
const MOST_PEOPLE = 1_000_000
/** In yuan. */
const MOST_MONEY = 1_000_000

/**
 * Both ends are allowed. NaN fails both comparisons and is refused like a number out of range.
 */
const within = (value: number, most: number, words: string) => (value >= 0 && value <= most ? value : refuse(REFUSED.badRequest, words))

function deadlineOf(input: Input): number | null {
  if (!input.has('deadline_time')) return null
  const text = input.text('deadline_time', '', 19)
  // Only the last second of a day will do: ten characters of day and nine of time fill the 19 that
  // are read. A missing field gave null above, for an announcement without a deadline.
  return isDay(text.slice(0, 10)) && text.endsWith(' 23:59:59') ? momentOf(text) : refuse(REFUSED.badRequest, '请重新选择报名截止日')
}

/**
 * Creating and changing both build the whole draft here, so a field left out of a change is passed
 * on as its default and not as the stored value.
 */
function draftOf(input: Input): Draft {
  const title = input.text('title', '', 60) || refuse(REFUSED.badRequest, '请填写需求标题')
  const total_quota = input.integer('total_quota', 0, 0, MOST_PEOPLE)
  // A quota of 0 means no limit on people, so money has to set one. A budget of 500 becomes 50000
  // fen; none with a quota of 20 becomes null; none with a quota of 0 is refused.
  const total_budget = input.has('total_budget')
    ? fen(within(input.number('total_budget'), MOST_MONEY, '总预算不能这么多'))
    : total_quota
      ? null
      : refuse(REFUSED.badRequest, '名额不限时必须填写总预算')
  const reward = {
    reward_integral: input.integer('reward_integral', 0, 0, MOST_MONEY),
    commission_rate: within(input.number('commission_rate', 0), 100, '佣金比例最多 100%'),
    gift_description: input.text('gift_description', '', 120),
  }
  // 0, 0 and '' are all falsy, so an untouched reward fails here and a commission of 5 alone
  // passes.
  if (!Object.values(reward).some(Boolean)) refuse(REFUSED.badRequest, '请至少填写一项奖励（金蛋 / 佣金 / 样品）')
  return {
    ...reward,
    title,
    total_quota,
    total_budget,
    announcement_type: input.integer('announcement_type', undefined, 1, 4),
    brand_name: input.text('brand_name', '', 30),
    description: input.text('description', '', 500),
    platform_tags: PLATFORMS.filter((platform) => input.list<string>('platform_tags', []).includes(platform)),
    min_fans: input.integer('min_fans', 0, 0, 1e9),
    school_scope: input.integer('school_scope', 0, 0, 1),
    school_ids: input.list<number>('school_ids', []).filter((id) => Number.isSafeInteger(id) && id > 0),
    deadline_at: deadlineOf(input),
  }
}

export default defineFamily({
  routes: {
    'POST /daren/announcements': answers<typeof announcementApi.create>((call) =>
      answerOnce(call, () => ({ id: writeDraft(call.db, call.memberId, draftOf(call.input), call.now) })),
    ),
    'PUT /daren/announcements/:id': answers<typeof announcementApi.update>(({ db, memberId, input, now }) => {
      changeDraft(db, input.id(), memberId, draftOf(input), now)
      return { message: '已保存' }
    }),
    'POST /daren/announcements/:id/audit': answers<typeof announcementApi.submitAudit>(({ db, memberId, input, now }) => {
      sendForReview(db, input.id(), memberId, now)
      return { status: ANNOUNCEMENT.reviewing }
    }),
  },
})
