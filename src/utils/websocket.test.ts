import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { clearSession } from '@/utils/auth'
import { buildEnv } from '@/utils/build-env'
import { getChangesMade, mayHaveChanged, noteCall } from '@/utils/request/changes'
import { connectWebSocket, disconnectWebSocket, socketAddress } from './websocket'

/** The server's end of each line that was opened. */
class Task {
  sent: Record<string, unknown>[] = []
  close = vi.fn()
  tell: Record<string, (value?: unknown) => void> = {}
  onOpen = (listener: () => void) => void (this.tell.open = listener)
  onMessage = (listener: (frame: unknown) => void) => void (this.tell.message = listener)
  onError = (listener: (error: unknown) => void) => void (this.tell.error = listener)
  onClose = (listener: () => void) => void (this.tell.close = listener)
  send = ({ data }: { data: string }) => void this.sent.push(JSON.parse(data))
  says = (message: unknown) => this.tell.message!({ data: typeof message === 'string' ? message : JSON.stringify(message) })
}
let tasks: Task[]
let events: unknown[][]
const names = () => events.map(([name]) => name)

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  buildEnv.websocketUrl = 'wss://live.example/ws'
  tasks = []
  events = []
  const platform = uni as unknown as Record<string, unknown>
  platform.connectSocket = () => tasks[tasks.push(new Task()) - 1]
  platform.$emit = (...event: unknown[]) => events.push(event)
})
afterEach(() => {
  disconnectWebSocket()
  vi.useRealTimers()
})

async function openLine(token = 'token') {
  const connecting = connectWebSocket(7, token)
  tasks.at(-1)!.tell.open!()
  expect(await connecting).toBe(true)
  return tasks.at(-1)!
}

it.each([
  ['wss://live.example/ws', true],
  ['ws://127.0.0.1:3100/api/v1/ws', true],
  ['/api/v1/ws', true],
  ['ws://127.0.0.1.evil.example/ws', false],
  ['ws://live.example/ws', false],
  ['', false],
])('%s may be used: %s', (address, isGood) => expect(!!socketAddress(` ${address} `)).toBe(isGood))

it('stays off without an address, and says so once', async () => {
  buildEnv.websocketUrl = ''
  const info = vi.spyOn(console, 'info').mockImplementation(() => {})
  expect(await connectWebSocket(7, 'token')).toBe(false)
  expect(await connectWebSocket(7, 'token')).toBe(false)
  expect([tasks.length, info.mock.calls.length]).toEqual([0, 1])
  await expect(connectWebSocket(7, '')).rejects.toThrow('缺少连接参数')
})

it('names the member, keeps the line alive and passes messages on', async () => {
  const task = await openLine()
  expect(await connectWebSocket('7', 'token')).toBe(true)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(task.sent).toMatchObject([{ type: 'auth', user_id: 7, token: 'token' }, { type: 'ping' }])

  task.sent = []
  const changes = getChangesMade()
  task.says({ type: 'auth_success' })
  task.says({ type: 'notification', msg_id: 42, payload: { id: 1 } })
  task.says({ type: 'order_update', msg_id: 43, need_ack: false, payload: { id: 2 } })
  task.says({ type: 'pong' })
  task.says('{broken')
  expect(task.sent).toMatchObject([{ type: 'subscribe' }, { type: 'ack', msg_id: 42, msg_type: 'notification' }])
  expect(names()).toEqual(['ws:message', 'ws:authenticated', 'ws:message', 'ws:notification', 'ws:message', 'ws:order_update'])
  expect(events[3]).toEqual(['ws:notification', { id: 1 }])
  // What pages have read may be out of date since both.
  expect(getChangesMade() - changes).toBe(2)
  // The open one reads it now. Nobody has asked for that, nor hears of it where it fails.
  expect(noteCall({ url: '/orders' }).isLook).toBe(true)
})

describe('a lost line', () => {
  it('is opened again five times, ever later, also when the server opens it only to refuse the member', async () => {
    const first = connectWebSocket(7, 'token')
    const refused = expect(first).rejects.toThrow('refused')
    tasks[0]!.tell.error!({ errMsg: 'refused' })
    await refused
    const delays = [1000, 1500, 2250, 3375, 5062.5]
    for (const delay of delays) {
      expect(events.at(-1)).toEqual(['ws:reconnecting', expect.objectContaining({ delay, maxAttempts: 5 })])
      expect(await connectWebSocket(7, 'token')).toBe(false)
      await vi.advanceTimersByTimeAsync(delay + 1)
      tasks.at(-1)!.tell.open!()
      tasks.at(-1)!.tell.close!()
      await vi.advanceTimersByTimeAsync(0)
    }
    expect(events.at(-1)).toEqual(['ws:reconnect_failed', { attempts: 5 }])
    await vi.advanceTimersByTimeAsync(60_000)
    expect(tasks).toHaveLength(6)
  })

  it('comes back with the session that was renewed meanwhile', async () => {
    const old = await openLine('old')
    expect(await connectWebSocket(7, 'renewed')).toBe(true)
    old.tell.close!()
    await vi.advanceTimersByTimeAsync(1001)
    tasks.at(-1)!.tell.open!()
    expect(tasks.at(-1)!.sent).toMatchObject([{ type: 'auth', token: 'renewed' }])
  })

  it('told nothing while it was down, or the app away: what was read before may be old', async () => {
    const isOldAfter = async (work: () => unknown) => {
      const readAt = Date.now()
      await vi.advanceTimersByTimeAsync(30_000)
      await work()
      return mayHaveChanged(readAt)
    }
    const task = await openLine()
    const reopen = async () => {
      task.tell.close!()
      await vi.advanceTimersByTimeAsync(1001)
      tasks.at(-1)!.tell.open!()
    }
    const comeBack = () => connectWebSocket(7, 'token')
    expect([await isOldAfter(() => {}), await isOldAfter(reopen), await isOldAfter(comeBack)]).toEqual([false, true, true])
  })

  it('is not, once the member has left; the next one gets their own', async () => {
    const task = await openLine()
    clearSession()
    expect(task.close).toHaveBeenCalled()
    task.tell.close!()
    task.says({ type: 'notification', payload: {} })
    await vi.advanceTimersByTimeAsync(60_000)
    expect([tasks.length, events]).toEqual([1, []])
    expect((await openLine('other')).sent).toMatchObject([{ type: 'auth', token: 'other' }])
  })
})
