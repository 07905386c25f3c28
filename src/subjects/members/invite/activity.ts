/** Ties a shared activity to the member who shared it, so that both are rewarded when a friend comes by their link. */
import { getAccessToken, getOwnId, getStoredUserInfo } from '@/utils/auth'
import { presentIn, textOf, wordOf } from '@/utils/fields'
import { base64ToBytes } from '@/utils/base64'
import { appendQuery, parseQuery } from '@/utils/query'
import { requestClient, isRefusal } from '@/utils/request'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const CONTEXT_KEY = 'activity_invite_context'
/** What else somebody was invited to who hasn't logged in yet. */
const OTHERS_KEY = 'activity_invite_others'
const WEEK = 7 * 86_400_000

export interface ActivityInviteContext {
  inviter: number
  activity_type: string
  activity_id: string
  channel: 'timeline' | 'friend'
  captured_at: number
}
type Fields = Record<string, unknown>

/** All that wait for the login; not the `done` one, whose link was opened again or which the server knows now. */
const keptInvites = (done?: ActivityInviteContext): ActivityInviteContext[] =>
  [readStorageSafe<ActivityInviteContext[]>(OTHERS_KEY, []), readStorageSafe<ActivityInviteContext | []>(CONTEXT_KEY, [])]
    .flat()
    .filter(({ captured_at }) => Date.now() - captured_at < WEEK)
    .filter(({ activity_type, activity_id }) => activity_type !== done?.activity_type || activity_id !== done.activity_id)

function userIdOf(value: unknown): number {
  const id = Number(textOf(value))
  return Number.isInteger(id) && id > 0 ? id : 0
}
const typeOf = (value: unknown) => /^[a-z\d_]{1,50}$/.exec(wordOf(value))?.[0] ?? ''
const activityIdOf = (value: unknown) => /^[\w:-]{1,64}$/.exec(textOf(value))?.[0] ?? ''

export function captureActivityInvite(options: Fields = {}): ActivityInviteContext | undefined {
  const query = typeof options.query === 'string' ? parseQuery(options.query) : (options.query as Fields | undefined)
  const fields = { ...query, ...options }
  const inviter = userIdOf(presentIn(fields, 'inviter_user_id', 'inviter', 'inviter_id'))
  const activity_type = typeOf(presentIn(fields, 'activity_type', 'atype', 'type'))
  const activity_id = activityIdOf(presentIn(fields, 'activity_id', 'aid', 'id'))
  if (!inviter || !activity_type || !activity_id) return undefined
  const channel = textOf(fields.channel).toLowerCase() === 'timeline' ? 'timeline' : 'friend'
  const context: ActivityInviteContext = { inviter, activity_type, activity_id, channel, captured_at: Date.now() }
  if (!getAccessToken()) writeStorageSafe(OTHERS_KEY, keptInvites(context))
  try {
    uni.setStorageSync(CONTEXT_KEY, context)
  } catch {
    /* the report of this visit does not need it */
  }
  return context
}

/** The stored record may still lack the id; the middle part of the access token names it too. */
function ownUserId(): number {
  const user = getStoredUserInfo() as Fields | null
  const stored = userIdOf(user?.id ?? user?.user_id)
  if (stored) return stored
  try {
    const [, payload = ''] = getAccessToken().split('.')
    const bytes = base64ToBytes(payload.replace(/-/g, '+').replace(/_/g, '/'))
    const { user_id, userId } = JSON.parse(String.fromCharCode(...bytes)) as Fields
    return userIdOf(user_id ?? userId)
  } catch {
    return 0
  }
}

export interface ActivityShare {
  activityType?: unknown
  activityId?: unknown
  channel?: string
}

export function buildActivityInviteQuery({ activityType, activityId, channel = 'friend' }: ActivityShare): string {
  const fields = {
    inviter: ownUserId(),
    atype: typeOf(activityType),
    aid: activityIdOf(activityId),
    channel: channel === 'timeline' || channel === 'friend' ? channel : '',
  }
  return Object.entries(fields)
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')
}

export const appendActivityInvite = (path: string, share: ActivityShare): string => appendQuery(path, buildActivityInviteQuery(share))

/** By member and invitation: the app tells of the one that it was opened with, and many a page of an activity does too. */
const reports = new Map<string, Promise<unknown>>()

async function post({ inviter, activity_type, activity_id, channel }: ActivityInviteContext, name: string): Promise<unknown> {
  const send = (url: string) =>
    requestClient.request({
      url,
      method: 'POST',
      data: { inviter_user_id: inviter, activity_type, activity_id, channel },
      headers: { isSilent: true },
      silent401: true,
      silentBizError: true,
      silentFail: true,
      changes: false,
    })
  try {
    await send('/activity-invite/entry')
    return await send('/activity-invite/sync')
  } catch (error) {
    // What got no answer is told again.
    if (!isRefusal(error)) reports.delete(name)
    return undefined
  }
}

async function tellServer(context: ActivityInviteContext): Promise<unknown> {
  const name = [getOwnId(), context.inviter, context.activity_type, context.activity_id].join()
  const telling = reports.get(name) ?? post(context, name)
  reports.set(name, telling)
  const answer = await telling
  // Once the server has answered, the next member on this phone has nothing to do with it.
  if (reports.has(name)) {
    writeStorageSafe(OTHERS_KEY, keptInvites(context))
    removeStorageSafe(CONTEXT_KEY)
  }
  return answer
}

/** Never disturbs the page that was opened; without a session the invitation waits for the login. */
export async function reportActivityInvite(options?: Fields): Promise<unknown> {
  const context = captureActivityInvite(options)
  return context && getAccessToken() ? tellServer(context) : undefined
}

/** For a friend who followed links first and logged in later. */
export const reportKeptActivityInvite = async (): Promise<unknown> => (await Promise.all(keptInvites().map(tellServer))).at(-1)
