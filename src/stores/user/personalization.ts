/** What the member prefers on this device: theme, colour, language, accessibility. Nothing of it goes to the server. */
import { defineStore } from 'pinia'
import { computed, ref, toRefs, reactive } from 'vue'
import { isSorvaneEdition, TAB_PAGE_PATHS } from '@/utils/build-env'
import { barInkOn, hexOf, mix, readHex, shadesOf, WHITE } from '@/utils/colors'
import { isPlainObject } from '@/utils/fields'
import { getLocale, setLocale } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { tellChange } from '@/utils/request/changes'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
// #ifdef H5
import { dressWebShell } from '@/utils/web-shell'
// #endif

export type ThemeMode = 'light' | 'dark' | 'auto'

/**
 * Also the fallback when a stored colour is unusable.
 */
export const DEFAULT_THEME_COLOR = '#F5A623'
/**
 * In the edition that `applyNavBar` asks about, this goes before both the page's colour and the
 * member's.
 */
const WALK_COLOR = '#0E6B5B'
/** The default of an early version; who never chose it gets today's. */
const FORMER_DEFAULT = '#4B3FE3'
const SETTINGS_KEY = 'userPersonalization'
/**
 * Holds '1' once `updateThemeColor` has run. Without it, a member who picked #4B3FE3 on purpose
 * could not be told from one who merely had it by default.
 */
const COLOR_CHOSEN_KEY = 'themeColorUserSelected'

/**
 * A function, not a constant: each call gives new nested groups, which the store may then change,
 * and reads the language of that moment.
 */
const createDefaults = () => ({
  theme: 'light' as ThemeMode,
  themeColor: DEFAULT_THEME_COLOR,
  accessibilitySettings: {
    highContrast: false,
    screenReader: false,
    voiceOver: false,
    largerText: false,
    boldText: false,
    reduceMotion: false,
    monoAudio: false,
    noiseCancellation: false,
    ledFlash: false,
    buttonShapes: false,
    captionAppearance: false,
    textSpacing: false,
    textAlignment: false,
  },
  languageSettings: {
    currentLanguage: getLocale(),
    languages: ['zh-CN', 'en-US'],
    region: 'CN',
    timezone: 'Asia/Shanghai',
    currency: 'CNY',
    unit: 'metric',
  },
  privacySettings: { showProfile: true, allowSearch: true, locationVisible: false, activityVisible: true },
  notificationSettings: {
    pushEnabled: true,
    soundEnabled: true,
    vibrationEnabled: true,
    taskReminders: true,
    systemNotifications: true,
    marketingMessages: false,
  },
  displayPreferences: { fontSize: 'medium', animationEnabled: true, autoPlayVideos: false, showTooltips: true },
  featurePreferences: { defaultTab: 'home', autoSignin: true, quickActions: true, smartRecommendations: true },
})

/**
 * Derived from the defaults, so a setting added there is known to the types and is filled in for
 * members whose stored settings lack it.
 */
export type PersonalizationSettings = ReturnType<typeof createDefaults>
/**
 * What remains are the settings that are objects; the two plain texts have updaters of their own.
 */
type Group = Exclude<keyof PersonalizationSettings, 'theme' | 'themeColor'>

const DARK_PALETTE = {
  '--theme-bg': '#121212',
  '--theme-bg-sub': '#1A1A1E',
  '--theme-card': '#1E1E1E',
  '--theme-text': '#F2F2F2',
  '--theme-text-2nd': '#D6D6DE',
  '--theme-sub': '#A6A6B0',
  '--theme-mute': '#9A9AA5',
  '--theme-border': 'rgba(255, 255, 255, 0.10)',
}

