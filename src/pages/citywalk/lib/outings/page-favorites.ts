/** Pages of the walks that a member keeps on the device; the city archive lists them. */
import { computed, ref, watch } from 'vue'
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
}
type Page = Partial<Pick<PageFavorite, 'title' | 'subtitle' | 'path' | 'cover'>> & { favoriteKey?: string }

/** The newest first. */
export function readPageFavorites(): PageFavorite[] {
  const stored = readStorageSafe<unknown>(PAGE_FAVORITES_KEY, [])
  return Array.isArray(stored) ? (stored as PageFavorite[]).filter((entry) => entry?.key) : []
}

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
    const kept = readPageFavorites()
    const others = kept.filter((entry) => entry.key !== key)
    const wanted = others.length === kept.length
    const { title, subtitle = '', path = '', cover = '' } = page()
    const now = new Date().toISOString()
    const entry = { key, title: title || t('pageShareBar.tool'), subtitle, path, cover, createdAt: now, updatedAt: now }
    writeStorageSafe(PAGE_FAVORITES_KEY, wanted ? [entry, ...others] : others)
    refresh()
    if (isFavorite.value !== wanted) throw new Error(t('pageShareBar.failed'))
    return wanted
  }

  return { favoriteKey, isFavorite, refresh, toggleFavorite }
}
