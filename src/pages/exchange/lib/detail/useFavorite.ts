/** Whether the member keeps a product among the favourites, and how many others do. */
import { ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import type { useProduct } from './useProduct'

export function useFavorite({ productId, source, record }: ReturnType<typeof useProduct>) {
  const favorite = ref({ isOn: false, count: 0 })
  watch(
    record,
    (now, before) => {
      const isAsked = !!now && (now.is_favorited ?? undefined) === undefined
      // Read anew, the product keeps its star until somebody says otherwise.
      if (!isAsked || !before) favorite.value = { isOn: !!Number(now?.is_favorited), count: Number(now?.favorites_count) || 0 }
      if (isAsked && getAccessToken()) void ask(now)
    },
    { flush: 'sync' },
  )

  /** Not every product says it by itself. */
  async function ask(of: typeof record.value): Promise<void> {
    const answer = await exchangeApi.getProductFavorite(productId.value, { source: source.value }, true).catch(() => undefined)
    const { favorited, favorites_count } = bodyOf(answer)
    if (answer && of === record.value) favorite.value = { isOn: !!Number(favorited), count: Number(favorites_count) || 0 }
  }

  /** Gives true when it was added. */
  const { run: toggleFavorite } = useAction(
    async () => {
      if (!getAccessToken()) return void openLogin()
      const { favorited, favorites_count } = bodyOf(
        await exchangeApi.toggleProductFavorite(productId.value, { source: source.value, action: 'toggle' }),
      )
      favorite.value = {
        isOn: favorited === undefined ? favorite.value.isOn : !!favorited,
        count: favorites_count === undefined ? favorite.value.count : Number(favorites_count) || 0,
      }
      showToast(t(favorite.value.isOn ? 'exchangeDetailPage.favoriteSuccess' : 'exchangeDetailPage.favoriteCanceled'))
      return favorite.value.isOn
    },
    { unsaid: 'exchangeDetailPage.favoriteFailed' },
  )

  return { favorite, toggleFavorite }
}
