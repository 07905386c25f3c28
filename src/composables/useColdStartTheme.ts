/**
 * Whether this page wears its brand's own look (a new store, a holiday …), and which. The answer comes from the page's
 * query, from the brand's record, or from the page before, through the device's storage.
 */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandHomeRecord, type BrandRecord } from '@/api/modules/brand'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { getTopRoute } from '@/utils/auth'
import { readBrandScene } from '@/subjects/brands/theme/scene'
import { getThemePreset, isThemedMode, normalizeThemeMode, type ThemedMode } from '@/subjects/brands/theme/presets'
import { cacheBrand, forgetLook, readCachedBrand, readStoredLook, storeBrand, storeLook, wholeNumber } from '@/subjects/brands/theme/stored'
import { textIn } from '@/utils/fields'
import { onPageQuery } from './onPageQuery'

const TEMPLATE_FIELDS = ['mini_template', 'miniTemplate', 'mini_template_code', 'scene_code', 'sceneCode'] as const
type BrandTemplate = Partial<Record<(typeof TEMPLATE_FIELDS)[number] | 'code' | 'id' | 'merchant_id' | 'homepage_id', unknown>>
export type BrandPageQuery = Record<string, string | number | undefined>

const SCENE_FIELDS = [
  'scene_code',
  'brand_scene',
  'homepage_scene',
  'mini_template',
  'miniTemplate',
  'mini_template_code',
  'template',
  'homepage_template',
  'scene',
]
const ON = ['1', 'true', 'yes', 'on']
const OFF = ['normal', '0', 'false', 'no', 'off']

/** As long as whoever waits is offered no other try, which would wait for the same answer. */
const SHARED_MS = 5000
const running = new Map<string, { since: number; request: ReturnType<typeof brandApi.getDetail> }>()

/** Where the brand's own record does not come, its home still says who it is. */
async function brandAtHome(homepageId: number, brandId: number): Promise<BrandRecord | undefined> {
  const { brand } = bodyOf<BrandHomeRecord>(await brandApi.getBrandHomeDining(homepageId || brandId).catch(() => undefined))
  // The same number may be one brand's and another one's home.
  const isAsked = homepageId > 0 || [brand?.id, brand?.merchant_id].some((id) => Number(id) === brandId)
  return isAsked ? brand : undefined
}

/** A page, its bottom bar and its colours ask for the same brand at the same time: one request serves all. */
export function askBrand(homepageId: number, brandId: number): ReturnType<typeof brandApi.getDetail> {
  const key = `${homepageId}:${homepageId > 0 || brandId}`
  const shared = running.get(key)
  if (shared && Date.now() - shared.since < SHARED_MS) return shared.request
  const request = brandApi
    .getDetail(homepageId > 0 ? { homepage_id: homepageId } : { id: brandId }, true)
    .catch(async (error: unknown) => {
      const brand = await brandAtHome(homepageId, brandId)
      if (!brand) throw error
      return brand
    })
    .finally(() => {
      if (running.get(key)?.request === request) running.delete(key)
    })
  running.set(key, { since: Date.now(), request })
  return request
}

export function isOnVenueBrandIndexPage(): boolean {
  return getTopRoute() === 'pages/venue/brand/index'
}

const IDS = ['merchant_id', 'id', 'brand_id', 'brandId', 'homepage_id', 'homepageId']

/** Only the brand's own home page calls the brand just "id", or opens by its printed code. */
function idsOf(query: BrandPageQuery) {
  const isNamed = IDS.some((name) => query[name])
  const code = readBrandScene(isOnVenueBrandIndexPage() && !isNamed ? query.scene : '')
  const merchantId = wholeNumber(query.merchant_id || (isOnVenueBrandIndexPage() && query.id) || code.brandId)
  return {
    merchantId,
    brandId: wholeNumber(query.brand_id || query.brandId) || merchantId,
    homepageId: wholeNumber(query.homepage_id || query.homepageId) || code.homepageId,
  }
}

async function fetchTemplate(key: string, homepageId: number, merchantId: number): Promise<BrandTemplate | undefined> {
  const answer = (await askBrand(homepageId, merchantId)) as BrandTemplate & {
    data?: BrandTemplate
  }
  const record = answer?.data && typeof answer.data === 'object' ? answer.data : answer
  if (!textIn(record, ...TEMPLATE_FIELDS)) return undefined
  cacheBrand(key, record)
  return record
}

