/** Pages of the walks that a member keeps on the device; the city archive lists them. */
import { computed, ref, watch } from 'vue'
import { getStoredUserInfo } from '@/utils/auth'
import { textOf } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { t } from '@/utils/i18n'
import './texts-bar'

export const PAGE_FAVORITES_KEY = 'citywalk_page_favorites'

export interface PageFavorite {
  /** "citywalk:guide:7": what kind of page, and which. */
  key: string
  title: string
  subtitle: string
  /** With its query. */
  path: string
  cover: string
  createdAt: string
  updatedAt: string
  /** Who keeps it; nobody's are those of a visitor. */
  member?: number
}
type Page = Partial<Pick<PageFavorite, 'title' | 'subtitle' | 'path' | 'cover'>> & { favoriteKey?: string }

function readAll(): PageFavorite[] {
  const stored = readStorageSafe<unknown>(PAGE_FAVORITES_KEY, [])
  return Array.isArray(stored) ? (stored as PageFavorite[]).filter((entry) => entry?.key) : []
}

const isOwn = ({ member }: PageFavorite) => [undefined, getStoredUserInfo()?.id].includes(member)
/** The newest first, without those of other members on this phone. */
export const readPageFavorites = (): PageFavorite[] => readAll().filter(isOwn)

export function usePageFavorite(page: () => Page) {
  const favoriteKey = computed(() => textOf(page().favoriteKey).trim())
  const isFavorite = ref(false)
  const refresh = () => {
    isFavorite.value = readPageFavorites().some(({ key }) => key === favoriteKey.value)
  }
  watch(favoriteKey, refresh, { immediate: true })

  /** Tells whether the page is kept now. A phone that keeps nothing more says so. */
  function toggleFavorite(): boolean {
    const key = favoriteKey.value
    if (!key) throw new Error(t('pageShareBar.noKey'))
    const favorites = readAll()
    const others = favorites.filter((entry) => entry.key !== key || !isOwn(entry))
    const isWanted = others.length === favorites.length
    const { title, subtitle = '', path = '', cover = '' } = page()
    const now = new Date().toISOString()
    const entry = {
      key,
      title: title || t('pageShareBar.tool'),
      subtitle,
      path,
      cover,
      createdAt: now,
      updatedAt: now,
      member: getStoredUserInfo()?.id,
    }
    writeStorageSafe(PAGE_FAVORITES_KEY, isWanted ? [entry, ...others] : others)
    refresh()
    if (isFavorite.value !== isWanted) throw new Error(t('pageShareBar.failed'))
    return isWanted
  }

  return { favoriteKey, isFavorite, refresh, toggleFavorite }
}