/** Words and lines that stand out more, on a light page and on a dark one. */
const HIGH_CONTRAST = {
  light: {
    '--theme-text': '#000',
    '--theme-text-2nd': 'rgb(23, 23, 23)',
    '--theme-sub': 'rgb(23, 23, 23)',
    '--theme-mute': 'rgb(64, 64, 64)',
    '--theme-border': 'rgba(23, 23, 23, 0.45)',
  },
  dark: {
    '--theme-text': '#FFF',
    '--theme-text-2nd': '#F2F2F2',
    '--theme-sub': '#F2F2F2',
    '--theme-mute': '#D6D6DE',
    '--theme-border': 'rgba(255, 255, 255, 0.45)',
  },
}
/**
 * Zero durations, which leave the movements that read these variables without any.
 */
const STILL = { '--t-press': '0ms', '--t-move': '0ms', '--t-sheet': '0ms' }

/**
 * `{ '--a': '1', '--b': '2' }` becomes '--a:1;--b:2'. Values go in as they are, so one with a
 * semicolon would add declarations of its own.
 */
const styleOf = (variables: Record<string, string>) =>
  Object.entries(variables)
    .map(([name, value]) => `${name}:${value}`)
    .join(';')

/** One subscription serves all runs of the app's script on this platform. */
const shared = globalThis as { __qvThemeChangeCallbacks?: ((theme: string) => void)[] }
/**
 * Outside the store, so going back to automatic mode adds no further callback.
 */
let isSubscribed = false

function onSystemTheme(callback: (theme: string) => void): void {
  if (!uni.onThemeChange) return
  // The array on `globalThis` is also the sign that the platform is already listened to. A later
  // run of the script finds it and only adds its callback.
  if (!Array.isArray(shared.__qvThemeChangeCallbacks)) {
    // The listener keeps this very array, so callbacks pushed later are heard as well; replacing
    // the array would cut them off.
    const callbacks = (shared.__qvThemeChangeCallbacks = [] as ((theme: string) => void)[])
    uni.onThemeChange(({ theme }) => {
      for (const call of callbacks) {
        try {
          call(theme)
        } catch {
          /* the others still hear of it */
        }
      }
    })
  }
  shared.__qvThemeChangeCallbacks.push(callback)
}

/**
 * Catches only what a step throws at once. What a platform call reports later goes to its `fail`
 * callback, hence the empty ones below.
 */
function quietly(step: () => unknown): void {
  try {
    step()
  } catch {
    /* a bar that keeps its colour stops no page */
  }
}

