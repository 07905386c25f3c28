import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { rankApi, type CityRankOverview, type RankEntriesPage, type RankEntriesQuery } from '@/api/modules/rank'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import CityBar from './CityBar.vue'
import { groupsOf } from './groups'
import { figuresOf, lineOf, pageOf, scopeName } from './subject'
import { useBoard } from './useBoard'
import { useCityRank } from './useCityRank'
import { usePlaces } from './usePlaces'

beforeEach(() => void vi.restoreAllMocks())

it('remembers the city that the server names, and keeps it when another one does not load', async () => {
  const get = vi.spyOn(rankApi, 'getCityRank').mockResolvedValue({ city: '杭州' } as CityRankOverview)
  const { model } = await openModel(useCityRank)
  await model.start()
  expect([get.mock.lastCall, model.city.value, platform.storage.get('rank_city')]).toEqual([[{}], '杭州', '杭州'])
  await model.start('广州')
  expect(get).toHaveBeenLastCalledWith({ city: '广州' })
  await model.start()
  expect(get).toHaveBeenLastCalledWith({ city: '杭州' })

  get.mockRejectedValueOnce(new Error('offline'))
  await model.choose('上海')
  expect([model.city.value, model.record.value?.city, model.state.value]).toEqual(['杭州', '杭州', 'ready'])
  get.mockResolvedValueOnce({ sections: [] } as unknown as CityRankOverview)
  await model.choose('上海')
  expect([model.city.value, platform.storage.get('rank_city')]).toEqual(['杭州', '杭州'])
  get.mockResolvedValueOnce({} as CityRankOverview)
  await model.choose('广州')
  expect(model.state.value).toBe('ready')
})

it('stays in the city that was chosen while the phone still looked for the member, and has it look again when asked', async () => {
  const get = vi.spyOn(rankApi, 'getCityRank').mockImplementation(async (query) => ({ city: '杭州', ...query }) as CityRankOverview)
  let find: (place: object) => void = () => {}
  platform.answers('getLocation', () => new Promise((resolve) => (find = resolve)))
  const { model } = await openModel(useCityRank)
  const locating = model.locate()
  await flushPromises()
  await model.choose('上海')
  const findFirst = find
  const again = model.locate()
  await flushPromises()
  findFirst({ latitude: 30.3, longitude: 120.1 })
  await locating
  expect([model.city.value, get.mock.calls.length]).toEqual(['上海', 1])
  find({ latitude: 30.3, longitude: 120.1 })
  await again
  expect(model.city.value).toBe('杭州')
})

it('offers the first cities, finds others by a part of their name, and tells only of a new one', async () => {
  const cities = Array.from({ length: 60 }, (_, index) => ({ name: `${index % 3 ? '东' : '西'}城 ${index}`, entries: index }))
  const bar = mount(CityBar, { props: { city: '东城 1', cities } })
  const shown = () => bar.findAll('.city').map((cell) => cell.find('text').text())
  await bar.find('.pill').trigger('click')
  expect(shown()).toHaveLength(12)
  await bar.find('input').trigger('input', { detail: { value: ' 东城 ' } })
  expect(shown()).toHaveLength(30)
  await bar.findAll('.city')[0]!.trigger('click')
  expect([bar.emitted('change'), shown()]).toEqual([undefined, []])
  await bar.find('.pill').trigger('click')
  await bar.findAll('.city')[2]!.trigger('click')
  expect(bar.emitted('change')).toEqual([['东城 2']])
})

it('sorts boards by what one is out for, and leaves out what it does not know', () => {
  const sections = [
    { code: 'a', open: true, group: null as never },
    { code: 'b', group: 'eat' as const },
    { code: 'c', group: 'fly' as 'eat' },
  ]
  expect(groupsOf(sections).map(({ key, hint }) => [key, hint])).toEqual([
    ['eat', '筹备中'],
    ['other', '1 个已开榜'],
  ])
})

it('says of a place only what is known', () => {
  expect(lineOf({ city: '杭州', avg_price: 51.6, integral: 1200 })).toBe('杭州 · 人均 ¥52 · 1,200 枚金蛋')
  expect(figuresOf({ reviews: 0, rating: '4.66' as never, sales: 4209, value_per_100: 3.456 })).toEqual([
    '4.7 分',
    '已兑 4,209 份',
    '每 100 分 3.46 元',
  ])
  expect([scopeName({ scope_key: '杭州|湖滨|东' }), scopeName({ scope_key: '杭州' })]).toEqual(['湖滨|东', '杭州'])
  expect(pageOf({ type: 'constructor' as 'task', id: 1, name: '' })).toBe('')
})

it('reads a board page by page, and shows the newest choice', async () => {
  const total = 45
  const askedQueries: RankEntriesQuery[] = []
  const get = vi.spyOn(rankApi, 'getRankEntries').mockImplementation(async (query) => {
    askedQueries.push(query)
    const first = (query.page! - 1) * 20
    const list = Array.from({ length: Math.min(20, total - first) }, (_, index) => ({ subject: { type: 'sight', id: first + index + 1 } }))
    return { board: { name: query.board }, total, list } as unknown as RankEntriesPage
  })
  const { model, page } = await openModel(useBoard, { board: 'must_play', scope: '杭州' })
  const { items, state } = model.list
  for (const shown of [20, 40, 45, 45]) {
    expect(items.value).toHaveLength(shown)
    await callHook(page, 'reachBottom')
  }
  expect([askedQueries.length, state.value]).toEqual([3, 'end'])

  let answer: (page: RankEntriesPage) => void = () => {}
  get.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  model.choose({ view: 'review', price: 'p1' })
  model.chooseTwin('must_street')
  await flushPromises()
  answer({ board: { name: 'late' }, list: [] } as unknown as RankEntriesPage)
  await flushPromises()
  expect(askedQueries.at(-1)).toEqual({ board: 'must_street', scope: '杭州', view: 'comprehensive', price: 'p1', page: 1, limit: 20 })
  expect([model.board.value.board?.name, model.twins.value.map(({ id }) => id)]).toEqual(['must_street', ['must_street', 'must_play']])
})

it('names what stands on a board also where the server tells its places alone', async () => {
  platform.api({
    'GET /rank/subject': { rankings: [{ board_code: 'must_play', scope_key: '杭州', rank_no: 22 }] },
    'GET /rank/entries': { list: [{ subject: { type: 'sight', id: 7, name: '断桥' } }] },
  })
  const { model } = await openModel(usePlaces)
  model.open({ type: 'sight', id: '7' })
  await vi.waitFor(() => expect(model.record.value?.subject?.name).toBe('断桥'))
  model.open({ type: 'sight', id: '8' })
  await vi.waitFor(() => expect(model.record.value?.subject).toEqual({ type: 'sight', id: 8, name: '' }))
})
