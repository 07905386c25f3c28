/** Tells the server which community cards a member sees and taps: gathered, then sent in batches, never in the way. */
import { getAccessToken } from '@/utils/auth'
import { requestClient } from '@/utils/request'

const FLUSH_DELAY_MS = 5000
const FLUSH_AT = 10
const BATCH_SIZE = 50
const PAGE = 'pages/tab-community/index'

export interface BehaviorFeedItem {
  id?: number | string
  _key?: string
  source_type?: string
  pinned?: unknown
  game?: { code?: string | number } | null
  card?: { kind?: string } | null
  user_card?: unknown
}

export interface BehaviorLogItem {
  topic_id: number
  topic_table: 'review_topics' | 'topics'
  source_type: string
  pinned: 0 | 1
  kind: string
  game_code?: string
}

type Extra = Record<string, unknown>
type ActionType = 'card_impression' | 'card_click'
export interface BehaviorLogEntry {
  action_type: ActionType
  page_url: string
  duration: number
  extra: Extra
}

let queue: BehaviorLogEntry[] = []
let timer: ReturnType<typeof setTimeout> | undefined
let isSending = false
const seen = new Set<string>()

export function toBehaviorLogItem(item?: BehaviorFeedItem | null): BehaviorLogItem | undefined {
  if (!item || typeof item !== 'object') return undefined
  const kind = item.game?.code ? 'game' : item.card?.kind || (item.user_card ? 'signature_user' : '')
  if (!kind) return undefined
  return {
    topic_id: Number(item.id) || 0,
    topic_table: String(item._key ?? '').startsWith('review_topics_') ? 'review_topics' : 'topics',
    source_type: String(item.source_type ?? ''),
    pinned: item.pinned ? 1 : 0,
    kind,
    ...(item.game?.code ? { game_code: String(item.game.code) } : {}),
  }
}

export const postBehaviorLogs = (logs: BehaviorLogEntry[]) =>
  requestClient.request({
    url: '/behavior/batch-log',
    method: 'POST',
    data: { logs },
    silent401: true,
    silentFail: true,
    changes: false,
    showLoading: false,
  })

export function queueBehaviorLog(action: ActionType, item: BehaviorLogItem, extra: Extra = {}): void {
  queue.push({ action_type: action, page_url: PAGE, duration: Number(extra.duration) || 0, extra: { ...item, ...extra } })
  timer ??= setTimeout(() => {
    timer = undefined
    void flushBehaviorLogs()
  }, FLUSH_DELAY_MS)
  if (queue.length >= FLUSH_AT) void flushBehaviorLogs()
}

/** Without a session, or while a batch is on its way, the entries wait for the next one. */
export async function flushBehaviorLogs(): Promise<void> {
  if (isSending || !queue.length || !getAccessToken()) return
  const batch = queue.splice(0, BATCH_SIZE)
  isSending = true
  try {
    await postBehaviorLogs(batch)
  } catch {
    queue = [...batch, ...queue].slice(-BATCH_SIZE)
  }
  isSending = false
}

/** A card counts as seen once while the app runs. */
export function logCardImpression(feedItem?: BehaviorFeedItem | null, extra: Extra = {}): boolean {
  const item = toBehaviorLogItem(feedItem)
  const key = item && `${item.topic_table}_${item.topic_id}_${item.kind}`
  if (!item || seen.has(key!)) return false
  seen.add(key!)
  queueBehaviorLog('card_impression', item, extra)
  return true
}

export const logCardImpressionAt = (feedItem: BehaviorFeedItem | null | undefined, position: unknown, extra: Extra = {}) =>
  logCardImpression(feedItem, { position: Number(position), ...extra })

export function logCardClick(feedItem?: BehaviorFeedItem | null, extra: Extra = {}): boolean {
  const item = toBehaviorLogItem(feedItem)
  if (item) queueBehaviorLog('card_click', item, extra)
  return !!item
}
