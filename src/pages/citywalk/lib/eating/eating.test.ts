import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { foodApi, type FoodBoards, type FoodShop } from '@/api/modules/food'
import type { RankEntry } from '@/api/modules/rank'
import { openModel } from '@tests/open-page'
import { boardsIn, partsOf } from './board-rows'
import { addressesOf, joined, picturesOf } from './food-shop'
import { plainKey } from './plain-key'
import { subjectsOf } from './useCityBoard'
import { useClaim } from './useClaim'
import { useFoodBoards } from './useFoodBoards'

beforeEach(() => void vi.restoreAllMocks())

const provinces = [
  { name: '福建省', cities: [{ name: '厦门', shops: 0, available: false }] },
  {
    name: '广东省',
    cities: [
      { name: '深圳', shops: 0, available: false },
      { name: '广州', shops: 12, available: true },
    ],
  },
]
const boardsOf = (shops: number) => ({ stats: { shops }, provinces }) as unknown as FoodBoards

it('keeps what an answer leaves out, and shows a drawn front without photos', () => {
  const first = joined({ id: 7, name: '临水人家', phone: '0571', scores: { taste: 4 } as FoodShop['scores'] })
  const next = joined({ id: 7, enrichment: { photos: [{ url: '/a.png' }, { url: '' }] } }, first)
  expect(next).toMatchObject({ name: '临水人家', phone: '0571', images: ['/a.png'], scores: { taste: 4, overall: null } })
  expect(picturesOf(first)[0]).toContain('id=7&kind=hero')

  const foreign = {
    id: 7,
    scores: { overall: '4.5', taste: null },
    enrichment: { formatted_address: '杭州湖滨路 1 号', rating: '4.2' },
    my_review: null,
  }
  const read = joined(foreign as unknown as FoodShop)
  expect([read.scores, read.enrichment?.rating, addressesOf(read)]).toMatchObject([{ overall: 4.5, taste: null }, 4.2, '杭州湖滨路 1 号'])
})

it('shows the boards of the city that the pickers name', async () => {
  const get = vi.spyOn(foodApi, 'getFoodBoards').mockImplementation(async ({ city }) => boardsOf(city === '广州' ? 12 : 0))
  const { model } = await openModel(useFoodBoards)
  await model.start({ city: '拉萨市' })
  expect([model.city.value, model.boards.value?.stats?.shops]).toEqual(['广州', 12])
  await model.reload()
  expect([model.city.value, model.boards.value?.stats?.shops]).toEqual(['广州', 12])
  await model.chooseProvince('福建省')
  expect([model.city.value, model.boards.value?.stats?.shops]).toEqual(['厦门', 0])

  let answer: (boards: FoodBoards) => void = () => {}
  get.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  const slow = model.choose('深圳')
  await model.choose('广州')
  answer(boardsOf(99))
  await slow
  expect(model.boards.value?.stats?.shops).toBe(12)
})

it('counts hotpot places as such', () => {
  const zones = [{ zone_key: 'a', zone_name: '东山口', city: '广州', n: 2, avg_score: 0, avg_price: 90 }]
  expect(partsOf({ zones }, 'zone', 'hotpot')[0]!.rows[0]!.note).toBe('广州 · 2 家火锅 · 均分 -- · 人均 90 元')
  expect(partsOf({ zones }, 'price', 'bbq')).toEqual([])
  const half = boardsIn({ data: { stats: null, hot: null, price_bands: [{ label: '50 元以内', shops: null }] } })
  expect([half.stats.shops, partsOf(half, 'hot', 'bbq'), partsOf(half, 'price', 'bbq')]).toMatchObject([
    0,
    [],
    [{ title: '50 元以内', rows: [] }],
  ])
})

it('ranks only what belongs to the city and the board', () => {
  const entry = (subject: object) => ({ subject }) as RankEntry
  const rows = subjectsOf(
    [
      entry({ id: 1, name: ' 甲 ', type: 'hotel', city: '上海市' }),
      entry({ id: 2, name: '乙', type: 'mall', city: '上海' }),
      entry({ id: 3, name: '丙', city: '杭州' }),
      entry({ id: 4, name: '', city: '上海' }),
      entry({ id: 5, name: '丁', city: '上海', rating: '4.8' }),
      entry(null as never),
    ],
    'hotel',
    '上海',
  )
  expect(rows.map(({ id, name, rating }) => [id, name, rating])).toEqual([
    [1, '甲', 0],
    [5, '丁', 4.8],
  ])
})

it('says what a claim lacks, and overwrites nothing that was typed', async () => {
  vi.spyOn(foodApi, 'getFoodShop').mockResolvedValue({
    shop: { id: 7, name: '临水人家（湖滨店）', brand: { name: '临水人家' } } as FoodShop,
  })
  const { model } = await openModel(useClaim)
  model.form.contact_name = '小满'
  await model.open(7)
  await flushPromises()
  expect(model.form).toMatchObject({ contact_name: '小满', subject_name: '临水人家' })
  model.form.contact_mobile = '12800000001'
  expect(model.problem.value).toBe('wrongMobile')
  model.form.contact_mobile = ' 13800000001 '
  expect(model.problem.value).toBe('noProof')
})

it.each([
  ['hongtang', 'hongtang'],
  ['%25E6%25B1%25A4', '汤'],
  ['100%', '100%'],
])('reads the key %s', (text, key) => expect(plainKey(text)).toBe(key))
