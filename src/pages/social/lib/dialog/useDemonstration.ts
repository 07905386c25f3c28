/** A conversation with nobody: three messages that are always there, and what the member adds. */
import { nextTick, ref } from 'vue'
import { logger } from '@/utils/log'

/**
 * The three fixed messages carry no created_at; what the member adds does.
 */
interface DemoMessage {
  id: number
  content: string
  is_self?: boolean
  created_at?: string
}

/**
 * Their ids 1 to 3 stay clear of those of added messages, which come from the clock in
 * milliseconds.
 */
const FIRST: DemoMessage[] = [
  { id: 1, is_self: true, content: '你好，请问这个产品还在试用吗？' },
  { id: 2, content: '在的哦，目前还有3个名额，需要的话抓紧申请~' },
  { id: 3, is_self: true, content: '好的谢谢！我马上去申请！' },
]

/** Where a real page would have its live line. */
const connect = () => ({
  send: (payload: string) => logger.log('WS send:', payload),
  close: () => {},
})

export function useDemonstration() {
  const contact = { avatar: '林', name: '林**', online: true }
  const messages = ref<DemoMessage[]>([])
  const text = ref('')
  const anchor = ref('')
  let line: ReturnType<typeof connect> | undefined

  function begin(): void {
    // A new array each time, so that what send() pushes never ends up in FIRST and a later begin()
    // starts again from three messages.
    messages.value = [...FIRST]
    line = connect()
  }

  async function send(): Promise<void> {
    const content = text.value
    if (!content.trim()) return
    const id = Date.now()
    messages.value.push({ id, content, is_self: true, created_at: '刚刚' })
    text.value = ''
    // Before begin() there is no line, and the message is then shown without being logged.
    line?.send(JSON.stringify({ type: 'message', content }))
    await nextTick()
    // Set only after nextTick, when the list has been rendered with the new message, so that
    // msg-<id> can point at something that exists.
    anchor.value = `msg-${id}`
  }

  return { contact, messages, text, anchor, begin, send }
}
