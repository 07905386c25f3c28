/** Shows new messages as notifications of the phone, each once: from the newest page of the list and from the live socket. */
import { androidActivity } from '@/utils/android'
import { allowOnAndroid } from '@/utils/android-permissions'
import { getAccessToken, onSessionCleared } from '@/utils/auth'
import { refreshUnreadCounts } from '@/utils/badges'
import { canUsePush } from '@/utils/build-env'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from './storage'
import { recordOf, textIn, textOf } from '@/utils/fields'
import { registerLazyModule } from '@/utils/lazy-modules'
import { resolvePushRoute } from '@/utils/push/routes'
import { requestClient } from '@/utils/request'

export const MESSAGE_NOTIFICATION_MAX_PER_SYNC = 3
/**
 * In ms, counted from the start of the last sync that asked the server, even if that failed.
 */
export const MESSAGE_NOTIFICATION_SYNC_THROTTLE_MS = 60_000
export const MESSAGE_NOTIFICATION_STATE_KEY = 'message_notification_state'
export const MESSAGE_NOTIFICATION_PERMISSION_KEY = 'message_notification_permission_asked'

export interface NormalizedMessage {
  id: number
  title: string
  content: string
  route: string
  type: string
  category: string
  bizType: string
  bizId: number
  isRead: boolean
  /** How the phone tells of it, as the member has set it: words of "show sound vibrate". */
  phone: string
}

/**
 * Ids may come as text: '8' gives 8, while 0, -3, 1.5 and 'abc' give 0, which stands for no id.
 */
const idOf = (value: unknown) => (Number.isInteger(Number(value)) && Number(value) > 0 ? Number(value) : 0)

/** Elsewhere the field may hold somebody's number. */
const isWay = (phone: unknown): phone is string => typeof phone === 'string' && /^(?:(?:show|sound|vibrate) ?)*$/.test(phone)

/** A field of the message itself wins over the one of its payload. */
export function pureNormalizeMessage(rawMessage: unknown): NormalizedMessage {
  const message = recordOf(rawMessage)
  const sources = [message, recordOf(message.payload)]
  // All names are tried in the message before any in the payload, so its `notification_id` beats
  // the payload's `id`. A 0 counts as found.
  const first = (...names: string[]) =>
    sources.flatMap((source) => names.map((name) => source[name])).find((value) => value !== undefined && value !== null && value !== '')
  const text = (...names: string[]) => textOf(...sources.map((source) => textIn(source, ...names)))
  return {
    id: idOf(first('id', 'notification_id')),
    title: text('title'),
    content: text('content', 'body'),
    route: text('route', 'redirect_url'),
    type: text('type'),
    category: text('category'),
    bizType: text('biz_type'),
    bizId: idOf(first('biz_id')),
    phone: sources.map(({ phone }) => phone).find(isWay) ?? 'show sound vibrate',
    isRead: Number(message.is_read ?? message.read ?? sources[1]!.is_read) === 1,
  }
}

export function pureSelectNewMessages(
  list: unknown,
  lastId: unknown = 0,
  max: unknown = MESSAGE_NOTIFICATION_MAX_PER_SYNC,
): { items: NormalizedMessage[]; maxId: number } {
  const last = Number(lastId) || 0
  const messages = (Array.isArray(list) ? list : []).map(pureNormalizeMessage)
  // Sorted by id, the newest stand at the end, where `slice` takes them: 1 to 5 with a max of 3
  // leave 3, 4, 5. The max is at least 1, as `slice(-0)` would keep the whole list.
  const items = messages
    .filter(({ id, isRead, content }) => id > last && !isRead && content)
    .sort((one, other) => one.id - other.id)
    .slice(-Math.max(1, Number(max) || MESSAGE_NOTIFICATION_MAX_PER_SYNC))
  // Read, blank and cut-off messages count here, too, so that the next sync passes over them. An
  // empty list gives `last` back.
  return { items, maxId: Math.max(last, ...messages.map(({ id }) => id)) }
}

const CHOICES_KEY = 'message_notification_choices'
/**
 * These lie beneath what is stored, so a choice that the member never made counts as on.
 */
const START_CHOICES = { messages: true, activities: true, privateMessages: true }
export type NotificationChoice = keyof typeof START_CHOICES
/** What the member wants to see on the phone; the message list always has everything. */
export const readNotificationChoices = () => ({
  ...START_CHOICES,
  ...(recordOf(readStorageSafe<unknown>(CHOICES_KEY, {})) as Partial<typeof START_CHOICES>),
})
export const keepNotificationChoice = (name: NotificationChoice, isOn: boolean) =>
  writeStorageSafe(CHOICES_KEY, { ...readNotificationChoices(), [name]: isOn })

interface State {
  lastId?: number
  lastSyncedAt?: number
  lastRealtimeAt?: number
}
const readState = () => recordOf(readStorageSafe<unknown>(MESSAGE_NOTIFICATION_STATE_KEY, {})) as State
/**
 * Keeps the fields that aren't given, so a live message doesn't wipe the time of the last sync.
 */
const mergeState = (fields: State) => writeStorageSafe(MESSAGE_NOTIFICATION_STATE_KEY, { ...readState(), ...fields })
/**
 * With no last id, the next sync takes the unread messages of the page for new again.
 */
export const resetMessageNotificationState = () => removeStorageSafe(MESSAGE_NOTIFICATION_STATE_KEY)

