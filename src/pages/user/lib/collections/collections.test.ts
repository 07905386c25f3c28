import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { callHook, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { OwnedProp } from '@/api/modules/collections'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import { shortCount } from '@/utils/short-count'
import { groupByDate, whenWas } from './days'
import FavoritePosts from '../../favorites-content.vue'
import FavoritePost from './FavoritePost.vue'
import { toFavoriteProduct } from './favorites'
import { sortPosts } from './posts'
import { namesOf } from './reviews'
import { useProps } from './useProps'
import { eachAlone, useRemoval } from './useRemoval'
import { unbroken } from '@tests/unbroken'

const WORDS = { question: { title: '?', yes: 'y', no: 'n' }, done: 'done', failed: 'failed' }
const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
})

it('takes out what the server has let go, and keeps the rest ticked', async () => {
  const items = shallowRef([1, 2, 3].map((id) => ({ id })))
  const reload = vi.fn(() => Promise.resolve())
  const removal = useRemoval(
    { items, reload },
    eachAlone(({ id }) => (id === 2 ? Promise.reject(new Error('offline')) : Promise.resolve())),
  )
  removal.manage(true)
  removal.toggleAll()
  expect(removal.bar.value.all).toBe(true)
  removal.toggle({ id: 3 })

  platform.answers('showModal', { confirm: false })
  await removal.take(removal.selected.value, WORDS)
  expect([items.value.length, reload.mock.calls.length]).toEqual([3, 0])

  platform.answers('showModal', { confirm: true })
  await removal.take(removal.selected.value, WORDS)
  expect([items.value, removal.selected.value]).toEqual([[{ id: 2 }, { id: 3 }], [{ id: 2 }]])
  expect([toasts().at(-1), reload.mock.calls.length, removal.isManaging.value]).toEqual(['failed', 1, true])
})

it('keeps the props where they do not load again after one was put on', async () => {
  platform.api({
    'GET /integral/props/my': [{ id: 1, prop_name: '', prop_type: 'frame', quantity: 1, is_equipped: false }],
    'POST /integral/props/1/equip': { message: 'ok' },
  })
  platform.answers('showModal', { confirm: true })
  const props = useProps()
  await props.read()
  props.choose('frame')
  platform.api({ 'GET /integral/props/my': fail(500, '', 500), 'POST /integral/props/1/equip': { message: 'ok' } })
  await props.toggle(props.shown.value[0]!)
  expect([props.isHeld.value, props.shown.value.map(({ is_equipped }) => is_equipped)]).toEqual([true, [true]])
})

it('loads again for another kind once only one kind is held', async () => {
  const prop = (id: number, prop_type: string): OwnedProp => ({ id, prop_name: '', prop_type, quantity: 1, is_equipped: id === 1 })
  const all = [prop(1, 'frame'), prop(2, 'frame'), prop(3, 'theme')]
  platform.api({
    'GET /integral/props/my': ({ data }: { data?: { prop_type?: string } }) =>
      all.filter(({ prop_type }) => !data?.prop_type || data.prop_type === prop_type),
    'POST /integral/props/2/equip': { message: 'ok' },
  })
  platform.answers('showModal', { confirm: true })
  const props = useProps()
  await props.read()
  props.choose('frame')
  expect([props.shown.value.length, props.figures.value]).toEqual([2, { all: 3, equipped: 1, types: 2 }])

  await props.toggle(all[1]!)
  await flushPromises()
  expect(props.figures.value).toEqual({ all: 2, equipped: 1, types: 1 })
  props.choose('theme')
  expect(props.isHeld.value).toBe(false)
  await flushPromises()
  expect([props.isHeld.value, props.shown.value.map(({ id }) => id)]).toEqual([true, [3]])

  platform.api({ 'GET /integral/props/my': fail(500, '', 500) })
  await props.read()
  expect(props.shown.value).toHaveLength(1)
})

it.each([
  [
    { id: '7', name: '', title: '壶', integral_price: 0, points: 50 },
    { id: 7, title: '壶', points: 0, image: '' },
  ],
  [
    { image: 'a/b.png', cash: '9.9' },
    { id: 0, title: '收藏商品', image: `${siteRoot}/a/b.png`, cash: 9.9, marketPrice: 0 },
  ],
  [
    { main_image: 'HTTPS://x.cn/a.png', cash_price: 5 },
    { image: 'HTTPS://x.cn/a.png', marketPrice: 5 },
  ],
])('reads the kept product %j', (row, expected) => expect(toFavoriteProduct(row)).toMatchObject(expected))

it('sorts posts by when they were kept, by the words for it, or by how many saw them', () => {
  const posts = [
    { id: 1, favorite_time: '昨天', views: 5 },
    { id: 2, favorite_time: '1个月前', views: 9 },
    { id: 3, favorite_time: '3周前' },
    { id: 4, favorited_at: '2026-03-01 08:00:00' },
    { id: 5, favorited_at: '2026-03-02 08:00:00' },
  ]
  expect(sortPosts(posts, 'time').map(({ id }) => id)).toEqual([5, 4, 3, 2, 1])
  expect(sortPosts(posts, 'hot')[0]!.id).toBe(2)
  expect([undefined, 999, 1500, 10_000, 12_840, 1_500_000].map(shortCount)).toEqual(['0', '999', '1,500', '1万', '1.3万', '150万'])
})

it('keeps saved posts in the order that the member chose when they are read anew', async () => {
  platform.api({ 'GET /community/posts': { list: [3, 9].map((views) => ({ id: views, title: `${views}`, views })), last_page: 2 } })
  const page = await openPage(FavoritePosts)
  const order = () => page.findAllComponents(FavoritePost).map((card) => card.props('post').id)
  await page.get('.pk-hit').trigger('click')
  expect(order()).toEqual([9, 3])
  uni.$emit('ws:notification', {})
  await flushPromises()
  expect(order()).toEqual([9, 3])
  // Whoever reads on finds what follows below, not above what they have read.
  platform.api({ 'GET /community/posts': { list: [{ id: 20, views: 20 }] } })
  await callHook(page, 'reachBottom')
  expect(order()).toEqual([9, 3, 20])
})

it('puts entries under their days, by the clocks of China', () => {
  const now = Date.parse('2026-03-05T01:00:00+08:00')
  expect(['2026-03-05 00:30:00', '2026-03-04 23:00:00', '2026-03-02 10:00:00'].map((time) => whenWas(time, now))).toEqual([
    { date: '今天', time: '30 分钟前' },
    { date: '昨天', time: '昨天 23:00' },
    { date: '3 天前', time: unbroken('3 月 2 日') },
  ])
  const groups = groupByDate(['今天', '昨天', '今天'].map((date) => ({ date, time: '' })))
  expect(groups.map(({ date, entries }) => [date, entries.length])).toEqual([
    ['今天', 2],
    ['昨天', 1],
  ])
})

it('names two products on the shared card, each once', () =>
  expect(
    namesOf(['手作粗陶茶壶，大', '手作粗陶茶壶，小', '', '汤圆', '伞'].map((product_name, id) => ({ id, product_name, status: '' }))),
  ).toEqual(['手作粗陶茶壶', '汤圆']))
