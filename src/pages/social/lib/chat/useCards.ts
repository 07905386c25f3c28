/** Showing the other side a thing: what kind, which one, or an address on the web. */
import { computed, reactive, ref } from 'vue'
import { extractList, orMissing } from '@/api/helpers'
import { privateChatApi, type ChatCard } from '@/api/modules/private-chat'
import { cardsToShow, pageOfCard } from '@/components/chat/cards'
import { CHAT_CARD_KINDS, cardStyle, cardView } from '@/components/chat/kinds'
import { useRecord } from '@/composables/useRecord'
import { numberIn, numberOf, textIn, textOf, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'
import { hostOf } from './message'
import type { Chat } from './useChat'

/** What only a guest has. */
const OF_GUESTS = ['trial', 'exchange']

/** For a server without a list of its own for conversations. */
async function readThings(kind: string, merchant_id: number): Promise<ChatCard[]> {
  const things = await cardsToShow(kind, { brand_id: merchant_id, merchant_id, homepage_id: 0 })
  const numbers = ['coupon_id', 'activity_id', 'trial_id', 'task_id', 'order_id', 'product_id']
  /** Of a coupon the other side reads what it is worth. */
  const worthOf = ({ amount, desc }: PlainRecord) => desc ?? (numberOf(amount) ? `¥${shortAmount(amount)}` : undefined)
  return things.map((thing) => ({
    ...thing,
    id: numberIn(thing, ...numbers),
    url: pageOfCard(kind, thing),
    name: textIn(thing, 'name', 'title', 'product_name') || t(cardStyle(kind).name),
    desc: textOf(worthOf(thing)),
  }))
}

export function useCards(chat: Chat) {
  const kinds = computed(() =>
    CHAT_CARD_KINDS.filter(({ kind, withMembers }) =>
      chat.isBrandChat.value ? !chat.isBrandSide.value || !OF_GUESTS.includes(kind) : withMembers,
    ),
  )

  const isPicking = ref(false)
  const kind = ref('exchange')
  const { record, state, open, reload } = useRecord(async (msg_type: string) => {
    const answer = await orMissing(privateChatApi.getCards({ ...chat.target.value, msg_type }))
    return answer ? extractList<ChatCard>(answer) : readThings(msg_type, Number(chat.target.value.merchant_id ?? 0))
  })
  const items = computed(() => (record.value ?? []).map(cardView))

  function pick(chosen: string): void {
    kind.value = chosen
    isPicking.value = true
    void open(chosen)
  }

  function choose(index: number): void {
    if (chat.isSending.value) return
    isPicking.value = false
    void chat.say(kind.value, '', record.value![index] as ChatCard)
  }

  const link = reactive({ isOpen: false, url: '', title: '', desc: '' })
  const canSendLink = computed(() => !!link.url.trim())
  /** From here on the message itself keeps what was typed, whatever becomes of it. */
  function sendLink(): void {
    const address = link.url.trim()
    if (!address || chat.isSending.value || !chat.mayWrite()) return
    const url = /^[a-z]+:\/\//i.test(address) ? address : `https://${address}`
    void chat.say('link', url, { url, title: link.title.trim() || hostOf(url), desc: link.desc.trim() })
    Object.assign(link, { isOpen: false, url: '', title: '', desc: '' })
  }

  return { kinds, kind, items, state, isPicking, pick, reload, choose, link, canSendLink, sendLink }
}
