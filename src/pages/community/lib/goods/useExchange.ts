/**
 * Exchanging what a post shows: how many pieces, where they go, and one order. Once that stands, another try finishes it, and
 * what it holds can no longer be changed.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { communityApi, type PostProduct } from '@/api/modules/community'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useBalance } from '@/composables/useBalance'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { onMemberLeft } from '@/composables/useSessionChange'
import { normalizeCommunityImageUrl } from '@/subjects/community/images'
import { priceCheckout } from '@/subjects/orders/pricing'
import { accountOf } from '@/subjects/eggs/account'
import { missingEggs } from '@/subjects/eggs/missing'
import { readProduct } from '@/subjects/orders/checkout-product'
import { mostPieces } from '@/subjects/products/product'
import { showToast } from '@/utils/dialog'
import { countIn, figureIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { orderAddress, streetIn, type OrderAddress } from '@/subjects/orders/order-address'
import { isAlreadyTold, isRefusal, reasonOr, whileLoading } from '@/utils/request'
import { isUnanswered, requestKeys } from '@/utils/request-key'
import { choicePageOf, isMerchant, picturesOf } from './product'

const say = textsOf('exchangeConfirmPage')

/** What is exchanged, for what this member pays for one piece. */
export interface ExchangeProductSummary {
  id: number
  title: string
  main_image: string
  integral_price: number
  cash_price: number
  /** Unknown where the shop does not say: only the server can tell then that it is gone. */
  stock?: number
  /** Pieces that can be chosen. */
  most: number
}
/** Who gets it, and where. */
export interface ExchangeAddress extends OrderAddress {
  name: string
  province: string
  city: string
  district: string
  detail: string
}

interface PlacedOrder {
  id: number
  /** Unknown where the server does not say. */
  needsMoney?: boolean
  /** Nobody could be paid here: its own page goes on with it. */
  isLeft?: boolean
}

const isGone = ({ stock }: ExchangeProductSummary) => stock !== undefined && stock <= 0

function readAddress(record: object | null | undefined): ExchangeAddress | undefined {
  const found = bodyOf(record) as AddressRecord
  const address = orderAddress(found)
  if (!address.receiver) return undefined
  const { province = '', city = '', district = '' } = found
  return { ...address, name: address.receiver, province, city, district, detail: streetIn(found) }
}

