/** What to think of before a trip: what to bring follows from the trip, the rest the member adds. */
import { computed, ref } from 'vue'
import { ENTRY_KINDS } from '@/api/codes/trip'
import { tripApi, type TripChecklistEntry } from '@/api/modules/trip'
import { tripCostsApi, type TripPackingList } from '@/api/modules/trip-costs'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { copyText } from '@/utils/clipboard'
import { rowsOf, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { insideOf, tripOf } from '../record'
import { useTripRecord } from '../way/useTripRecord'
import { keepTick, ticksOf } from './packing-ticks'
import './texts-costs'

export const sayOfChecklist = textsOf('tripChecklist')
const say = sayOfChecklist

type Things = TripPackingList['avoid']
const thingOf = (thing: Things[number]): Things[number] => ({ name: textIn(thing, 'name'), why: textIn(thing, 'why') })

/** For a chat with those who come along. */
export function packingText(items: Things, avoid: Things): string {
  const line = (words: string, why: string, name: 'copyWhy' | 'copyLeaveWhy') => words + (why ? say(name, { why }) : '')
  return [
    say('copyTitle'),
    ...items.map(({ name, why }, index) => line(say('copyLine', { no: index + 1, name }), why, 'copyWhy')),
    ...(avoid.length ? ['', say('copyLeave')] : []),
    ...avoid.map(({ name, why }) => line(say('copyLeaveLine', { name }), why, 'copyLeaveWhy')),
  ].join('\n')
}

export function useChecklist() {
  const trip = useTripRecord(async (id) => tripOf(await tripApi.getPlan(id)), {
    refused: () => say('failed'),
    title: () => say('shareTitle'),
  })
  const { planId, record, reload } = trip

  const packing = useRecord(async (id: number) => insideOf(await tripCostsApi.getPacking(id)))
  const ticks = ref<Record<string, unknown>>({})
  const items = computed(() =>
    rowsOf(packing.record.value?.items).map((item) => ({
      key: textIn(item, 'key'),
      ...thingOf(item),
      isTicked: ticks.value[textIn(item, 'key')] === true,
    })),
  )
  const avoid = computed(() => rowsOf(packing.record.value?.avoid).map(thingOf))
  async function open(id: unknown) {
    const opening = trip.open(id)
    ticks.value = ticksOf(planId.value)
    await Promise.all([opening, planId.value ? packing.open(planId.value) : undefined])
  }
  function tick(key: string) {
    const isTicked = ticks.value[key] !== true
    ticks.value = { ...ticks.value, [key]: isTicked }
    keepTick(planId.value, key, isTicked)
  }

  const isDone = ({ checked }: TripChecklistEntry) => checked === 1
  const entries = computed(() => record.value?.checklists ?? [])
  const groups = computed(() =>
    ENTRY_KINDS.map((kind) => {
      const own = entries.value.filter(({ category }) => category === kind)
      return { kind, entries: own, done: own.filter(isDone).length }
    }).filter((group) => group.entries.length),
  )
  const packed = computed(() => items.value.filter(({ isTicked }) => isTicked).length)
  const all = computed(() => items.value.length + entries.value.length)
  const done = computed(() => packed.value + entries.value.filter(isDone).length)

  /** Several are ticked one after the other, and nobody waits for the one before. */
  const underWay = new Set<number>()
  async function toggle({ id }: TripChecklistEntry) {
    if (underWay.has(id)) return
    underWay.add(id)
    // The member hears of a failure from the request client. If only the answer got lost, the entry has changed.
    const { checked: told } = insideOf(await tripCostsApi.toggleEntry(planId.value, id).catch(() => undefined))
    underWay.delete(id)
    if (told === undefined) return reload()
    if (!record.value) return
    const checked = Number(told) ? 1 : 0
    record.value = { ...record.value, checklists: entries.value.map((entry) => (entry.id === id ? { ...entry, checked } : entry)) }
  }

  const draft = ref('')
  let once = requestKeys()
  const { busy: isAdding, run: add } = useAction(
    async (name: string) => {
      await tripCostsApi.addEntry(planId.value, once({ name, category: 'pack' }))
      once = requestKeys()
      await reload()
      return true
    },
    { unsaid: 'tripChecklist.notAdded' },
  )
  async function addDraft() {
    const name = draft.value.trim()
    // What didn't get through stays in the field.
    if (name && !isAdding.value && (await add(name))) draft.value = ''
  }

  const copy = () => copyText(packingText(items.value, avoid.value), say('copied'))

  return {
    planId,
    refusal: trip.refusal,
    record,
    state: trip.state,
    open,
    packing,
    items,
    avoid,
    tick,
    packed,
    groups,
    isDone,
    toggle,
    all,
    done,
    draft,
    isAdding,
    add,
    addDraft,
    copy,
  }
}
