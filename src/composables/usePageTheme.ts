/** The style variables of a page: the member's colours, and what the server's layout sets for the page or the whole app. */
import { storeToRefs } from 'pinia'
import { computed, ref } from 'vue'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { isSorvaneEdition } from '@/utils/build-env'
import { inksFor, readHex, shadesOf } from '@/utils/colors'
import { isPlainObject } from '@/utils/fields'
import { loadPageConfig } from '@/utils/page-config'
import type { PageTheme } from '@/utils/page-config'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

type Variables = Record<string, string>

const GLOBAL_THEME_KEY = 'page_theme_global_cache'
const GLOBAL_THEME_LIFE = 30 * 60 * 1000

const PAGE_KEYS: Record<string, string> = {
  'pages/home/index': 'home',
  'pages/tab-community/index': 'community',
  'pages/tab-task/index': 'task',
  'pages/tab-exchange/index': 'exchange',
  'pages/tab-user/index': 'user',
}

export const BASE_THEME_VARS: Variables = {
  '--theme-bg': 'rgb(245, 245, 245)',
  '--theme-bg-sub': 'rgb(245, 245, 245)',
  '--theme-card': 'rgb(255, 255, 255)',
  '--theme-text': 'rgb(23, 23, 23)',
  '--theme-text-2nd': 'rgb(64, 64, 64)',
  '--theme-mute': 'rgb(115, 115, 115)',
  '--theme-border': 'rgba(115, 115, 115, 0.12)',
  '--bg-base': 'rgb(255, 255, 255)',
  '--bg-secondary': 'rgb(245, 245, 245)',
  '--border-color': 'rgba(115, 115, 115, 0.12)',
  '--text-primary': 'rgb(23, 23, 23)',
  '--text-secondary': 'rgb(64, 64, 64)',
  '--text-tertiary': 'rgb(115, 115, 115)',
  '--text-on-primary': 'rgb(255, 255, 255)',
  '--success-color': 'rgb(22, 163, 74)',
  '--warning-color': 'rgb(242, 169, 12)',
  '--danger-color': 'rgb(220, 38, 38)',
  '--radius-md': '12rpx',
  '--radius-lg': '16rpx',
  '--radius-xl': '20rpx',
  '--radius-full': '9999rpx',
  '--spacing-sm': '16rpx',
  '--spacing-md': '24rpx',
  '--font-xs': '20rpx',
  '--font-base': '28rpx',
  '--shadow-sm': '0 2rpx 8rpx var(--primary-light)',
  '--shadow-md': '0 4rpx 16rpx var(--primary-light)',
}

/** The second names of the same colours: without them a dark page would keep white cards under light words. */
const DARK_TWINS: Variables = {
  '--bg-base': '#1E1E1E',
  '--bg-secondary': '#1A1A1E',
  '--border-color': 'rgba(255, 255, 255, 0.10)',
  '--text-primary': '#F2F2F2',
  '--text-secondary': '#D6D6DE',
  '--text-tertiary': '#9A9AA5',
}

const WALK_VARS: Variables = {
  '--primary-color': '#0E6B5B',
  '--primary-active': '#0A5449',
  '--text-brand': '#0E6B5B',
  '--border-brand': '#0E6B5B',
}

