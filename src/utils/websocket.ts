/**
 * The live line to the server: tells the app at once what else it would ask for every now and then. Each message
 * becomes an app event, "ws:" and its type, so that no screen needs to know the line.
 */
import { onSessionCleared } from '@/utils/auth'
import { API_BASE_URL, buildEnv } from '@/utils/build-env'
import { readStorageSafe, writeStorageSafe } from './storage'
import { recordOf } from '@/utils/fields'
import { getLocale } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { noteLiveLine, tellNews } from '@/utils/request/changes'

export const WS_STATE_KEY = 'live_socket_state'
export const WS_SUBSCRIBE_TYPES = ['notification', 'order_update', 'user_message']
const MOST_ATTEMPTS = 5
const PING_PAUSE = 30_000

type State = 'disabled' | 'connecting' | 'connected' | 'disconnected' | 'error'
type Timer = ReturnType<typeof setTimeout>

interface Line {
  task?: UniApp.SocketTask
  /** Ends the attempt that waits for this line to open. */
  giveUp: (error: Error) => void
}

let line: Line | undefined
let attempt: Promise<boolean> | undefined
let reconnectTimer: Timer | undefined
let pingTimer: Timer | undefined
let attempts = 0
let identity = ''
/** Of the latest call: a session that was renewed meanwhile opens the line, not the one that it replaced. */
let member: { userId: number | string; token: string } | undefined
let wasNoticed = false

const getState = () => readStorageSafe<State>(WS_STATE_KEY, 'disconnected')
function setState(state: State): void {
  writeStorageSafe(WS_STATE_KEY, state)
  noteLiveLine(state === 'connected')
}

/** Encrypted, or on this machine; anything else turns the line off. A path alone means the server of the API. */
export function socketAddress(address = buildEnv.websocketUrl): string {
  const path = address.trim()
  const server = /^https?:\/\/[^/]+/.exec(API_BASE_URL)?.[0].replace('http', 'ws') ?? ''
  const text = path.startsWith('/') ? server + path : path
  return /^wss:\/\/\S+$/.test(text) || /^ws:\/\/(?:localhost|127\.0\.0\.1|\[::1\])(?=[:/]|$)\S*$/.test(text) ? text : ''
}

export async function connectWebSocket(userId: number | string | undefined, token: string): Promise<boolean> {
  if (!userId || !token) throw new Error('缺少连接参数')
  member = { userId, token }
  const wantedIdentity = `${userId}:${token.slice(-12)}`
  // A scheduled attempt with an older token would only be refused.
  if (reconnectTimer && wantedIdentity !== identity) cancelReconnect()
  if (attempt) return attempt
  if (reconnectTimer) return false
  if (line && getState() === 'connected') {
    // Phones cut it while the app is away, and say so only after the page has shown again.
    noteLiveLine(true)
    return true
  }
  const address = socketAddress()
  if (!address) {
    setState('disabled')
    if (!wasNoticed) logger.info('[WebSocket] 未配置实时连接地址，已使用 HTTP 通知兜底')
    wasNoticed = true
    return false
  }
  if (wantedIdentity !== identity) attempts = 0
  identity = wantedIdentity
  if (line) disconnectWebSocket()
  const started = open(address).finally(() => {
    if (attempt === started) attempt = undefined
  })
  attempt = started
  return started
}

