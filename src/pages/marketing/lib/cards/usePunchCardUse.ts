/** Using a punch card at the counter: what is typed, what is left to pay, and confirming it once. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList, hasMorePages, orRefused } from '@/api/helpers'
import { punchCardApi, type MemberPunchCardRecord, type PunchCardUseRecord } from '@/api/modules/punch-card'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberOf, withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { priceWithCard } from '@/subjects/sales/punch-card'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { clockText, momentText, serverNow } from '@/utils/server-time'

type OneCard = MemberPunchCardRecord & { records?: PunchCardUseRecord[] }

/**
 * Not every server tells of one card alone: then it stands in the member's list, or on a further page of it. The last use takes
 * it out of there, and the till still has to see which card it was: `used` is what was known of it.
 */
async function readCard(wantedId: string, used?: OneCard): Promise<OneCard | undefined> {
  const card = await orRefused(punchCardApi.getMyCard(wantedId))
  if (card) return card
  const answer = await punchCardApi.getMyCards({ page: 1, per_page: 20, status: 'available' })
  const knownCard = extractList<MemberPunchCardRecord>(answer).find(({ id }) => String(id) === wantedId)
  if (!knownCard && used) return { ...used, remaining_uses: 0 }
  return knownCard ?? (hasMorePages(answer, 1) ? { id: Number(wantedId) } : undefined)
}

/** Nobody at a till reads faster. */
const SHOWN_MS = 2500

export function usePunchCardUse() {
  const id = ref('')
  const {
    record: card,
    state,
    open: load,
  } = useRecord((wantedId: string): Promise<OneCard | undefined> => readCard(wantedId, done.value && card.value))
  const isLoading = computed(() => !!id.value && state.value === 'loading')

  async function open(wantedId = id.value): Promise<void> {
    id.value = wantedId
    if (!wantedId) return
    await load(wantedId)
  }

  const typed = ref('')
  const amount = computed(() => Number.parseFloat(typed.value))
  const preview = computed(() => {
    if (!(amount.value > 0)) return undefined
    const fees = priceWithCard(Math.round(amount.value * 100), card.value ?? {})
    return { amount: fees.amount / 100, discount: fees.discount / 100, payable: fees.payable / 100 }
  })
  const isOff = computed(() => !typed.value || amount.value <= 0)

  /** What was just used, to be shown at the till. A clock that runs tells it from a picture. */
  const done = shallowRef<PunchCardUseRecord>()
  /** Whoever waited for it taps again, and must not take it away from the till. */
  const isSeen = ref(false)
  const now = ref(serverNow())
  const { every, later } = usePageTimers()
  every(1000, () => {
    if (done.value) now.value = serverNow()
  })
  const clock = computed(() => `${clockText(now.value)}:${String(Math.floor(now.value / 1000) % 60).padStart(2, '0')}`)

  const once = requestKeys()
  const { busy: submitting, run: confirm } = useAction(async () => {
    if (!id.value || !(amount.value > 0)) return showToast(t('punchCardUsePage.invalidAmount'))
    try {
      const fees = preview.value!
      const answer = await punchCardApi.use(id.value, once({ original_price: amount.value }))
      // The till is shown only what the server has counted.
      if (!answer) return
      const use = bodyOf(answer)
      now.value = serverNow()
      // A server may only say that it counts: what the till has to know stood on the page.
      done.value = {
        id: 0,
        use_number: card.value?.used_count === undefined ? 0 : numberOf(card.value.used_count) + 1,
        created_at: momentText(now.value),
        original_price: fees.amount,
        discount_amount: fees.discount,
        final_price: fees.payable,
        ...withoutNulls(use),
      }
      later(SHOWN_MS, () => {
        isSeen.value = true
      })
      void load(id.value)
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('punchCardUsePage.networkError')))
    }
  })

  return { card, state, isLoading, typed, preview, isOff, submitting, done, isSeen, clock, open, confirm }
}