const styleOf = (variables: Variables) =>
  Object.entries(variables)
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}:${value}`)
    .join(';')
const hex = (value: unknown) => (typeof value === 'string' && /^#[\da-f]{6}$/i.test(value) ? value : '')
const within = (value: unknown, least: number, most: number) => {
  const number = value === undefined ? Number.NaN : Number(value)
  return number >= least && number <= most ? number : undefined
}

/** The variables of a served theme; a value outside its form or range sets nothing. */
export function themeVariables(theme: PageTheme, isDark = false): Variables {
  const primary = hex(theme.primary_color)
  // Served card and title colours are made for light pages: on a dark one they would hide the words.
  const card = isDark ? '' : hex(theme.card_bg)
  const title = isDark ? '' : hex(theme.title_color)
  const radius = within(theme.card_radius, 0, 64)
  const scale = within(theme.spacing_scale, 0.5, 3)
  const variables: Variables = {
    '--primary-color': primary,
    '--text-brand': primary,
    '--border-brand': primary,
    '--primary-active': hex(theme.primary_active) || primary,
    '--bg-base': card,
    '--theme-card': card,
    '--text-primary': title,
    '--theme-text': title,
    '--icon-set': String(theme.icon_set ?? '')
      .replace(/[^\w-]/g, '')
      .slice(0, 30),
  }
  if (radius !== undefined) {
    for (const [name, more] of [
      ['lg', 0],
      ['xl', 4],
      ['2xl', 8],
    ] as const)
      variables[`--radius-${name}`] = `${Math.min(64, radius + more)}rpx`
  }
  if (scale !== undefined) {
    for (const [index, name] of ['xs', 'sm', 'md', 'lg', 'xl', '2xl'].entries())
      variables[`--spacing-${name}`] = `${Math.round((index + 1) * 8 * scale)}rpx`
  }
  return variables
}

function readGlobalTheme(): PageTheme {
  const { theme, ts } = readStorageSafe<{ theme?: PageTheme; ts?: number }>(GLOBAL_THEME_KEY, {})
  return isPlainObject(theme) && typeof ts === 'number' && Date.now() - ts < GLOBAL_THEME_LIFE ? theme : {}
}

function storeGlobalTheme(theme: PageTheme): void {
  if (Object.keys(theme).length) writeStorageSafe(GLOBAL_THEME_KEY, { theme, ts: Date.now() })
  else removeStorageSafe(GLOBAL_THEME_KEY)
}

function topPageKey(): string | undefined {
  const route = getCurrentPages().at(-1)?.route?.replace(/^\//, '') ?? ''
  return PAGE_KEYS[route]
}

/** `walk` gives the page the green of the walks. */
export function usePageTheme({ walk = false } = {}) {
  const personalizationStore = usePersonalizationStore()
  const { isDarkMode, themeVarsStyle: personalStyle, themeColor } = storeToRefs(personalizationStore)
  const pageTheme = ref<PageTheme>(readGlobalTheme())
  const isWalk = walk || isSorvaneEdition()
  /** The colour that the server, the walks or the edition set in place of the member's, if any. */
  const pageColor = computed(() => (isWalk ? WALK_VARS['--primary-color']! : hex(pageTheme.value.primary_color)))

  const themeVarsStyle = computed(() => {
    const served = themeVariables(pageTheme.value, isDarkMode.value)
    return [
      styleOf(BASE_THEME_VARS),
      personalStyle.value,
      pageColor.value ? styleOf(shadesOf(readHex(pageColor.value))) : '',
      isDarkMode.value ? styleOf(DARK_TWINS) : '',
      styleOf(served),
      isWalk ? styleOf(WALK_VARS) : '',
      styleOf(inksFor(readHex(pageColor.value || themeColor.value), isDarkMode.value)),
    ]
      .filter(Boolean)
      .join(';')
  })

  async function loadPageTheme() {
    const key = topPageKey()
    if (!key) {
      pageTheme.value = readGlobalTheme()
      return
    }
    const config = await loadPageConfig(key).catch(() => undefined)
    // A slow answer for an earlier show must not repaint the page that is seen now.
    if (topPageKey() !== key) return
    if (!config) {
      pageTheme.value = readGlobalTheme()
      return
    }
    const theme = isPlainObject(config.theme) ? config.theme : {}
    if (config.theme_scope === 'global') storeGlobalTheme(theme)
    else if (config.theme_scope === 'none') storeGlobalTheme({})
    pageTheme.value = theme
  }

  async function onThemePageShow() {
    personalizationStore.applyNavBar(pageColor.value)
    await loadPageTheme()
  }

  return { personalizationStore, pageTheme, pageColor, themeVarsStyle, loadPageTheme, onThemePageShow }
}
