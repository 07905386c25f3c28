/** Which news a member wants to hear of, on which way, and how the phone tells of it. */
import type { Channel } from '@/api/modules/notification-settings'
import { defineFamily, refuse, type Database, type Input } from '../family'
import { timeText } from '../time'
import type { Notice } from './notifications'
import { sendText } from '../members/sms'

interface Kind {
  type: string
  name: string
  note: string
  /** What its notices are about. The first kind of a category takes all that no other names. */
  of?: string[]
  /** Which of the push subscriptions it belongs to, besides the one to everything. */
  push?: string
}

export const KINDS: { category: Notice['category']; name: string; items: Kind[] }[] = [
  {
    category: 'order',
    name: '订单和到店',
    items: [
      { type: 'order', name: '订单进度', note: '发货、取货、套餐和礼物' },
      { type: 'after_sale', name: '退换货和退款', note: '进度和退款到账', of: ['after_sale', 'payment'] },
      { type: 'visit', name: '排队、预约和用餐', note: '叫号、预约结果、出餐', of: ['queue', 'reservation', 'meal', 'venue_session'] },
      { type: 'trial', name: '试用申请', note: '结果和领取方式', of: ['trial'] },
      { type: 'shop', name: '我的店铺', note: '新订单、退货和客人的预约', of: ['shop_order'] },
    ],
  },
  {
    category: 'task',
    name: '任务和合作',
    items: [
      { type: 'task', name: '任务审核', note: '结果和到账的金蛋' },
      { type: 'creator_work', name: '通告和合作', note: '报名结果和品牌的邀请', of: ['announcement', 'cooperation'] },
    ],
  },
  {
    category: 'activity',
    name: '活动和游戏',
    items: [
      { type: 'activity', name: '活动报名', note: '报名结果和开始提醒', push: 'activity' },
      { type: 'receipt', name: '小票返蛋', note: '小票有没有通过', of: ['receipt'], push: 'activity' },
      { type: 'game', name: '游戏周榜', note: '上榜和奖励', of: ['game_board'], push: 'marketing' },
    ],
  },
  {
    category: 'interaction',
    name: '好友和粉丝',
    items: [
      { type: 'gift', name: '收到金蛋和礼物', note: '谁送的，送了多少' },
      { type: 'comment', name: '评论和回复', note: '谁评论了你，谁回复了你', of: ['comment'] },
      { type: 'follow', name: '新粉丝和新朋友', note: '关注你的人，你邀请来的人', of: ['member', 'invite'] },
      { type: 'birthday', name: '好友生日', note: '当天提醒你送祝福', of: ['birthday'], push: 'marketing' },
    ],
  },
  {
    category: 'system',
    name: '账号和服务',
    items: [
      { type: 'account', name: '认证、会员和申请', note: '审核结果和开通提醒', push: 'system' },
      { type: 'money', name: '提现和佣金', note: '有没有到账', of: ['withdraw', 'payout'], push: 'system' },
      { type: 'review', name: '内容审核', note: '动态和评论没有通过时', of: ['post', 'comment'], push: 'system' },
    ],
  },
  { category: 'chat', name: '聊天', items: [{ type: 'chat', name: '私信', note: '好友和商家发来的消息' }] },
]

export const PUSHES = ['all', 'marketing', 'system', 'activity']

const kindOf = ({ category, bizType = '' }: Pick<Notice, 'category' | 'bizType'>): Kind => {
  const { items } = KINDS.find((group) => group.category === category) ?? KINDS[0]!
  return items.find(({ of }) => of?.includes(bizType)) ?? items[0]!
}

interface Wish {
  type: string
  enabled: number
  channel: Channel
  texted_at: number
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
  const known = quietHoursOf(db, memberId)
  const flag = (name: 'dnd_mode' | 'sound_enabled' | 'vibrate_enabled') => Number(input.flag(name, !!known[name]))
  const time = (name: 'dnd_start_time' | 'dnd_end_time') => {
    const text = input.text(name, known[name])
    return TIME.test(text) ? text : refuse(400, '请选择正确的时间')
  }
  db.run('INSERT OR REPLACE INTO quiet_hours VALUES (:memberId, :mode, :start, :end, :sound, :vibrate)', {
    ...{ memberId, mode: flag('dnd_mode'), start: time('dnd_start_time'), end: time('dnd_end_time') },
    ...{ sound: flag('sound_enabled'), vibrate: flag('vibrate_enabled') },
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

export default defineFamily({
  tables: `
    CREATE TABLE notice_wish (
      member_id INTEGER NOT NULL, type TEXT NOT NULL, enabled INTEGER NOT NULL, channel TEXT NOT NULL, texted_at INTEGER NOT NULL DEFAULT 0,
      PRIMARY KEY (member_id, type));
    CREATE TABLE push_end (member_id INTEGER NOT NULL, type TEXT NOT NULL, reason TEXT NOT NULL, PRIMARY KEY (member_id, type));
    CREATE TABLE quiet_hours (
      member_id INTEGER PRIMARY KEY, dnd_mode INTEGER NOT NULL, dnd_start_time TEXT NOT NULL, dnd_end_time TEXT NOT NULL,
      sound_enabled INTEGER NOT NULL, vibrate_enabled INTEGER NOT NULL);
  `,
  personal: {
    notice_wish: 'delete',
    push_end: 'delete',
    quiet_hours: 'delete',
  },
})
