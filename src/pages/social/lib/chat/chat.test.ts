import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { privateChatApi, type PrivateMessage, type PrivateTarget } from '@/api/modules/private-chat'
import { cardView, packetState } from '@/components/chat/kinds'
import { saveSession } from '@/utils/auth'
import '../texts'
import { cardOf, hostOf, isPacket, mergeMessages, packetLabel, readMessage, timeLabel, type PrivateChatMessage } from './message'
import { useChat, type Chat } from './useChat'
import { useCards } from './useCards'
import { useContact } from './useContact'
import { PAGE_SIZE, useHistory } from './useHistory'
import { useRedPacket } from './useRedPacket'
import { useSending } from './useSending'

vi.spyOn(console, 'warn').mockImplementation(() => {})
beforeEach(() => uni.clearStorageSync())

const record = (id: number, more: Partial<PrivateMessage> = {}): PrivateMessage => ({ id, content: `m${id}`, from: 'other', ...more })

it('reads what the server or an older one may send', () => {
  expect(readMessage({ id: 1, from: 'me', extra_data: 'no json' })).toMatchObject({
    from: 'other',
    msg_type: 'text',
    extra: {},
    is_read: 0,
  })
  expect(readMessage({ id: 1, extra_data: '{"amount":3}' }).extra).toEqual({ amount: 3 })
  expect(cardView({ name: '茶壶', subtitle: '手作', integral: 680 })).toMatchObject({ title: '茶壶', note: '手作', eggs: 680, url: '' })
  const link = readMessage({ id: 1, msg_type: 'link', content: 'https://www.tea.cn/a', extra_data: 'no json' })
  expect(cardOf(link)).toMatchObject({ url: 'https://www.tea.cn/a', title: 'tea.cn' })
  const packet = readMessage({
    id: 1,
    from: 'self',
    msg_type: 'red_packet',
    extra_data: { amount: 3, status: 'pending', expire_time: 100 },
  })
  expect([packetState(packet.extra), packetLabel(packet), packetState({ expire_time: 0 })]).toEqual(['expired', '已过期', 'pending'])
})

it.each([
  ['2024-03-05 09:07:00', '09:07'],
  ['2024-03-04 23:59:00', '昨天 23:59'],
  ['2024-02-29 08:00:00', '02-29 08:00'],
  // Just written here: the clock on the wall, not that of the zone in the text.
  ['2024-03-05T01:07:00.000Z', '09:07'],
  ['9999-99-99 12:34', '12:34'],
  ['', ''],
])('says %j as %j', (time, label) => expect(timeLabel(time, Date.parse('2024-03-05T12:00:00+08:00'))).toBe(label))

it.each([
  ['https://www.example.com:8080/tea?x=1', 'example.com'],
  ['http://user@tea.cn#a', 'tea.cn'],
  [`x${'y'.repeat(60)}`, `x${'y'.repeat(39)}`],
])('names the page %s', (address, host) => expect(hostOf(address)).toBe(host))

/** The server's side: all that was written, newest pages first. */
function serverWith(count: number, most = PAGE_SIZE) {
  const all = Array.from({ length: count }, (_, index) => record(index + 1))
  const load = vi.fn(async (page: number) => {
    const end = all.length - (page - 1) * most
    return { list: all.slice(Math.max(0, end - most), Math.max(0, end)), total: all.length }
  })
  return { all, load, history: useHistory(load) }
}
const ids = (messages: PrivateChatMessage[]) => messages.map(({ id }) => id)
const upTo = (last: number, first = 1) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

it('keeps what was loaded, and fills a gap of several pages', async () => {
  const { all, load, history } = serverWith(70)
  await history.refresh()
  await history.loadOlder()
  expect(ids(history.messages.value)).toEqual(upTo(70, 11))
  const shown = history.messages.value
  await history.refresh()
  expect(history.messages.value).toBe(shown)

  all.push(...upTo(145, 71).map((id) => record(id)))
  // The member writes before the others' messages were read.
  all.push(record(146, { from: 'self' }))
  history.add(all.at(-1)!)
  load.mockResolvedValueOnce({ list: all.slice(-30), total: 146 }).mockRejectedValueOnce(new Error('offline'))
  await history.refresh()
  expect(ids(history.messages.value)).toEqual([...upTo(70, 11), 146])
  await history.refresh()
  expect(ids(history.messages.value)).toEqual(upTo(146, 11))
  await history.loadOlder()
  expect([ids(history.messages.value), history.hasMore.value]).toEqual([upTo(146), false])
})

it('finds what is older where the server gives fewer at once than it is asked for', async () => {
  const { all, history } = serverWith(50, 20)
  await history.refresh()
  all.push(...upTo(75, 51).map((id) => record(id)))
  await history.refresh()
  expect(ids(history.messages.value)).toEqual(upTo(75, 31))
  while (history.hasMore.value) await history.loadOlder()
  expect(ids(history.messages.value)).toEqual(upTo(75))
})

it.each<[string | undefined, boolean]>([
  ['red_packet', true],
  [undefined, true],
  ['coupon', false],
  ['product', false],
])('takes a message of the kind %s with an amount for a red packet: %s', (msg_type, isOne) =>
  expect(isPacket(readMessage(record(1, { msg_type, extra_data: { amount: 3 } })))).toBe(isOne),
)

