import { beforeEach, describe, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { campusApi } from '@/api/modules/campus'
import { citywalkApi } from '@/api/modules/citywalk'
import { exchangeApi } from '@/api/modules/exchange'
import { searchApi } from '@/api/modules/search'
import { saveSession } from '@/utils/auth'
import { citywalkRoute, universitiesOf } from './places'
import { enrich, nameKey, normalizeSearchProduct, normalizeSearchTask, normalizeSuggestions } from './results'
import { useSearch } from './useSearch'
import { useSuggestions } from './useSuggestions'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (url: string) => !url.includes('/spot') }))

const answer = (api: object, name: string, value: unknown) =>
  vi
    .spyOn(api as Record<string, () => unknown>, name)
    .mockImplementation(() => (value instanceof Error ? Promise.reject(value) : Promise.resolve(value)))
const broken = new Error('offline')

beforeEach(() => {
  platform.storage.clear()
  answer(searchApi, 'searchByType', { list: [] })
  answer(searchApi, 'getSuggestions', { list: [] })
  answer(exchangeApi, 'getProductList', { list: [] })
  answer(citywalkApi, 'searchCitywalk', { groups: [], total: 0 })
  answer(campusApi, 'getUniversities', { list: [] })
})

describe('records', () => {
  it('fills a mall card from the mall, never that of a brand shop', () => {
    const mall = new Map([[nameKey('陶 茶壶'), { image: 'https://x/a.png', integral_price: 680, price: 9.9, sales_count: 3 }]])
    const fill = (source?: string) => enrich(normalizeSearchProduct({ id: 1, name: '陶茶壶', source, integral_price: 0, points: 5 }), mall)
    expect(fill()).toMatchObject({ points: 680, cash: 9.9, image: 'https://x/a.png', salesText: '已兑换 3 件' })
    expect(fill('merchant')).toMatchObject({ points: 0, cash: 0, image: '', salesText: '' })
  })

  it('names what a task brings', () => {
    expect([{ reward_integral: 5, reward_cash: 1 }, { reward_cash: 1.5 }, {}].map((task) => normalizeSearchTask(task).rewardText)).toEqual([
      '奖励 5 金蛋',
      '奖励 ¥1.50',
      '去做任务',
    ])
  })

  it('reads suggestions in all their forms', () => {
    expect(
      normalizeSuggestions([
        '茶壶',
        { name: '喝茶', type: 'content', count: 3 },
        { type: 'task' },
        { keyword: 'x', type: 'constructor' },
      ]).map(({ keyword, type, countText }) => [keyword, type, countText]),
    ).toEqual([
      ['茶壶', 'product', '商品 0 个'],
      ['喝茶', 'topic', '话题 3 条'],
    ])
  })

  it('keeps universities with a key and a name', () => {
    const [school, ...others] = universitiesOf([
      { school_id: 7, school_name: ' 江南大学 ', city: '无锡', level_tags: '211，双一流/本科' },
      { key: 'a' },
      { name: '无名' },
    ])
    expect(others).toEqual([])
    expect(school).toMatchObject({
      id: '7',
      title: '江南大学',
      levelTags: ['211', '双一流', '本科'],
      zone: { zone_key: '', city: '无锡', distance_m: null },
    })
  })

  it.each([
    [
      { type: 'district', city: '杭州', title: '西湖区' },
      `/pages/citywalk/index?city=${encodeURIComponent('杭州')}&keyword=${encodeURIComponent('西湖区')}`,
    ],
    [{ type: 'zone', id: 'a&b' }, '/pages/citywalk/detail?key=a%26b'],
    [{ type: 'food', id: 3 }, '/pages/citywalk/food-shop?id=3'],
    [{ type: 'mall' }, '/pages/citywalk/spot?id='],
    [{ id: 1 }, ''],
  ])('%j leads to %s', (item, route) => expect(citywalkRoute(item)).toBe(route))
})

