/** What members who pay for an announcement hear and see of it: who applied, the work that came in, and where their eggs are. */
import { ANNOUNCEMENT, APPLICATION } from '@/api/codes/daren-announcement'
import type { Database } from '../family'
import { timeText } from '../time'
import type { DarenAnnouncement } from './daren-announcements'
import type { Application } from './application'
import { eggsOf } from './daren-budgets'
import type { CardRow } from './daren-cards'
import { isWebLink } from './delivered-work'
import { notify } from '../messages/notifications'

type Told = Pick<DarenAnnouncement, 'id' | 'writer_id'>

/** A brand's own announcement has no writer here. */
export function tellWriter(db: Database, { id, writer_id }: Told, title: string, content: string, now: number, from = 0): void {
  const route = `/pages/user/announcement/detail?id=${id}`
  if (writer_id) notify(db, writer_id, { title, content, category: 'task', route, bizType: 'announcement', bizId: id, from }, now)
}

type Shown = Pick<CardRow, 'nickname' | 'card_url' | 'fans_count'>

/** What came as text may be anything. */
function recordIn(text: string): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(text)
    return value && typeof value === 'object' && !Array.isArray(value) ? (value as Record<string, unknown>) : {}
  } catch {
    return {}
  }
}

/** The card as it was when the creator applied stays with what they wrote: it may change, or go, later. */
export const withCard = (message: string, { nickname, card_url, fans_count }: Partial<Shown>) =>
  JSON.stringify({ ...recordIn(message), card: { nickname, card_url, fans_count } })

const webLink = (link = '') => (isWebLink(link) ? link : '')

export const addressIn = (message: string) => textOf(recordIn(message).address)
const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** Whoever gets a sample, while it can be on its way. */
function receiverIn(message: string) {
  const { name, phone, address } = recordIn(message)
  return { name: textOf(name), phone: textOf(phone), address: textOf(address) }
}
const AT_WORK: number[] = [APPLICATION.accepted, APPLICATION.handedIn]

/** When a work counts as accepted by itself. */
export const paidField = ({ status, due_at }: Pick<Application, 'status' | 'due_at'>) =>
  status === APPLICATION.handedIn && due_at ? { paid_by_time: timeText(due_at) } : {}

/** How to reach them only where a sample must be sent: else the work is what is paid for. */
function creatorRecord({ id, message, status, card_platform, card_platform_name, ...application }: Application, hasSample: boolean) {
  const { card, name, bio, remark } = recordIn(message) as { card?: Partial<Shown> } & Record<'name' | 'bio' | 'remark', unknown>
  return {
    id,
    status,
    card_platform,
    card_platform_name,
    nickname: String(card?.nickname || name || ''),
    fans_count: Number(card?.fans_count) || 0,
    card_url: webLink(card?.card_url),
    words: [bio, remark].map(textOf).filter(Boolean).join('\n'),
    ...(hasSample && AT_WORK.includes(status) && { receiver: receiverIn(message) }),
    reason: application.remark,
    sent_back: application.sent_back,
    content_url: webLink(application.content_url),
    content_screenshot: application.content_screenshot,
    updated_at: timeText(application.changed_at),
    ...paidField({ status, due_at: application.due_at }),
  }
}

/** For the writer alone; nothing before it was sent. */
export function writersView(db: Database, announcement: DarenAnnouncement) {
  const { id, status } = announcement
  if (status === ANNOUNCEMENT.draft || status === ANNOUNCEMENT.refused) return {}
  const applications = db.all<Application>(
    'SELECT * FROM announcement_application WHERE announcement_id = :id ORDER BY changed_at DESC, id DESC',
    { id },
  )
  return {
    eggs: eggsOf(db, announcement),
    creators: applications.map((application) => creatorRecord(application, !!announcement.gift_description)),
  }
}
