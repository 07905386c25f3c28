/** Showing the desk a thing that the member has or sees here. */
import { computed, ref } from 'vue'
import { cardsToShow } from '@/components/chat/cards'
import { cardStyle } from '@/components/chat/kinds'
import { useRecord } from '@/composables/useRecord'
import { t } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { SERVICE_CARDS, serviceCard } from './message'
import type { useServiceDesk } from './useServiceDesk'

export const SERVICE_KINDS = SERVICE_CARDS.map(({ kind, name }) => ({ ...cardStyle(kind), kind, name }))

export function useCardPicker({ target, isSending, sendServiceMessage }: ReturnType<typeof useServiceDesk>) {
  const isPicking = ref(false)
  const kind = ref('coupon')
  const title = computed(() => t(SERVICE_CARDS.find((card) => card.kind === kind.value)!.name))

  const { record, state, open, reload } = useRecord((msg_type: string) => cardsToShow(msg_type, target.value))
  const items = computed(() =>
    (record.value ?? []).map((extra) => {
      const card = serviceCard({ type: kind.value, extra })
      // Who chooses among their orders knows the day, not the number.
      return kind.value === 'exchange' ? { ...card, note: sayMoment(extra.created_at) || card.note } : card
    }),
  )

  function loadCardPicker(chosen: string): void {
    kind.value = chosen
    isPicking.value = true
    void open(chosen)
  }

  function choose(index: number): void {
    if (isSending.value) return
    isPicking.value = false
    void sendServiceMessage({ message: '', msg_type: kind.value, extra_data: record.value![index] })
  }

  return { kind, title, items, state, isPicking, loadCardPicker, reload, choose }
}