describe('a search', () => {
  const open = () => useSearch({ onStart: () => {} })
  const run = async (search: ReturnType<typeof open>, word: string) => {
    search.keyword.value = word
    await search.runSearch()
  }

  it('remembers the last ten words, each once', async () => {
    const search = open()
    search.readHistory()
    for (const word of ['  ', ...Array.from({ length: 11 }, (_, index) => `词${index}`), '词5']) await run(search, word)
    expect(platform.storage.get('search_history')).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2, 1].map((index) => `词${index}`))
  })

  it('shows a visitor who has logged in meanwhile what they pay, and keeps what was found until then', async () => {
    const { page, model: search } = await openModel(open)
    const foundAt = (price: number) => answer(searchApi, 'searchByType', { list: [{ id: 9, type: 'product', name: '龙井', price }] })
    const price = () => search.found.results[0]?.cash
    foundAt(20)
    await run(search, '龙井')
    foundAt(18)
    saveSession('token', {})
    const isBack = callHook(page, 'show')
    expect([search.found.isSearching, price()]).toEqual([false, 20])
    await isBack
    expect(price()).toBe(18)
  })

  it('fails only when nothing answers, and keeps what another order of the same word showed', async () => {
    const search = open()
    answer(searchApi, 'searchByType', broken)
    answer(citywalkApi, 'searchCitywalk', {
      groups: [
        { key: 'zone', items: [{ id: 'a', title: '湖滨' }] },
        { key: 'sight', items: [{ id: 1 }] },
      ],
      total: 30,
    })
    await run(search, '湖滨')
    expect([search.found.hasFailed, search.found.total, search.found.groups.map(({ label }) => label)]).toEqual([false, 30, ['街区']])
    for (const name of ['searchCitywalk', 'getUniversities']) answer(name === 'searchCitywalk' ? citywalkApi : campusApi, name, broken)
    search.sort.value = 'price'
    await run(search, '湖滨')
    expect([search.found.hasFailed, search.found.groups.length, search.sort.value]).toEqual([true, 1, 'composite'])
    await run(search, '别的')
    expect([search.isEmpty.value, search.found.total]).toEqual([true, 0])
    // Some servers have nothing to say where nothing was found.
    for (const [api, name] of [
      [searchApi, 'searchByType'],
      [citywalkApi, 'searchCitywalk'],
      [campusApi, 'getUniversities'],
    ] as const)
      answer(api, name, null)
    await run(search, '没有的')
    expect([search.isEmpty.value, search.found.hasFailed]).toEqual([true, false])
  })

  it('shows the word searched last', async () => {
    const search = open()
    let late = (value: unknown) => void value
    vi.spyOn(exchangeApi, 'getProductList').mockImplementationOnce(
      () =>
        new Promise((resolve) => {
          late = resolve as never
        }),
    )
    answer(searchApi, 'searchByType', { list: [{ id: 1, name: '茶' }] })
    const first = run(search, '咖啡')
    answer(searchApi, 'searchByType', { list: [] })
    await run(search, '茶')
    late({ list: [] })
    await first
    expect([search.found.asked, search.found.results.length, search.found.isSearching]).toEqual(['茶', 0, false])
  })
})

describe('suggestions', () => {
  it('ask no products for a school, and leave when there are none', async () => {
    const steps: [number, () => unknown][] = []
    const panel = useSuggestions((delay, step) => {
      steps.push([delay, step])
      return () => {}
    })
    await panel.loadSuggestions('浙江大学')
    expect(searchApi.getSuggestions).not.toHaveBeenCalled()
    expect(panel.isPanelVisible.value).toBe(true)
    expect(steps.map(([delay]) => delay)).toEqual([1200])
    steps[0]![1]()
    expect(panel.isPanelVisible.value).toBe(false)
  })

  it('drop a late answer, also after the search has begun', async () => {
    const panel = useSuggestions(() => () => {})
    answer(searchApi, 'getSuggestions', { list: ['旧'] })
    const old = panel.loadSuggestions('旧')
    panel.close()
    await old
    expect([panel.isPanelVisible.value, panel.suggestions.value]).toEqual([false, []])
  })
})
