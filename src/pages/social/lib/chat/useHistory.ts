/**
 * What was said, without a gap: the newest messages are asked for again and again, and join those that are shown. Whoever
 * was away for longer gets the pages between, too.
 */
import { computed, ref, shallowRef } from 'vue'
import type { privateChatApi, PrivateMessage } from '@/api/modules/private-chat'
import { bodyOf } from '@/api/helpers'
import { useAction, useReading } from '@/composables/useAction'
import { mergeMessages, readMessage, type PrivateChatMessage } from './message'

export const PAGE_SIZE = 30

type Load = (page: number) => ReturnType<typeof privateChatApi.getPrivateHistory>

export function useHistory(load: Load) {
  /** Oldest first, and always the newest of all there are. */
  const messages = shallowRef<PrivateChatMessage[]>([])
  const total = ref(0)
  const isLoaded = ref(false)
  /** As many as come at once; some servers give fewer than they are asked for. */
  let size = PAGE_SIZE
  /** Up to here nothing is missing. What the member sent since may have others before it that were not read yet. */
  let wholeTo = Infinity

  async function ask(page: number): Promise<PrivateChatMessage[]> {
    const { list, total: count } = bodyOf(await load(page))
    total.value = Number(count) || 0
    const rows = Array.isArray(list) ? list.map(readMessage) : []
    if (page === 1) size = rows.length && rows.length < total.value ? rows.length : PAGE_SIZE
    return rows
  }

  /** Nothing is shown before all of it has come: a lost page would leave a gap that no later round fills. */
  const { run: refresh } = useReading(
    async () => {
      const found: PrivateChatMessage[] = []
      for (let page = 1, isJoined = false; !isJoined; page++) {
        const rows = await ask(page)
        found.push(...rows)
        isJoined = rows.length < size || rows.some(({ id }) => id <= wholeTo)
      }
      messages.value = mergeMessages(messages.value, found)
      wholeTo = Math.max(0, ...found.map(({ id }) => id))
      isLoaded.value = true
      return found
    },
    { failure: '读取消息失败:' },
  )

  const hasMore = computed(() => messages.value.length < total.value)
  /** New messages have moved the pages on the server: the number shown tells which one comes next. */
  const { busy: isLoadingOlder, run: loadOlder } = useAction(
    async () => {
      if (!isLoaded.value || !hasMore.value) return
      messages.value = mergeMessages(messages.value, await ask(Math.floor(messages.value.length / size) + 1))
    },
    { failure: '读取更早的消息失败:' },
  )

  /** A message that an answer has brought. */
  function add(record: PrivateMessage): void {
    const isNew = messages.value.every(({ id }) => id !== record.id)
    if (isNew) total.value++
    messages.value = mergeMessages(messages.value, [readMessage(record)])
  }

  /** For another reader. */
  function forget(): void {
    messages.value = []
    isLoaded.value = false
    wholeTo = Infinity
  }

  return { messages, isLoaded, hasMore, isLoadingOlder, refresh, loadOlder, add, forget }
}
