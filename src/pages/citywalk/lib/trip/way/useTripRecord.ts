/** What a page reads of one trip, by the number in its address. `refusal` says why there is none. */
import { computed, ref } from 'vue'
import { isNotThere } from '@/api/codes'
import { useRecord } from '@/composables/useRecord'
import { reasonOr, type ApiRequestError } from '@/utils/request/errors'
import { isVerdict } from '../arrivals'
import { sayOfTrip } from '../plan'
import { useTripShare } from '../share'

interface Refusable {
  ok?: boolean
  message?: string
}
interface TripWords<Answer> {
  /** Where there is no such trip. */
  gone?: () => string
  /** Where the server refuses, or has nothing to say, and gives no reason. */
  refused?: () => string
  /** Of the card that is shared. */
  title?: (answer: Answer | undefined) => string
}

export function useTripRecord<Answer extends object>(
  read: (planId: number) => Promise<Answer | undefined>,
  {
    gone = () => sayOfTrip('gone'),
    refused = () => sayOfTrip('loadFailed'),
    title = () => sayOfTrip('shareTitle'),
  }: TripWords<Answer> = {},
) {
  const planId = ref(0)
  const refusal = ref('')
  const { record, state, open, reload } = useRecord(async (id: number) => {
    refusal.value = id ? '' : sayOfTrip('noId')
    if (!id) return undefined
    try {
      const answer: (Answer & Refusable) | undefined = await read(id)
      if (answer && Object.keys(answer).length && answer.ok !== false) return answer
      refusal.value = answer ? answer.message || refused() : gone()
    } catch (error) {
      if (!isVerdict(error as ApiRequestError)) throw error
      refusal.value = isNotThere(error) ? gone() : reasonOr(error, refused())
    }
    return undefined
  })
  // Friends get the public copy; one is enough, however often the page reads.
  const shared = computed<{ id: number } | undefined>((before) => record.value && (before ?? { id: planId.value }))
  const share = useTripShare(shared, () => title(record.value))

  function start(id: unknown): Promise<void> {
    planId.value = Number(id) || 0
    return open(planId.value)
  }
  return { planId, refusal, record, state, open: start, reload, share }
}
