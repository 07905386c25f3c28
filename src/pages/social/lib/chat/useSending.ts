/** Sends messages one at a time. What did not get through stays where it stands and goes out again, under its old key, by a tap. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { privateChatApi, type PrivateMessage, type PrivateTarget } from '@/api/modules/private-chat'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { withoutNulls, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { randomText } from '@/utils/request-key'
import { serverNow } from '@/utils/server-time'
import { within } from '@/utils/within'
import { readMessage, type PrivateChatMessage } from './message'
import { keepUnsent, readUnsent, type Unsent } from './outbox'

export interface Sending {
  target: () => PrivateTarget
  /** Names whose device it is and whom they write to. */
  conversation: () => string
  /** Keys of the messages that the server has. */
  arrived: () => Set<string>
  sent: (record: PrivateMessage) => void
  /** Reads the conversation again, for an answer that does not say how the message stands there. */
  reread: () => Promise<unknown>
}

const PATIENCE_MS = 6000
/** Where the member must log in, that is said already. */
const isAboutLogin = ({ message }: Error) => message === 'SILENT_401' || message.includes('登录')

export function useSending({ target, conversation, arrived, sent, reread }: Sending) {
  const unsent = shallowRef<Unsent[]>([])
  const underWay = ref(0)
  /** Ends the wait for the answer to a message that stands in the history already. */
  let see = () => {}

  function keep(messages: Unsent[]): void {
    unsent.value = messages
    keepUnsent(conversation(), messages)
  }
  const drop = (id: number) => keep(unsent.value.filter((message) => message.id !== id))

  const { busy, run: deliver } = useAction(
    async (message: Unsent) => {
      const { id, msg_type, content, extra, created_at, key } = message
      underWay.value = id
      try {
        const wish = { msg_type, content, extra_data: extra, idempotency_key: key }
        const seen = new Promise<undefined>((resolve) => (see = () => resolve(undefined)))
        const call = privateChatApi.sendPrivate({ ...target(), ...wish }, () => underWay.value !== id)
        const answer = withoutNulls(bodyOf(await Promise.race([call, seen])))
        // What the answer leaves out is as it was sent.
        if (answer.id) sent({ ...wish, created_at, ...answer, id: answer.id, from: 'self' })
        else if (!arrived().has(key)) await within(PATIENCE_MS, reread())
        drop(id)
        return true
      } catch (error) {
        if (!isAlreadyTold(error) && !isAboutLogin(error as Error)) showToast(reasonOr(error, t('chatPage.sendFailed')))
        throw error
      } finally {
        underWay.value = 0
      }
    },
    { failure: '发送消息失败:' },
  )

  /** Answers whether it was sent. */
  async function send(msg_type: string, content: string, extra: PlainRecord = {}): Promise<boolean> {
    const now = serverNow()
    const id = Math.min(-now, ...unsent.value.map((message) => message.id - 1))
    const message = { id, msg_type, content, extra, created_at: new Date(now).toISOString(), key: `${now}-${randomText()}` }
    keep([...unsent.value, message])
    return !!(await deliver(message))
  }

  /** Those whose answer alone got lost stand in the history. */
  const waiting = computed((): PrivateChatMessage[] => {
    const there = arrived()
    return unsent.value
      .filter(({ key }) => !there.has(key))
      .map(({ id, msg_type, content, extra, created_at, key }) => ({
        ...readMessage({ id, from: 'self', msg_type, content, extra_data: extra, created_at }),
        key,
        state: id === underWay.value ? 'waiting' : 'failed',
      }))
  })

  return {
    waiting,
    busy,
    send,
    restore: () => {
      unsent.value = readUnsent(conversation())
    },
    /** Forgets those that have arrived after all. */
    settle: () => {
      const there = arrived()
      if (unsent.value.some(({ key, id }) => id === underWay.value && there.has(key))) see()
      const unsentLeft = unsent.value.filter(({ key, id }) => id === underWay.value || !there.has(key))
      if (unsentLeft.length < unsent.value.length) keep(unsentLeft)
    },
    retry: (id: number) => {
      const message = unsent.value.find((one) => one.id === id)
      return message && !busy.value ? deliver(message) : undefined
    },
    discard: drop,
  }
}
