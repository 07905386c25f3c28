import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useTrialTopic } from './useTrialTopic'

it('keeps a like that the member has given on the page of the post as well', async () => {
  const answer = (liked: boolean, like_count: number) =>
    platform.api({ 'GET /trial/topics/7': { topic: { id: 7, title: '说真话的评价' }, posts: [{ id: 21, liked, like_count }] } })
  const { model: topic } = await openModel(useTrialTopic)
  const shown = () => topic.likesOf(topic.found.value!.posts![0]!)
  answer(false, 5)
  await topic.open('7')
  topic.like(topic.found.value!.posts![0]!)
  expect(shown()).toEqual({ isLiked: true, likes: 6 })

  answer(true, 6)
  await topic.reload()
  expect(shown()).toEqual({ isLiked: true, likes: 6 })
  topic.like(topic.found.value!.posts![0]!)
  expect(shown()).toEqual({ isLiked: false, likes: 5 })
})
