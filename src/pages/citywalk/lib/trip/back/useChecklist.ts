/** What to think of before a trip: what to bring follows from the trip, the rest the member adds. */
import { computed, ref } from 'vue'
import { ENTRY_KINDS } from '@/api/codes/trip'
import { bodyOf } from '@/api/helpers'
import { tripApi, type TripChecklistEntry } from '@/api/modules/trip'
import { tripCostsApi } from '@/api/modules/trip-costs'
import { useAction } from '@/composables/useAction'
import { copyText } from '@/utils/clipboard'
import { numberIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { insideOf, tripOf } from '../record'
import { useTripRecord } from '../way/useTripRecord'
import { isDone, usePacking, type Things } from './usePacking'
import './texts-costs'

export const sayOfChecklist = textsOf('tripChecklist')
const say = sayOfChecklist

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

  const packing = usePacking()
  const { items, avoid } = packing
  async function open(id: unknown) {
    const opening = trip.open(id)
    await Promise.all([opening, packing.open(planId.value)])
  }

  const entries = computed(() => record.value?.checklists ?? [])
  const groups = computed(() =>
    ENTRY_KINDS.map((kind) => {
      const kindEntries = entries.value.filter(({ category }) => category === kind)
      return { kind, entries: kindEntries, done: kindEntries.filter(isDone).length }
    }).filter((group) => group.entries.length),
  )
  const ready = computed(() => packing.readyWith(entries.value))

  /** Several are ticked one after the other, and nobody waits for the one before. */
  const underWay = new Set<number>()
  async function toggle({ id }: TripChecklistEntry) {
    if (underWay.has(id)) return
    underWay.add(id)
    // The member hears of a failure from the request client. If only the answer got lost, the entry has changed.
    const { checked: toldCheck } = insideOf(await tripCostsApi.toggleEntry(planId.value, id).catch(() => undefined))
    underWay.delete(id)
    if (toldCheck === undefined) return reload()
    if (!record.value) return
    const checked = Number(toldCheck) ? 1 : 0
    record.value = { ...record.value, checklists: entries.value.map((entry) => (entry.id === id ? { ...entry, checked } : entry)) }
  }

  const draft = ref('')
  let once = requestKeys()
  const { busy: isAdding, run: add } = useAction(
    async (name: string) => {
      const answer = bodyOf(await tripCostsApi.addEntry(planId.value, once({ name, category: 'pack' })))
      once = requestKeys()
      const entry = { id: numberIn(answer, 'id'), name, category: 'pack', checked: 0 } as const
      if (record.value) record.value = { ...record.value, checklists: [...entries.value, entry] }
      return true
    },
    { unsaid: 'tripChecklist.notAdded', afterwards: reload },
  )
  async function addDraft() {
    const name = draft.value.trim()
    // What didn't get through stays in the field, and so does what was typed meanwhile.
    if (name && !isAdding.value && (await add(name)) && draft.value.trim() === name) draft.value = ''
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
    groups,
    isDone,
    toggle,
    ready,
    draft,
    isAdding,
    add,
    addDraft,
    copy,
  }
}