export function useColdStartTheme() {
  const stored = readStoredLook()
  const isColdStartUi = ref(stored.isOn)
  const themeCode = ref<ThemedMode>(stored.mode)
  const activeBrandId = ref(stored.brandId)
  const activeHomepageId = ref(stored.homepageId)

  const theme = computed(() => getThemePreset(themeCode.value))
  const themeClass = computed(() => theme.value.themeClass || 'cs-theme-cold-start')
  const csThemeStyle = computed(() =>
    Object.entries(theme.value.cssVars)
      .map(([name, value]) => `${name}:${value}`)
      .join(';'),
  )
  const coldStartUiClass = computed(() => (isColdStartUi.value ? ['cold-start-ui', themeClass.value] : []))

  /** The brand that the page is about, by its own number or by that of its home. */
  let namedBrandId = 0
  let namedHomepageId = 0

  function followStored(): void {
    const look = readStoredLook()
    // The look of another brand stays with that brand's pages.
    const [named, other] = namedBrandId > 0 ? [namedBrandId, look.brandId] : [namedHomepageId, look.homepageId]
    const isOthers = named > 0 && other > 0 && other !== named
    isColdStartUi.value = look.isOn && !isOthers
    themeCode.value = look.mode
    if (!isOthers) return setBrand(look.brandId, look.homepageId)
    if (activeBrandId.value === look.brandId) activeBrandId.value = 0
    if (activeHomepageId.value === look.homepageId) activeHomepageId.value = 0
  }

  /** Whose look it is goes with it, or the pages of the next brand would wear it, too. */
  function setColdStartUi(on: boolean, code?: string, brandId = namedBrandId, homepageId = namedHomepageId): void {
    const mode = normalizeThemeMode(code || themeCode.value)
    isColdStartUi.value = !!on
    if (on) {
      themeCode.value = mode === 'normal' ? 'cold_start' : mode
      storeLook(themeCode.value)
      return storeBrand(brandId, homepageId)
    }
    activeBrandId.value = 0
    activeHomepageId.value = 0
    forgetLook()
  }

  function setBrand(brandId: number, homepageId: number): void {
    if (brandId > 0) activeBrandId.value = brandId
    if (homepageId > 0) activeHomepageId.value = homepageId
  }

  function applyBrand(record: BrandTemplate, brandHint: number, homepageHint: number): void {
    const mode = normalizeThemeMode(textIn(record, ...TEMPLATE_FIELDS, 'code') || 'normal')
    const brandId = brandHint || wholeNumber(record.id) || wholeNumber(record.merchant_id)
    const homepageId = homepageHint || wholeNumber(record.homepage_id)
    setBrand(brandId, homepageId)
    setColdStartUi(isThemedMode(mode), mode, brandId, homepageId)
  }

  /** Learns the brand's look: at once from what is known of it, then from the server. */
  function hydrateFromBrand(query: BrandPageQuery): Promise<void> | undefined {
    const { merchantId, brandId, homepageId } = idsOf(query)
    if (!merchantId && !brandId && !homepageId) return undefined
    // Some pages learn from their store whose they are.
    namedBrandId = brandId
    namedHomepageId = homepageId
    const key = homepageId > 0 ? `homepage:${homepageId}` : `brand:${brandId}:0`
    const apply = (record?: BrandTemplate) => record && applyBrand(record, brandId, homepageId)
    apply(readCachedBrand(key))
    if (!(homepageId > 0) && !(merchantId > 0)) return Promise.resolve()

    return fetchTemplate(key, homepageId, merchantId)
      .catch(() => undefined)
      .then(apply)
  }

  onPageQuery((query) => {
    const { brandId, homepageId } = idsOf(query)
    namedBrandId = brandId
    namedHomepageId = homepageId
    const scene = SCENE_FIELDS.map((field) => query[field]?.trim()).find(Boolean) ?? ''
    const word = scene.toLowerCase()
    if (ON.includes(word)) setColdStartUi(true, 'cold_start')
    else if (OFF.includes(word)) setColdStartUi(false)
    else if (isThemedMode(scene)) setColdStartUi(true, scene)
    else followStored()
    // What the address names wins over the brand of the page before.
    setBrand(brandId, homepageId)
    void hydrateFromBrand(query)
  })
  onShow(() => {
    if (!isColdStartUi.value) followStored()
  })

  return {
    isColdStartUi,
    themeCode,
    activeBrandId,
    activeHomepageId,
    theme,
    themeClass,
    csThemeStyle,
    coldStartUiClass,
    setColdStartUi,
    hydrateFromBrand,
  }
}

const BRAND_COLOURS = [
  '--primary-color:var(--cs-brand)',
  '--primary-hover:var(--cs-brand-deep)',
  '--primary-active:var(--cs-brand-deep)',
  '--primary-light:var(--cs-soft)',
  '--primary-soft:var(--cs-soft)',
]
/** This green is so pale that a button in it looks switched off. */
const ANNIVERSARY_BUTTONS = ['--button-color:var(--cs-action)', '--on-button:#fff']
const GROUNDS = ['--theme-bg-sub:var(--cs-canvas)', '--theme-border:var(--cs-line)', '--theme-card:var(--cs-surface)']
/** The member's own theme colour may ask for white words; every brand colour here is light. */
const INK = ['--on-primary:rgb(23, 23, 23)', '--on-primary-2nd:rgba(23, 23, 23, .74)']

/** The brand's colours in place of the app's: `<AppPage v-bind="brandPage">`. Dark pages stay dark. */
export function useBrandThemeStyle(baseStyle?: MaybeRefOrGetter<string | undefined>) {
  const look = useColdStartTheme()
  const { coldStartUiClass, csThemeStyle, isColdStartUi, theme } = look
  const personalization = usePersonalizationStore()
  const brandThemeStyle = computed(() => {
    const colours = personalization.isDarkMode
      ? [BRAND_COLOURS[0], INK[0], INK[1], '--brand-ink:var(--cs-brand)']
      : [
          ...BRAND_COLOURS,
          ...(theme.value.code === 'anniversary' ? ANNIVERSARY_BUTTONS : []),
          ...GROUNDS,
          ...INK,
          '--brand-ink:var(--cs-brand-deep)',
        ]
    return [toValue(baseStyle), csThemeStyle.value, ...(isColdStartUi.value ? colours : [])].filter(Boolean).join(';')
  })
  const brandPage = computed(() => ({
    look: brandThemeStyle.value,
    lookClass: coldStartUiClass.value,
    barColour: isColdStartUi.value ? theme.value.cssVars['--cs-brand'] : undefined,
  }))
  return { ...look, brandThemeClass: coldStartUiClass, brandThemeStyle, brandPage }
}
