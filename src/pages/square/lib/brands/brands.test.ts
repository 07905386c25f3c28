/*
 * Checks the words and colours of a brand card, then the directory that lists such cards. The card
 * helpers are pure and run through tables of entry and result. The directory runs against faked
 * answers for its two addresses: a test opens it, chooses chips and compares the chips, the shown
 * entries and the state. As choose returns no promise, each choice is followed by flushPromises
 * before anything is compared.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { speak } from '@tests/language'
import { fail, platform } from '@tests/platform'
import { getLocale } from '@/utils/i18n'
import { countsOf, logoColour, taglineOf } from './brand-card'
import { useBrandDirectory } from './useBrandDirectory'

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

it.each([
  [{ task_count: 0, benefit_count: 3, store_count: 9 }, '任务 0 · 权益 3'],
  [{ store_count: 4 }, '门店 4'],
  [{}, ''],
])('counts what a brand has: %j', (entry, line) => expect(countsOf(entry)).toBe(line))

it.each([
  [{ intro: ' 老字号 ' }, '老字号'],
  [{ industry: '餐饮', intro: '老字号', category: '小吃' }, '餐饮，老字号'],
  [{ industry: '餐饮', business_category: '面馆' }, '餐饮 · 面馆'],
  [{ category: '小吃' }, '小吃'],
  [{ category: '全部品牌' }, ''],
])('says in a line what %j is', (entry, line) => expect(taglineOf(entry)).toBe(line))

it.each([
  [{ source_type: 'citywalk_food_brand', category: '酒店' }, '#EA580C'],
  [{ category: '连锁餐饮' }, '#EA580C'],
  [{ industry: '美妆' }, '#E11D48'],
  [{ name: 'A' }, '#4B3FE3'],
])('colours the tile of %j', (entry, from) => expect(logoColour(entry)).toContain(from))

it('keeps the chips while it narrows the list, and shows long lists bit by bit', async () => {
  // Only entry 1 belongs to 邮局, a category that the faked server list does not name, so its chip
  // can come only from the entries.
  const many = Array.from({ length: 130 }, (_, index) => ({ id: index + 1, name: `${index}`, category: index ? '餐饮' : '邮局' }))
  platform.api({ 'GET /geo/square/brands': many, 'GET /geo/square/categories': { categories: ['商场', '餐饮', '餐饮'] } })
  const directory = useBrandDirectory()
  await directory.open()
  // Chips of the server come first, its double 餐饮 counts once, and 邮局 follows from the entries.
  expect([directory.categories.value, directory.shown.value.length, directory.state.value]).toEqual([['商场', '餐饮', '邮局'], 60, 'more'])
  // The limit goes from 60 to 120 to 180, past the 130 entries, and the state falls back from
  // 'more' to 'end'.
  directory.showMore()
  directory.showMore()
  expect([directory.shown.value.length, directory.state.value]).toEqual([130, 'end'])

  directory.choose('邮局')
  await flushPromises()
  // The faked server ignores the category and answers all 130 again, so this passes only because
  // the directory filters by itself.
  expect(directory.shown.value.map(({ id }) => id)).toEqual([1])
  directory.choose('商场')
  await flushPromises()
  expect([directory.state.value, directory.categories.value.length]).toEqual(['empty', 3])

  platform.api({ 'GET /geo/square/brands': fail(500, '', 500) })
  // Going from 商场 back to all is a real change and asks the server again; choosing the current
  // category would return early and never meet the failure.
  directory.choose('')
  await flushPromises()
  expect(directory.state.value).toBe('error')
})

it('begins anew with the categories of another language', async () => {
  // Read anew at each request, so both answers follow the language of that moment.
  const kind = () => (getLocale() === 'en-US' ? 'Shopping' : '零售')
  platform.api({
    'GET /geo/square/brands': () => [{ id: 4, name: '小河粗陶', category: kind() }],
    'GET /geo/square/categories': () => ({ categories: [kind()] }),
  })
  const directory = useBrandDirectory()
  await directory.open()
  directory.choose('零售')
  await flushPromises()
  await speak('en-US')
  await flushPromises()
  // Had 零售 stayed chosen, the entry now called Shopping would no longer fit and nothing would be
  // shown.
  expect([directory.categories.value, directory.shown.value.length]).toEqual([['Shopping'], 1])
  await speak('zh-CN')
})
