/** Filling the cart from the grid, changing it, and ordering what lies in it. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type CartRow, type BrandCartRow } from '@/api/modules/exchange'
import { brandItems, cartOf, mallItems, type ExchangeCartItem } from '@/components/exchange/cart'
import type { ExchangeProductItem } from '@/components/exchange/product'
import { useQuantities } from '@/composables/useQuantities'
import { pageIdOf } from '@/subjects/products/product'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { canOpen, openPage } from '@/utils/navigation'
import { whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { type ApiRequestError, isRefusal, isSilent401, reasonOr, refusalOr } from '@/utils/request/errors'
import { within } from '@/utils/within'

const say = textsOf('exchangePage')
const LOGIN = '/pages/login/index'
const BRAND_CART = '/pages/exchange/brand-cart'
const RECORDS = '/pages/exchange/exchange-records'
const ADDRESSES = '/pages/user/address-select?from=order'
const TAP_PAUSE_MS = 400
const PATIENCE_MS = 6000
/** So that the words are read before the page changes. */
const NEXT_PAGE_AFTER_MS = 800
const BALL_STARTS_MS = 30
const BALL_LIVES_MS = 720

export interface FlyingBall {
  id: number
  x: number
  y: number
  ex: number
  ey: number
  anim: boolean
}
interface TapEvent {
  changedTouches?: { clientX: number; clientY: number }[]
  detail?: { x?: number; y?: number }
}

export interface CartHooks {
  context: () => object
  /** What a product with variants needs is chosen on its page. */
  openProduct: (product: ExchangeProductItem) => unknown
  /** Runs after an order, also a refused one: eggs and stock are others than the page shows. */
  onOrdered: () => unknown
  later: (delay: number, step: () => unknown) => unknown
  /** Leads to another page, unless the member has gone on to one by then. */
  leave: (way: () => unknown, delay: number) => unknown
}

/** Each cart has numbers of its own. */
const lineOf = ({ source, cart_id }: ExchangeCartItem) => `${source}-${cart_id}`

