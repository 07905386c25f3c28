/** Tips: gold eggs for somebody whose posts one likes, and who gave and got most this week. */
import { REFUSED } from '@/api/codes'
import type { donateApi, DonateRankRow } from '@/api/modules/donate'
import { creatorOf, isCreator } from '../../creators/creators'
import { followerCount } from '../../friends/follows'
import { isBelowLeastLevel, LEAST_LEVEL_NAME, leftToGive, leftToPay, NEW_TIPS } from '../../eggs/given-eggs'
import { giveTip } from '../../eggs/tips'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { postById } from '../posts'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { momentOf, mondayOf } from '../../time'
import { hasAvatarFrame } from '../member-marks'
import { hasBlocked, notBlocked } from '../../friends/blocks'

/**
 * Both boards share this limit. It is written straight into the SQL text, so it has to stay a
 * plain whole number.
 */
const MOST_PLACES = 50

/** Somebody who is still here. */
function personOf({ db, input }: Call, name: string) {
  // The id comes from whichever input field the caller names, so tips and the creator profile
  // share this check.
  const member = memberById(db, input.id(name))
  // A disabled member still has a row, but is answered as one who doesn't exist.
  return member.disabled_at ? refuse(REFUSED.memberMissing, '用户不存在') : member
}

/**
 * Runs every check before any egg moves. Each refuse has to throw, since the lines after it go on
 * as if its condition were ruled out.
 */
function tip(call: Call): { balance: number } {
  const { db, memberId, input, now } = call
  // The recipient may come under either of two names; author_id wins when both are sent.
  const to = personOf(call, input.has('author_id') ? 'author_id' : 'target_user_id')
  const amount = input.number('amount')
  const [message, anonymous] = [input.text('message', '', 100), input.flag('anonymous')]
  if (to.id === memberId) refuse(REFUSED.badRequest, '不能打赏自己')
  if (hasBlocked(db, to.id, memberId)) refuse(REFUSED.overLimit, '暂时不能打赏 TA')
  // Stops 0, -3, 2.5 and NaN. The limits further down only compare upwards, so a negative amount
  // would pass them both.
  if (!Number.isSafeInteger(amount) || amount < 1) refuse(REFUSED.overLimit, '金蛋要整枚送，至少 1 枚')
  // 0 stands for a tip to the person that belongs to no post.
  const postId = input.has('content_id') ? input.id('content_id') : 0
  if (postId) {
    // Called for its check alone; the result is not used.
    input.oneOf('content_type', ['post'], 'post')
    const post = postById(db, postId, memberId)
    // A post that carries a brand is refused even when the recipient wrote it.
    if (post.member_id !== to.id || post.brand_id) refuse(REFUSED.overLimit, '这条动态不是 TA 写的')
  }

  const limit = leftToGive(db, memberId, now)
  // With 30 left, 31 is refused and the text names the 30; with 0 left the text speaks of tomorrow
  // instead.
  if (amount > limit) refuse(REFUSED.overLimit, limit ? `今天还能送出 ${limit} 枚` : '今天送出的金蛋到上限了，明天再来')

  // What their shop paid this person for tasks counts too.
  if (isBelowLeastLevel(db, memberId) && amount > leftToPay(db, memberId, to.id, now))
    refuse(REFUSED.overLimit, `升到${LEAST_LEVEL_NAME}前每天最多打赏 ${NEW_TIPS} 枚金蛋`)

  // The eggs move before the notice is written, so a tip that fails here tells nobody.
  const balance = giveTip(db, { member_id: memberId, to_id: to.id, amount }, anonymous, postId, now)
  const title = anonymous ? `有人悄悄送你 ${amount} 枚金蛋` : `${memberById(db, memberId).nickname}送你 ${amount} 枚金蛋`
  const content = message || '已经放进你的金蛋里了。'
  // What it was for says more than the balance.
  const route = postId ? `/pages/community/detail?id=${postId}` : '/pages/user/integral'
  notify(db, to.id, { category: 'interaction', title, content, route, bizType: 'eggs', from: memberId }, now)
  return { balance }
}

export default defineFamily({
  routes: {
    'POST /donate': answers<typeof donateApi.donate>((call) => answerOnce(call, () => tip(call))),

    /** From Monday on. Who gave without a name stands on no board; what they gave counts for who got it. */
    'GET /donate/ranking': answers<typeof donateApi.getDonateRanking>(({ db, input, visitorId: me = 0, now }) => {
      input.oneOf('period', ['week'], 'week')
      // A column name can't be a bound parameter, so the checked word is turned into one of two
      // fixed names before it enters the SQL.
      const side = { recipients: 'to_id', donators: 'member_id' }[input.oneOf('type', ['recipients', 'donators'], 'recipients')]
      // Anonymous tips are left out only when grouping by giver. Somebody who gave 10 with a name
      // and 5 without stands with 10, while the one who got both stands with 15. Equal sums are
      // ordered by the lower member id, which keeps places steady between calls.
      const rows = db.all<DonateRankRow & { verified: number }>(
        `SELECT m.id AS user_id, m.nickname, m.avatar, m.verified, SUM(t.amount) AS total_amount FROM tip t JOIN member m ON m.id = t.${side}
        WHERE t.created_at >= :since AND m.disabled_at IS NULL AND (t.anonymous = 0 OR '${side}' = 'to_id') AND ${notBlocked('m.id')}
        GROUP BY m.id ORDER BY total_amount DESC, m.id LIMIT ${MOST_PLACES}`,
        { since: momentOf(mondayOf(now)), me },
      )
      // The raw verified number is taken out of the row and goes out only as a yes or no: 2 is
      // yes, whatever else is no.
      return {
        list: rows.map(({ verified, ...row }) => ({
          ...row,
          user_has_avatar_frame: hasAvatarFrame(db, row.user_id),
          user_is_verified: verified === 2,
          user_is_daren: isCreator(db, row.user_id),
        })),
      }
    }),

    'GET /users/:id/creator-profile': answers<typeof donateApi.getCreatorProfile>((call) => {
      const { id, nickname, avatar, signature } = personOf(call, 'id')
      // The reward count is the number of tips, not of eggs, and anonymous ones are in it. The
      // mark here comes from the creator record, where the ranking reads the member's own verified
      // number.
      return {
        id,
        nickname,
        avatar,
        signature,
        fans_count: followerCount(call.db, 'member', id),
        reward_count: call.db.value<number>('SELECT COUNT(*) FROM tip WHERE to_id = :id', { id })!,
        is_verified: !!creatorOf(call.db, id)?.certified,
      }
    }),
  },
})
