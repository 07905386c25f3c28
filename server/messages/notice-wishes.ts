/** Which news a member wants to hear of, on which way, and how the phone tells of it. */
import { REFUSED } from '@/api/codes'
import type { Channel } from '@/api/modules/notification-settings'
import { allFamilies, defineFamily, refuse, type Database, type Input, type RowOf } from '../family'
import { timeText } from '../time'
import type { Category, Notice, NoticeKind, NoticeSort } from './notice-kind'
import { sendText } from '../members/sms'

const CATEGORIES: [category: Category, name: string][] = [
  ['order', '订单和到店'],
  ['task', '任务和合作'],
  ['activity', '活动和游戏'],
  ['interaction', '好友和粉丝'],
  ['system', '账号和服务'],
  ['chat', '聊天'],
]

export function noticeKinds(): { category: Category; name: string; items: NoticeKind[] }[] {
  const kinds = allFamilies()
    .flatMap((family) => family.noticeKinds ?? [])
    .sort((one, other) => one.place - other.place)
  return CATEGORIES.map(([category, name]) => ({ category, name, items: kinds.filter((kind) => kind.category === category) }))
}

/** Several families may tell of the same thing. */
export const sortsOf = (bizType: string): NoticeSort[] =>
  allFamilies().flatMap(({ notices = {} }) => (Object.hasOwn(notices, bizType) ? notices[bizType]! : []))

export const PUSHES = ['all', 'marketing', 'system', 'activity']

function kindOf({ category, bizType = '' }: Pick<Notice, 'category' | 'bizType'>): NoticeKind {
  const groups = noticeKinds()
  const { items } = groups.find((group) => group.category === category) ?? groups[0]!
  const sorts = sortsOf(bizType)
  const isNamed = ({ type }: NoticeKind) => sorts.some(({ kind }) => kind === type)
  // What a shop hears of stands in several tabs of the list, and has one switch.
  return items.find(isNamed) ?? groups.flatMap((group) => group.items).find(isNamed) ?? items[0]!
}

interface Wish extends RowOf<typeof TABLES, 'notice_wish'> {
  channel: Channel
}

export const wishesOf = (db: Database, memberId: number) =>
  new Map(db.all<Wish>('SELECT * FROM notice_wish WHERE member_id = :memberId', { memberId }).map((wish) => [wish.type, wish]))

export const endedPushes = (db: Database, memberId: number) =>
  db.all<{ type: string }>('SELECT type FROM push_end WHERE member_id = :memberId', { memberId }).map(({ type }) => type)

export interface QuietHours {
  dnd_mode: number
  dnd_start_time: string
  dnd_end_time: string
  sound_enabled: number
  vibrate_enabled: number
}
const START: QuietHours = { dnd_mode: 0, dnd_start_time: '22:00', dnd_end_time: '08:00', sound_enabled: 1, vibrate_enabled: 1 }

export const quietHoursOf = (db: Database, memberId: number): QuietHours =>
  db.one<QuietHours>(
    'SELECT dnd_mode, dnd_start_time, dnd_end_time, sound_enabled, vibrate_enabled FROM quiet_hours WHERE member_id = :memberId',
    { memberId },
  ) ?? START

const TIME = /^(?:[01]\d|2[0-3]):[0-5]\d$/

/** Keeps what was sent; the rest stays. */
export function keepQuietHours(db: Database, memberId: number, input: Input): void {
  const formerHours = quietHoursOf(db, memberId)
  const flag = (name: 'dnd_mode' | 'sound_enabled' | 'vibrate_enabled') => Number(input.flag(name, !!formerHours[name]))
  const time = (name: 'dnd_start_time' | 'dnd_end_time') => {
    const text = input.text(name, formerHours[name])
    return TIME.test(text) ? text : refuse(REFUSED.badRequest, '请选择正确的时间')
  }
  db.run('INSERT OR REPLACE INTO quiet_hours VALUES (:memberId, :mode, :start, :end, :sound, :vibrate)', {
    memberId,
    mode: flag('dnd_mode'),
    start: time('dnd_start_time'),
    end: time('dnd_end_time'),
    sound: flag('sound_enabled'),
    vibrate: flag('vibrate_enabled'),
  })
}

/** The hours may go over midnight. */
export function isQuiet({ dnd_mode, dnd_start_time: start, dnd_end_time: end }: QuietHours, now: number): boolean {
  const time = timeText(now).slice(11, 16)
  return !!dnd_mode && (start <= end ? time >= start && time < end : time >= start || time < end)
}

/** Many messages in a row are one text to the phone; the app shows the others. */
const TEXT_PAUSE = 10 * 60_000

function sendsText(db: Database, memberId: number, wish: Wish, { title, content }: Notice, now: number): boolean {
  const phone = db.value<string | null>('SELECT phone FROM member WHERE id = :memberId', { memberId })!
  if (!phone || now - wish.texted_at < TEXT_PAUSE) return false
  db.run('UPDATE notice_wish SET texted_at = :now WHERE member_id = :memberId AND type = :type', { memberId, type: wish.type, now })
  sendText(db, phone, `【Pembrik】${title}：${content}`)
  return true
}

/** What is not wanted stands in the list as read. `phone` tells how the phone shows the rest: "", or words of "show sound vibrate". */
export function wayOf(db: Database, memberId: number, notice: Notice, now: number): { isWanted: boolean; phone: string } {
  const { type, push } = kindOf(notice)
  const wish = wishesOf(db, memberId).get(type)
  if (wish && !wish.enabled) return { isWanted: false, phone: '' }
  const hours = quietHoursOf(db, memberId)
  const isEnded = endedPushes(db, memberId).some((ended) => ended === 'all' || ended === push)
  if (isEnded || isQuiet(hours, now) || (wish?.channel === 'sms' && sendsText(db, memberId, wish, notice, now)))
    return { isWanted: true, phone: '' }
  return { isWanted: true, phone: ['show', hours.sound_enabled && 'sound', hours.vibrate_enabled && 'vibrate'].filter(Boolean).join(' ') }
}

const TABLES = `
  CREATE TABLE notice_wish (
    member_id INTEGER NOT NULL, type TEXT NOT NULL, enabled INTEGER NOT NULL, channel TEXT NOT NULL, texted_at INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (member_id, type));
  CREATE TABLE push_end (member_id INTEGER NOT NULL, type TEXT NOT NULL, reason TEXT NOT NULL, PRIMARY KEY (member_id, type));
  CREATE TABLE quiet_hours (
    member_id INTEGER PRIMARY KEY, dnd_mode INTEGER NOT NULL, dnd_start_time TEXT NOT NULL, dnd_end_time TEXT NOT NULL,
    sound_enabled INTEGER NOT NULL, vibrate_enabled INTEGER NOT NULL);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    notice_wish: 'delete',
    push_end: 'delete',
    quiet_hours: 'delete',
  },
})
