/**
 * Exchanging what a post shows: how many pieces, where they go, and one order. Once that stands, another try finishes it, and
 * what it holds can no longer be changed.
 */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { communityApi, type PostProduct } from '@/api/modules/community'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { priceCheckout } from '@/utils/checkout/pricing'
import { readProduct } from '@/utils/checkout/product'
import { showToast } from '@/utils/dialog'
import { numberIn, textIn, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { orderAddress } from '@/utils/order-address'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { choicePageOf, picturesOf } from './product'

interface PlacedOrder {
  id: number
  /** Unknown where the server does not say. */
  needsMoney?: boolean
}

function readAddress(record: object | null | undefined) {
  const given = bodyOf(record) as PlainRecord
  const name = textIn(given, 'name', 'consignee')
  if (!name) return undefined
  const [phone, detail] = [textIn(given, 'phone', 'tel'), textIn(given, 'detail', 'detail_address', 'address')]
  const [province, city, district] = [textIn(given, 'province'), textIn(given, 'city'), textIn(given, 'district')]
  const address = { id: numberIn(given, 'id'), name, phone, province, city, district, detail }
  return { ...address, ...orderAddress(address) }
}

export function useExchange() {
  const goods = useRecord(
    async (id: string) => {
      const product = bodyOf(await orMissing(communityApi.getMerchantProduct(id), REFUSED.productGone)) as Partial<PostProduct>
      if (!product.id) return undefined
      const choicePage = choicePageOf(product as PostProduct)
      if (choicePage) void openPage(choicePage, { replace: true })
      return product as PostProduct
    },
    { failure: '加载商品失败:' },
  )
  const account = useRecord(userApi.getUserBalance, { failure: '加载余额失败:' })
  const usual = useRecord(userApi.getDefaultAddress, { failure: '加载地址失败:' })

  const wishedBrand = ref(0)
  const brandId = computed(() => wishedBrand.value || Number(goods.record.value?.homepage_id) || 0)
  function open(productId: string, homepageId: string): void {
    wishedBrand.value = Number(homepageId) || 0
    void goods.open(productId)
    void account.open()
    void usual.open()
  }

  const chosen = shallowRef<AddressRecord>()
  const address = computed(() => readAddress(chosen.value ?? usual.record.value))
  const picker = useAddressPicker((record) => (chosen.value = record), { url: '/pages/user/address-select?select=1' })

  const quantity = ref(1)
  const remark = ref('')
  const stock = computed(() => Number(goods.record.value?.stock) || 0)
  /** Unknown while it could not be read: the server knows it when it matters. */
  const balance = computed(() => {
    const known = account.record.value && (bodyOf(account.record.value) as PlainRecord)
    return known && numberIn(known, 'available_integral', 'balance', 'available')
  })
  /** By the rules by which the server works out the order. */
  const bill = computed(() => {
    const record = goods.record.value as (PostProduct & PlainRecord) | undefined
    if (!record) return undefined
    const { product, rate, hasLevelPrice, templates, defaultTemplateId } = readProduct(record)
    const { eggsUsed, total, shipping } = priceCheckout({
      product,
      quantity: quantity.value,
      rate,
      hasLevelPrice,
      balance: Infinity,
      mode: 'standard',
      isMerchant: record.source === 'merchant',
      method: record.fulfillment_type || 'express',
      template: templates.find(({ id }) => id === defaultTemplateId) ?? templates[0],
    })
    return { each: { eggs: product.points, cash: product.cash_price }, eggs: eggsUsed, cash: total, shipping }
  })
  const isShort = computed(() => balance.value !== undefined && !!bill.value && balance.value < bill.value.eggs)
  const mayOrder = computed(() => !!address.value && stock.value > 0 && !isShort.value)

  const placed = ref<PlacedOrder>()
  const once = requestKeys()
  const { leave } = usePageTimers()

  async function place(): Promise<PlacedOrder> {
    const { name, phone, fullAddress, province, city, district, detail } = address.value!
    const { eggs, cash } = bill.value!
    const answer = bodyOf(
      await communityApi.createExchangeOrder(
        once({
          product_id: goods.record.value!.id,
          product_source: 'merchant',
          quantity: quantity.value,
          remark: remark.value,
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
      ),
    )
    const id = Number(answer.order_id || answer.id) || 0
    if (!id) throw new Error(answer.message || t('exchangeConfirmPage.orderFailed'))
    return { id, needsMoney: answer.need_pay === undefined ? cash > 0 || undefined : !!answer.need_pay }
  }

  /** What became of the order, and where the member goes from here; without a way the page stays. */
  async function finish({ id, needsMoney }: PlacedOrder): Promise<{ words: string; way?: () => unknown; delay?: number }> {
    if (needsMoney) {
      const way = () => openPage(pageUrl('/pages/trade/payment/confirm', { order_id: id }), { replace: true })
      return { words: t('exchangeConfirmPage.orderCreated'), way, delay: 800 }
    }
    if (brandId.value) await communityApi.payMerchantOrder(brandId.value, id)
    else if (needsMoney === undefined) return { words: t('exchangeConfirmPage.payLater') }
    return { words: t('exchangeConfirmPage.exchangeSuccess'), way: goBack, delay: 1500 }
  }

  const { busy, run: submit } = useAction(async () => {
    if (!placed.value) {
      if (!address.value) return showToast(t('exchangeConfirmPage.selectAddress'))
      if (stock.value <= 0) return showToast(t('exchangeConfirmPage.soldOut'))
      if (isShort.value) return showToast(t('exchangeConfirmPage.insufficient'))
    }
    uni.showLoading({ title: t('exchangeConfirmPage.submittingOrder'), mask: true })
    try {
      placed.value ??= await place()
      const { words, way, delay } = await finish(placed.value)
      uni.hideLoading()
      showToast(words, { done: !!way })
      if (way) await leave(way, delay)
    } catch (error) {
      uni.hideLoading()
      logger.warn('兑换失败:', error)
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('exchangeConfirmPage.exchangeFailed')))
    }
  })

  return {
    product: goods.record,
    state: goods.state,
    reload: goods.reload,
    images: computed(() => (goods.record.value ? picturesOf(goods.record.value) : [])),
    open,
    address,
    picker,
    quantity,
    remark,
    stock,
    balance,
    bill,
    isShort,
    mayOrder,
    placed,
    busy,
    submit,
  }
}
