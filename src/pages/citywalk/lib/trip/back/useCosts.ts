/** What a trip costs: written down on the way, added up by the server. */
import { computed, reactive } from 'vue'
import { COST_KINDS } from '@/api/codes/trip'
import { bodyOf } from '@/api/helpers'
import { tripApi, type TripLedgerEntry } from '@/api/modules/trip'
import { tripCostsApi, type CostKind } from '@/api/modules/trip-costs'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { momentText, serverNow } from '@/utils/server-time'
import { tripOf } from '../record'
import { useTripRecord } from '../way/useTripRecord'
import './texts-costs'

export const sayOfCosts = textsOf('tripCosts')
const say = sayOfCosts

export const kindOf = ({ category }: Pick<TripLedgerEntry, 'category'>): CostKind => COST_KINDS.find((kind) => kind === category) ?? 'other'

/** In yuan, for the kinds on which something was spent. A kind that the app doesn't know is in no sum. */
export function sumsOf(costs: TripLedgerEntry[]): { kind: CostKind; yuan: number }[] {
  const sumOf = (kind: CostKind) =>
    costs.filter(({ category }) => (category || 'other') === kind).reduce((sum, { amount }) => sum + (Number(amount) || 0), 0)
  return COST_KINDS.map((kind) => ({ kind, yuan: sumOf(kind) / 100 })).filter(({ yuan }) => yuan > 0)
}

export function useCosts() {
  const { planId, refusal, record, state, open, reload } = useTripRecord(async (id) => tripOf(await tripApi.getPlan(id)), {
    refused: () => say('failed'),
  })
  const costs = computed(() => record.value?.ledgers ?? [])
  const total = computed(() => record.value?.ledger_total_yuan ?? 0)

  const draft = reactive({ amount: '', note: '', category: 'food' as CostKind })
  const amount = computed(() => Number(draft.amount) || 0)
  let once = requestKeys()
  const { busy, run: add } = useAction(
    async () => {
      if (amount.value <= 0) return showToast(say('noAmount'))
      const { category, note } = draft
      const yuan = amount.value
      const answer = bodyOf(await tripCostsApi.addCost(planId.value, once({ amount: yuan, category, note, day_index: 1 })))
      once = requestKeys()
      const entry = {
        id: -serverNow(),
        amount: Math.round(yuan * 100),
        category,
        note,
        created_at: momentText(serverNow()),
        day_index: 1,
      }
      // An answer may also say nothing but that it is done.
      if (record.value)
        record.value = { ...record.value, ledger_total_yuan: numberOf(answer.total_yuan, total.value), ledgers: [entry, ...costs.value] }
      // What was typed meanwhile belongs to the next one.
      if (amount.value === yuan) draft.amount = ''
      if (draft.note === note) draft.note = ''
      showToast(say('saved'), { done: true })
    },
    { unsaid: 'tripCosts.notSaved', afterwards: reload },
  )

  return { planId, refusal, record, state, open, costs, total, draft, amount, busy, add }
}
