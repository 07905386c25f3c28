/** Something a tap starts on a row of a list. Each row runs once at a time, and none keeps another waiting. */
import { ref } from 'vue'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { sayUnsaid } from '@/utils/request/failure-words'
import { beginAct } from './useAction'

/**
 * Like `useAction`, it never rejects: the request client has told the member about a failed call, and `unsaid` is for a refusal
 * without a word. Rows without an `id` need a `keyOf`. The action ends with its own answer and marks its row; `afterwards` reads anew beside
 * it, and `reread` only after a failure: somebody else may have been quicker.
 */
export function useRowAction<Row extends object>(
  action: (row: Row) => unknown,
  {
    keyOf = (row) => (row as { id?: unknown }).id,
    failure: words = '操作未完成:',
    unsaid,
    afterwards,
    reread,
  }: { keyOf?: (row: Row) => unknown; failure?: string; unsaid?: TextKey; afterwards?: () => unknown; reread?: () => unknown } = {},
) {
  const running = ref<unknown[]>([])
  const isBusy = (row: Row) => running.value.includes(keyOf(row))

  async function run(row: Row): Promise<void> {
    if (isBusy(row)) return
    const key = keyOf(row)
    const readAnew = beginAct()
    let next = afterwards
    running.value = [...running.value, key]
    try {
      await action(row)
    } catch (failure) {
      logger.warn(words, failure)
      if (unsaid) sayUnsaid(failure, t(unsaid))
      next ??= reread
    } finally {
      running.value = running.value.filter((other) => other !== key)
      readAnew(next)
    }
  }

  return { isBusy, run }
}
