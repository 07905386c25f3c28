/**
 * Every text of the app, in Chinese and in English. Views ask for a key and are redrawn when the language changes.
 * Chinese is complete by itself: it stands in for whatever another language lacks.
 */
import { readonly, ref, triggerRef } from 'vue'
import { chineseTexts } from '@/generated/texts-chinese'
// #ifndef H5
import { englishTexts } from '@/generated/texts-english'
// #endif
import type { TextKeys } from '@/generated/text-keys'
import { hasOwn, isPlainObject } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { logger } from '@/utils/log'
import { englishCity } from './cities'
import { NAV_TITLE_KEYS, showNativeTexts, titleNameOf } from './native-texts'
import { mergePacks, packOf, type LanguagePack, type TextBlock, type TextPair } from './packs'
import { unpack } from './unpack'

/** Every key that has a text: `orderListPage.payNow`. */
export type TextKey = { [Page in keyof TextKeys]: `${Page}.${TextKeys[Page]}` }[keyof TextKeys]

/** What may fill the gap in a key that is put together: `KeyPart<'loginPage', 'step', 'Note'>` for `step${n}Note`. */
export type KeyPart<Page extends keyof TextKeys, Before extends string, After extends string = ''> = TextKeys[Page] extends infer Key
  ? Key extends `${Before}${infer Part}${After}`
    ? Part
    : never
  : never

export type { TextKeys }
export type { LanguagePack, TextBlock, TextPair } from './packs'

export const CHINESE = 'zh-CN'
export const ENGLISH = 'en-US'
const LOCALE_NAMES: Record<string, string> = { [CHINESE]: '简体中文', [ENGLISH]: 'English' }

const LOCALE_KEY = 'appLocale'
const CHOSEN_KEY = 'appLocaleUserSelected'
const cacheKeyOf = (locale: string) => `i18nPack:${locale}`

const packs = new Map<string, LanguagePack>()
const locale = ref(CHINESE)

export const currentLocale = readonly(locale)
export const getLocale = (): string => locale.value
/** For a tab bar that the app draws itself. */
export const getTabBarLocale = getLocale
export const getSupportedLocales = (): string[] => Object.keys(LOCALE_NAMES)
export const getLocaleName = (code: string): string => LOCALE_NAMES[code] ?? code
export const hasLocale = (code: string): boolean => packs.has(code)

function lookUp(pack: LanguagePack | undefined, path: string[]): unknown {
  let entry: unknown = pack
  for (const part of path) {
    if (!entry || typeof entry !== 'object' || !hasOwn(entry, part)) return undefined
    entry = (entry as LanguagePack)[part]
  }
  return entry
}

/** A city, province or district in the member's language, as `{city}` is written in every text. */
export const sayCity = (city: string): string => (locale.value === CHINESE ? city : englishCity(city))

/** Where something lies, from the larger place to the smaller, also as the server joins them: "杭州 · 拱墅区", "Hangzhou · Gongshu". */
export const sayRegion = (...places: (string | null | undefined)[]): string =>
  places
    .flatMap((place) => place?.split(' · ') ?? [])
    .filter(Boolean)
    .map(sayCity)
    .join(' · ')

/** Stands for what an answer left out: nobody should read "{n} shops". */
const UNKNOWN = '–'
const PLACE = /\{(\w+)(?::([^|}]*)\|([^}]*))?\}/g

/** What names a thing or a year stays as it is: 2026, order 1023. */
const NAMES = ['y', 'id', 'no']
const written = (name: string, value: unknown): string =>
  name === 'city'
    ? sayCity(String(value))
    : Number.isInteger(value) && Number(value) >= 1000 && !NAMES.includes(name)
      ? formatCount(value)
      : String(value)

const SPOKEN_DAY = /^(Today|Tomorrow|Yesterday|Just now)(?=$| \d\d:| - )/
/** "Pay by today 18:05", but "Paid: Today 18:05". */
const within = (before: string, value: string): string =>
  /[a-z,] $/.test(before) ? value.replace(SPOKEN_DAY, (day) => day.toLowerCase()) : value

/**
 * The text of a key, with `{name}` filled from `params`; the key itself when no language has it. Counts are written 1,023.
 * English counts: `{n} {n:day|days}` reads "1 day" and "2 days".
 */
export function t(key: TextKey, params?: Record<string, unknown>): string {
  const path = key.split('.')
  let entry = lookUp(packs.get(locale.value), path)
  if (entry === undefined && locale.value !== CHINESE) entry = lookUp(packs.get(CHINESE), path)
  if (entry === undefined) return key
  if (!params || typeof entry !== 'string') return entry as string
  return entry.replace(PLACE, (whole, name: string, one: string | undefined, many: string, at: number, text: string) => {
    if (!(name in params)) return whole
    const value = params[name] ?? UNKNOWN
    return one === undefined ? within(text.slice(0, at), written(name, value)) : String(value) === '1' ? one : many
  })
}

/** A text as the member reads it, and in Chinese: for finding what a server names, which may know no other language. */
export const sayBothWays = (key: TextKey): unknown[] => [t(key), lookUp(packs.get(CHINESE), key.split('.'))]

/** What says the words of one page, for a parameter that takes it. */
export type Say<Page extends keyof TextKeys> = (key: TextKeys[Page], params?: Record<string, unknown>) => string

/** The words of one page: `const say = textsOf('orderListPage')` lets it ask for `say('payNow')`. */
export const textsOf =
  <Page extends keyof TextKeys>(page: Page): Say<Page> =>
  (key, params) =>
    t(`${page}.${key}` as TextKey, params)