it('takes over what changed in a message that stands there', () => {
  const packet = (status: string) => readMessage(record(2, { msg_type: 'red_packet', extra_data: { amount: 3, status } }))
  const shown = [readMessage(record(1)), packet('pending')]
  expect(mergeMessages(shown, [packet('pending')])).toBe(shown)
  expect(mergeMessages(shown, [packet('opened')])[1]!.extra.status).toBe('opened')
})

it('keeps a message that did not get through, and sends it again under its key', async () => {
  const arrived = new Set<string>()
  const sent: PrivateMessage[] = []
  const reread = vi.fn(async () => {})
  const open = () => {
    const sending = useSending({
      target: () => ({ to_user_id: 2 }),
      conversation: () => '1/2/0',
      arrived: () => arrived,
      sent: (message) => sent.push(message),
      reread,
    })
    sending.restore()
    return sending
  }
  const send = vi.spyOn(privateChatApi, 'sendPrivate').mockRejectedValue(new Error('offline'))
  expect(await open().send('text', '在吗')).toBe(false)

  // The page was left meanwhile.
  const later = open()
  expect(later.waiting.value).toMatchObject([{ content: '在吗', from: 'self', state: 'failed' }])
  send.mockResolvedValue(record(9))
  const taps = [later.retry(later.waiting.value[0]!.id), later.retry(later.waiting.value[0]!.id)]
  await Promise.all(taps)
  await flushPromises()
  const keys = send.mock.calls.map(([body]) => body.idempotency_key)
  expect([keys.length, new Set(keys).size, sent.length]).toEqual([2, 1, 1])
  expect([later.waiting.value, open().waiting.value]).toEqual([[], []])

  // Of what an answer leaves out the message itself knows, and without any the conversation does.
  send.mockResolvedValueOnce({ id: 10 }).mockResolvedValueOnce(null as never)
  expect([await later.send('text', '早'), await later.send('text', '安')]).toEqual([true, true])
  expect([sent.at(-1), reread.mock.calls.length, later.waiting.value]).toMatchObject([{ id: 10, from: 'self', content: '早' }, 1, []])

  // Only the answer got lost: it stands in the history already.
  send.mockImplementation(async (body) => {
    arrived.add(body.idempotency_key)
    throw new Error('offline')
  })
  await later.send('text', '好')
  expect(later.waiting.value).toEqual([])
  later.settle()
  arrived.clear()
  expect(open().waiting.value).toEqual([])
  send.mockRestore()
})

it("shows the member's own things where the server has no list for conversations", async () => {
  platform.api({ 'GET /exchanges/orders': { list: [{ id: 5, product_name: '茶壶' }] } })
  const chat = { target: ref({ merchant_id: 7 }), isBrandChat: ref(true), isBrandSide: ref(false) } as unknown as Chat
  const { model } = await openModel(() => useCards(chat))
  model.pick('exchange')
  await vi.waitFor(() => expect(model.items.value).toMatchObject([{ id: 5, title: '茶壶' }]))
})

it.each<[PrivateTarget, boolean]>([
  [{ merchant_id: 7 }, true],
  [{ to_user_id: 2 }, false],
])('lets a word that nobody may write count between members alone: %j', async (target, mayWrite) => {
  platform.api({ 'GET /private-chat/contact': { nickname: '茶馆', can_send: false } })
  const { model } = await openModel(() => useContact(() => target))
  await model.load()
  expect([model.state.value, model.permissions.can_send]).toEqual(['ready', mayWrite])
})

it('lets eggs that came since the chat was opened go into a red packet', async () => {
  saveSession('token', { id: 1 })
  let available_integral = 0
  platform.api({
    'GET /private-chat/contact': () => ({ nickname: '茶馆', available_integral }),
    'GET /private-chat/messages': { list: [], total: 0 },
  })
  const { model, page } = await openModel(() => {
    const chat = useChat(() => {})
    return { chat, packet: useRedPacket(chat, () => {}) }
  })
  await model.chat.open({ merchant_id: 7 })
  available_integral = 100
  model.packet.open()
  model.packet.type('50')
  await vi.waitFor(() => expect(model.packet.canSend.value).toBe(true))
  page.unmount()
})

it('goes on with a message that stands there, though its answer hangs', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  const list: PrivateMessage[] = []
  platform.api({
    'GET /private-chat/contact': { nickname: '老周' },
    'GET /private-chat/messages': () => ({ list, total: list.length }),
    'POST /private-chat/messages': ({ data }: { data: PrivateMessage }) => {
      list.push({ ...data, id: 1, from: 'self' })
      return new Promise(() => {})
    },
  })
  const { model, page } = await openModel(() => useChat(() => {}))
  await model.open({ to_user_id: 2 })
  void model.say('text', '在吗')
  await vi.advanceTimersByTimeAsync(6000)
  expect([model.isSending.value, model.messages.value.length]).toEqual([false, 1])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(platform.calls('showToast')).toEqual([])
  page.unmount()
  vi.useRealTimers()
})

it('asks for news again while a reading hangs', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  let readings = 0
  platform.api({
    'GET /private-chat/contact': { nickname: '老周' },
    'GET /private-chat/messages': () => (readings++ ? { list: [record(1)], total: 1 } : new Promise(() => {})),
  })
  const { model, page } = await openModel(() => useChat(() => {}))
  void model.open({ to_user_id: 2 })
  await vi.advanceTimersByTimeAsync(11_000)
  expect(model.messages.value).toMatchObject([{ id: 1 }])
  page.unmount()
  vi.useRealTimers()
})
