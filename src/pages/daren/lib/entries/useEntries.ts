/** A creator's own cards or contacts: a short list that comes whole. */
import { computed } from 'vue'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useRowAction } from '@/composables/useRowAction'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { confirmRemoval, type Removal } from './removal'

interface Operations<Entry> {
  list: () => Promise<Entry[]>
  makeDefault: (id: number) => Promise<unknown>
  remove: (id: number) => Promise<unknown>
}

/** The keys of what the member reads: what worked, and what the server did not do. */
interface Words<Entry> {
  madeDefault: TextKey
  notMadeDefault: TextKey
  removed: TextKey
  notRemoved: TextKey
  removal: (entry: Entry) => Removal
}

export function useEntries<Entry extends { id: number }>({ list, makeDefault, remove }: Operations<Entry>, words: Words<Entry>) {
  const { record, state, open } = useRecord(list, { failure: '加载名片列表失败:' })

  /** The list comes from the server again: it knows which entry is the default now. Only a plain no is one, nothing is fine. */
  async function finish(answer: unknown, done: TextKey, failed: TextKey) {
    const isDone = !!(answer ?? true)
    showToast(t(isDone ? done : failed), { done: isDone })
    if (isDone) await open()
  }
  const { run: choose } = useRowAction(async ({ id }: Entry) => finish(await makeDefault(id), words.madeDefault, words.notMadeDefault))
  const { run: erase } = useRowAction(async ({ id }: Entry) => finish(await remove(id), words.removed, words.notRemoved))
  const { run: drop } = useAction(async (entry: Entry) => {
    if (await confirmRemoval(words.removal(entry))) void erase(entry)
  })

  return { entries: computed(() => record.value ?? []), state, open, choose, drop }
}
