/** The page of one product: what it is, what of it is chosen, and where that leads. */
import { computed, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { behaviorTriggerApi } from '@/api/modules/behavior-trigger'
import { exchangeApi, type ProductAvailability, type ProductRecord } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { useLevelPrice } from '@/composables/useLevelPrice'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { getAccessToken } from '@/utils/auth'
import { availabilityParams, type AvailabilityParams } from '@/stores/city/availability'
import { showToast } from '@/utils/dialog'
import type { PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { canOpen, openLogin, openPage, pageUrl } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { choiceOf, firstSelection, toDetailView, type ProductDetailView, type Selection } from './view'

export const DETAIL_PAGE = '/pages/exchange/detail'
/** The server's word for a product that was taken off the shelf. */
const SUPPORT = '/pages/ai/customer-service/index'

const idIn = (text = '') => (/^0*[1-9]\d*$/.test(text.trim()) ? text.trim() : '')

/** A printed code says "pm15" for a thing of a brand's shop, "p15" for one of the mall. */
export function readProductQuery({ id, source, scene = '' }: Record<string, string | undefined>): { id: string; isMerchant: boolean } {
  const [, shop, sceneId = ''] = /^p(m?)(\d+)/.exec(scene) ?? []
  return { id: idIn(id) || idIn(sceneId), isMerchant: !!shop || source === 'merchant' }
}

export function useProductDetail() {
  const productId = ref('')
  const isMerchant = ref(false)
  const source = computed(() => (isMerchant.value ? 'merchant' : 'integral'))
  const raw = shallowRef<ProductRecord>()
  const view = shallowRef<ProductDetailView>()
  const state = ref<'loading' | 'ready' | 'missing' | 'error'>('loading')
  const selection = ref<Selection>({})
  /** Groups in which the member chose: no tip changes them any more. */
  const touched = new Set<string>()
  const quantity = ref(1)
  const availability = shallowRef<ProductAvailability>()
  const cartCount = ref(0)
  const favorite = ref({ isOn: false, count: 0 })
  const params = shallowRef<AvailabilityParams>({ scene: 'detail' })
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      state.value = state.value === 'loading' ? 'error' : state.value
    },
  })

  const choice = computed(() => view.value && choiceOf(view.value, selection.value))
  const level = useLevelPrice(() => raw.value, { points: () => view.value?.points, cash: () => view.value?.cashPrice })

  function open(given: Record<string, string | undefined>): boolean {
    const found = readProductQuery(given)
    productId.value = found.id
    isMerchant.value = found.isMerchant
    if (!found.id) {
      state.value = 'missing'
      showToast(t('exchangeDetailPage.notFound'))
      return false
    }
    void callPlatform('showShareMenu', { withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] }).catch(() => {})
    return true
  }

  async function load(): Promise<void> {
    state.value = raw.value ? 'ready' : 'loading'
    arm()
    try {
      params.value = await availabilityParams('detail')
      const answer = await (isMerchant.value
        ? exchangeApi.getBrandProductDetail(productId.value, params.value)
        : exchangeApi.getProductDetail(productId.value, { ...params.value, source: source.value }))
      const record = bodyOf(answer) as ProductRecord
      if (!record.id) {
        state.value = 'missing'
        return
      }
      const isFirst = !raw.value
      raw.value = record
      // Not every link names the brand's shop.
      isMerchant.value ||= (record as { source?: string }).source === 'merchant'
      view.value = toDetailView(record as unknown as PlainRecord, isMerchant.value)
      // A login brings other prices, and leaves what was chosen.
      if (isFirst) selection.value = firstSelection(view.value, isMerchant.value)
      favorite.value = { isOn: !!Number(record.is_favorited), count: Number(record.favorites_count) || 0 }
      state.value = 'ready'
    } catch (error) {
      logger.warn('商品加载失败:', error)
      const isGone = isRefused(error, REFUSED.productGone)
      state.value = raw.value ? 'ready' : isGone ? 'missing' : 'error'
      if (state.value === 'error') showToast(t('common.loadFailed'))
    } finally {
      clear()
    }
  }

  async function checkAvailability() {
    const answer = await exchangeApi
      .getProductAvailability(productId.value, { ...params.value, source: source.value }, true)
      .catch(() => undefined)
    const body = answer && (bodyOf(answer) as ProductAvailability & { availability?: ProductAvailability })
    availability.value = body?.availability ?? body
  }
  /** Why it cannot be had, if so. */
  const refusal = computed(() =>
    availability.value?.available === false ? availability.value.reason_text || t('exchangeDetailPage.notAvailable') : '',
  )

  async function countCart() {
    if (!isMerchant.value || !getAccessToken()) return
    const answer = await exchangeApi.getBrandCart({}, true).catch(() => undefined)
    cartCount.value = (answer?.list ?? []).reduce((sum, line) => sum + line.quantity, 0)
  }

  function choose(key: string, value: string) {
    touched.add(key)
    selection.value = { ...selection.value, [key]: value }
    quantity.value = Math.max(1, Math.min(quantity.value, choice.value!.stock))
  }
  /** From a tip, only where the member has not chosen yet. */
  function suggest(key: string, value: string) {
    if (!touched.has(key)) selection.value = { ...selection.value, [key]: value }
  }

  /** Sends a guest to the login page, and says what else is missing. */
  function canOrder(): boolean {
    if (!getAccessToken()) void openLogin()
    else if (!choice.value?.isComplete) showToast(t('exchangeDetailPage.chooseSpec'))
    else return true
    return false
  }

  const levelPriceQuery = () => {
    const { hasLevelPrice, points, cash, retail, ratio, eggRate, levelCode } = level.price.value
    return hasLevelPrice
      ? { lp_points: points, lp_cash: cash, lp_retail: retail, lp_ratio: ratio, lp_rate: eggRate || 100, lp_code: levelCode }
      : {}
  }

  function buyNow(onBuy: () => void): void {
    if (getAccessToken() && refusal.value) return showToast(refusal.value)
    if (!canOrder()) return
    onBuy()
    const { name, sku } = choice.value!
    void openPage(
      pageUrl('/pages/trade/order/confirm', {
        productId: productId.value,
        qty: quantity.value,
        source: isMerchant.value && 'merchant',
        kind: view.value!.kind === 'benefit' && 'benefit',
        sku_name: name,
        sku_key: sku?.key,
        ...levelPriceQuery(),
      }),
    )
  }

  const report = (event_type: string) =>
    behaviorTriggerApi
      .reportGoodsEvent({ product_id: Number(productId.value), item_source: source.value, event_type, from_page: DETAIL_PAGE })
      .catch(() => {})

  const { busy: adding, run: addToCart } = useAction(async () => {
    if (!isMerchant.value || !canOrder()) return
    const { name, sku, stock } = choice.value!
    if (stock <= 0) return showToast(t('exchangeDetailPage.specGone'))
    const { count } = await exchangeApi.addToBrandCart({
      product_id: Number(productId.value),
      quantity: quantity.value,
      sku_name: name,
      sku_key: sku?.key ?? '',
      sku_values: selection.value,
    })
    cartCount.value = count || cartCount.value + quantity.value
    showToast(t('exchangeDetailPage.cartAdded'), { done: true })
    void report('cart')
  })

  const { run: toggleFavorite } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    try {
      const { favorited, favorites_count } = bodyOf(
        await exchangeApi.toggleProductFavorite(productId.value, { source: source.value, action: 'toggle' }),
      )
      favorite.value = {
        isOn: favorited === undefined ? favorite.value.isOn : !!favorited,
        count: favorites_count === undefined ? favorite.value.count : Number(favorites_count) || 0,
      }
      showToast(t(favorite.value.isOn ? 'exchangeDetailPage.favoriteSuccess' : 'exchangeDetailPage.favoriteCanceled'))
      if (favorite.value.isOn) void report('favorite')
    } catch {
      showToast(t('exchangeDetailPage.favoriteFailed'))
    }
  })

  function gift(): Promise<boolean> | void {
    if (!view.value?.canGift) return showToast(t('exchangeDetailPage.noGift'))
    const { id } = view.value
    return openPage(pageUrl('/pages/exchange/gift/create', { product_id: id, source: source.value, sku_name: choice.value?.name }))
  }

  /** `extra` carries a question about a tip into the chat. */
  function openSupport(extra = ''): void {
    const { id, title, images, points, cashPrice, merchantId, brandId, homepageId } = view.value!
    const about = pageUrl(SUPPORT, {
      merchant_id: merchantId,
      brand_id: brandId || merchantId,
      homepage_id: homepageId,
      source: extra ? 'exchange_buytip' : 'exchange_detail',
      product_id: id,
      product_name: title,
      product_image: images[0],
      product_integral: points,
      product_cash: cashPrice,
    })
    const url = canOpen(SUPPORT) ? about + extra : '/pages/user/customer-service/index'
    void openPage(url, { missing: t('exchangeDetailPage.noSupport') })
  }

  return {
    productId,
    isMerchant,
    source,
    raw,
    view,
    state,
    selection,
    quantity,
    choice,
    refusal,
    cartCount,
    favorite,
    params,
    level,
    open,
    load,
    checkAvailability,
    countCart,
    choose,
    suggest,
    buyNow,
    adding,
    addToCart,
    toggleFavorite,
    gift,
    openSupport,
    report,
  }
}
