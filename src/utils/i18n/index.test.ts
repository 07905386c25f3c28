import { gzipSync, strToU8 } from 'fflate'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { speak } from '@tests/language'
import { platform } from '@tests/platform'

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}))

/** The module chooses its language as it loads. */
async function start(stored: Record<string, unknown> = {}) {
  vi.resetModules()
  for (const [key, value] of Object.entries(stored)) platform.storage.set(key, value)
  const texts = await import('.')
  // Tests have texts of their own.
  return { ...texts, t: texts.t as (key: string, params?: Record<string, unknown>) => string }
}
const english = { appLocale: 'en-US', appLocaleUserSelected: '1', 'i18nPack:en-US': '{"old":{"word":"Old"},"nav":{"home":"Old home"}}' }

/** The words of this build have come, and are in the cache. */
const englishHasCome = () => vi.waitFor(() => expect(`${platform.storage.get('i18nPack:en-US')}`).toContain('"home":"Home"'))

describe('the language at the start', () => {
  it.each([
    ['chosen and cached', english, 'en-US', 3],
    ['never chosen by the member', { ...english, appLocaleUserSelected: '' }, 'zh-CN', 1],
    ['without its cached texts', { ...english, 'i18nPack:en-US': '' }, 'zh-CN', 1],
    ['with a cache that cannot be read', { ...english, 'i18nPack:en-US': '{' }, 'zh-CN', 1],
  ])('%s', async (_, stored, locale, keysLeft) => {
    const { getLocale } = await start(stored)
    expect(getLocale()).toBe(locale)
    expect(platform.storage.size).toBe(keysLeft)
    if (locale === 'en-US') await englishHasCome()
  })

  it('lets the texts of this build replace older ones from the cache', async () => {
    const { t } = await start(english)
    await englishHasCome()
    expect([t('old.word'), t('nav.home')]).toEqual(['Old', 'Home'])
  })
})

it('finds a text, falls back to Chinese and then to the key', async () => {
  const { registerLocale, t } = await start()
  registerLocale('zh-CN', { shop: { stores: '门店 {n}', empty: '空' } }, { merge: true })
  registerLocale('en-US', { shop: { empty: '' } }, { merge: true })
  await speak('en-US')
  expect(t('shop.empty')).toBe('')
  expect(t('shop.stores', { n: 3 })).toBe('门店 3')
  expect([t('shop.stores', {}), t('shop.stores', { n: undefined })]).toEqual(['门店 {n}', '门店 –'])
  expect(t('shop.toString')).toBe('shop.toString')
  expect(t('common.cancel')).toBe('Cancel')
})

it('writes counts with their thousands, but years and numbers of things as they are', async () => {
  const { registerLocale, t } = await start()
  registerLocale('zh-CN', { shop: { sold: '{y}: {n} ({id})' } }, { merge: true })
  expect(t('shop.sold', { y: 2026, n: 1023, id: 1023 })).toBe('2026: 1,023 (1023)')
})

it('calls cities in each language by the name that they have there', async () => {
  const { registerLocale, sayRegion, t } = await start()
  registerLocale('zh-CN', { shop: { to: '→ {city}' } }, { merge: true })
  const cityTexts = () => ['杭州', '苏州市', '丽水'].map((city) => t('shop.to', { city }))
  const lying = () => [sayRegion('浙江省', '杭州市', '西湖区'), sayRegion('杭州 · 西湖'), sayRegion(undefined, '')]
  expect(cityTexts()).toEqual(['→ 杭州', '→ 苏州市', '→ 丽水'])
  expect(lying()).toEqual(['浙江省 · 杭州市 · 西湖区', '杭州 · 西湖', ''])
  await speak('en-US')
  expect(cityTexts()).toEqual(['→ Hangzhou', '→ Suzhou', '→ 丽水'])
  expect(lying()).toEqual(['Zhejiang · Hangzhou · Xihu', 'Hangzhou · 西湖', ''])
})

it.each([
  ['Pay by {time}, or not at all', 'Today 18:05', 'Pay by today 18:05, or not at all'],
  ['Paid: {time}', 'Today 18:05', 'Paid: Today 18:05'],
  ['{time} at the shop', 'Tomorrow', 'Tomorrow at the shop'],
  ['Join {time}', "Today's Walk", "Join Today's Walk"],
])('fits a spoken day into "%s"', async (text, time, expected) => {
  const { registerLocale, t } = await start()
  registerLocale('zh-CN', { shop: { text } }, { merge: true })
  expect(t('shop.text', { time })).toBe(expected)
})

it('counts things in the words of the text', async () => {
  const { registerLocale, t } = await start()
  registerLocale('zh-CN', { shop: { left: '{n} {n:day|days} left' } }, { merge: true })
  expect([1, '1', 0, 21].map((n) => t('shop.left', { n }))).toEqual(['1 day left', '1 day left', '0 days left', '21 days left'])
})

it('adds blocks of texts to those of the same name, and caches only what was added', async () => {
  const { registerCompressed, registerLocale, t } = await start()
  const packed = btoa(String.fromCharCode(...gzipSync(strToU8('{"shop":{"open":"营业中"}}'))))
  expect(registerLocale('zh-CN', { shop: { name: '店' } }, { merge: true, cache: true })).toBe(true)
  expect(registerCompressed('zh-CN', packed, { merge: true })).toBe(true)
  expect([t('shop.name'), t('shop.open'), t('common.cancel')]).toEqual(['店', '营业中', '取消'])
  expect(platform.storage.get('i18nPack:zh-CN')).toBe('{"shop":{"name":"店"}}')

  expect(registerCompressed('zh-CN', 'broken', { merge: true })).toBe(false)
  expect(registerLocale('', {})).toBe(false)
})

it('switches: stores the choice, tells the app, renames the tabs and the open page', async () => {
  const { setLocale, getLocale } = await start()
  const heard = vi.fn()
  uni.$on('localeChanged', heard)
  expect(setLocale('zh-CN')).toBe(true)
  expect(setLocale('fr-FR')).toBe(false)
  expect([getLocale(), platform.storage.size, heard.mock.calls.length]).toEqual(['zh-CN', 0, 0])

  expect(setLocale('en-US')).toBe(true)
  await vi.waitFor(() => expect(getLocale()).toBe('en-US'))
  expect(heard).toHaveBeenCalledWith('en-US')
  expect(Object.fromEntries(platform.storage)).toMatchObject({ appLocale: 'en-US', appLocaleUserSelected: '1' })
  expect(String(platform.storage.get('i18nPack:en-US'))).toContain('"home":"Home"')
  expect(platform.calls('setTabBarItem').map(({ text }) => text)).toEqual(['Home', 'Tasks', 'Exchange', 'Community', 'Me'])
  expect(platform.calls('setNavigationBarTitle').at(-1).title).toBe('Home')
})

it('titles a page by its route and leaves one without a text alone', async () => {
  const { defineTexts, syncNativeUI } = await start()
  defineTexts({ navPages: { pages__shop__list: ['门店', 'Stores'] } })
  for (const route of ['pages/shop/list', 'pages/shop/detail']) {
    platform.pages.push({ route, options: {} })
    syncNativeUI()
  }
  expect(platform.calls('setNavigationBarTitle').map(({ title }) => title)).toEqual(['门店'])
})
