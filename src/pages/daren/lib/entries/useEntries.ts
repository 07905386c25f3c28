/** A creator's own cards or contacts: a short list that comes whole. */
import { computed } from 'vue'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useRowAction } from '@/composables/useRowAction'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { confirmRemoval, type Removal } from './removal'

interface Operations<Entry> {
  /** Nothing where the answer holds no list: what was shown stays. */
  list: () => Promise<Entry[] | undefined>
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

export function useEntries<Entry extends { id: number; is_default?: boolean }>(
  { list, makeDefault, remove }: Operations<Entry>,
  words: Words<Entry>,
) {
  const { record, state, open } = useRecord(async (): Promise<Entry[]> => (await list()) ?? record.value ?? [], {
    failure: '加载名片列表失败:',
  })

  /** Tells how it went. Only a plain no is one, nothing is fine. */
  function isDone(answer: unknown, done: TextKey, failed: TextKey): boolean {
    const isFine = !!(answer ?? true)
    showToast(t(isFine ? done : failed), { done: isFine })
    return isFine
  }
  /** The list comes from the server again; should it not load, what was done shows all the same. */
  const change = (changeOf: (entries: Entry[]) => Entry[]) => {
    record.value = changeOf(record.value ?? [])
    void open()
  }
  const { run: choose } = useRowAction(async ({ id }: Entry) => {
    if (isDone(await makeDefault(id), words.madeDefault, words.notMadeDefault))
      change((entries) => entries.map((entry) => ({ ...entry, is_default: entry.id === id })))
  })
  const { run: erase } = useRowAction(async ({ id }: Entry) => {
    if (isDone(await remove(id), words.removed, words.notRemoved)) change((entries) => entries.filter((entry) => entry.id !== id))
  })
  const { run: drop } = useAction(async (entry: Entry) => {
    if (await confirmRemoval(words.removal(entry))) void erase(entry)
  })

  return { entries: computed(() => record.value ?? []), state, open, choose, drop }
}
