import type { WebSocket } from '@fastify/websocket'
import { expect, it, vi } from 'vitest'
import { CREATOR, POTTERY_ANALYST } from '../samples/members'
import { openServer } from '../testing'
import { MINUTE } from '../time'
import notifications, { notify } from './notifications'

it('tells news at once to the member who proved who they are, and to nobody else', async () => {
  const server = await openServer()
  const connect = async (user_id: number, token = server.logIn(CREATOR).token) => {
    const messages: Record<string, unknown>[] = []
    const socket = (await server.app.injectWS('/api/v1/ws')) as unknown as WebSocket
    const answered = new Promise<void>((resolve) =>
      socket.on('message', (frame) => {
        messages.push(JSON.parse(String(frame)))
        resolve()
      }),
    )
    socket.send(JSON.stringify({ type: 'auth', user_id, token }))
    await answered
    return { messages, socket, token }
  }
  const ownLine = await connect(CREATOR)
  const pretender = await connect(POTTERY_ANALYST)
  expect([ownLine.messages, pretender.messages]).toMatchObject([[{ type: 'auth_success' }], [{ type: 'auth_failed' }]])

  const nextMessage = new Promise((resolve) => ownLine.socket.once('message', resolve))
  for (const member of [2, 3]) notify(server.db, member, { category: 'system', title: '你好', content: `${member}` }, server.now())
  await nextMessage
  // Where no page tells more, a tap opens the message itself, on the phone and in the lists.
  const route = expect.stringMatching(/^\/pages\/user\/notification\/detail\?id=\d+$/)
  expect(ownLine.messages.slice(1)).toMatchObject([
    { type: 'notification', payload: { title: '你好', content: '2', is_read: 0, route, redirect_url: route } },
  ])
  expect(pretender.messages).toHaveLength(1)

  // Whoever logged out hears nothing more, at once.
  await server.as(ownLine.token).post('/auth/logout')
  await vi.waitFor(() => expect(ownLine.socket.readyState).toBeGreaterThan(ownLine.socket.OPEN))
  expect(ownLine.messages).toHaveLength(2)
  await server.close()
})

it('brings what falls due to whoever waits on a page, which calls nobody', async () => {
  const server = await openServer()
  const { token } = server.logIn(CREATOR)
  const line = (await server.app.injectWS('/api/v1/ws')) as unknown as WebSocket
  const titles: (string | undefined)[] = []
  line.on('message', (frame) => titles.push(JSON.parse(String(frame)).payload?.title))
  line.send(JSON.stringify({ type: 'auth', user_id: CREATOR, token }))
  await vi.waitFor(() => expect(titles).toHaveLength(1))

  const check = { member_id: CREATOR, name: '', id_mask: '', id_trace: '', status: 0, created_at: server.now(), updated_at: server.now() }
  server.db.insert('realname', check)
  server.pass(MINUTE)
  const knock = () => {
    line.send(JSON.stringify({ type: 'ping' }))
    expect(titles).toContain('实名认证已通过')
  }
  await vi.waitFor(knock, { timeout: 20_000, interval: 500 })
  line.terminate()
  await server.close()
})

it('closes a line on which nobody logs in or says anything more, and lets no crowd of strangers keep members out', async () => {
  const server = await openServer()
  const { token } = server.logIn(CREATOR)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const open = () => {
    const close = vi.fn()
    let say: (message: Record<string, unknown>) => void = () => {}
    const socket = { close, send: () => {}, onClose: () => {}, onMessage: (work: typeof say) => void (say = work) }
    notifications.sockets!['/ws']!(socket, { db: server.db, now: server.now })
    return { close, say: (message: object) => say({ ...message }) }
  }
  const [stranger, member] = [open(), open()]
  member.say({ type: 'auth', user_id: CREATOR, token })
  stranger.say({ type: 'ping' })
  for (let half = 0; half < 20; half++) {
    vi.advanceTimersByTime(30_000)
    member.say({ type: 'ping' })
  }
  expect([stranger.close.mock.calls.length, member.close.mock.calls.length]).toEqual([1, 0])
  vi.advanceTimersByTime(200_000)
  expect(member.close).toHaveBeenCalledOnce()
  const ownLine = open()
  ownLine.say({ type: 'auth', user_id: CREATOR, token })
  const many = Array.from({ length: 1001 }, open)
  expect([many[0]!, many[1000]!, ownLine].map(({ close }) => close.mock.calls.length)).toEqual([1, 0, 0])
  vi.useRealTimers()
  await server.close()
})
