import { beforeEach, expect, it, vi } from 'vitest'
import { exchangeApi, type ProductQuery } from '@/api/modules/exchange'
import { useShowcase } from './useShowcase'

const SHELVES: Record<number, string[]> = { 3: ['拿铁券', '汤圆'], 302: ['拿铁券'] }
const answer = ({ showcase }: ProductQuery = {}) => ({
  list: (showcase ? (SHELVES[showcase] ?? []) : ['茶壶']).map((name, id) => ({ id: id + 1, name })),
})
const listProducts = vi.fn((query?: ProductQuery): Promise<unknown> => Promise.resolve(answer(query)))

beforeEach(() => {
  listProducts.mockClear()
  vi.spyOn(exchangeApi, 'getShowcase').mockResolvedValue([
    { id: 3, product_count: 2, images: ['latte'] },
    { id: 9, product_count: 7, images: ['pot', 'vase'] },
  ])
  vi.spyOn(exchangeApi, 'getProductList').mockImplementation(listProducts as never)
})
const names = ({ products }: ReturnType<typeof useShowcase>) => products.value.map(({ name }) => name)

it('begins with the first kind, and lends it what others take while it is empty', async () => {
  const showcase = useShowcase()
  await showcase.load()
  expect([showcase.parts.value.length, showcase.isOthers.value, showcase.count.value, names(showcase)]).toEqual([4, true, 0, ['茶壶']])
  await showcase.selectCategory(3)
  await showcase.selectPart(302)
  expect([showcase.isOthers.value, names(showcase)]).toEqual([false, ['拿铁券']])
  await showcase.load()
  expect([showcase.category.value.id, showcase.partId.value]).toEqual([1, undefined])
})

it('gives the fullest kinds more of the wall, in the order that they have', async () => {
  const showcase = useShowcase()
  expect(showcase.wall.value.every(({ size }) => !size)).toBe(true)
  await showcase.load()
  expect(showcase.wall.value.flatMap(({ id, size, count }) => (size ? [[id, size, count]] : []))).toEqual([
    [3, 'wide', 2],
    [9, 'most', 7],
  ])
})

it('shows the kind chosen last, and no other in its place when it did not load', async () => {
  const showcase = useShowcase()
  let late: (value: unknown) => void = () => {}
  listProducts.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        late = resolve
      }),
  )
  const first = showcase.selectCategory(2)
  await showcase.selectCategory(3)
  late({ list: [{ id: 9, name: '皂' }] })
  await first
  expect(names(showcase)).toEqual(['拿铁券', '汤圆'])
  listProducts.mockRejectedValueOnce(new Error('offline'))
  await showcase.selectCategory(5)
  expect([showcase.parts.value, showcase.count.value, showcase.hasFailed.value]).toEqual([[], 0, true])
})

it('offers another try after six seconds', async () => {
  vi.useFakeTimers()
  listProducts.mockReturnValueOnce(new Promise(() => {}))
  const showcase = useShowcase()
  void showcase.load()
  vi.advanceTimersByTime(6000)
  expect([showcase.loading.value, showcase.isChoosing.value, showcase.hasFailed.value]).toEqual([false, false, true])
  vi.useRealTimers()
})
