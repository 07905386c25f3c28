/** Taking rows out of a list: one by its own button, or several that were ticked. A row leaves once the server has let it go. */
import { computed, ref, type ShallowRef } from 'vue'
import { beside, useAction } from '@/composables/useAction'
import { confirmDialog, showToast, type Question } from '@/utils/dialog'
import { logger } from '@/utils/log'

interface List<T> {
  items: ShallowRef<T[]>
  reload: () => Promise<unknown>
}
interface Words {
  question: Question
  done: string
  /** Where the request client says nothing of it. */
  failed?: string
}

/** For rows that the server takes out one by one: answers with those that are gone, whatever became of the others. */
export const eachAlone =
  <T,>(remove: (row: T) => Promise<unknown>) =>
  async (rows: T[]): Promise<T[]> => {
    const results = await Promise.allSettled(rows.map(remove))
    for (const result of results)
      if (result.status === 'rejected') logger.error(rows.length > 1 ? '批量删除失败:' : '取消收藏失败:', result.reason)
    return rows.filter((_, index) => results[index]!.status === 'fulfilled')
  }

/** Brands' shops and the mall count their products apart. */
export const keyOfRemoved = ({ id, source }: { id: number; source?: unknown }): string => `${source || 'integral'}-${id}`

export function useRemoval<T extends { id: number; source?: unknown }>({ items, reload }: List<T>, remove: (rows: T[]) => Promise<T[]>) {
  const isManaging = ref(false)
  const chosen = ref<string[]>([])
  const selected = computed(() => items.value.filter((row) => chosen.value.includes(keyOfRemoved(row))))
  const isAll = computed(() => !!items.value.length && selected.value.length === items.value.length)

  function manage(isOn: boolean): void {
    isManaging.value = isOn
    chosen.value = []
  }
  function toggle(row: T): void {
    const key = keyOfRemoved(row)
    chosen.value = chosen.value.includes(key) ? chosen.value.filter((other) => other !== key) : [...chosen.value, key]
  }
  function toggleAll(): void {
    chosen.value = isAll.value ? [] : items.value.map(keyOfRemoved)
  }

  /** What followed has moved up, also from pages that are not here yet. */
  async function readAnew(): Promise<void> {
    await reload()
    if (!items.value.length) manage(false)
  }

  const { busy, run: take } = useAction(async (rows: T[], { question, done, failed }: Words) => {
    if (!rows.length || !(await confirmDialog(question))) return
    const gone = (await remove(rows)).map(keyOfRemoved)
    items.value = items.value.filter((row) => !gone.includes(keyOfRemoved(row)))
    chosen.value = chosen.value.filter((key) => !gone.includes(key))
    if (gone.length === rows.length) showToast(done, { done: true })
    else if (failed) showToast(failed)
    beside(readAnew)
  })

  /** For `SelectBar`. */
  const bar = computed(() => ({ all: isAll.value, disabled: !selected.value.length, busy: busy.value }))

  return { isManaging, selected, busy, bar, manage, toggle, toggleAll, take }
}
