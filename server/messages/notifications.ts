/** What happened to a member: kept in their message list, and told at once to whoever is connected. */
import { REFUSED } from '@/api/codes'
import { allFamilies, defineFamily, listPage, refuse, type Database, type PageWish, type Socket, type RowOf } from '../family'
import { openingNotifications } from '../samples/notifications'
import { plainWords } from '../shared/plain-words'
import { dayText, MINUTE, timeText } from '../time'
import type { Category, Notice } from './notice-kind'
import { sortsOf, wayOf } from './notice-wishes'
import { memberOf, onSessionEnd } from '../members/sessions'

interface Row extends RowOf<typeof TABLES, 'notification'> {
  category: Category
  /** How the phone tells of it: "", or words of "show sound vibrate". */
  phone: string
}

/** In SQL, something about a notice that families say of their own. */
function byFamily(part: 'tab' | 'cover', otherwise: string): string {
  const cases = allFamilies()
    .flatMap(({ notices = {} }) => Object.entries(notices))
    .flatMap(([bizType, { [part]: partSql }]) =>
      partSql ? `WHEN '${bizType}' THEN ${part === 'tab' ? `'${partSql}'` : `(${partSql})`}` : [],
    )
  return `CASE biz_type ${cases.join(' ')} ELSE ${otherwise} END`
}
/** What a list shows a notice as. */
const typeOf = () => byFamily('tab', 'category')

/** Never who it came from: some give without a name. */
export function notificationOf(row: Omit<Row, 'member_id' | 'from_id'>) {
  const { id, title, content, route, biz_type, biz_id, phone, read_at, created_at } = row
  const sorts = sortsOf(biz_type)
  const type = sorts.find(({ tab }) => tab)?.tab ?? row.category
  const action_text = sorts.find(({ button }) => button)?.button
  // The message itself where no page tells more, or where it is read first.
  const page = (!action_text && route) || `/pages/user/notification/detail?id=${id}`
  return {
    id,
    title,
    // Many hold what somebody typed.
    content: plainWords(content),
    route: page,
    biz_type,
    biz_id,
    phone,
    type,
    category: type === 'trial' ? row.category : type,
    is_read: read_at ? 1 : 0,
    created_at: timeText(created_at),
    redirect_url: page,
    action_url: route,
    ...(action_text && { action_text }),
    // A message about an order may also be about a meal or a return, which have numbers of their own.
    related_id: biz_type === row.category ? biz_id : 0,
  }
}

/** Icon and ground of a row that comes ready for display. */
const LOOKS: Record<string, [icon: string, ground: string]> = {
  task: ['list', 'moss'],
  order: ['cart', 'clay'],
  trial: ['gift', 'plum'],
  points: ['wallet', 'sand'],
  activity: ['fire', 'clay'],
  footprint: ['location', 'sky'],
  trip: ['calendar-filled', 'sand'],
  interaction: ['heart', 'plum'],
  chat: ['chat', 'pond'],
  system: ['notification', 'sky'],
}

/** The time today, the day before that. */
function shortTime(time: number, now: number): string {
  const [day, today] = [dayText(time), dayText(now)]
  return day === today ? timeText(time).slice(11, 16) : day.slice(0, 4) === today.slice(0, 4) ? day.slice(5) : day
}

function listedOf(row: Row, now: number) {
  const notice = notificationOf(row)
  const [icon, ground] = LOOKS[notice.type] ?? LOOKS.system!
  return {
    ...notice,
    description: row.content,
    timeText: shortTime(row.created_at, now),
    icon,
    iconBgClass: `pk-still-${ground}`,
    dotClass: 'is-new',
    isRead: !!row.read_at,
  }
}

/** Tabs that hold other types than their name says. */
const TABS: Record<string, string[]> = {
  all: [],
  order: ['order', 'trial'],
  integral: ['points'],
  other: ['interaction', 'chat'],
  push: ['system', 'activity'],
}
const typesIn = (tab: string): string[] => (Object.hasOwn(TABS, tab) ? TABS[tab]! : [tab])
const ofTypes = () => `(:types = '[]' OR ${typeOf()} IN (SELECT value FROM json_each(:types)))`

