/** A conversation with the service desk of a brand. What did not get through stays, and goes out again under its old key. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { customerServiceApi, type ServiceAnswer, type ServiceMessageRecord } from '@/api/modules/customer-service'
import { privateChatApi } from '@/api/modules/private-chat'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { sendCustomerServiceMessage } from '@/subjects/messages/api-data-adapter'
import { getAccessToken } from '@/utils/auth'
import { copyText } from '@/utils/clipboard'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr, isRefusal, type ApiRequestError } from '@/utils/request'
import { isPassing } from '@/utils/request/errors'
import { randomText } from '@/utils/request-key'
import { readServiceMessage, type ServiceChatMessage } from './message'
import { firstProfile, hasTarget, noLink, noProfile, questionsOf, readProduct, readTarget } from './opening'

const say = textsOf('aiCustomerServicePage')
const MOST = 50
/** People of the brand may answer while the page is open. */
const POLL_MS = 5000

interface Wish {
  message: string
  msg_type: string
  extra_data?: object
}

/** `toNewest` brings the end of the conversation into view. */
export function useServiceDesk(toNewest: () => unknown) {
  const target = ref(readTarget({}))
  const brand = ref(noProfile())
  const human = ref(noLink())
  const questions = computed(() => questionsOf(brand.value))
  const needsLogin = ref(false)
  const isCreator = ref(false)
  const isLoaded = ref(false)
  /** Says that nothing came; a refusal is no reason not to ask the desk. */
  const obstacle = ref('')
  let isRefused = false

  const messages = shallowRef<ServiceChatMessage[]>([])
  /** The member's messages that the server has not taken, and the desk's word that somebody will answer. */
  const unsent = ref<ServiceChatMessage[]>([])
  const note = shallowRef<ServiceChatMessage>()
  /** Those that were kept may have come after all: that is known once the conversation is read. */
  const waiting = computed(() => unsent.value.filter(({ state }) => isLoaded.value || state === 'waiting'))
  const all = computed(() => [...messages.value, ...waiting.value, ...(note.value ? [note.value] : [])])

  function take(answer: Pick<ServiceAnswer, 'brand' | 'human_service'>): void {
    if (answer.brand) brand.value = answer.brand
    if (answer.human_service) human.value = answer.human_service
  }
  const isReady = () => !!getAccessToken() && hasTarget(target.value)

  async function loadServiceMessages(): Promise<void> {
    if (!isReady()) return
    try {
      const answer = bodyOf(await customerServiceApi.getMessages({ ...target.value, limit: MOST }))
      obstacle.value = ''
      isRefused = false
      take(answer)
      const list = (answer.list ?? []).map(readServiceMessage)
      // An answer that got lost: the message has come all the same.
      unsent.value = unsent.value.filter(({ key }) => !list.some((message) => message.key === key))
      if (list.at(-1)?.role === 'brand' && list.at(-1)?.id !== messages.value.at(-1)?.id) note.value = undefined
      if (JSON.stringify(list) !== JSON.stringify(messages.value)) messages.value = list
    } catch (error) {
      logger.warn('读取客服消息失败:', error)
      isRefused = isRefusal(error) && !isPassing(error)
      // What is shown already stays as it is.
      if (isRefused || !messages.value.length) obstacle.value = isRefused ? '' : say('loadFailed')
    } finally {
      isLoaded.value = true
    }
  }
  async function lookForNews(): Promise<void> {
    if (isSending.value || isRefused) return
    const wasAway = !!obstacle.value
    await loadServiceMessages()
    // What the page was opened for still waits.
    if (wasAway && !obstacle.value) await start()
  }
  // Without waiting: a round that hangs holds up none of the next.
  usePageTimers().every(POLL_MS, () => void lookForNews())

  const local = (record: Partial<ServiceMessageRecord>) =>
    readServiceMessage({ id: `sys-${Date.now()}`, role: 'brand', is_read: 1, ...record } as ServiceMessageRecord)

  /** Answers whether the server has it. */
  const { busy: isSending, run } = useAction(
    async (message: ServiceChatMessage, source: string) => {
      const { key, type, content, extra } = message
      const isOwn = (one: ServiceChatMessage) => one.key === key
      unsent.value = [...unsent.value.filter((one) => !isOwn(one)), { ...message, state: 'waiting' }]
      note.value = undefined
      void toNewest()
      try {
        const wish = { ...target.value, message: content, msg_type: type, extra_data: extra, source, idempotency_key: key }
        const answer = bodyOf(await sendCustomerServiceMessage(wish))
        take(answer)
        unsent.value = unsent.value.filter((one) => !isOwn(one))
        const { message_id, reply_message_id, reply, status } = answer
        const hasReply = !!reply?.trim()
        messages.value = [
          ...messages.value.filter(({ id }) => id !== message_id && id !== reply_message_id),
          { ...message, id: message_id ?? message.id, state: undefined },
          ...(hasReply ? [local({ id: reply_message_id ?? `local-brand-${Date.now()}`, content: reply })] : []),
        ]
        if (!hasReply && type === 'text') note.value = local({ content: say(status === 'pending' ? 'pendingReply' : 'processingReply') })
        void loadServiceMessages()
        return true
      } catch (error) {
        const { bizCode } = error as ApiRequestError
        const problem = (bizCode || isRefusal(error)) && !isAlreadyTold(error) ? reasonOr(error, '') : ''
        unsent.value = unsent.value.map((one) => (isOwn(one) ? { ...one, state: 'failed', problem: problem || say('errorReply') } : one))
        throw error
      } finally {
        void toNewest()
      }
    },
    { failure: '发送客服消息失败:' },
  )
  let sending: Promise<unknown> | undefined
  const deliver = (message: ServiceChatMessage, source: string) => (sending = run(message, source))

  async function askLogin(): Promise<void> {
    const isWilling = await confirmDialog({
      title: say('loginFirst'),
      note: say('loginNeeded'),
      yes: say('toLogin'),
      no: say('notNow'),
    })
    if (isWilling && !(await openLogin())) showToast(say('loginFailed'))
  }

  async function sendServiceMessage({ message, msg_type, extra_data }: Wish, source = target.value.source): Promise<boolean> {
    if (!getAccessToken()) {
      await askLogin()
      return false
    }
    const key = `${Date.now()}-${randomText()}`
    const ownMessage = readServiceMessage({
      id: `local-user-${Date.now()}`,
      role: 'user',
      msg_type,
      content: message,
      extra_data,
      is_read: 1,
      idempotency_key: key,
    })
    return !!(await deliver(ownMessage, source))
  }

  const input = ref('')
  const keptForm = useKeptForm()
  function sendText(text = input.value): void {
    const words = text.trim()
    if (!words || isSending.value) return
    // A visitor's words stay in the field, and half a sentence where a ready question goes out.
    if (getAccessToken() && text === input.value) input.value = ''
    void sendServiceMessage({ message: words, msg_type: 'text' })
  }

  const retry = (message: ServiceChatMessage) => !isSending.value && deliver(message, target.value.source)
  const discard = ({ key }: ServiceChatMessage) => (unsent.value = unsent.value.filter((one) => one.key !== key))

  let opening: Record<string, string | undefined> = {}

  async function openServiceChat(query: typeof opening): Promise<void> {
    opening = query
    target.value = readTarget(query)
    const { brand_id, merchant_id, homepage_id } = target.value
    // Once sent both are empty, and that is kept as well.
    keptForm.keep(`service_chat_${brand_id || merchant_id || homepage_id}`, reactive({ input, unsent }), 'input', 'unsent')
    // The page shows the product by itself.
    unsent.value = unsent.value.filter(({ type }) => type !== 'product').map((one) => ({ ...one, state: 'failed' }))
    brand.value = firstProfile(target.value)
    await start()
  }

  /** Again after a login. The product and the ready question go out once. */
  async function start(): Promise<void> {
    needsLogin.value = !getAccessToken()
    if (!isReady()) {
      isLoaded.value = true
      return
    }
    userApi.getUserInfoSilent().then(
      (answer) => {
        const { daren_status, is_daren } = bodyOf(answer)
        isCreator.value = numberOf(daren_status) === 1 || !!is_daren
      },
      () => {},
    )
    customerServiceApi.getBrandInfo(target.value).then(
      (answer) => take(bodyOf(answer)),
      () => {},
    )
    await loadServiceMessages()
    void toNewest()
    if (obstacle.value) return

    const { ask = '', tip_kind = '', tip_value = '' } = opening
    const product = readProduct(opening)
    opening = {}
    if (!product) return
    // The member may have been quicker.
    await sending
    const { source } = target.value
    if (!(await sendServiceMessage({ message: '', msg_type: 'product', extra_data: product }, source || 'exchange_detail'))) {
      // The page showed it by itself: no red mark for what nobody wrote. The question waits in the field.
      unsent.value = unsent.value.filter(({ type }) => type !== 'product')
      input.value ||= ask
      return
    }
    const about = { tip_kind, tip_value, product_id: product.product_id, product_name: product.name }
    if (ask) await sendServiceMessage({ message: ask, msg_type: 'text', extra_data: about }, source || 'exchange_buytip')
  }

  const copyHumanLink = () => {
    const { available, url } = human.value
    if (available && url) void copyText(url, say('humanLinkCopied'))
  }

  const { run: claimPacket } = useAction(async ({ id, role }: ServiceChatMessage) => {
    if (role === 'user') return
    await privateChatApi.claimRedPacket(id, { merchant_id: brand.value.merchant_id })
    messages.value = messages.value.map((one) => (one.id === id ? { ...one, extra: { ...one.extra, status: 'opened' } } : one))
    void loadServiceMessages()
  })

  return {
    target,
    brand,
    human,
    questions,
    needsLogin,
    isCreator,
    isLoaded,
    obstacle,
    all,
    input,
    isSending,
    openServiceChat,
    start,
    sendServiceMessage,
    sendText,
    retry,
    discard,
    copyHumanLink,
    claimPacket,
  }
}
