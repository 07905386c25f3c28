/** What the page of a product reads: the product itself, and whether this member can have it. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { exchangeApi, type ProductAvailability, type ProductRecord } from '@/api/modules/exchange'
import { useRecord } from '@/composables/useRecord'
import { availabilityParams, type AvailabilityParams } from '@/stores/city/availability'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { toDetailView } from './view'

const idIn = (text = '') => (/^0*[1-9]\d*$/.test(text.trim()) ? text.trim() : '')

/** A printed code says "pm15" for a thing of a brand's shop, "p15" for one of the mall. */
export function readProductQuery({ id, source, scene = '' }: Record<string, string | undefined>): { id: string; isMerchant: boolean } {
  const [, shop, sceneId = ''] = /^p(m?)(\d+)/.exec(scene) ?? []
  return { id: idIn(id) || idIn(sceneId), isMerchant: !!shop || source === 'merchant' }
}

export function useProduct() {
  const askedProduct = ref({ id: '', isMerchant: false })
  const params = shallowRef<AvailabilityParams>({ scene: 'detail' })
  const {
    record,
    state,
    open: read,
  } = useRecord(
    async (id: string, isFromShop: boolean) => {
      params.value = await availabilityParams('detail')
      const answer = await orMissing<object>(
        isFromShop
          ? exchangeApi.getBrandProductDetail(id, params.value)
          : exchangeApi.getProductDetail(id, { ...params.value, source: 'integral' }),
        REFUSED.productGone,
      )
      const found = bodyOf(answer) as ProductRecord
      return found.id ? found : undefined
    },
    { failure: '商品加载失败:' },
  )

  const productId = computed(() => askedProduct.value.id)
  // Not every link names the brand's shop.
  const isMerchant = computed(
    () => askedProduct.value.isMerchant || (record.value as { source?: string } | undefined)?.source === 'merchant',
  )
  const source = computed(() => (isMerchant.value ? 'merchant' : 'integral'))
  const view = computed(() => record.value && toDetailView(record.value, isMerchant.value))

  async function open(query: Record<string, string | undefined>): Promise<void> {
    askedProduct.value = readProductQuery(query)
    if (productId.value) return load()
    state.value = 'missing'
    showToast(t('exchangeDetailPage.notFound'))
  }

  const load = () => read(productId.value, askedProduct.value.isMerchant)

  const availability = shallowRef<ProductAvailability>()
  async function checkAvailability(): Promise<void> {
    const answer = await exchangeApi
      .getProductAvailability(productId.value, { ...params.value, source: source.value }, true)
      .catch(() => undefined)
    const body = answer && (bodyOf(answer) as ProductAvailability & { availability?: ProductAvailability })
    availability.value = body?.availability ?? body
  }
  /** Why it cannot be had, if so. */
  const refusal = computed(() =>
    [false, 0, '0'].includes(availability.value?.available as never)
      ? availability.value!.reason_text || t('exchangeDetailPage.notAvailable')
      : '',
  )

  return { productId, isMerchant, source, record, view, state, params, refusal, open, load, checkAvailability }
}
