/** A member's page, as everybody may see it. */
import { REFUSED } from '@/api/codes'
import type { communityApi } from '@/api/modules/community'
import { answers, defineFamily, listPage, refuse } from '../../family'
import { followerCount, isFollowing } from '../../friends/follows'
import { memberMarks } from '../../community/member-marks'
import { cardOf, memberById } from '../members'
import { postRecord } from '../../community/post-record'
import { OWN_WORDS, type Post } from '../../community/posts'
import { hasBlocked } from '../../friends/blocks'

/**
 * Works with or without a login: `visitorId` is undefined for a visitor, and each field about the
 * relation between the two has to cope with that.
 */
export default defineFamily({
  routes: {
    'GET /community/users/:id/profile': answers<typeof communityApi.getUserProfile>(({ db, input, visitorId, now }) => {
      const member = memberById(db, input.id())
      // A closed account is refused before any of its posts are read.
      if (member.disabled_at) refuse(REFUSED.memberMissing, '用户不存在')
      // The query needs a number for `me`, so 0 stands in when nobody is logged in.
      const posts = listPage(db, OWN_WORDS, { memberId: member.id, me: visitorId ?? 0 }, input.page(20), (post: Post) =>
        postRecord(db, post, visitorId, now),
      )
      // The page of posts is spread at the top level beside `user`, and its `total` serves again
      // as `topic_count`, which therefore counts all matching posts and not just this page.
      return {
        ...posts,
        user: {
          ...cardOf(member),
          ...memberMarks(db, member, now),
          is_self: member.id === visitorId,
          is_followed: isFollowing(db, visitorId, 'member', member.id),
          is_blocked: visitorId !== undefined && hasBlocked(db, visitorId, member.id),
          followers_count: followerCount(db, 'member', member.id),
          topic_count: posts.total,
          signature: member.signature,
        },
      }
    }),
  },
})
