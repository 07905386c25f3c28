/** The list of brand tasks: of one brand, or of all with a choice among them. The member's view is kept for each brand. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { brandApi, type BrandRecord } from '@/api/modules/brand'
import { taskApi } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isPlainObject } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { arrange, brandTaskCardOf, DEFAULT_SETTINGS, type BrandTaskListSettings } from './brand-task'

type Query = Record<string, string | undefined>
/** The first name that the address has, as a whole number. */
const idIn = (query: Query, names: string[]) => Number.parseInt(query[names.find((name) => query[name] !== undefined) ?? ''] ?? '', 10) || 0

const PAGE = { page: 1, page_size: 30 }

export function useBrandTasks() {
  const personalization = usePersonalizationStore()
  const queryBrandId = ref(0)
  const homepageId = ref(0)
  const brandFilter = ref<'all' | number>('all')
  const brands = shallowRef<BrandRecord[]>([])
  const settings = reactive<BrandTaskListSettings>({ ...DEFAULT_SETTINGS })

  const tasks = useListPage(
    () =>
      queryBrandId.value
        ? brandApi.getBrandTasks({ brand_id: queryBrandId.value, ...PAGE })
        : // Category 2 are the tasks that brands publish.
          taskApi.getTaskList({ ...PAGE, task_category: 2, ...(brandFilter.value !== 'all' && { brand_id: brandFilter.value }) }),
    {
      open(query) {
        queryBrandId.value = idIn(query, ['brand_id', 'brandId', 'merchant_id', 'id'])
        homepageId.value = idIn(query, ['homepage_id', 'homepageId'])
        brandFilter.value = queryBrandId.value || 'all'
        restoreSettings()
      },
      beside: () => !queryBrandId.value && loadBrands(),
      read: (answer) => extractList(answer).map((task) => brandTaskCardOf(task, personalization.themeColor || '#4B3FE3')),
      hasMore: () => false,
    },
  )
  const shown = computed(() => arrange(tasks.items.value, settings))

  const settingsKey = () => `brand_task_settings_${queryBrandId.value || brandFilter.value}`
  function restoreSettings() {
    const stored = readStorageSafe<unknown>(settingsKey(), undefined)
    Object.assign(settings, DEFAULT_SETTINGS, isPlainObject(stored) ? stored : {})
  }
  function changeSettings(change: Partial<BrandTaskListSettings>) {
    Object.assign(settings, change)
    writeStorageSafe(settingsKey(), { ...settings })
  }
  const isChanged = computed(() => settings.sort !== 'default' || settings.onlyClaimable || settings.hideEnded || settings.highRewardOnly)

  async function loadBrands() {
    try {
      const list = extractList<BrandRecord>(await brandApi.getList({ page_size: 50 }))
      if (list.length) brands.value = list
    } catch (error) {
      logger.warn('加载品牌列表失败:', error)
    }
  }

  function chooseBrand(brand: 'all' | number) {
    brandFilter.value = brand
    restoreSettings()
    return tasks.reset()
  }

  /** Without a picture to show, the shared card speaks for all tasks. */
  const shareWords = computed(() => {
    const cards = shown.value
    const image = cards.find(({ cover }) => cover)?.cover
    if (!image) return { title: '' }
    const most = Math.max(...cards.map(({ participantCount }) => participantCount))
    return {
      title: t('taskPage.shareTitle'),
      image,
      promo: most ? t('taskPage.participantsCount', { n: most }) : t('taskPage.brandTask'),
      note: t('brandTaskPage.shareNote', { n: tasks.total.value, reward: Math.max(...cards.map(({ reward }) => reward)) }),
      metas: [...new Set(cards.map(({ brandName }) => brandName))].slice(0, 2),
    }
  })

  return {
    queryBrandId,
    homepageId,
    brandFilter,
    brands,
    settings,
    isChanged,
    tasks,
    shown,
    shareWords,
    chooseBrand,
    changeSettings,
    resetSettings: () => changeSettings(DEFAULT_SETTINGS),
  }
}
