import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { gameApi } from '@/api/modules/game'
import { normaliseGameRecord } from './records'
import { useGameFeed } from './useGameFeed'
import { useGameRecords } from './useGameRecords'

it.each([
  [{ reward_points: -30, cost_points: 5 }, 'gain', 30],
  [{ reward: 0, cost_points: 20 }, 'consume', 20],
  [{ reward_integral: 0 }, 'none', 0],
])('reads what a round of %j brought', (record, type, points) => {
  expect(normaliseGameRecord(record)).toMatchObject({ type, points, time: '刚刚' })
})

it('reads names, codes and pictures under all their names', () => {
  expect(normaliseGameRecord({ record_id: 4, name: '刮刮乐', game_id: 'scratch-card', icon: '//x.test/a.png' })).toMatchObject({
    id: 4,
    name: '刮刮乐',
    gameCode: 'guaguale',
    iconUrl: '//x.test/a.png',
  })
  expect(normaliseGameRecord({ icon: 'star' }).iconUrl).toBe('')
})

it('loads on while no round of the pages that came belongs under the tab', async () => {
  const page = (current_page: number, cost_points = 0) => ({
    list: Array.from({ length: 20 }, (_, i) => ({ id: current_page * 100 + i, cost_points: i ? 0 : cost_points })),
    pagination: { total: 60, per_page: 20, current_page, last_page: 3 },
  })
  vi.spyOn(gameApi, 'getRecords').mockImplementation(async (query) => page(query!.page!, query!.page === 3 ? 10 : 0) as never)
  const { rows, state, choose } = useGameRecords()
  choose('consume')
  await flushPromises()
  expect(rows.value.map(({ points }) => points)).toEqual([10])
  expect(state.value).toBe('end')
  choose('gain')
  await flushPromises()
  expect([rows.value.length, state.value]).toEqual([0, 'empty'])
})

it('reads what others play when the page comes back, not while somebody reads: their rows would move', async () => {
  platform.api({ 'GET /game/feed': { list: [{ id: 1 }] } })
  const { page } = await openModel(useGameFeed)
  const reads = () => platform.requests.filter(({ path }) => path.endsWith('/feed')).length
  const before = reads()
  uni.$emit('ws:notification', {})
  await flushPromises()
  expect(reads()).toBe(before)
  await callHook(page, 'show')
  expect(reads()).toBe(before + 1)
})
