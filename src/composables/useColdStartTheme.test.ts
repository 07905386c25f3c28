import { defineComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { callHook, openModel, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useBrandThemeStyle, useColdStartTheme } from './useColdStartTheme'

type Look = ReturnType<typeof useColdStartTheme>

async function open(query: Record<string, string> = {}, route = 'pages/venue/brand/member'): Promise<Look> {
  platform.pages.push({ route, options: query })
  const { model: look } = await openModel(useColdStartTheme, query)
  return look
}

const isStored = () => [...platform.storage.keys()].some((key) => key.startsWith('cold_start_ui_'))

it.each([
  [{ scene_code: 'TRUE' }, 'cold_start'],
  [{ miniTemplate: ' festival ' }, 'holiday'],
  [{ scene: '1' }, 'cold_start'],
  [{ scene_code: 'Holiday' }, ''],
  [{ scene_code: 'constructor' }, ''],
  [{}, ''],
])('reads the look from the query %j', async (query, mode) => {
  const { isColdStartUi, themeCode } = await open(query)
  expect(isColdStartUi.value ? themeCode.value : '').toBe(mode)
})

it('carries the look to the next page until it is switched off', async () => {
  const first = await open({ scene_code: 'holiday', brand_id: '7' })
  const next = await open()
  expect([next.isColdStartUi.value, next.themeCode.value]).toEqual([true, 'holiday'])
  expect(next.coldStartUiClass.value).toEqual(['cold-start-ui', 'cs-theme-holiday'])

  next.setColdStartUi(false)
  expect(isStored()).toBe(false)
  next.setColdStartUi(true)
  expect([next.themeCode.value, first.activeBrandId.value]).toEqual(['holiday', 7])
})

it('learns the look of a brand once for all who ask, and paints it at once the next time', async () => {
  let template = 'cold_start'
  platform.api({ 'GET /brand/detail': () => ({ data: { id: 7, homepage_id: 70, mini_template: template } }) })
  const [page, bar] = await Promise.all([open({ homepage_id: '70' }), open({ homepage_id: '70' })])
  await vi.waitFor(() => expect([page.isColdStartUi.value, bar.isColdStartUi.value, bar.activeBrandId.value]).toEqual([true, true, 7]))
  expect(platform.requests.map(({ data }) => data)).toEqual([{ homepage_id: 70 }])

  template = 'normal'
  const later = await open({ homepage_id: '70', scene_code: 'off' })
  await vi.waitFor(() => expect(later.isColdStartUi.value).toBe(false))
  expect(isStored()).toBe(false)
})

it('does not dress one brand in the look of another', async () => {
  platform.api({ 'GET /brand/detail': { id: 1, homepage_id: 10, mini_template: 'cold_start' } })
  const first = await open({ merchant_id: '1' })
  await vi.waitFor(() => expect(first.isColdStartUi.value).toBe(true))
  const looks = [await open({ brand_id: '2' }), await open({ brand_id: '1' }), await open()]
  expect(looks.map((look) => [look.isColdStartUi.value, look.activeBrandId.value, look.activeHomepageId.value])).toEqual([
    [false, 2, 0],
    [true, 1, 10],
    [true, 1, 10],
  ])
  // A bar at the foot learns the look alone.
  ;(await open({ brand_id: '7' })).setColdStartUi(true, 'holiday')
  expect([(await open({ brand_id: '2' })).isColdStartUi.value, (await open({ brand_id: '7' })).themeCode.value]).toEqual([false, 'holiday'])
  const next = await open()
  expect([next.activeBrandId.value, next.activeHomepageId.value]).toEqual([7, 0])
})

it('leaves a look that is told late with its own brand, where the page has moved on to another', async () => {
  const answers: Record<number, (brand: object) => void> = {}
  platform.api({ 'GET /brand/detail': ({ data }: { data: { id: number } }) => new Promise((resolve) => (answers[data.id] = resolve)) })
  const page = await open()
  const bothLooks = [7, 9].map((merchant_id) => page.hydrateFromBrand({ merchant_id }))
  await vi.waitFor(() => expect(Object.keys(answers)).toHaveLength(2))
  answers[9]!({ id: 9 })
  answers[7]!({ id: 7, mini_template: 'holiday' })
  await Promise.all(bothLooks)
  expect((await open({ brand_id: '9' })).isColdStartUi.value).toBe(false)
})

it('keeps its own look when the member comes back from another brand, also where the address names only its home', async () => {
  const templates: Record<string, string> = { 10: 'normal', 70: 'cold_start' }
  platform.api({
    'GET /brand/detail': ({ data }: { data: { homepage_id: number } }) => ({
      id: data.homepage_id / 10,
      homepage_id: data.homepage_id,
      mini_template: templates[data.homepage_id],
    }),
  })
  const { page, model: first } = await openModel(useColdStartTheme, { homepage_id: '10' })
  const other = await open({ homepage_id: '70' })
  await vi.waitFor(() => expect(other.isColdStartUi.value).toBe(true))
  await callHook(page, 'show')
  expect([first.isColdStartUi.value, first.activeBrandId.value]).toEqual([false, 0])
})

it('asks the server only for a brand that the page names, "id" being one on its home page alone', async () => {
  platform.api({ 'GET /brand/detail': { id: 5 } })
  expect((await open({ brand_id: '5' })).activeBrandId.value).toBe(5)
  expect((await open({ id: '5' })).activeBrandId.value).toBe(0)
  expect(platform.requests).toEqual([])
  expect((await open({ id: '5' }, 'pages/venue/brand/index')).activeBrandId.value).toBe(5)
  expect(platform.requests.map(({ data }) => data)).toEqual([{ id: 5 }])
  expect(platform.storage.has('brand_mini_template_cache_v1')).toBe(false)
})

it('puts the brand colours over the app’s only while the look is on', async () => {
  let style!: ReturnType<typeof useBrandThemeStyle>
  const Page = defineComponent(() => {
    style = useBrandThemeStyle('color:red')
    return () => h('div')
  })
  await openPage(Page)
  expect(style.brandThemeStyle.value).toMatch(/^color:red;--cs-brand:#F5A623;.*--cs-surface:#FFFFFF$/)
  await openPage(Page, { scene_code: 'on' })
  expect(style.brandThemeStyle.value).toContain(';--primary-color:var(--cs-brand);')
})
