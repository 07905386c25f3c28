/** What to bring on a trip, and what of it is in the bag. */
import { computed, ref } from 'vue'
import type { TripChecklistEntry } from '@/api/modules/trip'
import { tripCostsApi, type TripPackingList } from '@/api/modules/trip-costs'
import { useRecord } from '@/composables/useRecord'
import { rowsOf, textIn } from '@/utils/fields'
import { insideOf } from '../record'
import { keepTick, ticksOf } from './packing-ticks'

export type Things = TripPackingList['avoid']
const thingOf = (thing: Things[number]): Things[number] => ({ name: textIn(thing, 'name'), why: textIn(thing, 'why') })

/**
 * Strictly the number 1; the toggle of the checklist therefore stores 1 or 0, not a boolean.
 */
export const isDone = ({ checked }: TripChecklistEntry) => checked === 1

export function usePacking() {
  const planId = ref(0)
  const { record, state, open: load, reload } = useRecord(async (id: number) => insideOf(await tripCostsApi.getPacking(id)))
  // A copy of what the phone has stored, as storage itself doesn't tell Vue of changes.
  const ticks = ref<Record<string, unknown>>({})
  // Ticks are matched by key, and only a stored true counts. An item without a tick is not in the
  // bag.
  const items = computed(() =>
    rowsOf(record.value?.items).map((item) => ({
      key: textIn(item, 'key'),
      ...thingOf(item),
      isTicked: ticks.value[textIn(item, 'key')] === true,
    })),
  )
  const avoid = computed(() => rowsOf(record.value?.avoid).map(thingOf))
  const packed = computed(() => items.value.filter(({ isTicked }) => isTicked).length)

  /** Another page may have ticked some. */
  const readTicks = (): void => void (ticks.value = ticksOf(planId.value))
  async function open(id: number): Promise<void> {
    // Set before the ticks are read, since reading and later writing both go by this id.
    planId.value = id
    readTicks()
    // An id of zero requests nothing.
    if (id) await load(id)
  }
  function tick(key: string) {
    // A key never ticked before is undefined, so its first tap makes it true.
    const isTicked = ticks.value[key] !== true
    // The new object updates the page at once; storage then merges this one key into what it
    // holds, so ticks set elsewhere under other keys survive.
    ticks.value = { ...ticks.value, [key]: isTicked }
    keepTick(planId.value, key, isTicked)
  }

  /** With what the member added. */
  const readyWith = (entries: TripChecklistEntry[]) => ({
    done: packed.value + entries.filter(isDone).length,
    all: items.value.length + entries.length,
  })

  return { state, items, avoid, packed, open, reload, readTicks, tick, readyWith }
}
