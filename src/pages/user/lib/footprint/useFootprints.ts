/** The record of a member's walks, and what they could light up where they stand. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { footprintApi, type FootprintOverview, type NearbySpot } from '@/api/modules/footprint'
import { readOwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf, withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { timelineOf, type TimelineFilter } from './timeline'

const EVENTS = 50
const NEARBY = { radius: 1000, limit: 12 }

/** Until the server says more. */
const NOTHING = { stats: {} as FootprintOverview['stats'], cities: [], timeline: [], km_note: '' }

export function useFootprints() {
  const { record, state, open } = useRecord(async (): Promise<FootprintOverview | undefined> => {
    const answer = bodyOf(await footprintApi.getFootprintOverview(EVENTS))
    const before: FootprintOverview | undefined = record.value
    if (!answer.stats) return before ?? NOTHING
    return {
      // A figure that an answer leaves out is still the last one known.
      stats: { ...before?.stats, ...withoutNulls(answer.stats) },
      cities: rowsOf(answer.cities),
      timeline: rowsOf(answer.timeline),
      km_note: answer.km_note || before?.km_note || '',
    }
  })

  const filter = ref<TimelineFilter>('all')
  const days = computed(() => timelineOf(record.value?.timeline ?? [], filter.value))

  /** Undefined until the member asks. */
  const nearby = ref<NearbySpot[]>()
  const { busy: isLooking, run: lookAround } = useAction(async () => {
    const place = await readOwnPlace({ barred: t('footprintPage.nearbyBarred') })
    if (!place) return
    try {
      const { items } = bodyOf(await footprintApi.getNearbyLightable({ ...place, ...NEARBY }))
      nearby.value = (rowsOf(items) as NearbySpot[]).map((spot) => ({ ...spot, spot_id: numberIn(spot, 'spot_id', 'id') }))
    } catch {
      showToast(t('footprintPage.nearbyFailed'))
    }
  })

  return { record, state, open, filter, days, nearby, isLooking, lookAround }
}