/** Of a tab of the message centre, or of one type alone. */
export function noticesOf(
  db: Database,
  memberId: number,
  { tab = 'all', type = 'all' }: { tab?: string; type?: string },
  wish: PageWish,
  now: number,
) {
  const types = type === 'all' ? typesIn(tab) : [type]
  return listPage(
    db,
    `SELECT *, ${byFamily('cover', 'NULL')} AS cover
      FROM notification WHERE member_id = :memberId AND ${ofTypes()} ORDER BY id DESC`,
    { memberId, types },
    wish,
    ({ cover, ...row }: Row & { cover: string | null }) => ({ ...listedOf(row, now), cover: cover ?? '' }),
  )
}

export const noticeOf = (db: Database, memberId: number, id: number) =>
  notificationOf(
    db.one<Row>('SELECT * FROM notification WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
      refuse(REFUSED.notThere, '没有找到这条消息'),
  )

export function readNotice(db: Database, memberId: number, id: number, now: number): void {
  noticeOf(db, memberId, id)
  db.run('UPDATE notification SET read_at = :now WHERE id = :id AND read_at IS NULL', { id, now })
}

export function readNotices(db: Database, memberId: number, tab: string, now: number): void {
  db.run(`UPDATE notification SET read_at = :now WHERE member_id = :memberId AND read_at IS NULL AND ${ofTypes()}`, {
    memberId,
    types: typesIn(tab),
    now,
  })
}

/** A line that says nothing for so long is closed. The app says at once who it is, and then something every half minute. */
const PATIENCE = { stranger: 10_000, member: 3 * MINUTE }
/** One more closes the oldest: a stranger's never costs a member theirs. */
const MOST_LINES = { stranger: 1000, member: 50 }

/** By member; before the login all together, since a whole school may share one address. */
type Owner = number | 'stranger'
type Lines = Map<Owner, Map<Socket, string>>
/** Each line with the token that opened it: it ends with that session. */
const connections = new WeakMap<Database, Lines>()

function linesOf(db: Database, now: () => number): Lines {
  const knownLines = connections.get(db)
  if (knownLines) return knownLines
  const lines: Lines = new Map()
  connections.set(db, lines)
  onSessionEnd(db, (memberId) => {
    for (const [socket, token] of lines.get(memberId) ?? []) if (!memberOf(db, token, now())) socket.close()
  })
  return lines
}

/** Among Chinese words, a name in Latin letters or figures keeps a space around it. */
const parted = (text: string, name: string) =>
  text
    .split(name)
    .reduce(
      (before, after) =>
        before +
        (/\p{Script=Han}$/u.test(before) && /^[a-z\d]/i.test(name) ? ' ' : '') +
        name +
        (/[a-z\d]$/i.test(name) && /^\p{Script=Han}/u.test(after) ? ' ' : '') +
        after,
    )

/** Answers with the number of the message. */
export function notify(db: Database, memberId: number, notice: Notice, now: number): number {
  const { category, route = '', bizType = '', bizId = 0, from = 0 } = notice
  const name = from && category !== 'chat' && db.value<string>('SELECT nickname FROM member WHERE id = :from', { from })
  // The reason in it may have a full stop of its own.
  const words = notice.content.replace(/(?<![.。])[.。]。(?!。)/g, '。')
  const [title, content] = [notice.title, words].map((text) => (name ? parted(text, name) : text)) as [string, string]
  const { isWanted, phone } = wayOf(db, memberId, notice, now)
  const read_at = isWanted ? null : now
  const id = db.insert('notification', {
    member_id: memberId,
    category,
    title,
    content,
    route,
    biz_type: bizType,
    biz_id: bizId,
    from_id: from,
    read_at,
    phone,
    created_at: now,
  })
  const payload = notificationOf({ id, category, title, content, route, biz_type: bizType, biz_id: bizId, read_at, phone, created_at: now })
  for (const [socket, token] of connections.get(db)?.get(memberId) ?? []) {
    if (memberOf(db, token, now)) socket.send({ type: category === 'chat' ? 'user_message' : 'notification', msg_id: id, payload })
    else socket.close()
  }
  return id
}

/** Notices go with what they tell of, or they would quote it still, and lead nowhere. `things` selects its numbers; `readerId` can still open them. */
export const dropNotices = (db: Database, bizType: string, things: string, values: Record<string, number>, readerId = 0) =>
  void db.run(`DELETE FROM notification WHERE biz_type = '${bizType}' AND biz_id IN (${things}) AND member_id <> :readerId`, {
    ...values,
    readerId,
  })

/** What somebody said and did goes from the messages of whoever has blocked them. Eggs and gifts came all the same. */
export const dropNoticesFrom = (db: Database, memberId: number, otherId: number) =>
  void db.run(
    "DELETE FROM notification WHERE member_id = :memberId AND from_id = :otherId AND biz_type IN ('comment', 'member', 'invite', 'duck_farm', 'birthday')",
    { memberId, otherId },
  )

/** Under the name of each tab, and of each type. */
export function unreadCounts(db: Database, memberId: number) {
  const rows = db.all<{ type: string; count: number }>(
    `SELECT ${typeOf()} AS type, COUNT(*) AS count FROM notification WHERE member_id = :memberId AND read_at IS NULL GROUP BY 1`,
    { memberId },
  )
  const sum = (types: string[]) => rows.reduce((total, { type, count }) => total + (!types.length || types.includes(type) ? count : 0), 0)
  const names = [...Object.keys(LOOKS), ...Object.keys(TABS)]
  return {
    unread_count: sum([]),
    count: sum([]),
    counts: Object.fromEntries(names.map((name) => [name, sum(typesIn(name))])),
  }
}

const TABLES = `
  CREATE TABLE notification (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, category TEXT NOT NULL, title TEXT NOT NULL, content TEXT NOT NULL,
    route TEXT NOT NULL DEFAULT '', biz_type TEXT NOT NULL DEFAULT '', biz_id INTEGER NOT NULL DEFAULT 0, from_id INTEGER NOT NULL DEFAULT 0, read_at INTEGER,
    phone TEXT NOT NULL DEFAULT 'show sound vibrate', created_at INTEGER NOT NULL);
  CREATE INDEX notification_member ON notification (member_id, id);
  CREATE INDEX notification_thing ON notification (biz_type, biz_id);
  CREATE INDEX notification_from ON notification (from_id) WHERE from_id <> 0;
`

export default defineFamily({
  spoken: { '/': 'payload.title payload.content' },
  tables: TABLES,
  personal: {
    // Also what names them; what they wrote in a chat is emptied there.
    notification: (db, memberId) =>
      void db.run(
        "DELETE FROM notification WHERE member_id = :memberId OR (from_id = :memberId AND biz_type <> 'chat') OR (biz_type IN ('member', 'counter') AND biz_id = :memberId)",
        { memberId },
      ),
  },
  firstData: (now) => ({ notification: openingNotifications(now) }),
  sockets: {
    '/ws': (socket, { db, now }) => {
      const lines = linesOf(db, now)
      let owner: Owner = 'stranger'
      let silence: NodeJS.Timeout | undefined
      const listen = (patience: number) => {
        clearTimeout(silence)
        silence = setTimeout(socket.close, patience).unref()
      }
      const leave = () => {
        const ownLines = lines.get(owner)
        if (ownLines?.delete(socket) && !ownLines.size) lines.delete(owner)
      }
      const enter = (as: Owner, token = '') => {
        leave()
        owner = as
        const ownLines = lines.get(owner) ?? new Map<Socket, string>()
        const [oldest] = ownLines.keys()
        if (oldest && ownLines.size >= MOST_LINES[token ? 'member' : 'stranger']) {
          ownLines.delete(oldest)
          oldest.close()
        }
        lines.set(owner, ownLines.set(socket, token))
      }

      socket.onClose(() => {
        clearTimeout(silence)
        leave()
      })
      enter(owner)
      listen(PATIENCE.stranger)
      socket.onMessage(({ type, token, user_id }) => {
        const opener = lines.get(owner)?.get(socket)
        if (opener && !memberOf(db, opener, now())) return socket.close()
        if (opener) listen(PATIENCE.member)
        if (type === 'ping') return socket.send({ type: 'pong' })
        if (type !== 'auth') return
        const memberId = memberOf(db, String(token), now())
        if (!memberId || memberId !== Number(user_id)) {
          leave()
          socket.send({ type: 'auth_failed', message: '登录已过期，请重新登录', need_ack: false })
          return socket.close()
        }
        enter(memberId, String(token))
        socket.isKnown = true
        listen(PATIENCE.member)
        socket.send({ type: 'auth_success' })
      })
    },
  },
})
