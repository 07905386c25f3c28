/*
 * Opens the activity feed on a faked page and checks that likes given on the device outlast a
 * reload, send no request themselves, and that a new filter clears the old entries before its
 * answer arrives.
 */
import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { tellChange } from '@/utils/request/changes'
import { activityReward, useTaskActivities } from './useTaskActivities'

it('keeps likes on the device, and empties the list for another filter at once', async () => {
  // Both entries have the id 1 and differ only in type, so a like must reach just the one.
  platform.api({
    'GET /tasks/activities': [
      { id: 1, type: 'completed', likes: 4 },
      { id: 1, type: 'started', reward: 0, reward_integral: 15 },
    ],
  })
  const { model: feed, page } = await openModel(useTaskActivities)
  // The first entry names no reward and gives 0; the second has a reward of 0 and falls back on
  // its 15.
  expect(feed.items.value.map(activityReward)).toEqual([0, 15])
  feed.toggleLike(feed.items.value[0]!)
  expect(feed.items.value.map(({ likes, is_liked }) => [likes, is_liked])).toEqual([
    [5, true],
    [0, false],
  ])
  feed.toggleLike(feed.items.value[0]!)
  expect(feed.items.value[0]).toMatchObject({ likes: 4, is_liked: false })
  expect(platform.requests).toHaveLength(1)

  // Whoever has taken a task from here comes back to the same list.
  feed.toggleLike(feed.items.value[0]!)
  tellChange()
  await callHook(page, 'show')
  expect(platform.requests).toHaveLength(2)
  // The server still answers with 4 likes, so the 5 shows that the like from before the reload was
  // put back.
  expect(feed.items.value[0]).toMatchObject({ likes: 5, is_liked: true })

  feed.filter.value = 'nearby'
  const loading = feed.reset()
  // Checked before the load is awaited, as the old entries must be gone at once.
  expect(feed.items.value).toEqual([])
  await loading
  expect(platform.requests[2]).toMatchObject({ data: { filter: 'nearby', page: 1, page_size: 20 } })
})
