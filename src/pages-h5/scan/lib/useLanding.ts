/** One page behind a printed code: reads the code, loads what it stands for, and says why there is nothing. */
import { computed, ref, shallowRef } from 'vue'
import { isNotThere } from '@/api/codes'
import type { VenueCallResult } from '@/api/types'
import { useRecord } from '@/composables/useRecord'
import { t, type TextKey } from '@/utils/i18n'
import { pageQuery } from '@/utils/page-query'
import { takeFailure } from '@/utils/request'
import { readEntry, type CodeKind } from './entry'

interface Options {
  /** Begins the line of the log about a load that failed. */
  log: string
  /** The keys of the words for a server that refuses without any, and for one that cannot be reached. */
  refused: TextKey
  failed: TextKey
  /** How many of the ids must be there; without them nothing is asked. */
  needs?: number
}

export function useLanding<Data extends object>(
  kind: CodeKind,
  load: (...ids: string[]) => Promise<VenueCallResult<Data>>,
  { log, refused, failed, needs = 1 }: Options,
) {
  const ids = shallowRef<string[]>([])
  const isUnread = ref(false)
  const problem = ref('')
  const isGone = ref(false)

  const { record, state, open, reload } = useRecord(
    async (...ids: string[]) => {
      let reason = t(failed)
      isGone.value = false
      try {
        const { code, data, message, msg }: Partial<VenueCallResult<Data>> = (await load(...ids)) ?? {}
        isGone.value = isNotThere({ code })
        if (code !== 0) throw new Error((reason = message || msg || t(refused)))
        problem.value = ''
        return data ?? ({} as Data)
      } catch (error) {
        // The page says it in its own place, so that no toast does.
        if (!record.value) takeFailure()
        problem.value = reason
        throw error
      }
    },
    { failure: log },
  )

  /** Answers whether the code says what the page must know. */
  function scan(query: object = {}): boolean {
    ids.value = readEntry(kind, pageQuery(query))
    isUnread.value = ids.value.slice(0, needs).some((id) => !id)
    if (!isUnread.value) void open(...ids.value)
    return !isUnread.value
  }

  return {
    /** Of the code, in its order. */
    ids,
    /** What the server answered last. */
    data: record,
    isLoading: computed(() => !isUnread.value && state.value === 'loading'),
    isUnread,
    /** Why the last load brought nothing. */
    problem,
    /** There is no such thing any more, such as a shop that has closed: nothing is left to do there, nor to try again. */
    isGone,
    scan,
    reload,
  }
}
