/**
 * One record of the server on a page: loads it, keeps it when a reload fails, drops late answers, and reads it again when
 * the page comes back after something changed.
 */
import { onShow } from '@dcloudio/uni-app'
import { ref, shallowRef, type Ref } from 'vue'
import { isBlank, isPlainObject } from '@/utils/fields'
import { logger } from '@/utils/log'
import { useFreshness } from './useFreshness'
import { useLoadTimeout } from './useLoadTimeout'

export type RecordState = 'loading' | 'ready' | 'missing' | 'error'

export interface RecordOptions {
  /** Begins the line of the log about a record that did not load. */
  failure?: string
  /** After so many milliseconds whoever waits may try again, six seconds if nothing is said; a late answer still counts. */
  patience?: number
  /** An answer that says nothing takes nothing away from what is known. */
  keeps?: boolean
}

export function useRecord<T, Arguments extends unknown[] = []>(
  load: (...args: Arguments) => Promise<T | null | undefined>,
  { failure = '加载未完成:', patience, keeps }: RecordOptions = {},
) {
  const record = shallowRef<T>()
  const state = ref<RecordState>('loading')
  let loads = 0
  /** The answers of loads up to this one no longer count. */
  let past = 0
  let lastArguments: Arguments | undefined
  const freshness = useFreshness(reload, forget)
  const watchdog = useLoadTimeout({
    timeout: patience,
    onTimeout: () => {
      state.value = 'error'
    },
  })

  /** Whose answer comes too late ends with the newest, so that whoever waits sees what stands there. */
  let newest = Promise.resolve()
  const open = (...args: Arguments): Promise<void> => (newest = read(...args))

  async function read(...args: Arguments): Promise<void> {
    const isOther = args.some((argument, index) => argument !== lastArguments?.[index])
    // Another record must not stand under the name of this one, not even while it loads.
    if (isOther) forget()
    // An earlier try for the same counts until a newer one is there, unless something changed since.
    if (isOther || !freshness.isCurrent()) past = loads
    const current = ++loads
    lastArguments = args
    freshness.loading()
    watchdog.clear()
    if (!record.value) {
      state.value = 'loading'
      watchdog.arm()
    }
    try {
      const found = await load(...args)
      if (current <= past) return await newest
      past = current
      const answer = keeps && (!found || (isPlainObject(found) && isBlank(found))) ? (record.value ?? found) : found
      // What was asked for by its number and says nothing isn't there. Without a question it says "nothing yet".
      const isThere = !!answer && !(args.length && isPlainObject(answer) && isBlank(answer))
      record.value = isThere ? answer : undefined
      state.value = isThere ? 'ready' : 'missing'
    } catch (error) {
      if (current !== loads) return await newest
      logger.warn(failure, error)
      freshness.failed()
      state.value = record.value ? 'ready' : 'error'
    } finally {
      if (current === loads || current === past) watchdog.clear()
    }
  }

  function forget(): void {
    record.value = undefined
  }

  /** Loads what was opened last once more. A page without an id has said that there is nothing, and asks for nothing. */
  async function reload(): Promise<void> {
    if (lastArguments || state.value !== 'missing') await open(...(lastArguments ?? ([] as unknown as Arguments)))
  }

  return { record, state, open, reload }
}

/**
 * For a page that reads more once its record is there. One that did not come, or went with the member who had asked for it, is
 * read again as the page comes back, but alone:
 *   openAgain({ record, state }, () => open(id))
 */
export const openAgain = ({ record, state }: { record: Ref<unknown>; state: Ref<RecordState> }, open: () => unknown): void =>
  onShow(() => void (!record.value && (state.value === 'error' || state.value === 'ready') && open()))
