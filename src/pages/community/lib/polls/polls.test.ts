import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { voteCard } from './poll'
import { usePolls } from './usePolls'
import { unbroken } from '@tests/unbroken'

const poll = (id: number, fields: object = {}) => ({
  id,
  title: '早上的第一杯，喝什么？',
  created_at: '2025-03-14 10:00:00',
  status: 1,
  options: [
    { id: 11, name: '咖啡', votes: 1 },
    { id: 12, name: '茶', votes: 2 },
  ],
  total_votes: 3,
  ...fields,
})
const percents = ({ options }: { options: { percent: number }[] }) => options.map(({ percent }) => percent)

beforeEach(() => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('reads a poll, answered or not', () => {
  expect(voteCard(poll(1))).toMatchObject({
    time: unbroken('2025 年 3 月 14 日'),
    isOpen: true,
    choice: -1,
    options: [{ percent: 33 }, { percent: 67 }],
  })
  expect(percents(voteCard(poll(1, { total_votes: 0 })))).toEqual([0, 0])
  expect(voteCard(poll(1, { status: 2, my_option_id: 12 }))).toMatchObject({ isOpen: false, choice: 1 })
  expect(voteCard({ id: 1 })).toMatchObject({ title: '', desc: '', time: '', options: [], totalVotes: 0 })
})

it('shows in each tab what belongs there', async () => {
  const { cards, choose, refresh, state } = usePolls()
  platform.api({ 'GET /votes': { list: [poll(1), poll(2, { status: 0 }), poll(3, { my_option_id: 11 })] } })
  const ids = () => cards.value.map(({ id }) => id)
  await refresh()
  expect([ids(), state.value]).toEqual([[1, 3], 'end'])
  await choose('joined')
  // A list need not say again what the member has answered.
  expect(cards.value).toMatchObject([1, 2, 3].map((id) => ({ id, isAnswered: true })))
  await choose('ended')
  expect(ids()).toEqual([2])
})

it('reads on where a whole page belongs to another tab', async () => {
  const ended = Array.from({ length: 10 }, (_, index) => poll(index + 1, { status: 0 }))
  platform.api({ 'GET /votes': ({ data }: { data: { page: number } }) => ({ list: Number(data.page) === 1 ? ended : [poll(11)] }) })
  const { cards, refresh, state } = usePolls()
  await refresh()
  expect([cards.value.map(({ id }) => id), state.value]).toEqual([[11], 'end'])
})

it('marks a card once the vote has arrived, whether newer figures come or not', async () => {
  const { cards, refresh, vote } = usePolls()
  platform.api({ 'GET /votes': { list: [poll(1)] }, 'POST /vote/1/submit': fail(400, '投票已经结束了') })
  await refresh()
  await vote(cards.value[0]!, 0)
  expect(cards.value[0]).toMatchObject({ choice: -1 })

  platform.api({ 'POST /vote/1/submit': {}, 'GET /vote/1': fail(500, '', 500) })
  await vote(cards.value[0]!, 0)
  await flushPromises()
  expect(cards.value[0]).toMatchObject({ choice: 0, totalVotes: 3, options: [{ votes: 1 }, { votes: 2 }] })

  // A second tap sends nothing.
  const sent = platform.requests.length
  await vote(cards.value[0]!, 1)
  expect(platform.requests).toHaveLength(sent)

  // Nor does a list that says nothing of the vote take it back.
  await refresh()
  expect(cards.value[0]).toMatchObject({ choice: 0, isAnswered: true })
})
