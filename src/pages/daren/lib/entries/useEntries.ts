/** A creator's own cards or contacts: a short list that comes whole. */
import { computed } from 'vue'
import { extractList } from '@/api/helpers'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { confirmRemoval, type Removal } from './removal'

interface Operations {
  list: () => Promise<unknown>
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

export function useEntries<Entry extends { id: number }>({ list, makeDefault, remove }: Operations, words: Words<Entry>) {
  const { record, state, open } = useRecord(async () => extractList<Entry>(await list()), {
    failure: '加载名片列表失败:',
  })

  /** The list comes from the server again: it knows which entry is the default now. */
  async function finish(isDone: boolean, done: TextKey, failed: TextKey) {
    if (isDone) await open()
    showToast(t(isDone ? done : failed), { done: isDone })
  }
  const { run: choose } = useAction(async ({ id }: Entry) => finish(!!(await makeDefault(id)), words.madeDefault, words.notMadeDefault))
  const { run: drop } = useAction(async (entry: Entry) => {
    if (await confirmRemoval(words.removal(entry))) await finish(!!(await remove(entry.id)), words.removed, words.notRemoved)
  })

  return { entries: computed(() => record.value ?? []), state, open, choose, drop }
}
