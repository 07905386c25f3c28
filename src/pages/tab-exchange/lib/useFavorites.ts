/** Stars on the cards. */
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import type { ExchangeProductItem } from '@/components/exchange/product'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'

interface Hooks {
  isLoggedIn: () => boolean
  logIn: () => void
  /** Shows what has changed about a product of the list. */
  redraw: (product: ExchangeProductItem, news: Partial<ExchangeProductItem>) => void
}

export function useFavorites({ isLoggedIn, logIn, redraw }: Hooks) {
  const running = new Set<ExchangeProductItem['id']>()

  async function toggleCardFavorite(product?: ExchangeProductItem): Promise<void> {
    if (!product?.id) return
    if (!isLoggedIn()) return logIn()
    if (running.has(product.id)) return
    running.add(product.id)
    const isWanted = !product.favorited
    try {
      const answer = await exchangeApi.toggleProductFavorite(product.id, {
        source: product.source === 'merchant' ? 'merchant' : 'integral',
        action: isWanted ? 'favorite' : 'unfavorite',
      })
      const { favorited = isWanted, favorites_count } = bodyOf(answer)
      redraw(product, { favorited: !!favorited, favoriteCount: numberOf(favorites_count, product.favoriteCount) })
      showToast(t(favorited ? 'exchangeDetailPage.favoriteSuccess' : 'exchangeDetailPage.favoriteCanceled'))
    } catch (error) {
      showToast(reasonOr(error, t('exchangeDetailPage.favoriteFailed')))
    } finally {
      running.delete(product.id)
    }
  }

  return { toggleCardFavorite }
}
