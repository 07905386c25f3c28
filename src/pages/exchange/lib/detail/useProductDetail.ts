/** The page of one product, put together from what it reads, what is chosen, and what can be done with it. */
import { behaviorTriggerApi } from '@/api/modules/behavior-trigger'
import { PLATFORM_SERVICE } from '@/subjects/messages/ask-shop'
import { t } from '@/utils/i18n'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { useBuying } from './useBuying'
import { useChoice } from './useChoice'
import { useFavorite } from './useFavorite'
import { useProduct } from './useProduct'

export const DETAIL_PAGE = '/pages/exchange/detail'
const SUPPORT = '/pages/ai/customer-service/index'

export function useProductDetail() {
  const product = useProduct()
  const chosen = useChoice(product.view, product.isMerchant)
  const buying = useBuying(product, chosen)
  const { favorite, toggleFavorite } = useFavorite(product)
  const { productId, source, view } = product

  /** Without a name of its own, that the product is being looked at. */
  const report = (event_type?: string) =>
    behaviorTriggerApi
      .reportGoodsEvent({ product_id: Number(productId.value), item_source: source.value, event_type, from_page: DETAIL_PAGE })
      .catch(() => {})

  /** `extra` carries a question about a tip into the chat. */
  function openSupport(extra = ''): void {
    const { id, title, images, points, cashPrice, merchantId, brandId, homepageId } = view.value!
    const about = pageUrl(SUPPORT, {
      merchant_id: merchantId,
      brand_id: brandId || merchantId,
      homepage_id: homepageId,
      source: extra ? 'exchange_buytip' : 'exchange_detail',
      product_id: id,
      product_source: product.isMerchant.value && 'merchant',
      product_name: title,
      product_image: images[0],
      product_integral: points,
      product_cash: cashPrice,
    })
    const hasShop = merchantId || brandId || homepageId
    const url = hasShop && canOpen(SUPPORT) ? about + extra : PLATFORM_SERVICE
    void openPage(url, { missing: t('exchangeDetailPage.noSupport') })
  }

  return {
    product,
    chosen,
    buying: {
      ...buying,
      addToCart: async () => void ((await buying.addToCart()) && report('cart')),
    },
    favorite,
    toggleFavorite: async () => void ((await toggleFavorite()) && report('favorite')),
    report,
    openSupport,
  }
}
