/** The brand district: one directory, narrowed by chips, shown a good many at a time. */
import { computed, ref, shallowRef, watch } from 'vue'
import { flattenDistrictBrands } from '@/api/helpers'
import { squareApi, type SquareBrandEntry } from '@/api/modules/square'
import { usePagedList } from '@/composables/usePagedList'
import { currentLocale } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { entryKey } from './brand-card'

const STEP = 60

export function useBrandDirectory() {
  /** '' stands for all. */
  const category = ref('')
  const ofServer = shallowRef<string[]>([])
  /** Also from entries that are not shown any more: a chip that was once there stays. */
  const found = shallowRef<string[]>([])
  const visible = ref(STEP)

  const brands = usePagedList<SquareBrandEntry>(() => squareApi.getSquareBrands(category.value ? { category: category.value } : {}), {
    keyOf: entryKey,
    read(answer) {
      const entries = flattenDistrictBrands<SquareBrandEntry>(answer)
      found.value = [...new Set([...found.value, ...entries.map((entry) => String(entry.category ?? ''))])]
      return entries
    },
    // The whole directory comes in one answer.
    hasMore: () => false,
    failure: '[square] 品牌目录加载失败',
  })

  const categories = computed(() => [...new Set([...ofServer.value, ...found.value])].filter(Boolean))
  const fitting = computed(() => brands.items.value.filter((entry) => !category.value || String(entry.category ?? '') === category.value))
  const shown = computed(() => fitting.value.slice(0, visible.value))
  /** The server may answer more than was asked for, of which nothing fits. */
  const state = computed(() => {
    const { value } = brands.state
    return value === 'end' && !fitting.value.length
      ? 'empty'
      : value === 'end' && shown.value.length < fitting.value.length
        ? 'more'
        : value
  })

  async function loadCategories(): Promise<void> {
    try {
      const answer = await squareApi.getSquareCategories()
      if (Array.isArray(answer?.categories)) ofServer.value = answer.categories.map(String)
    } catch (error) {
      logger.warn('[square] 品牌分类加载失败', error)
    }
  }
  const open = () => Promise.all([loadCategories(), brands.refresh()])
  // Categories are known by their words: nothing is found by those of another language.
  watch(currentLocale, () => {
    category.value = ''
    ofServer.value = found.value = []
    void open()
  })

  function choose(next: string): void {
    if (next === category.value) return
    category.value = next
    visible.value = STEP
    void brands.reset()
  }

  function showMore(): void {
    if (visible.value < fitting.value.length) visible.value += STEP
  }

  return { entries: brands.items, shown, state, category, categories, open, choose, showMore }
}
