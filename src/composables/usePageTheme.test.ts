import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import type { PageTheme } from '@/utils/page-config'
import { themeVariables, usePageTheme } from './usePageTheme'

vi.mock('@/utils/after-paint', () => ({ afterPaint: (step: () => void) => step() }))

let version = 0
const layout = (theme: PageTheme, theme_scope?: string) => ({ version_no: ++version, modules: [], theme, theme_scope })
const show = (route: string) => void platform.pages.splice(0, Infinity, { route, options: {} })

afterEach(() => void vi.useRealTimers())

it.each<[PageTheme, Record<string, string>]>([
  [{ card_radius: 20 }, { '--radius-lg': '20rpx', '--radius-xl': '24rpx', '--radius-2xl': '28rpx' }],
  [{ card_radius: 62 }, { '--radius-lg': '62rpx', '--radius-xl': '64rpx', '--radius-2xl': '64rpx' }],
  [{ card_radius: 65, spacing_scale: 0.4, primary_color: '#f60' }, {}],
  [
    { spacing_scale: 1.5 },
    {
      '--spacing-xs': '12rpx',
      '--spacing-sm': '24rpx',
      '--spacing-md': '36rpx',
      '--spacing-lg': '48rpx',
      '--spacing-xl': '60rpx',
      '--spacing-2xl': '72rpx',
    },
  ],
  [
    { primary_color: '#2F6FED' },
    { '--primary-color': '#2F6FED', '--text-brand': '#2F6FED', '--border-brand': '#2F6FED', '--primary-active': '#2F6FED' },
  ],
  [{ icon_set: 'Duck Set!' }, { '--icon-set': 'DuckSet' }],
])('reads the served theme %j', (theme, expected) => {
  expect(Object.fromEntries(Object.entries(themeVariables(theme)).filter(([, value]) => value))).toEqual(expected)
})

it('lends the theme of a tab page to all others for half an hour, until it is called back', async () => {
  vi.useFakeTimers()
  let scope = 'global'
  platform.api({ 'GET /page-config/home': () => layout({ primary_color: '#2F6FED' }, scope) })
  show('pages/home/index')
  await usePageTheme().onThemePageShow()

  show('pages/address/list')
  const other = usePageTheme()
  expect(other.themeVarsStyle.value).toContain('--primary-color:#2F6FED')
  await other.onThemePageShow()
  expect(platform.calls('setNavigationBarColor').at(-1)).toMatchObject({ backgroundColor: '#2F6FED' })
  expect(other.themeVarsStyle.value.match(/--primary-light:[^;]*/g)?.at(-1)).toBe('--primary-light:rgba(47, 111, 237, 0.08)')
  vi.advanceTimersByTime(31 * 60_000)
  await other.onThemePageShow()
  expect(other.pageTheme.value).toEqual({})

  scope = 'none'
  platform.storage.set('page_theme_global_cache', { theme: { primary_color: '#2F6FED' }, ts: Date.now() })
  show('pages/home/index')
  await other.loadPageTheme()
  expect(platform.storage.has('page_theme_global_cache')).toBe(false)
})

it('never paints a page with the late answer for another', async () => {
  let answerTask!: (config: unknown) => void
  platform.api({
    'GET /page-config/task': () =>
      new Promise((resolve) => {
        answerTask = resolve
      }),
    'GET /page-config/user': layout({ primary_color: '#0A7D5C' }),
  })
  const { pageTheme, loadPageTheme } = usePageTheme()
  show('pages/tab-task/index')
  loadPageTheme()
  await flushPromises()
  show('pages/tab-user/index')
  await loadPageTheme()
  answerTask(layout({ primary_color: '#B91C1C' }))
  await flushPromises()
  expect(pageTheme.value.primary_color).toBe('#0A7D5C')
})

it('keeps words readable on any theme colour', async () => {
  const { personalizationStore, themeVarsStyle } = usePageTheme()
  expect(themeVarsStyle.value).toContain('--on-primary:rgb(23,23,23)')
  personalizationStore.updateThemeColor('#1F3A93')
  expect(themeVarsStyle.value).toContain('--on-primary:rgb(255,255,255)')
})
