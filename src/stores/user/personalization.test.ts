import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { speak } from '@tests/language'
import { platform } from '@tests/platform'
import { usePersonalizationStore } from './personalization'

const KEY = 'userPersonalization'
/**
 * Reads what lies in storage, past the store, so a value that changed only in memory does not
 * pass.
 */
const saved = () => JSON.parse(String(platform.storage.get(KEY))) as { themeColor: string; languageSettings: { currentLanguage: string } }

/**
 * A new pinia holds no stores, so the next use creates one and loads the settings again.
 */
function restart() {
  setActivePinia(createPinia())
  return usePersonalizationStore()
}

// The rows in turn: the former default nobody chose gives way to today's; the same colour with the
// mark stays; another colour needs no mark and keeps its lower case; an empty text and one with
// more than a colour in it fall back even when marked.
it.each([
  ['#4B3FE3', '', '#F5A623'],
  ['#4B3FE3', '1', '#4B3FE3'],
  ['#0a7d5c', '', '#0a7d5c'],
  ['', '1', '#F5A623'],
  ['red;position:fixed', '1', '#F5A623'],
])('reads the stored colour %s (chosen: "%s") as %s', (themeColor, chosen, expected) => {
  platform.storage.set(KEY, JSON.stringify({ themeColor }))
  platform.storage.set('themeColorUserSelected', chosen)
  expect(restart().themeColor).toBe(expected)
})

it('keeps what the member set across a restart, and fills in what an older version did not know', async () => {
  // Three of the four privacy keys are absent here and must come from the defaults, while the
  // stored `false` must survive.
  platform.storage.set(KEY, JSON.stringify({ privacySettings: { showProfile: false }, languageSettings: { currentLanguage: 'en-US' } }))
  const store = restart()
  expect(store.privacySettings).toEqual({ showProfile: false, allowSearch: true, locationVisible: false, activityVisible: true })
  // The stored 'en-US' loses to the language the app is running in.
  expect(store.languageSettings.currentLanguage).toBe('zh-CN')

  store.updateThemeColor('#2F6FED')
  store.updateDisplayPreference('fontSize', 'large')
  // The array is built from left to right: `restart` creates the store, and the second call then
  // returns that same one.
  expect([restart().themeColor, usePersonalizationStore().displayPreferences.fontSize]).toEqual(['#2F6FED', 'large'])

  // The reset happens while the app speaks English. Switching back afterwards shows that the saved
  // language was taken at the moment of the reset.
  await speak('en-US')
  usePersonalizationStore().resetSettings()
  await speak('zh-CN')
  expect([saved().themeColor, saved().languageSettings.currentLanguage]).toEqual(['#F5A623', 'en-US'])
  expect(platform.storage.has('themeColorUserSelected')).toBe(false)
})

it('starts with the defaults when the stored settings cannot be read', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  // JSON that is cut off makes the parsing throw before any setting is touched.
  platform.storage.set(KEY, '{"theme":')
  expect(restart().theme).toBe('light')
  expect(error.mock.calls[0]).toContain('加载个性化设置失败:')
})

it('follows the system only in automatic mode', () => {
  const store = restart()
  store.updateTheme('auto')
  // Asking for automatic mode twice must not add a second callback.
  store.updateTheme('auto')
  expect((globalThis as unknown as { __qvThemeChangeCallbacks: unknown[] }).__qvThemeChangeCallbacks).toHaveLength(1)
  platform.emit('onThemeChange', { theme: 'dark' })
  expect([store.isDarkMode, store.themeVarsStyle.includes('--theme-card:#1E1E1E')]).toEqual([true, true])
  // The system is still dark at this point, yet the explicit choice wins.
  store.updateTheme('light')
  expect(store.isDarkMode).toBe(false)
})

it('derives the shades of a colour, also of one it cannot read', () => {
  const store = restart()
  // The whole text is compared, so the order of the variables counts too. The hover shade fits a
  // step of 18% towards white: 35 + 220 × 0.18 = 74.6, rounded to 75.
  expect(store.themeVarsStyle).toBe(
    '--primary-color:#F5A623;--primary-hover:rgb(247,182,75);--primary-active:rgb(211,143,30);' +
      '--primary-disabled:rgba(245, 166, 35, 0.22);--primary-soft:rgba(245, 166, 35, 0.36);--primary-light:rgba(245, 166, 35, 0.08);' +
      '--text-brand:#F5A623;--border-brand:#F5A623',
  )
  // The name passes through unchanged as the main colour, while the shades are reckoned from 75,
  // 63, 227, which is #4B3FE3.
  store.updateThemeColor('red')
  expect(store.themeVarsStyle).toMatch(/^--primary-color:red;.*--primary-light:rgba\(75, 63, 227, 0\.08\)/)
})

it('makes pages easier to read, light ones and dark ones', () => {
  const store = restart()
  for (const name of ['highContrast', 'boldText', 'reduceMotion'] as const) store.updateAccessibilitySetting(name, true)
  // Read after a restart, so this covers the saving of the three switches as well as their effect.
  expect(restart().themeVarsStyle).toMatch(/--theme-mute:rgb\(64, 64, 64\).*font-weight:500.*--t-move:0ms/)
  // High contrast is still on: the muted words take #D6D6DE and not the dark palette's #9A9AA5.
  usePersonalizationStore().updateTheme('dark')
  expect(usePersonalizationStore().themeVarsStyle).toMatch(/--theme-card:#1E1E1E.*--theme-mute:#D6D6DE/)
})

// In the dark row the selected colour lies 55% of the way to white: 245, 166, 35 become 250.5,
// 214.95 and 156, rounded to fb, d7 and 9c.
it.each([
  ['#F5A623', 'light', '#000000', '#F5A623'],
  ['#0E6B5B', 'light', '#ffffff', '#0E6B5B'],
  ['#F5A623', 'dark', '#000000', '#fbd79c'],
] as const)('colours the bars for %s in %s mode', (color, theme, frontColor, selectedColor) => {
  const store = restart()
  store.updateThemeColor(color)
  store.updateTheme(theme)
  store.applyNavBar()
  // The pushed page is now the last one. Only one tab bar call is expected below, since this page
  // has no tab bar to colour.
  platform.pages.push({ route: 'pages/address/edit', options: {} })
  store.applyNavBar()
  expect(platform.calls('setNavigationBarColor')[0]).toMatchObject({ frontColor, backgroundColor: color })
  expect(platform.calls('setTabBarStyle')).toEqual([
    expect.objectContaining({ selectedColor, backgroundColor: theme === 'dark' ? '#121212' : '#FFFFFF' }),
  ])
})
