/** A conversation with the assistant: one question at a time. What was not sent stays, and a tap sends it again. */
import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { aiToolsApi, type AiWays, type PastAiMessage } from '@/api/modules/ai-tools'
import { useAction, useReading } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { t } from '@/utils/i18n'
import { canOpen, openLogin } from '@/utils/navigation'
import { parseServerTime, serverNow } from '@/utils/server-time'

export interface AiChatMessage extends AiWays {
  role: 'user' | 'assistant'
  content: string
  timestamp: number
  /** It did not reach the server. */
  failed?: boolean
}

const REMEMBERED = 20

/** Without an answer there may still be questions to choose from. */
const withoutAnswer = ({ choices }: AiWays) => t(choices?.length ? 'aiChatPage.didYouMean' : 'aiChatPage.noUnderstand')
const waysOf = ({ page, choices }: AiWays): AiWays => ({ ...(page && canOpen(page.url) && { page }), ...(choices && { choices }) })

export function readPastMessage(past: PastAiMessage): AiChatMessage {
  const role = past.role === 'user' || past.role === 'assistant' ? past.role : past.is_user ? 'user' : 'assistant'
  return {
    role,
    content: past.content || past.message || past.response || (role === 'assistant' ? withoutAnswer(past) : ''),
    timestamp: parseServerTime(past.created_at) ?? parseServerTime(past.timestamp) ?? serverNow(),
    ...waysOf(past),
  }
}

/** `scrollToEnd` runs when the list is longer. */
export function useAiChat(scrollToEnd: () => void) {
  const pastMessages = shallowRef<AiChatMessage[]>([])
  /** Since the page was opened; somebody quick asks before the past has come. */
  const newMessages = ref<AiChatMessage[]>([])
  const messages = computed(() => [...pastMessages.value, ...newMessages.value])
  const input = ref('')
  // Once sent it is empty, and that is kept as well.
  useKeptForm().keep('assistant', reactive({ input }), 'input')
  let session_id = ''
  const toEnd = () => void nextTick(scrollToEnd)

  const { busy: isLoading, run: loadPast } = useReading(async () => {
    if (!getAccessToken()) return
    const conversations = await aiToolsApi.getConversations({ limit: REMEMBERED })
    if (Array.isArray(conversations)) pastMessages.value = withoutNew(conversations.map(readPastMessage))
    toEnd()
  })
  onSessionChanged(() => messages.value.length || loadPast())
  /** What was asked before the past has come may stand at its end, too. */
  function withoutNew(past: AiChatMessage[]): AiChatMessage[] {
    const { length, 0: question } = newMessages.value
    const first = past.findIndex(({ content }, index) => content === question?.content && index >= past.length - length - 1)
    return first < 0 ? past : past.slice(0, first)
  }

  const { busy: isSending, run: ask } = useAction(async (content: string) => {
    newMessages.value.push({ role: 'user', content, timestamp: serverNow() })
    const question = newMessages.value.at(-1)!
    toEnd()
    try {
      const answer = await aiToolsApi.chat({ message: content, session_id })
      if (!answer) return
      newMessages.value.push({
        role: 'assistant',
        content: answer.reply || answer.content || withoutAnswer(answer),
        timestamp: serverNow(),
        ...waysOf(answer),
      })
      if (answer.session_id) session_id = answer.session_id
    } catch (error) {
      question.failed = true
      throw error
    } finally {
      toEnd()
    }
  })

  function sendAiMessage(): void {
    const content = input.value.trim()
    if (!content || isSending.value) return
    // A visitor's words stay in the field.
    if (!getAccessToken()) return void openLogin()
    input.value = ''
    void ask(content)
  }

  function askQuickly(question: string): void {
    input.value = question
    sendAiMessage()
  }

  function sendAgain(message: AiChatMessage): void {
    if (isSending.value) return
    newMessages.value = newMessages.value.filter((other) => other !== message)
    void ask(message.content)
  }

  /** A question that the page was opened with is asked at once, without what was said before. */
  const open = (question = '') => (question.trim() ? askQuickly(question) : void loadPast())

  return { messages, input, isLoading, isSending, open, sendAiMessage, askQuickly, sendAgain }
}
