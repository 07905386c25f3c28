/** Making a gift out of a product: its variant, the card that goes with it, what it costs, and the order. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { accountOf } from '@/subjects/eggs/account'
import { missingEggs } from '@/subjects/eggs/missing'
import { productOf } from '@/subjects/products/product'
import { isBlank, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { isRefusal } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { within } from '@/utils/within'
import { chooseValues, giftPaymentPage, readSpecGroups, specText, type GiftCover } from './gift'

const say = textsOf('giftCreatePage')

interface GiftConfig {
  covers: GiftCover[]
  blessing_presets: string[]
  expire_hours: number
}
type Source = 'merchant' | 'integral'
const LONGEST_SIGNATURE = 12
/** The product does not wait longer for the balance. */
const PATIENCE = 4000

/** Nothing for a guest, and while nobody knows. */
async function readEggs(): Promise<number | undefined> {
  if (!getAccessToken()) return undefined
  const account = userApi.getUserBalanceSilent().catch(() => void hushFailure())
  return accountOf(await within(PATIENCE, account)).balance
}

async function readProduct(id: number, source: Source) {
  const [answer, eggs] = await Promise.all([
    orSaidMissing(exchangeApi.getProductDetail(id, source === 'merchant' ? { source } : undefined), REFUSED.productGone),
    readEggs(),
  ])
  const record: Foreign<ProductRecord> = bodyOf(answer)
  if (isBlank(record)) return undefined
  const points = numberIn(record, 'price_points_payable', 'integral_price', 'integral', 'points')
  return {
    name: textIn(record, 'title', 'name') || t('giftPage.product'),
    image: textIn(record, 'image_full') || productOf(record).image,
    points,
    cash: numberIn(record, 'price_cash_payable', 'cash_price', 'price'),
    groups: readSpecGroups(record),
    gap: missingEggs(points, eggs),
  }
}

export function useGiftDraft() {
  const { record: product, state, open: read, reload } = useRecord(readProduct, { failure: '礼物商品加载失败:' })
  const selection = ref<Record<string, string>>({})
  const config = shallowRef<Partial<GiftConfig>>({})
  /** Friends should know whom it is from; whoever would rather not say clears the field. */
  const signature = Array.from(getStoredUserInfo()?.nickname ?? '')
    .slice(0, LONGEST_SIGNATURE)
    .join('')
  const card = reactive({ cover: 'cv1', blessing: say('firstWords'), signature })
  const keptForm = useKeptForm()
  let [productId, source]: [number, Source] = [0, 'integral']

  const covers = computed(() => (config.value.covers?.length ? config.value.covers : [{ id: 'cv1', name: say('birthday'), bg: '#F0850B' }]))
  const presets = computed(() => config.value.blessing_presets ?? [])
  const expireHours = computed(() => Number(config.value.expire_hours) || 24)
  const groups = computed(() => product.value?.groups ?? [])
  const spec = computed(() => specText(groups.value, selection.value))
  let namedSku: string | undefined
  // Also when only a second try brings the product.
  watch(
    groups,
    (now, before) => {
      if (!before.length) selection.value = chooseValues(now, namedSku)
    },
    { flush: 'sync' },
  )

  async function open(query: Record<string, string>): Promise<void> {
    productId = Number(query.product_id || query.productId || query.id) || 0
    source = (query.source || query.product_source) === 'merchant' ? 'merchant' : 'integral'
    card.blessing = query.blessing || card.blessing
    namedSku = query.sku_name
    if (!productId) return void (state.value = 'missing')
    await Promise.all([loadConfig(), read(productId, source)])
  }

  /** Without it there is one cover. What the member has written meanwhile stays. */
  async function loadConfig() {
    const words = card.blessing
    config.value = bodyOf<GiftConfig>(await exchangeApi.getGiftConfig().catch(() => void hushFailure()))
    if (card.blessing !== words) return
    card.blessing = presets.value[0] || words
    keptForm.keep(`gift_${source}_${productId}`, card, 'blessing')
  }

  /** A second tap takes the choice back. */
  const choose = (key: string, value: string) =>
    void (selection.value = { ...selection.value, [key]: selection.value[key] === value ? '' : value })

  const once = requestKeys()
  const { isGone } = usePageTimers()
  const { busy, run: send } = useAction(
    async () => {
      if (!getAccessToken()) return openLogin()
      if (!card.blessing.trim()) return showToast(say('noWords'))
      const order = bodyOf(
        await exchangeApi
          .createGift({
            ...once({
              product_id: productId,
              product_source: source,
              quantity: 1,
              use_points: Math.max(0, Math.round(product.value?.points ?? 0)),
              cash_amount: product.value?.cash ?? 0,
              payment_mode: 'full_points_cash',
              sku_name: spec.value,
              sku_key: groups.value
                .filter(({ key }) => selection.value[key])
                .map(({ name }) => name)
                .join('-'),
            }),
            cover: card.cover,
            blessing: card.blessing.trim(),
            sender_name: card.signature.trim(),
          })
          .catch((error) => {
            if (isRefusal(error)) void reload()
            throw error
          }),
      )
      if (!order.order_id) return showToast(order.message || say('failed'))
      keptForm.forget()
      return isGone() || openPage(giftPaymentPage(order), { replace: true })
    },
    { unsaid: 'giftCreatePage.failed' },
  )

  /** Why there is nothing to give. */
  const problem = () => say(productId ? 'productFailed' : 'noProduct')

  return { product, state, problem, groups, selection, spec, card, covers, presets, expireHours, busy, open, reload, choose, send }
}
