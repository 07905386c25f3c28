/** Something a tap starts and that must not run twice at once. */
import { ref, shallowRef } from 'vue'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { sayUnsaid } from '@/utils/request/failure-words'
import { useLoadTimeout } from './useLoadTimeout'

/**
 * `run` never rejects: the request client has already told the member about a failed call, and the page stays as it is.
 * A tap while it runs gets the same run. `error` keeps the last failure for a page that shows more; `failure` begins its
 * line in the log. `unsaid` names the text that the member reads where the server refused without a word, or tells it by what was done.
 * `reread` loads after a failure what the action changes: the server may have done it, and only its answer got lost.
 */
export function useAction<Arguments extends unknown[], Result>(
  action: (...args: Arguments) => Promise<Result> | Result,
  {
    failure: words = '操作未完成:',
    unsaid,
    reread,
    onlyReads,
  }: {
    failure?: string
    unsaid?: TextKey | ((...args: Arguments) => TextKey)
    reread?: () => Promise<void>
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
      busy.value = true
      error.value = undefined
      if (onlyReads) arm()
      try {
        const result = await action(...args)
        if (current === runs) error.value = undefined
        return result
      } catch (failure) {
        logger.warn(words, failure)
        if (current !== runs) return undefined
        error.value = failure
        if (unsaid) sayUnsaid(failure, t(typeof unsaid === 'function' ? unsaid(...args) : unsaid))
        await reread?.()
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