let asking: Promise<unknown> | undefined
/** Once per installation, whatever the member answers. What comes before the answer has to wait, or the phone drops it. */
function askPermission(): typeof asking {
  if (androidActivity() && Number(readStorageSafe(MESSAGE_NOTIFICATION_PERMISSION_KEY, 0)) !== 1) {
    // Written before the answer is there, so a second message in the meantime doesn't ask again
    // but waits for the same promise.
    writeStorageSafe(MESSAGE_NOTIFICATION_PERMISSION_KEY, 1)
    asking = allowOnAndroid('notification')
      .catch(() => {})
      .finally(() => (asking = undefined))
  }
  return asking
}

/**
 * Doesn't look at the last id or move it, so the same message can be shown again.
 */
export const showMessageNotification = (message: unknown): boolean => show(pureNormalizeMessage(message))

/**
 * True means that the message was handed to the phone or waits for the member's answer; false,
 * that it isn't wanted or the phone threw.
 */
function show({ id, title, content, route, type, category, bizType, bizId, phone }: NormalizedMessage): boolean {
  const { messages, activities, privateMessages } = readNotificationChoices()
  const isWanted = messages && (activities || category !== 'activity') && (privateMessages || category !== 'chat')
  if (!canUsePush() || !content || !isWanted || !phone.includes('show')) return false
  // Spreading '' or 0 adds nothing, so a message without a business type or id gets no such key.
  const extras = {
    id,
    route: route || resolvePushRoute({ type, category }).route,
    type,
    category,
    ...(bizType && { biz_type: bizType }),
    ...(bizId && { biz_id: bizId }),
    source: 'app_message_sync',
  }
  const tell = () => {
    plus.push.createMessage(content, JSON.stringify(extras), {
      title: title || 'Pembrik',
      sound: phone.includes('sound') ? 'system' : 'none',
      cover: false,
      when: new Date(),
    })
    if (phone.includes('vibrate')) uni.vibrateShort({ type: 'medium', fail: () => {} })
  }
  try {
    const answer = askPermission()
    // Waiting messages show in the order they came. The `try` can't catch what fails after the
    // wait, hence the `catch` of its own.
    if (answer) answer.then(tell).catch(() => {})
    else tell()
    return true
  } catch {
    return false
  }
}

export type SyncResult = { shown: number; lastId: number } | { shown: 0; skipped: true }

const SKIPPED: SyncResult = { shown: 0, skipped: true }
/**
 * Kept in memory only, so a restarted app may sync at once.
 */
let syncedAt = 0
/**
 * The running sync. Forced calls share it, and clearing it disowns the answer still to come.
 */
let syncing: Promise<SyncResult> | undefined

/** At most once a minute, unless forced. Never rejects. */
export async function syncMessageNotifications({ force = false } = {}): Promise<SyncResult> {
  // The minute is checked before the running sync: an unforced call soon after its start is
  // skipped, and a forced one gets its result.
  if (!canUsePush() || (!force && Date.now() - syncedAt < MESSAGE_NOTIFICATION_SYNC_THROTTLE_MS)) return SKIPPED
  if (syncing) return syncing
  // Without a token the minute isn't used up, so a sync right after the login goes through.
  if (!getAccessToken()) return SKIPPED
  syncedAt = Date.now()
  // The answer is used only if this sync is still the current one. After the session was cleared
  // it is dropped, with nothing shown or stored.
  const started: Promise<SyncResult> = readNewest()
    .then((answer) => (syncing === started ? showNewest(Array.isArray(answer) ? answer : recordOf(answer).list) : SKIPPED))
    .catch(() => ({ shown: 0, lastId: readState().lastId ?? 0 }))
    .finally(() => {
      // By now a sync for the next member may stand here, and that one must stay.
      if (syncing === started) syncing = undefined
    })
  syncing = started
  return started
}

const readNewest = () =>
  requestClient.request({
    url: '/notifications/list',
    method: 'GET',
    data: { page: 1, limit: 10 },
    silent401: true,
    silentBizError: true,
    silentFail: true,
  })

function showNewest(list: unknown): SyncResult {
  // Read after the server has answered, so a live message shown in the meantime isn't shown twice.
  const { lastId } = readState()
  const { items, maxId } = pureSelectNewMessages(list, lastId)
  items.forEach(show)
  // The first sync stores an id even for an empty list, namely 0. Later ones write only when the
  // id has grown.
  if (lastId === undefined || maxId > lastId) mergeState({ lastId: maxId, lastSyncedAt: Date.now() })
  return { shown: items.length, lastId: maxId }
}

/** What the live socket tells. Messages without an id are shown each time. */
export function handleRealtimeMessage(payload: unknown): void {
  const message = pureNormalizeMessage(payload)
  const { lastId = 0 } = readState()
  if (!message.content || (message.id && message.id <= lastId)) return
  // The last id moves only once the message is shown or waiting; one that was turned down leaves
  // it as it was. An id of 0 never moves it.
  if (show(message) && message.id > lastId) mergeState({ lastId: message.id, lastRealtimeAt: Date.now() })
  // The counts change even when the phone shows nothing.
  void refreshUnreadCounts({ force: true })
}

let isListening = false

export function initMessageNotifications(): boolean {
  if (!canUsePush()) return false
  // A second call must not add the listeners again, or a message without an id would show twice.
  if (!isListening) {
    isListening = true
    uni.$on('ws:notification', handleRealtimeMessage)
    uni.$on('ws:user_message', handleRealtimeMessage)
  }
  void syncMessageNotifications()
  return true
}

/** What was asked for one member is not shown to the next. */
onSessionCleared(() => void (syncing = undefined))

registerLazyModule('message-notifications', {
  initMessageNotifications,
  syncMessageNotifications,
  showMessageNotification,
  resetMessageNotificationState,
})
