/*
 * Runs the topic composables and the readers of a topic's fields against canned server answers.
 * Each test hands its answers to `platform.api`, drives the composable as a page would, and
 * compares the refs that a page shows. Answers given later are added to earlier ones, so a route
 * keeps its answer until it is replaced.
 */
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { communityApi } from '@/api/modules/community'
import { membersOf, nameOf, postsOf } from './topic'
import { useTopic } from './useTopic'
import { useTopicList } from './useTopicList'

it('reads a topic under whichever names it comes', () => {
  // A zero under the first name doesn't hide the 7 under the second, and '12' comes out as a
  // number.
  const topic = { id: 1, title: '早起的人', post_count: 0, postCount: 7, participants: '12' }
  expect([nameOf(topic), postsOf(topic), membersOf(topic)]).toEqual(['早起的人', 7, 12])
})

it('says that a topic is gone where the server refuses it, and keeps one that a later answer leaves out', async () => {
  // Taken in turn: `load` meets the refusal, the first `refresh` finds 茶, and the second gets an
  // empty list, which leaves the topic standing.
  const answers: object[] = [fail(404, '话题不存在'), { list: [{ id: 3, name: '茶' }] }, { list: [] }]
  platform.api({ 'GET /content/topics': () => answers.shift(), 'GET /content-topic/list': [] })
  const { topic, state, load, refresh } = useTopic()
  await load('3')
  const first = state.value
  await refresh()
  await refresh()
  expect([first, state.value, topic.value?.name]).toEqual(['missing', 'ready', '茶'])
})

it('leads from the tags of its posts to other topics alone', async () => {
  const tagged = {
    id: 1,
    tags: ['茶', '早起'],
    topics: [
      { id: 3, name: '茶' },
      { id: 4, name: '早起' },
    ],
  }
  platform.api({ 'GET /content/topics': [{ id: 3, name: '茶' }], 'GET /content-topic/list': [tagged] })
  const { posts, load } = useTopic()
  await load('3')
  // Topic 3 is the one that is open, so only 4 is left to lead to; the tags stay whole.
  expect(posts.items.value).toMatchObject([{ tags: ['茶', '早起'], topics: [{ id: 4 }] }])
})

it('searches, keeps what it showed when that fails, and goes back to a category', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { items, state, text, isSearched, ...topics } = useTopicList((category) => communityApi.getTopicList({ category }))
  platform.api({ 'GET /community/topics': { list: [{ id: 1 }] }, 'GET /community/all-topics': fail(500, '', 500) })
  await topics.refresh()
  text.value = ' 茶'
  await topics.search()
  // The failed search changes the state alone: the category's topic still stands there.
  expect([items.value, state.value]).toEqual([[{ id: 1 }], 'error'])

  platform.api({ 'GET /community/all-topics': { list: [{ id: 2 }] } })
  await topics.loadMore()
  expect([items.value, isSearched.value]).toEqual([[{ id: 2 }], true])
  await topics.choose('food')
  expect([items.value, isSearched.value, text.value]).toEqual([[{ id: 1 }], false, ' 茶'])

  // `goOn` holds back the search's answer until a category has been chosen. The late topic 2 must
  // then neither replace topic 1 nor mark the list as searched.
  let goOn: (answer: unknown) => void = () => {}
  platform.api({ 'GET /community/all-topics': () => new Promise((resolve) => (goOn = resolve)) })
  const late = topics.search()
  await topics.choose('food')
  goOn({ list: [{ id: 2 }] })
  await late
  expect([items.value, isSearched.value]).toEqual([[{ id: 1 }], false])

  // Blanks trim to an empty keyword, so the category chosen last, 'food', is read again.
  text.value = '  '
  await topics.search()
  expect([items.value, isSearched.value]).toEqual([[{ id: 1 }], false])
})