function open(address: string): Promise<boolean> {
  setState('connecting')
  return new Promise((resolve, reject) => {
    const opening: Line = { giveUp: reject }
    line = opening
    /** Only once for each line; what a line says after it was given up is no longer heard. */
    const end = (state: State, error: unknown, words: string, log?: string) => {
      if (line !== opening) return
      if (log) logger.error(log, error)
      line = undefined
      clearInterval(pingTimer)
      setState(state)
      reject(error instanceof Error ? error : new Error((recordOf(error).errMsg as string) || words))
      scheduleReconnect()
    }
    try {
      const task = uni.connectSocket({
        url: address,
        success: () => {},
        fail: (error) => end('error', error, 'WebSocket 连接请求失败', '[WebSocket] 连接请求失败:'),
      }) as UniApp.SocketTask | undefined
      if (typeof task?.onOpen !== 'function') throw new Error('当前环境不支持 WebSocket SocketTask')
      opening.task = task
      task.onOpen(() => {
        if (line !== opening) return
        setState('connected')
        clearInterval(pingTimer)
        pingTimer = setInterval(() => send({ type: 'ping', timestamp: Date.now() }), PING_PAUSE)
        resolve(true)
        if (member) send({ type: 'auth', user_id: Number(member.userId) || member.userId, token: member.token })
      })
      task.onMessage(({ data }) => line === opening && receive(data))
      task.onError((error) => end('error', error, 'WebSocket 连接错误', '[WebSocket] 连接错误:'))
      task.onClose(() => end('disconnected', undefined, 'WebSocket 连接已关闭'))
    } catch (error) {
      end('error', error, 'WebSocket 未连接', '[WebSocket] 初始化失败:')
    }
  })
}

/** Dropped while no line is open. The server's words on this line come in the language that the last message named. */
function send(message: object): void {
  line?.task?.send({ data: JSON.stringify({ ...message, language: getLocale() }), fail: () => {} })
}

function receive(frame: unknown): void {
  let message: Record<string, unknown>
  try {
    message = (typeof frame === 'string' ? JSON.parse(frame) : frame) as typeof message
  } catch (error) {
    logger.warn('[WebSocket] 消息解析失败:', error)
    return
  }
  const { type, msg_id, need_ack, payload, data } = message ?? {}
  if (type === 'pong') return
  if (msg_id && need_ack !== false) send({ type: 'ack', msg_id, msg_type: type, timestamp: Date.now() })
  uni.$emit('ws:message', message)

  if (type === 'auth_success') {
    // Only now: a server that opens the line and then refuses the member would be asked for ever.
    attempts = 0
    if (WS_SUBSCRIBE_TYPES.length) send({ type: 'subscribe', types: WS_SUBSCRIBE_TYPES })
    uni.$emit('ws:authenticated')
  }
  // Somebody else has changed what pages show: the open one reads what is new, and those that come back read again.
  if (WS_SUBSCRIBE_TYPES.includes(type as string)) tellNews()
  if (type === 'notification') uni.$emit('ws:notification', payload ?? data)
  if (type === 'order_update' || type === 'user_message') uni.$emit(`ws:${type}`, payload)
}

function cancelReconnect(): void {
  clearTimeout(reconnectTimer)
  reconnectTimer = undefined
}

function scheduleReconnect(): void {
  if (attempts >= MOST_ATTEMPTS) {
    logger.error('[WebSocket] 重连次数已达上限，停止自动重连')
    setState('disconnected')
    uni.$emit('ws:reconnect_failed', { attempts })
    return
  }
  attempts += 1
  const delay = Math.min(1000 * 1.5 ** (attempts - 1), 30_000)
  uni.$emit('ws:reconnecting', { attempt: attempts, maxAttempts: MOST_ATTEMPTS, delay })
  reconnectTimer = setTimeout(() => {
    reconnectTimer = undefined
    connectWebSocket(member?.userId, member?.token ?? '').catch(() => {
      /* it has scheduled the next one */
    })
  }, delay)
}

/** Closes the line for good; the next member opens their own. */
export function disconnectWebSocket(): void {
  cancelReconnect()
  clearInterval(pingTimer)
  const closing = line
  line = undefined
  attempt = undefined
  if (!closing) return
  try {
    closing.task?.close({})
  } catch (error) {
    logger.warn('[WebSocket] 关闭连接异常:', error)
  }
  setState('disconnected')
  closing.giveUp(new Error('WebSocket 连接已关闭'))
}
onSessionCleared(disconnectWebSocket)
