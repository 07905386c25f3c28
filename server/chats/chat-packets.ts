/** Gold eggs in a message. They leave the giver at once and wait a day for the other side; then they come back. */
import { REFUSED } from '@/api/codes'
import type { PacketFacts } from '@/api/modules/private-chat'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { HOUR, startOfDay } from '../time'
import { isBelowLeastLevel, LEAST_LEVEL_NAME, leftToGive } from '../eggs/given-eggs'
import { book, freeBalanceOf, renameBookings } from '../eggs/ledger'
import { notify } from '../messages/notifications'

/**
 * Moves gold eggs through packets that hang on chat messages. `fillPacket` books them off the
 * giver and stores a pending row; from there either `openPacket` books them to the member who
 * opens it, or `giveBack` refunds the giver, called by `passTime` after the deadline or by
 * `endPackets` when an account closes. Every booking has a source built from the packet's number,
 * which ties refund and renaming to the first one. A packet counts as over from the very
 * millisecond of `expires_at`, in every check.
 */
const MOST_A_DAY = 1000
/** What nobody has taken by then comes back. */
export const PACKET_HOURS = 24

interface Packet extends RowOf<typeof TABLES, 'chat_packet'> {
  /** That of its message. */
  id: number
  /**
   * Starts as pending; the other two are final.
   */
  status: 'pending' | 'opened' | 'expired'
}

/**
 * The number has to belong to a packet: the `!` only quiets the type checker, and callers take the
 * row apart at once.
 */
const packetOf = (db: Database, id: number) => db.one<Packet>('SELECT * FROM chat_packet WHERE id = :id', { id })!

export function packetFacts(db: Database, id: number, now: number): PacketFacts {
  const { amount, greeting, status, expires_at } = packetOf(db, id)
  // The row stays pending until `passTime` gets to it, so the deadline is checked here for what
  // the reader sees. The time goes out in seconds, though it is stored in milliseconds.
  const isOver = status === 'pending' && expires_at <= now
  return { amount, greeting, status: isOver ? 'expired' : status, expire_time: Math.floor(expires_at / 1000) }
}

/** What a member may still put into packets today. */
export function leftForPackets(db: Database, memberId: number, now: number): number {
  if (isBelowLeastLevel(db, memberId)) return 0
  // Expired packets don't count, so eggs that came back free the day's allowance again.
  const sent = db.value<number>(
    "SELECT COALESCE(SUM(amount), 0) FROM chat_packet WHERE giver_id = :memberId AND status <> 'expired' AND created_at >= :since",
    { memberId, since: startOfDay(now) },
  )!
  // The tightest limit wins: with 700 free eggs, 400 sent today and 650 left to give, it is 600.
  return Math.max(0, Math.min(freeBalanceOf(db, memberId), MOST_A_DAY - sent, leftToGive(db, memberId, now)))
}

/** Belongs into the transaction that writes the message. */
export function fillPacket(
  db: Database,
  id: number,
  { memberId, amount, greeting, to }: { memberId: number; amount: number; greeting: string; to: string },
  now: number,
): void {
  if (!Number.isInteger(amount) || amount < 1) refuse(REFUSED.overLimit, '红包里只能放整枚金蛋')
  // Level and balance are checked before the limit, though `leftForPackets` covers both, so that
  // each gets its own words. Past them, a refusal below is about what may be given in a day.
  if (isBelowLeastLevel(db, memberId)) refuse(REFUSED.overLimit, `升到${LEAST_LEVEL_NAME}就能发金蛋红包`)
  if (amount > freeBalanceOf(db, memberId)) refuse(REFUSED.eggsShort, '金蛋不足')
  const limit = leftForPackets(db, memberId, now)
  if (amount > limit) refuse(REFUSED.overLimit, `红包每天最多 ${MOST_A_DAY} 枚，今天还能发 ${limit} 枚`)
  book(db, { memberId, amount: -amount, kind: 'transfer', title: `发给${to}的红包`, source: `packet:${id}` }, now)
  const packet = { id, giver_id: memberId, amount, greeting, status: 'pending', expires_at: now + PACKET_HOURS * HOUR, created_at: now }
  db.insert('chat_packet', packet)
}

