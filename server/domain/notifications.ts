/** What happened to a member: kept in their message list, and told at once to whoever is connected. */
import { defineFamily, type Database, type Socket } from '../family'
import { openingNotifications } from '../samples/history'
import { timeText } from '../time'
import { memberOf, onSessionEnd } from './sessions'

export type Category = 'task' | 'order' | 'activity' | 'interaction' | 'system' | 'chat'

/**
 * What a caller hands to `notify`. Fields left out are stored as empty text or 0, never as null.
 */
export interface Notice {
  category: Category
  title: string
  content: string
  /** The page that shows more. */
  route?: string
  bizType?: string
  bizId?: number
}

interface Row {
  id: number
  category: Category
  title: string
  content: string
  route: string
  biz_type: string
  biz_id: number
  /**
   * Null until read; `unreadCounts` goes by this alone.
   */
  read_at: number | null
  created_at: number
}

/**
 * Used for the pushed message in `notify`, too, so that it has the same form as a stored row made
 * ready for the app.
 */
export const notificationOf = ({ read_at, created_at, ...row }: Row) => ({
  ...row,
  type: row.category,
  is_read: read_at ? 1 : 0,
  created_at: timeText(created_at),
})

/**
 * Member id, then socket, then token: one member may be connected from several places.
 */
type Lines = Map<number, Map<Socket, string>>
/** Each line with the token that opened it: it ends with that session. */
const connections = new WeakMap<Database, Lines>()

/**
 * Made once for each database, so the listener for ended sessions is registered once as well. The
 * clock comes as a function because that listener runs later.
 */
function linesOf(db: Database, now: () => number): Lines {
  const known = connections.get(db)
  if (known) return known
  const lines: Lines = new Map()
  connections.set(db, lines)
  onSessionEnd(db, (memberId) => {
    // Checks all the member's lines, but closes only those whose token no longer holds; other
    // sessions stay connected.
    for (const [socket, token] of lines.get(memberId) ?? []) if (!memberOf(db, token, now())) socket.close()
  })
  return lines
}

export function notify(
  db: Database,
  memberId: number,
  { category, title, content, route = '', bizType = '', bizId = 0 }: Notice,
  now: number,
): void {
  // Stored before it is sent: whoever is not connected finds it in the list, and the message needs
  // the new id.
  const id = db.insert('notification', {
    member_id: memberId,
    category,
    title,
    content,
    route,
    biz_type: bizType,
    biz_id: bizId,
    created_at: now,
  })
  const payload = notificationOf({ id, category, title, content, route, biz_type: bizType, biz_id: bizId, read_at: null, created_at: now })
  // Before anybody has connected there are no lines for this database, and the loop has nothing to
  // do.
  for (const [socket, token] of connections.get(db)?.get(memberId) ?? []) {
    // The token is checked again at each message, so a line that outlived its session gets a close
    // instead of the news.
    if (memberOf(db, token, now)) socket.send({ type: category === 'chat' ? 'user_message' : 'notification', msg_id: id, payload })
    else socket.close()
  }
}

/**
 * The query gives no row for a category without unread messages, so zeros stand before the spread.
 * Two unread tasks and one order give `all` 3, `task` 2, `order` 1 and 0 for `activity`.
 */
export function unreadCounts(db: Database, memberId: number) {
  const rows = db.all<{ category: Category; count: number }>(
    'SELECT category, COUNT(*) AS count FROM notification WHERE member_id = :memberId AND read_at IS NULL GROUP BY category',
    { memberId },
  )
  const all = rows.reduce((sum, { count }) => sum + count, 0)
  return {
    unread_count: all,
    count: all,
    counts: {
      all,
      task: 0,
      order: 0,
      activity: 0,
      interaction: 0,
      system: 0,
      ...Object.fromEntries(rows.map(({ category, count }) => [category, count])),
    },
  }
}

export default defineFamily({
  tables: `
    CREATE TABLE notification (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, category TEXT NOT NULL, title TEXT NOT NULL, content TEXT NOT NULL,
      route TEXT NOT NULL DEFAULT '', biz_type TEXT NOT NULL DEFAULT '', biz_id INTEGER NOT NULL DEFAULT 0, read_at INTEGER, created_at INTEGER NOT NULL);
    CREATE INDEX notification_member ON notification (member_id, id);
  `,
  firstData: (now) => ({ notification: openingNotifications(now) }),
  sockets: {
    '/ws': (socket, { db, now }) => {
      const members = linesOf(db, now)
      let memberId: number | undefined
      // Does nothing before a login, and takes away this socket alone, not the member's others.
      const leave = () => memberId !== undefined && members.get(memberId)?.delete(socket)

      socket.onClose(leave)
      socket.onMessage(({ type, token, user_id }) => {
        // Undefined until the login has succeeded. Afterwards the token is checked at every
        // message, even a ping.
        const opener = memberId && members.get(memberId)?.get(socket)
        if (opener && !memberOf(db, opener, now())) return socket.close()
        if (type === 'ping') return socket.send({ type: 'pong' })
        if (type !== 'auth') return
        // A second login on the same socket must first leave the old member, or the socket would
        // get the messages of both.
        leave()
        memberId = memberOf(db, String(token), now())
        // A valid token is not enough: it must belong to the member the app names. `memberId` is
        // cleared so that the socket counts as nobody's.
        if (!memberId || memberId !== Number(user_id)) {
          memberId = undefined
          socket.send({ type: 'auth_failed', message: '登录已过期，请重新登录', need_ack: false })
          return socket.close()
        }
        // `Map.set` returns the map itself, so the member's other sockets stay in it.
        members.set(memberId, (members.get(memberId) ?? new Map()).set(socket, String(token)))
        socket.send({ type: 'auth_success' })
      })
    },
  },
})
