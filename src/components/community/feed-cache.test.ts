/*
 * Checks that a follow reaches the posts it concerns, both in a list on screen and in the kept
 * feed. The first test joins a list through followPosts and follows from several places; the
 * second loads the modules afresh, as after a restart, and reads the feed from storage.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { platform } from '@tests/platform'
import { brandApi } from '@/api/modules/brand'
import { followApi } from '@/api/modules/follow'
import { normalizeTopics } from '@/subjects/community/topic'
import { saveSession } from '@/utils/auth'
import { followPosts, saveFeed } from './feed-cache'
import { useTopicActions } from './useTopicActions'

it('shows whom one follows in all of their posts, wherever it was done', async () => {
  saveSession('token', { id: 1 })
  let posts = normalizeTopics([
    { id: 1, user_id: 3 },
    { id: 2, _user_type: 'brand', brand_id: 12, user_id: 3 },
    // A server that numbers no brands knows this one by who speaks.
    { id: 3, _user_type: 'brand', homepage_id: 12, user_id: 3 },
    { id: 4, user_id: 12 },
  ])
  const scope = effectScope()
  // followPosts leaves through onScopeDispose, so it needs a scope to run in.
  scope.run(() => followPosts((change) => void (posts = change(posts))))
  const followed = () => posts.filter(({ is_followed }) => is_followed).map(({ id }) => id)
  const { toggleFollow } = useTopicActions()

  platform.api({
    'POST /brand/follow': {},
    'POST /brand/unfollow': {},
    'POST /follow/follow-user': {},
    'DELETE /community/users/3/follow': {},
  })
  await toggleFollow(posts[1]!)
  // Post 4 is by a user whose number is also 12, and must not be taken for the brand.
  expect(followed()).toEqual([2])
  await followApi.followUser(3)
  expect(followed()).toEqual([1, 2, 3])
  // Post 3 has no brand_id, so this goes to user 3 and takes post 1 along.
  await toggleFollow(posts[2]!)
  expect(followed()).toEqual([2])
  await brandApi.unfollow({ brand_id: '12' })
  expect(followed()).toEqual([])
  scope.stop()
})

it.each([
  [1, true],
  // Who follows whom is nothing to the member who logs in next.
  [2, undefined],
])('knows of a follow that member 1 made before member %i looked at the kept feed', async (reader, is_followed) => {
  saveSession('token', { id: reader })
  saveFeed('hot', [{ id: 1, user_id: 7 }])
  platform.api({ 'POST /community/users/7/follow': {} })
  // Empties the module's memory; the cache is imported only after the follow.
  vi.resetModules()
  const session = await import('@/utils/auth')
  session.saveSession('token', { id: 1 })
  await (await import('@/api/modules/community')).communityApi.followUser(7)
  if (reader !== 1) {
    session.clearSession()
    session.saveSession('token', { id: reader })
  }
  const { readFeed } = await import('./feed-cache')
  expect(readFeed('hot')!.list[0]!.is_followed).toBe(is_followed)
})