/** Once, and never after it went back. */
export function openPacket(db: Database, id: number, memberId: number, from: string, now: number): void {
  // Check, change of status and booking share one transaction, so a second call finds the packet
  // opened and books nothing.
  db.transaction(() => {
    const { status, expires_at, amount } = packetOf(db, id)
    if (status === 'opened') refuse(REFUSED.nothingDue, '这个红包已经领过了')
    if (status === 'expired' || expires_at <= now) refuse(REFUSED.nothingDue, '红包过期了，金蛋已退回')
    db.update('chat_packet', id, { status: 'opened' })
    book(db, { memberId, amount, kind: 'transfer', title: `收到${from}的红包`, source: `packet:${id}:in` }, now)
  })
}

/**
 * Doesn't look at the status itself: callers must pass pending packets only, or eggs would be
 * booked twice.
 */
function giveBack(db: Database, { id, giver_id: memberId, amount }: Packet, now: number): void {
  db.transaction(() => {
    db.update('chat_packet', id, { status: 'expired' })
    // For packet 7 the refund is `packet:7:refund` and names `packet:7` as the booking that it
    // returns.
    const source = `packet:${id}`
    book(db, { memberId, amount, kind: 'refund', title: '没有领取的红包', source: `${source}:refund`, returns: source }, now)
    const notice = { title: '红包没有人领', content: `${amount} 枚金蛋已退回给你。`, route: '/pages/user/integral', bizType: 'eggs' }
    notify(db, memberId, { category: 'interaction', ...notice }, now)
  })
}

function forgetPackets(db: Database, memberId: number): void {
  db.run("UPDATE chat_packet SET greeting = '' WHERE giver_id = :memberId", { memberId })
  // Titles quote names, so the ledgers of others need changing too: first those who sent packets
  // into this member's conversations, then those who opened this member's packets. The rows
  // themselves stay.
  renameBookings(
    db,
    memberId,
    "'发给已注销用户的红包'",
    `'packet:' || p.id FROM chat_packet p JOIN chat_message w ON w.id = p.id JOIN chat c ON c.id = w.chat_id
      WHERE p.giver_id <> :memberId AND :memberId IN (c.member_id, c.peer_id)`,
  )
  renameBookings(db, memberId, "'收到已注销用户的红包'", "'packet:' || id || ':in' FROM chat_packet WHERE giver_id = :memberId")
}

/** For an account that closes: nobody is left to open what was sent to it, or to have back later what it had sent. */
function endPackets(db: Database, memberId: number, now: number): void {
  // Covers both directions, so a packet that the leaving member gave is refunded to that same
  // member.
  for (const packet of db.all<Packet>(
    `SELECT p.* FROM chat_packet p JOIN chat_message w ON w.id = p.id JOIN chat c ON c.id = w.chat_id
      WHERE p.status = 'pending' AND (p.giver_id = :memberId OR :memberId IN (c.member_id, c.peer_id))`,
    { memberId },
  ))
    giveBack(db, packet, now)
}

/**
 * `id` is handed in, not counted up, since it is the message's. The second index holds pending
 * rows only, which is what `passTime` searches.
 */
const TABLES = `
  CREATE TABLE chat_packet (
    id INTEGER PRIMARY KEY, giver_id INTEGER NOT NULL, amount INTEGER NOT NULL, greeting TEXT NOT NULL, status TEXT NOT NULL,
    expires_at INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX chat_packet_giver ON chat_packet (giver_id, created_at);
  CREATE INDEX chat_packet_open ON chat_packet (expires_at) WHERE status = 'pending';
`

/**
 * `gives` picks the same packets as the sum in `leftForPackets`; a change to one belongs in the
 * other.
 */
export default defineFamily({
  gives: "SELECT amount FROM chat_packet WHERE giver_id = :memberId AND status <> 'expired' AND created_at >= :since",
  tables: TABLES,
  personal: { chat_packet: forgetPackets },
  onLeave: endPackets,
  // Can run any number of times: `giveBack` takes each packet out of the pending ones.
  passTime(db, now) {
    for (const packet of db.all<Packet>("SELECT * FROM chat_packet WHERE status = 'pending' AND expires_at <= :now", { now }))
      giveBack(db, packet, now)
  },
})
