/** The looks that a brand can give its pages: for a new store, a holiday, an anniversary, a members' day. */
import { t, type KeyPart } from '@/utils/i18n'

export type ThemeMode = 'normal' | 'cold_start' | 'holiday' | 'anniversary' | 'member_day'
export type ThemedMode = Exclude<ThemeMode, 'normal'>

export const THEMED_MODES: ThemedMode[] = ['cold_start', 'holiday', 'anniversary', 'member_day']

/** Exactly as servers and printed codes write them. */
export const THEME_MODE_ALIASES: Record<string, ThemeMode> = {
  normal: 'normal',
  cold_start: 'cold_start',
  'cold-start': 'cold_start',
  coldstart: 'cold_start',
  holiday: 'holiday',
  festival: 'holiday',
  anniversary: 'anniversary',
  brand_anniversary: 'anniversary',
  member_day: 'member_day',
  'member-day': 'member_day',
  super_member_day: 'member_day',
}

export interface ThemeModule {
  key: string
  title: string
  desc: string
  icon: string
  featured?: boolean
}

export interface ThemePreset {
  code: ThemedMode
  name: string
  themeClass: string
  heroBadge: string
  heroTitle: string
  heroSubtitle: string
  memberBandTitle: string
  memberBandDesc: string
  cssVars: Record<string, string>
  modules: ThemeModule[]
  campaign: object | null
}

const MODULES = [
  { key: 'queue', icon: 'list', featured: true },
  { key: 'reservation', icon: 'calendar' },
  { key: 'member', icon: 'vip' },
  { key: 'stored_value', icon: 'wallet' },
] as const

/** The words are read when they are shown, so that they follow the language. */
function definePreset(code: ThemedMode, cssVars: Record<string, string>): ThemePreset {
  const text = (key: KeyPart<'brandTheme', 'holiday.'>) => t(`brandTheme.${code}.${key}`)
  return {
    code,
    themeClass: `cs-theme-${code.replace('_', '-')}`,
    cssVars,
    campaign: null,
    get name() {
      return text('name')
    },
    get heroBadge() {
      return text('heroBadge')
    },
    get heroTitle() {
      return text('heroTitle')
    },
    get heroSubtitle() {
      return text('heroSubtitle')
    },
    get memberBandTitle() {
      return text('memberBandTitle')
    },
    get memberBandDesc() {
      return text('memberBandDesc')
    },
    get modules() {
      return MODULES.map((module) => ({
        ...module,
        title: t(`brandTheme.modules.${module.key}.title`),
        desc: t(`brandTheme.modules.${module.key}.desc`),
      }))
    },
  }
}

const NEUTRAL = { '--cs-canvas': '#F3F4F6', '--cs-line': '#E4E5E8' }

export const COLD_START_PRESET = definePreset('cold_start', {
  '--cs-brand': '#F5A623',
  '--cs-brand-deep': '#A45D00',
  '--cs-action': '#E4492D',
  ...NEUTRAL,
  '--cs-navy': '#1D2733',
  '--cs-hero-bg': '#3B2A22',
  '--cs-soft': '#FFF3D9',
  '--cs-surface': '#FFFFFF',
})

/** Each brand colour is light enough for ink on it. */
export const THEME_PRESETS: Partial<Record<ThemeMode, ThemePreset>> = {
  cold_start: COLD_START_PRESET,
  holiday: definePreset('holiday', {
    '--cs-brand': '#F58F4A',
    '--cs-brand-deep': '#A83A12',
    '--cs-action': '#C8321F',
    ...NEUTRAL,
    '--cs-navy': '#3A1A16',
    '--cs-hero-bg': '#7A1F1A',
    '--cs-soft': '#FFE9DC',
    '--cs-surface': '#FFFFFF',
  }),
  anniversary: definePreset('anniversary', {
    '--cs-brand': '#A9CDB6',
    '--cs-brand-deep': '#2C6B4C',
    '--cs-action': '#2C7A56',
    ...NEUTRAL,
    '--cs-navy': '#1C2E26',
    '--cs-hero-bg': '#23423A',
    '--cs-soft': '#E8F2EC',
    '--cs-surface': '#FFFFFF',
  }),
  member_day: definePreset('member_day', {
    '--cs-brand': '#E3B65B',
    '--cs-brand-deep': '#7A5510',
    '--cs-action': '#8A5A00',
    ...NEUTRAL,
    '--cs-navy': '#1C1916',
    '--cs-hero-bg': '#26201A',
    '--cs-soft': '#FAF1DC',
    '--cs-surface': '#FFFFFF',
  }),
}

export function normalizeThemeMode(value: unknown): ThemeMode {
  const word = String(value ?? '').trim()
  return Object.prototype.hasOwnProperty.call(THEME_MODE_ALIASES, word) ? THEME_MODE_ALIASES[word]! : 'normal'
}

export const isThemedMode = (value: unknown) => THEMED_MODES.includes(normalizeThemeMode(value) as ThemedMode)

export const getThemePreset = (value: unknown): ThemePreset => THEME_PRESETS[normalizeThemeMode(value)] ?? COLD_START_PRESET