export const usePersonalizationStore = defineStore('personalization', () => {
  const settings = reactive(createDefaults())
  const systemDark = ref(false)

  // What the system says counts in automatic mode alone; it may be dark while this is false.
  const isDarkMode = computed(() => settings.theme === 'dark' || (settings.theme === 'auto' && systemDark.value))
  const isLightMode = computed(() => settings.theme === 'light')
  const isAutoMode = computed(() => settings.theme === 'auto')

  // Later spreads win, so the order is the rule: high contrast must follow the dark palette to
  // replace its text colours. With both on, '--theme-mute' is #D6D6DE and not #9A9AA5.
  const themeVarsStyle = computed(() => {
    const { highContrast, boldText, reduceMotion } = settings.accessibilitySettings
    return styleOf({
      '--primary-color': settings.themeColor,
      ...shadesOf(readHex(settings.themeColor)),
      '--text-brand': settings.themeColor,
      '--border-brand': settings.themeColor,
      ...(isDarkMode.value && DARK_PALETTE),
      ...(highContrast && HIGH_CONTRAST[isDarkMode.value ? 'dark' : 'light']),
      ...(boldText && { 'font-weight': '500' }),
      ...(reduceMotion && STILL),
    })
  })

  // Reads storage into the existing settings, checking the parts that could spoil a page. A text
  // that cannot be parsed throws before the first assignment, so the settings stay as they were.
  function loadSettings() {
    try {
      const text = readStorageSafe(SETTINGS_KEY, '')
      if (!text) return
      // The type is only a claim about what was stored; hence the checks of the colour and of each
      // group below.
      const stored = JSON.parse(String(text)) as Partial<PersonalizationSettings>
      settings.theme = stored.theme || 'light'
      const color = String(stored.themeColor ?? '')
      const wasChosen = readStorageSafe<string>(COLOR_CHOSEN_KEY, '') === '1'
      // Two conditions: the form, a # with three to eight hex digits, since the colour is written
      // straight into a style text; and the origin, since #4B3FE3 without the mark was never
      // chosen. The comparison ignores case.
      const isUsable = /^#[\da-f]{3,8}$/i.test(color) && (wasChosen || color.toUpperCase() !== FORMER_DEFAULT)
      settings.themeColor = isUsable ? color : DEFAULT_THEME_COLOR
      // The loop runs over new defaults, so unknown stored groups are ignored and `theme` and
      // `themeColor`, being texts, are skipped. Defaults go in first and stored values over them:
      // `{ showProfile: false }` keeps the other three privacy defaults.
      for (const [name, group] of Object.entries(createDefaults())) {
        const storedGroup = stored[name as Group]
        if (isPlainObject(group)) Object.assign(settings[name as Group], group, isPlainObject(storedGroup) ? storedGroup : {})
      }
      // After the loop, which has just copied the stored language in.
      settings.languageSettings.currentLanguage = getLocale()
    } catch (error) {
      logger.error('加载个性化设置失败:', error)
    }
  }

  function saveSettings() {
    // The write reports failure by its result and not by throwing, so it is logged here; the
    // settings in memory stay changed.
    if (!writeStorageSafe(SETTINGS_KEY, JSON.stringify(settings))) logger.error('保存个性化设置失败:', SETTINGS_KEY)
  }

  function initSystemTheme() {
    quietly(() => {
      // Older platforms lack the first call, and the second is asked then.
      const info = uni.getAppBaseInfo?.() ?? uni.getSystemInfoSync()
      const theme = (info as { theme?: string; osTheme?: string }).theme ?? (info as { osTheme?: string }).osTheme
      // When no theme is named, the former value stays instead of turning light.
      if (theme) systemDark.value = theme === 'dark'
      // #ifdef H5
      // On the web that is always "light", since the framework colours nothing by the system.
      systemDark.value = matchMedia('(prefers-color-scheme: dark)').matches
      // #endif
    })
    // The subscription waits until automatic mode is wanted. It goes on after the member leaves
    // that mode, which does no harm because `isDarkMode` then ignores `systemDark`.
    if (settings.theme === 'auto' && !isSubscribed) {
      isSubscribed = true
      quietly(() =>
        onSystemTheme((theme) => {
          systemDark.value = theme === 'dark'
        }),
      )
    }
  }

  /**
   * Colours what the platform draws: the title bar, and the tab bar beneath a tab page. A page that wears another colour
   * than the member's names it, or its head would have two.
   */
  function applyNavBar(pageColor = '') {
    const isWalk = isSorvaneEdition()
    // The order of preference: the edition's colour, the one the page names, the member's.
    const backgroundColor = isWalk ? WALK_COLOR : pageColor || settings.themeColor
    const color = readHex(backgroundColor)
    // A colour that does not start with # is replaced by the hex form of what `readHex` made of
    // it. `barInkOn` picks the ink from the same reading, so words and ground match.
    quietly(() =>
      uni.setNavigationBarColor({
        frontColor: barInkOn(color),
        backgroundColor: /^#/.test(backgroundColor) ? backgroundColor : hexOf(color),
        fail: () => {},
      }),
    )

    // Before any page is open the list is empty, and the route becomes ''.
    const route = getCurrentPages().at(-1)?.route ?? ''
    // The slash is taken off and put back, so 'pages/x' and '/pages/x' are both looked up as
    // '/pages/x'.
    const isTabPage = TAB_PAGE_PATHS.includes(`/${route.replace(/^\//, '')}`)
    const dark = isDarkMode.value
    // #ifdef H5
    quietly(() => dressWebShell(hexOf(color), dark, isTabPage))
    // #endif
    // #ifdef MP-WEIXIN
    // An iPhone shows it beyond the page's edges, when the page is pulled.
    const ground = dark ? '#121212' : '#f5f5f5'
    quietly(() =>
      uni.setBackgroundColor({ backgroundColor: ground, backgroundColorTop: ground, backgroundColorBottom: ground, fail: () => {} }),
    )
    // #endif
    if (isTabPage) {
      // Only beneath a tab page, as the platform call fails elsewhere. On the dark bar the
      // selected word is lightened to stay readable, except in the edition with its own colour.
      quietly(() =>
        uni.setTabBarStyle({
          color: dark ? '#9CA3AF' : '#7A7E83',
          selectedColor: dark && !isWalk ? hexOf(mix(color, WHITE, 0.55)) : backgroundColor,
          backgroundColor: dark ? '#121212' : '#FFFFFF',
          borderStyle: dark ? 'black' : 'white',
          fail: () => {},
        }),
      )
    }
  }

  function updateTheme(theme: ThemeMode) {
    settings.theme = theme
    // The theme has to be set before this call, which subscribes to the system only if it finds
    // 'auto'.
    if (theme === 'auto') initSystemTheme()
    saveSettings()
  }

  function updateThemeColor(color: string) {
    settings.themeColor = color
    // The mark is what lets this choice survive the next load, should it equal the former default.
    writeStorageSafe(COLOR_CHOSEN_KEY, '1')
    saveSettings()
  }

  function updateLanguage(code: string) {
    settings.languageSettings.currentLanguage = code
    // Switches the texts of the app itself; the setting above is only the record of it.
    setLocale(code)
    // What the server has said so far is in the language of then: pages that come back read it again.
    tellChange()
    saveSettings()
  }

  // Takes a group first and then a key with its value, so the types tie the three together:
  // 'fontSize' is accepted for `displayPreferences` and refused for `privacySettings`. Each single
  // change is saved at once.
  const updaterOf =
    <Name extends Group>(group: Name) =>
    <Key extends keyof PersonalizationSettings[Name]>(key: Key, value: PersonalizationSettings[Name][Key]) => {
      ;(settings[group] as PersonalizationSettings[Name])[key] = value
      saveSettings()
    }

  function resetSettings() {
    // Puts new groups in place of the old ones. The refs handed out below follow, because they
    // read through `settings`. The language stays the one in use, since the defaults ask for it.
    Object.assign(settings, createDefaults())
    // Without this, the colour would still count as chosen after the reset.
    removeStorageSafe(COLOR_CHOSEN_KEY)
    saveSettings()
  }

  // Loading comes first: the next call must see a stored 'auto', or the store would not subscribe
  // to the system.
  loadSettings()
  initSystemTheme()

  // `toRefs` keeps each setting tied to the reactive object; a plain spread would hand out the
  // theme and colour as they are now, and they would never change.
  return {
    ...toRefs(settings),
    systemDark,
    isDarkMode,
    isLightMode,
    isAutoMode,
    themeVarsStyle,
    loadSettings,
    saveSettings,
    initSystemTheme,
    applyNavBar,
    updateTheme,
    updateThemeColor,
    updateLanguage,
    updateAccessibilitySetting: updaterOf('accessibilitySettings'),
    updateLanguageSetting: updaterOf('languageSettings'),
    updatePrivacySetting: updaterOf('privacySettings'),
    updateNotificationSetting: updaterOf('notificationSettings'),
    updateDisplayPreference: updaterOf('displayPreferences'),
    updateFeaturePreference: updaterOf('featurePreferences'),
    /** Pages redraw by themselves; kept for callers that ask. */
    applyTheme: () => {},
    resetSettings,
  }
})
