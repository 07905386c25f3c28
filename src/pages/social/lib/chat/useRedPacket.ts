/** Gold eggs that go with a message: putting them in, and taking out what somebody else has sent. */
import { computed, reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { privateChatApi } from '@/api/modules/private-chat'
import { packetState } from '@/components/chat/kinds'
import { useAction } from '@/composables/useAction'
import { useRowAction } from '@/composables/useRowAction'
import { useBalance } from '@/composables/useBalance'
import { useUserStore } from '@/stores/user'
import { showToast } from '@/utils/dialog'
import { numberIn, recordOf, withoutNulls } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { levelName } from '@/subjects/eggs/member-level'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { haveArrived, requestKeys } from '@/utils/request-key'
import type { PrivateChatMessage } from './message'
import type { Chat } from './useChat'

const say = textsOf('chatPage')

export function useRedPacket(chat: Chat, toNewest: () => void) {
  const sheet = reactive({
    isOpen: false,
    amount: '',
    greeting: '',
    available: computed(() => chat.contact.available),
    hours: computed(() => chat.contact.packetHours),
  })
  const amount = computed(() => Number(sheet.amount) || 0)
  const canSend = computed(() => amount.value > 0 && amount.value <= sheet.available)
  const user = useUserStore()
  const tellBalance = useBalance(() => {})

  function open(): void {
    if (!chat.mayWrite()) return
    // Since the chat was opened the member may have got eggs, in it or elsewhere.
    void chat.loadContact()
    const { packetLevel } = chat.contact
    if (packetLevel) return showToast(say('packetLevel', { level: levelName(packetLevel) }))
    // The answer to the last one was lost, but it stands in the conversation: this is another one.
    if (haveArrived(chat.messages.value.map(({ key }) => key))) once = requestKeys()
    Object.assign(sheet, { isOpen: true, amount: '', greeting: '' })
  }

  function type(text: string): void {
    sheet.amount = text
    if (sheet.available > 0 && amount.value > sheet.available) showToast(tooMany())
  }
  /** Often the balance holds more, also when nothing is left to give: a server may have a limit as well. */
  const tooMany = () =>
    sheet.available || user.integralBalance ? say('packetAvailable', { n: formatCount(sheet.available) }) : say('insufficientPoints')

  const tell = (error: unknown) => !isAlreadyTold(error) && showToast(reasonOr(error, say('sendFailed')))

  let once = requestKeys()
  const { busy, run: send } = useAction(async () => {
    if (amount.value <= 0) return showToast(say('amountRequired'))
    if (amount.value > sheet.available) return showToast(tooMany())
    const wish = { ...chat.target.value, amount: amount.value }
    const greeting = sheet.greeting.trim() || say('rpGreeting')
    try {
      const answer = withoutNulls(bodyOf(await privateChatApi.sendRedPacket({ ...once(wish), greeting })))
      once = requestKeys()
      sheet.isOpen = false
      const extra_data = { amount: wish.amount, greeting, ...recordOf<unknown>(answer.extra_data) }
      if (answer.id) chat.add({ msg_type: 'red_packet', ...answer, extra_data, id: answer.id, from: 'self' })
      else void chat.refresh()
      chat.contact.available = Math.max(0, chat.contact.available - wish.amount)
      tellBalance(answer.balance ?? Math.max(0, user.integralBalance - wish.amount))
      chat.reloadContact()
      toNewest()
    } catch (error) {
      tell(error)
      throw error
    }
  })

  const { run: claim } = useRowAction(async (message: PrivateChatMessage) => {
    const { id, from, msg_type, content, created_at, extra } = message
    if (from === 'self' || packetState(extra) !== 'pending') return
    try {
      const answer = withoutNulls(bodyOf(await privateChatApi.claimRedPacket(id, chat.target.value)))
      const opened = { ...extra, status: 'opened', ...recordOf<unknown>(answer.extra_data) }
      chat.add({ msg_type, content, created_at, ...answer, id, from, extra_data: opened })
      const eggs = numberIn(extra, 'amount')
      tellBalance(answer.balance ?? user.integralBalance + eggs)
      showToast(say('claimed', { n: formatCount(eggs) }), { done: true })
    } catch (error) {
      tell(error)
      // Somebody else at the brand may have opened it, or its day was over.
      void chat.refresh()
      throw error
    }
  })

  return { sheet, canSend, busy, open, type, send, claim }
}