/**
 * For a key that a word from outside completes: `sayIfKnown(`orderState.${state}`, state_text)`. Where the app has no such text,
 * `otherwise` stands in its place, and never the key.
 */
export function sayIfKnown(key: string, otherwise = '', params?: Record<string, unknown>): string {
  const text = t(key as TextKey, params)
  return text === key ? otherwise : text
}

export interface RegisterOptions {
  merge?: boolean
  cache?: boolean
}

export function registerLocale(code: string, pack: unknown, options: RegisterOptions = {}): boolean {
  if (!code || !pack || typeof pack !== 'object') return false
  const present = packs.get(code)
  packs.set(code, options.merge === true && isPlainObject(present) ? mergePacks(present, pack as LanguagePack) : (pack as LanguagePack))
  if (options.cache) cachePack(code, pack)
  return true
}

export function registerCompressed(code: string, text: string, options?: RegisterOptions): boolean {
  try {
    return registerLocale(code, unpack(text), options)
  } catch (error) {
    logger.error('解压按需词包失败:', code, error)
    return false
  }
}

/** Adds the texts of an area; its pages import the module that calls this. */
export function defineTexts(block: TextBlock): void {
  registerLocale(CHINESE, packOf(block, 0), { merge: true })
  registerLocale(ENGLISH, packOf(block, 1), { merge: true })
}

/** Takes over the title that a page gives itself in `definePage`, in words or as the key of a text: the build has each page call it. */
export function namePage(route: string, title: TextPair | string): void {
  if (typeof title === 'string') NAV_TITLE_KEYS[route] = title
  else defineTexts({ navPages: { [titleNameOf(route)]: title } })
}

function cachePack(code: string, pack: unknown): void {
  try {
    uni.setStorageSync(cacheKeyOf(code), JSON.stringify(pack))
  } catch (error) {
    logger.error('缓存语言包失败:', code, error)
  }
}

function restoreCachedPack(code: string): boolean {
  if (packs.has(code)) return true
  try {
    const stored: unknown = uni.getStorageSync(cacheKeyOf(code))
    const pack: unknown = typeof stored === 'string' && stored ? JSON.parse(stored) : stored
    return !!pack && registerLocale(code, pack)
  } catch (error) {
    logger.error('恢复语言包缓存失败:', code, error)
    return false
  }
}

/** Another language than Chinese is kept over a restart only for a member who chose it. */
function chooseStartLocale(): string {
  try {
    const stored = String(uni.getStorageSync(LOCALE_KEY) || '')
    const wasChosen = uni.getStorageSync(CHOSEN_KEY) === '1'
    if (packs.has(stored) && (stored === CHINESE || wasChosen)) return stored
    if (stored && stored !== CHINESE) {
      uni.removeStorageSync(LOCALE_KEY)
      uni.removeStorageSync(cacheKeyOf(stored))
    }
  } catch {
    /* without storage the app speaks Chinese */
  }
  return CHINESE
}

export function syncNativeUI(): void {
  showNativeTexts(locale.value, t as (key: string) => string)
}

let hasEnglish = false
/** It is chosen, and shown as soon as it comes. */
let awaitsEnglish = false

/** False when there are no texts in this language. */
export function setLocale(code: string): boolean {
  awaitsEnglish = code === ENGLISH && !hasEnglish
  // #ifdef H5
  if (awaitsEnglish) {
    void fetchEnglish(true)
    return true
  }
  // #endif
  if (!restoreCachedPack(code)) return false
  if (code !== locale.value) {
    locale.value = code
    keepChoice(code)
    uni.$emit('localeChanged', code)
    const data = (getApp() as { globalData?: { currentLocale?: string } } | undefined)?.globalData
    if (data) data.currentLocale = code
  }
  syncNativeUI()
  return true
}

function keepChoice(code: string): void {
  try {
    if (code !== CHINESE && !uni.getStorageSync(cacheKeyOf(code))) cachePack(code, packs.get(code))
    uni.setStorageSync(LOCALE_KEY, code)
    uni.setStorageSync(CHOSEN_KEY, '1')
  } catch (error) {
    logger.error('Failed to save locale to storage:', error)
  }
}

function decodeBasePack(): LanguagePack {
  try {
    return unpack(chineseTexts) as LanguagePack
  } catch (error) {
    logger.error('解压 zh-CN 词包失败:', error)
    return {}
  }
}

packs.set(CHINESE, decodeBasePack())
restoreCachedPack(ENGLISH)
locale.value = chooseStartLocale()

/** What the cache holds may be older than this build. */
function addEnglish(texts: string): void {
  registerCompressed(ENGLISH, texts, { merge: true })
  hasEnglish = true
  if (awaitsEnglish) setLocale(ENGLISH)
}

// #ifdef H5
/** On the web English comes for those who choose it; who did so before begins with the words in the cache. */
async function fetchEnglish(isChosen = false): Promise<void> {
  try {
    // eslint-disable-next-line no-restricted-syntax -- no mini program sees this
    const { englishTexts: texts } = await import('@/generated/texts-english')
    const isShown = locale.value === ENGLISH
    addEnglish(texts)
    if (!isShown) return
    // What is open was drawn with the words of an earlier build.
    triggerRef(locale)
    syncNativeUI()
    cachePack(ENGLISH, packs.get(ENGLISH))
  } catch {
    if (isChosen) uni.showToast({ title: t('request.offline'), icon: 'none' })
    setTimeout(fetchEnglish, 10_000)
  }
}
if (locale.value === ENGLISH) void fetchEnglish()
// #endif
// #ifndef H5
addEnglish(englishTexts)
// #endif
