/** Something a tap starts and that must not run twice at once. */
import { ref, shallowRef } from 'vue'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { sayUnsaid } from '@/utils/request/failure-words'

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
  }: { failure?: string; unsaid?: TextKey | ((...args: Arguments) => TextKey); reread?: () => Promise<void> } = {},
) {
  const busy = ref(false)
  const error = shallowRef<unknown>()
  let running: Promise<Result | undefined> | undefined

  function run(...args: Arguments): Promise<Result | undefined> {
    running ??= (async () => {
      busy.value = true
      error.value = undefined
      try {
        return await action(...args)
      } catch (failure) {
        error.value = failure
        logger.warn(words, failure)
        if (unsaid) sayUnsaid(failure, t(typeof unsaid === 'function' ? unsaid(...args) : unsaid))
        await reread?.()
        return undefined
      } finally {
        busy.value = false
        running = undefined
      }
    })()
    return running
  }

  return { busy, error, run }
}
