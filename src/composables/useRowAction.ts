/** Something a tap starts on a row of a list. Each row runs once at a time, and none keeps another waiting. */
import { ref } from 'vue'
import { logger } from '@/utils/log'

/** Like `useAction`, it never rejects: the request client has told the member about a failed call. */
export function useRowAction<Row extends { id?: unknown }>(
  action: (row: Row) => unknown,
  { keyOf = ({ id }: Row): unknown => id, failure: words = '操作未完成:' } = {},
) {
  const running = ref<unknown[]>([])
  const isBusy = (row: Row) => running.value.includes(keyOf(row))

  async function run(row: Row): Promise<void> {
    if (isBusy(row)) return
    const key = keyOf(row)
    running.value = [...running.value, key]
    try {
      await action(row)
    } catch (failure) {
      logger.warn(words, failure)
    } finally {
      running.value = running.value.filter((other) => other !== key)
    }
  }

  return { isBusy, run }
}
