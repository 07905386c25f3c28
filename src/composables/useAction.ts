/** Something a tap starts and that must not run twice at once. */
import { ref, shallowRef } from 'vue'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { getChanges } from '@/utils/request/changes'
import { sayUnsaid } from '@/utils/request/failure-words'
import { useLoadTimeout } from './useLoadTimeout'

/** Reads anew what an action has changed, without keeping anybody waiting. */
export function beside(read: (() => unknown) | undefined): void {
  void Promise.resolve()
    .then(read)
    .catch((failure) => logger.warn('加载未完成:', failure))
}

/** Called as an action begins, it gives the way to read anew as it ends. Where the member said "no", or nothing was sent, nothing is read. */
export function beginAct(): typeof beside {
  const changes = getChanges()
  return (read) => {
    if (changes !== getChanges()) beside(read)
  }
}

/**
 * `run` never rejects: the request client has already told the member about a failed call, and the page stays as it is.
 * A tap while it runs gets the same run. `error` keeps the last failure for a page that shows more; `failure` begins its
 * line in the log. `unsaid` names the text that the member reads where the server refused without a word, or tells it by what was done.
 * The action ends with its own answer, and marks by itself what it has changed. What is read anew follows beside it, in `afterwards`: it keeps
 * nobody waiting, and where it fails, the marks stay. `reread` reads only after a failure: the server may have done it, and only its answer got lost.
 */
export function useAction<Arguments extends unknown[], Result>(
  action: (...args: Arguments) => Promise<Result> | Result,
  {
    failure: words = '操作未完成:',
    unsaid,
    afterwards,
    reread,
    onlyReads,
  }: {
    failure?: string
    unsaid?: TextKey | ((...args: Arguments) => TextKey)
    afterwards?: () => unknown
    reread?: () => unknown
    onlyReads?: boolean
  } = {},
) {
  const busy = ref(false)
  const error = shallowRef<unknown>()
  let running: Promise<Result | undefined> | undefined
  let runs = 0
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      busy.value = false
      error.value = new Error()
      running = undefined
    },
  })

  function run(...args: Arguments): Promise<Result | undefined> {
    running ??= (async () => {
      const current = ++runs
      const readAnew = beginAct()
      busy.value = true
      error.value = undefined
      if (onlyReads) arm()
      try {
        const result = await action(...args)
        if (current === runs) error.value = undefined
        readAnew(afterwards)
        return result
      } catch (failure) {
        logger.warn(words, failure)
        if (current !== runs) return undefined
        error.value = failure
        if (unsaid) sayUnsaid(failure, t(typeof unsaid === 'function' ? unsaid(...args) : unsaid))
        readAnew(afterwards ?? reread)
        return undefined
      } finally {
        if (current === runs) {
          clear()
          busy.value = false
          running = undefined
        }
      }
    })()
    return running
  }

  return { busy, error, run }
}

/** For an action that only loads: after six seconds it counts as failed, and another run gets past it; a late answer still counts. */
export const useReading = <Arguments extends unknown[], Result>(
  action: (...args: Arguments) => Promise<Result> | Result,
  options: { failure?: string } = {},
) => useAction(action, { ...options, onlyReads: true })
