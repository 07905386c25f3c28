/** Stars on the cards. What the server has confirmed here goes before what the list said when it was loaded. */
import { reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import type { ExchangeProductItem } from '@/components/exchange/product'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'

type Product = Pick<ExchangeProductItem, 'id' | 'source' | 'favorited' | 'favoriteCount'>

export function useFavorites({ isLoggedIn, logIn }: { isLoggedIn: () => boolean; logIn: () => void }) {
  const overrides = reactive(new Map<string, { favorited: boolean; count?: number }>())
  const running = new Set<string>()
  const sourceOf = ({ source }: Product) => (source === 'merchant' ? 'merchant' : 'integral')
  const keyOf = (product: Product) => `${sourceOf(product)}-${product.id}`

  const isFavorited = (product: Product) => overrides.get(keyOf(product))?.favorited ?? product.favorited
  const favoriteCountOf = (product: Product) => overrides.get(keyOf(product))?.count ?? product.favoriteCount

  async function toggleCardFavorite(product?: Product): Promise<void> {
    if (!product?.id) return
    if (!isLoggedIn()) return logIn()
    const key = keyOf(product)
    if (running.has(key)) return
    running.add(key)
    const isWanted = !isFavorited(product)
    try {
      const answer = await exchangeApi.toggleProductFavorite(product.id, {
        source: sourceOf(product),
        action: isWanted ? 'favorite' : 'unfavorite',
      })
      const { favorited = isWanted, favorites_count } = bodyOf(answer)
      overrides.set(key, { favorited: !!favorited, ...(favorites_count !== undefined && { count: Number(favorites_count) || 0 }) })
      showToast(t(favorited ? 'exchangeDetailPage.favoriteSuccess' : 'exchangeDetailPage.favoriteCanceled'))
    } catch (error) {
      showToast(reasonOr(error, t('exchangeDetailPage.favoriteFailed')))
    } finally {
      running.delete(key)
    }
  }

  return { isFavorited, favoriteCountOf, toggleCardFavorite, clearFavorites: () => overrides.clear() }
}
