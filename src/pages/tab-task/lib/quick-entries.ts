/** Short ways to a kind of task, or straight to where one task is done. */
import { bodyOf } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import { countOf, isNo, numberOf, wordOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { canOpen } from '@/utils/navigation'
import { openLink } from '@/utils/open-link'
import { normalizeModuleItems, type ModuleMap } from '@/utils/page-config'
import { keysOf } from '@/utils/tables'
import { configOf, type LooseTask } from './card'

/**
 * Builds the shortcuts shown on the task tab and decides where each one leads. quickEntriesOf
 * makes the entries from the page layout, or from a built-in set when the layout has no items.
 * openEntry then acts on one entry, trying its task first, then its kind, then its link. For a
 * task it loads the detail and lets placeOf choose between a store page, a target the task names
 * and the task's own page.
 */
export interface QuickEntry {
  id: string | number
  name: string
  available: boolean
  task_id: number
  filter_type: string
  link?: string
}

const BUILT_IN = ['daily', 'store_visit', 'content', 'game'] as const
/** Pages of tasks that nothing else leads to. */
const PAGES = { center: '/pages/task/center', square: '/pages/task/square', topics: '/pages/task/topics' }

/**
 * One item in the layout is enough to replace the whole built-in set; the two are never merged.
 */
export function quickEntriesOf(layout: ModuleMap | undefined): QuickEntry[] {
  const items = normalizeModuleItems(layout?.task_quick_entry?.items)
  return items.length
    ? items.map(({ id, title, link, extra }) => ({
        id,
        name: title,
        available: !isNo(extra.available),
        task_id: numberOf(extra.task_id),
        filter_type: String(extra.filter_type ?? ''),
        link,
      }))
    : [
        ...BUILT_IN.map((type) => ({ id: type, name: t(`taskTab.entry_${type}`), available: true, task_id: 0, filter_type: type })),
        ...keysOf(PAGES).map((id) => ({
          id,
          name: t(`taskTab.entry_${id}`),
          available: canOpen(PAGES[id]),
          task_id: 0,
          filter_type: '',
          link: PAGES[id],
        })),
      ]
}

/**
 * A missing brand, or 0, becomes an empty brand_id, so the word "undefined" cannot end up in the
 * address.
 */
export const taskPage = (id: unknown, brandId?: unknown) =>
  `/pages/task/detail?id=${encodeURIComponent(String(id))}&brand_id=${encodeURIComponent(String(brandId || ''))}`

/** Where a task is done; its own page when it names no place. */
export function placeOf(task: LooseTask): string {
  const config = configOf(task)
  const brandId = task.brand_id || task.merchant_id
  const isStoreTask =
    [config.target_type, task.target_type].some((type) => wordOf(type) === 'store') ||
    ['store_visit', 'store_checkin'].includes(wordOf(task.task_type_code, task.task_type))
  const storeId = countOf(config.store_poi_id, config.store_id, config.target_id, task.target_id)
  // Store 12 with brand 5 gives id=12&store_id=12&brand_id=5; without a positive brand that last
  // part is left out. A store task without a positive store id falls through to its target.
  if (isStoreTask && storeId > 0)
    return `/pages/square/store-detail?id=${storeId}&store_id=${storeId}${numberOf(brandId) > 0 ? `&brand_id=${numberOf(brandId)}` : ''}`
  const target =
    [task.target_url, config.target_route, config.target_url, task.target_route].map((place) => String(place ?? '').trim()).find(Boolean) ??
    ''
  return /^(?:https?:\/)?\//.test(target) ? target : taskPage(task.id, brandId)
}

/** An entry without a task shows the list of its kind. */
export async function openEntry({ available, task_id, filter_type, link }: QuickEntry, showType: (type: string) => unknown): Promise<void> {
  if (!available) return
  if (task_id > 0) {
    // A failed request is swallowed here: the task then has no id, and the tap still opens the
    // task's page by the id of the entry.
    const task: LooseTask = { ...bodyOf(await taskApi.getTaskDetail(task_id).catch(() => undefined)) }
    await openLink(task.id ? placeOf(task) : taskPage(task_id))
  } else if (filter_type) {
    await showType(filter_type)
  } else if (link) {
    await openLink(link)
  }
}
