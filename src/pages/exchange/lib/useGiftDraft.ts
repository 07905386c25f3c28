/** Making a gift out of a product: its variant, the card that goes with it, what it costs, and the order. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { numberIn, textIn, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { chooseValues, readSpecGroups, specText, type GiftCover } from './gift'
import type { SpecGroup } from './specs/groups'

interface GiftConfig {
  covers: GiftCover[]
  blessing_presets: string[]
  expire_hours: number
}

export function useGiftDraft() {
  const loading = ref(true)
  const product = shallowRef<{ name: string; image: string; points: number; cash: number }>()
  const groups = shallowRef<SpecGroup[]>([])
  const selection = ref<Record<string, string>>({})
  const config = shallowRef<Partial<GiftConfig>>({})
  const card = reactive({ cover: 'cv1', blessing: t('giftCreatePage.firstWords'), signature: '' })
  let [productId, source] = [0, 'integral']

  const covers = computed(() =>
    config.value.covers?.length ? config.value.covers : [{ id: 'cv1', name: t('giftCreatePage.birthday'), bg: '#F0850B' }],
  )
  const presets = computed(() => config.value.blessing_presets ?? [])
  const expireHours = computed(() => Number(config.value.expire_hours) || 24)
  const spec = computed(() => specText(groups.value, selection.value))

  async function open(query: Record<string, string>): Promise<void> {
    productId = Number(query.product_id || query.productId || query.id) || 0
    source = (query.source || query.product_source) === 'merchant' ? 'merchant' : 'integral'
    card.blessing = query.blessing || card.blessing
    await Promise.all([loadConfig(), loadProduct()])
  }

  /** Without it there is one cover, and the words are the member's own. */
  async function loadConfig() {
    config.value = bodyOf<GiftConfig>(await exchangeApi.getGiftConfig().catch(() => undefined))
    card.blessing = presets.value[0] || card.blessing
  }

  async function loadProduct() {
    loading.value = true
    const answer = productId
      ? await exchangeApi.getProductDetail(productId, source === 'merchant' ? { source } : undefined).catch(() => undefined)
      : undefined
    loading.value = false
    if (!answer) return
    const record = bodyOf(answer) as PlainRecord
    product.value = {
      name: textIn(record, 'title', 'name') || t('giftPage.product'),
      image: textIn(record, 'image_full', 'image', 'cover_image'),
      points: numberIn(record, 'price_points_payable', 'integral_price', 'integral'),
      cash: numberIn(record, 'price_cash_payable', 'cash_price'),
    }
    groups.value = readSpecGroups(record)
    selection.value = chooseValues(groups.value)
  }

  /** A second tap takes the choice back. */
  const choose = (key: string, value: string) =>
    void (selection.value = { ...selection.value, [key]: selection.value[key] === value ? '' : value })

  const once = requestKeys()
  const { busy, run: send } = useAction(async () => {
    if (!card.blessing.trim()) return showToast(t('giftCreatePage.noWords'))
    const {
      order_id,
      order_type,
      gift_token = '',
      message,
    } = bodyOf(
      await exchangeApi.createGift(
        once({
          product_id: productId,
          product_source: source,
          quantity: 1,
          use_points: Math.max(0, Math.round(product.value?.points ?? 0)),
          payment_mode: 'full_points_cash',
          cover: card.cover,
          blessing: card.blessing.trim(),
          sender_name: card.signature.trim(),
          sku_name: spec.value,
          sku_key: groups.value
            .filter(({ key }) => selection.value[key])
            .map(({ name }) => name)
            .join('-'),
        }),
      ),
    ) as { order_id?: number; order_type?: string; gift_token?: string; message?: string }
    if (!order_id) return showToast(message || t('giftCreatePage.failed'))
    const query = { order_id, order_type: order_type === 'merchant' && order_type, gift_token, gift_sent: 1 }
    return openPage(pageUrl('/pages/trade/payment/confirm', query), { replace: true })
  })

  return {
    loading,
    product,
    groups,
    selection,
    spec,
    card,
    covers,
    presets,
    expireHours,
    busy,
    hasProduct: () => productId > 0,
    open,
    loadProduct,
    choose,
    send,
  }
}