export function useExchange() {
  const { leave } = usePageTimers()
  const goods = useRecord(
    async (id: string) => {
      const product = bodyOf(await orMissing(communityApi.getMerchantProduct(id), REFUSED.productGone)) as Partial<PostProduct>
      if (!product.id) return undefined
      const choicePage = choicePageOf(product as PostProduct)
      if (choicePage) void leave(() => openPage(choicePage, { replace: true }), 0)
      return product as PostProduct
    },
    { failure: '加载商品失败:' },
  )
  const account = useRecord(userApi.getUserBalance, { failure: '加载余额失败:' })
  useBalance(account.reload)
  const usual = useRecord(userApi.getDefaultAddress, { failure: '加载地址失败:' })

  const remark = ref('')
  const keptForm = useKeptForm()
  const wishedBrand = ref(0)
  /** The product knows its brand; a link can name another one. */
  const brandId = computed(() => Number(goods.record.value?.homepage_id) || wishedBrand.value)
  function loadExchangeData(productId: string, homepageId: string): void {
    wishedBrand.value = Number(homepageId) || 0
    keptForm.keep(`exchange_${productId}`, reactive({ remark }), 'remark')
    void goods.open(productId)
    void account.open()
    void usual.open()
  }

  const chosen = shallowRef<AddressRecord>()
  const address = computed(() => readAddress(chosen.value ?? usual.record.value))
  /** The usual one is on its way: nobody has to choose one yet. */
  const isAddressComing = computed(() => !address.value && usual.state.value === 'loading')
  const picker = useAddressPicker((record) => (chosen.value = record), {
    url: '/pages/user/address-select?select=1',
    current: () => address.value?.id,
  })
  onMemberLeft(() => (chosen.value = undefined))

  const quantity = ref(1)
  /** Unknown while it could not be read: the server knows it when it matters. */
  const balance = computed(() => accountOf(account.record.value).balance)
  /** For what its page has shown. */
  const info = computed(() => {
    const product = goods.record.value
    return (
      product &&
      readProduct({ ...product, points: countIn(product, 'integral_price', 'points'), cash_price: countIn(product, 'cash_price', 'cash') })
    )
  })
  const summary = computed<ExchangeProductSummary | undefined>(
    () =>
      info.value && {
        id: info.value.product.id,
        title: goods.record.value!.title || '',
        main_image: normalizeCommunityImageUrl(goods.record.value!.main_image) || picturesOf(goods.record.value!)[0] || '',
        integral_price: info.value.product.points,
        cash_price: info.value.product.cash_price,
        stock: figureIn(goods.record.value, 'stock'),
        most: Math.max(1, Math.min(figureIn(goods.record.value, 'stock') ?? Infinity, mostPieces(goods.record.value))),
      },
  )
  /** By the rules by which the server works out the order. */
  const bill = computed(() => {
    if (!info.value) return undefined
    const { product, rate, hasLevelPrice, templates, defaultTemplateId } = info.value
    const { eggsUsed, total, shipping } = priceCheckout({
      product,
      quantity: quantity.value,
      rate,
      hasLevelPrice,
      balance: Infinity,
      mode: 'standard',
      isMerchant: isMerchant(goods.record.value!),
      method: 'express',
      template: templates.find(({ id }) => id === defaultTemplateId) ?? templates[0],
    })
    // Only a server that tells what a parcel costs lets us say that it costs nothing.
    const isSent = !!goods.record.value!.shipping_templates
    return { eggs: eggsUsed, cash: total, shipping, isSent }
  })
  const isShort = computed(() => !!bill.value && missingEggs(bill.value.eggs, balance.value) > 0)
  /** The last piece may have gone to this very order: while its answer is missing, it is asked for again. */
  const isSoldOut = computed(() => !!summary.value && isGone(summary.value) && !isUnanswered())
  const mayOrder = computed(() => !!address.value && !!summary.value && !isSoldOut.value && !isShort.value)

  const placed = ref<PlacedOrder>()
  const once = requestKeys()

  async function place(): Promise<PlacedOrder> {
    const { name, phone, fullAddress, province, city, district, detail } = address.value!
    const { eggs, cash } = bill.value!
    const answer = bodyOf(
      await communityApi.createExchangeOrder({
        ...once({
          product_id: summary.value!.id,
          product_source: 'merchant',
          quantity: quantity.value,
          homepage_id: brandId.value,
          receiver_name: name,
          receiver_phone: phone,
          receiver_address: fullAddress,
          province,
          city,
          district,
          detail_address: detail,
          payment_method: cash > 0 ? 'wechat' : 'points',
          use_points: eggs,
          cash_amount: cash,
        }),
        remark: remark.value,
      }),
    )
    const id = Number(answer.order_id || answer.id) || 0
    if (!id) throw new Error(answer.message || say('orderFailed'))
    keptForm.forget()
    return { id, needsMoney: answer.need_pay === undefined ? cash > 0 || undefined : !!answer.need_pay }
  }

  /** What became of the order, and where the member goes from here; without a way the page stays. */
  async function finish(order: PlacedOrder): Promise<{ words: string; way?: () => unknown; delay?: number }> {
    const { id, needsMoney } = order
    if (needsMoney) {
      const way = () => openPage(pageUrl('/pages/trade/payment/confirm', { order_id: id }), { replace: true })
      return { words: say('orderCreated'), way, delay: 800 }
    }
    if (brandId.value) await communityApi.payMerchantOrder(brandId.value, id)
    else if (needsMoney === undefined) {
      order.isLeft = true
      return { words: say('payLater') }
    }
    return { words: say('exchangeSuccess'), way: goBack, delay: 1500 }
  }

  const { busy, run: submitExchange } = useAction(async () => {
    if (placed.value?.isLeft) return void openPage(pageUrl('/pages/trade/order/detail', { id: placed.value.id }))
    if (!placed.value) {
      if (!address.value) return showToast(say('selectAddress'))
      if (!summary.value || isSoldOut.value) return showToast(say('soldOut'))
      if (isShort.value) return showToast(say('insufficient'))
    }
    try {
      const { words, way, delay } = await whileLoading(say('submittingOrder'), async () => finish((placed.value ??= await place())))
      showToast(words, { done: !!way })
      if (way) await leave(way, delay, { must: !!placed.value?.needsMoney })
    } catch (error) {
      logger.warn('兑换失败:', error)
      if (isRefusal(error)) void goods.reload()
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('exchangeFailed')))
    }
  })

  return {
    summary,
    state: goods.state,
    reload: goods.reload,
    loadExchangeData,
    address,
    isAddressComing,
    picker,
    quantity,
    remark,
    balance,
    bill,
    isShort,
    mayOrder,
    placed,
    busy,
    submitExchange,
  }
}