export function useCart({ context, openProduct, onOrdered, later, leave }: CartHooks) {
  /** As the server has them. */
  const rows = shallowRef<ExchangeCartItem[]>([])
  const quantities = useQuantities(lineOf, sendQuantity)
  const cart = computed(() => cartOf(quantities.shown(rows.value).filter(({ quantity }) => quantity > 0)))
  const isDrawerOpen = ref(false)
  const isBusy = ref(false)
  const once = requestKeys()
  const balls = reactive<FlyingBall[]>([])
  const adding = new Set<string>()
  let loads = 0
  let ballCount = 0
  /** The tap that closes the drawer must not reach the card beneath it. */
  let tapSuppressedAt = 0

  /** Gives whether it is known now. */
  async function loadCart(): Promise<boolean> {
    const load = ++loads
    if (!getAccessToken()) {
      rows.value = []
      return true
    }
    const ended = getEndedSessions()
    const answers = await Promise.allSettled([exchangeApi.getCartData(context(), true), exchangeApi.getBrandCart({}, true)])
    if (load !== loads || ended !== getEndedSessions()) return false
    const [mall, brand] = answers.map((answer, index) => {
      const source = index ? 'merchant' : 'integral'
      if (answer.status === 'fulfilled') {
        const body = bodyOf<{ items?: CartRow[]; list?: BrandCartRow[] }>(answer.value)
        return index ? brandItems(body.list) : mallItems(body.items)
      }
      if (isSilent401(answer.reason as ApiRequestError)) return []
      logger.error('获取购物车数据失败:', answer.reason)
      return rows.value.filter((item) => item.source === source)
    })
    rows.value = [...mall!, ...brand!]
    return answers.every(({ status }) => status === 'fulfilled')
  }

  function flyToCart(event: unknown): void {
    const { changedTouches, detail } = (event ?? {}) as TapEvent
    const touch = changedTouches?.[0]
    const { windowWidth, windowHeight, safeAreaInsets } = uni.getWindowInfo()
    // In a wide window the app is a column in its middle.
    const column = uni.upx2px(750)
    const scale = column / 375
    const ball: FlyingBall = {
      id: ++ballCount,
      x: touch?.clientX ?? detail?.x ?? 200,
      y: touch?.clientY ?? detail?.y ?? 300,
      ex: (windowWidth - column) / 2 + 74 * scale,
      ey: windowHeight - 68 * scale - 50 * scale - (safeAreaInsets?.bottom ?? 0),
      anim: false,
    }
    balls.push(ball)
    const find = () => balls.findIndex(({ id }) => id === ball.id)
    later(BALL_STARTS_MS, () => {
      balls[find()]!.anim = true
    })
    later(BALL_LIVES_MS, () => balls.splice(find(), 1))
  }

  async function addProductToCart(product: ExchangeProductItem, event?: unknown): Promise<void> {
    if (Date.now() - tapSuppressedAt < TAP_PAUSE_MS) return
    if (!getAccessToken()) return void openPage(LOGIN)
    const key = `${product.source || 'integral'}-${product.id || 0}`
    if (adding.has(key)) return
    adding.add(key)
    flyToCart(event)
    try {
      const { count } = cart.value
      const answer = await (
        product.source === 'merchant'
          ? exchangeApi.addToBrandCart({ product_id: Number(pageIdOf(product)), quantity: 1 })
          : exchangeApi.addToCart({ product_id: product.id, quantity: 1 })
      ).catch((error: unknown) => {
        if (isRefusal(error)) throw error
      })
      if (answer) {
        showToast(say('addedToCart'), { done: true })
        return void loadCart()
      }
      // Where nothing was answered, only the cart tells whether it lies there.
      const isKnown = await within(PATIENCE_MS, loadCart())
      const isThere = cart.value.count > count
      showToast(isThere ? say('addedToCart') : isKnown ? say('addToCartFailed') : t('request.inDoubtLook'), { done: isThere })
    } catch (error) {
      showToast(refusalOr(error, say('addToCartFailed')))
      if (isRefused(error, REFUSED.soldOut, REFUSED.productGone)) void onOrdered()
      if (isRefused(error, REFUSED.choiceMissing)) openProduct(product)
    } finally {
      adding.delete(key)
    }
  }

  async function sendQuantity(changed: ExchangeCartItem, next: number): Promise<boolean> {
    const { source, cart_id } = changed
    let isTaken = false
    try {
      if (source === 'merchant')
        await (next <= 0 ? exchangeApi.removeBrandCart(cart_id) : exchangeApi.updateBrandCart(cart_id, { quantity: next }))
      else await (next <= 0 ? exchangeApi.removeCartItem(cart_id) : exchangeApi.updateCartItem(cart_id, { quantity: next }))
      rows.value = rows.value.map((item) => (lineOf(item) === lineOf(changed) ? { ...item, quantity: next } : item))
      isTaken = true
    } catch (error) {
      showToast(refusalOr(error, say('operationFailed')))
    }
    // There may be fewer left, or the row is gone.
    void loadCart()
    return isTaken
  }
  async function changeCartQuantity(item: ExchangeCartItem, delta: number): Promise<void> {
    if (!isBusy.value) await quantities.change(item, (Number(item.quantity) || 1) + delta)
  }

  function closeDrawer(): void {
    isDrawerOpen.value = false
    tapSuppressedAt = Date.now()
  }

  /** Some servers say no more of an order than that it went well: what was ordered has left the cart then. */
  async function haveLeft(ordered: ExchangeCartItem[]): Promise<boolean> {
    await within(PATIENCE_MS, loadCart())
    return !cart.value.items.some(({ source, cart_id }) => source === 'integral' && ordered.some((item) => item.cart_id === cart_id))
  }

  async function checkoutCart(): Promise<void> {
    const { items, totalPoints, totalCash } = cart.value
    if (isBusy.value) return
    if (!items.length) return showToast(say('cartEmptyToast'))
    if (items.some(({ source }) => source === 'merchant')) {
      closeDrawer()
      // What was tapped last is to stand there, too.
      await within(PATIENCE_MS, quantities.sent())
      return void leave(() => openPage(BRAND_CART), 0)
    }
    isBusy.value = true
    // Where a number was refused, others would be ordered than were shown.
    if (!(await quantities.sent())) return void (isBusy.value = false)
    const wish = {
      cart_ids: items.map(({ cart_id }) => cart_id).join(','),
      use_points: totalPoints,
      cash_amount: totalCash,
      payment_method: 'wechat',
      product_source: 'integral',
    }
    try {
      const answer = await whileLoading(say('submittingOrder'), () => exchangeApi.exchangeProduct(once(wish)))
      const { orders, order_id, id, message } = bodyOf(answer)
      if (orders?.length || order_id || id || (!message && (await haveLeft(items)))) {
        showToast(say('orderSuccess'), { done: true })
        closeDrawer()
        void onOrdered()
        void loadCart()
        if (canOpen(RECORDS)) void leave(() => openPage(RECORDS), NEXT_PAGE_AFTER_MS)
      } else {
        showToast(message || say('orderFailed'))
        if (message) void loadCart()
      }
    } catch (error) {
      showToast(say('orderFailedDetail', { msg: reasonOr(error, say('pleaseRetry')) }))
      // The order may have been placed although its answer was lost.
      void loadCart()
      void onOrdered()
      // Whoever adds one there comes back to the cart.
      if (isRefused(error, REFUSED.addressMissing)) void leave(() => openPage(ADDRESSES), NEXT_PAGE_AFTER_MS)
    }
    isBusy.value = false
  }

  return {
    cart,
    balls,
    isDrawerOpen,
    isBusy,
    loadCart,
    flyToCart,
    addProductToCart,
    changeCartQuantity,
    closeDrawer,
    checkoutCart,
    clearCart: () => {
      loads++
      rows.value = []
    },
  }
}
