/**
 * A large world: the sample world, copied until it is as full as after some busy months. Each copy keeps what belongs
 * together in a row, such as a state and its times; who it belongs to and when it happened differ.
 */
import type { Database } from '../../server/database'
import { DAY, mondayOf } from '../../server/time'
import { ORDER } from '@/api/codes/order'
import { relayOwnTarget } from '@/game-kit/rules/relay'

const MEMBERS = 100_000
const FIRST_MEMBER = 1001
const DAYS = 180

/** How many rows are added to each table. */
const COPIES: Record<string, number> = {
  member: MEMBERS,
  brand: 50,
  store: 100,
  product: 150,
  task: 100,
  activity: 50,
  trial: 30,
  purchase: 100_000,
  signin: 200_000,
  participation: 150_000,
  game_round: 150_000,
  growth_log: 100_000,
  notification: 150_000,
  post: 30_000,
  post_like: 200_000,
  post_view: 200_000,
  post_share: 20_000,
  comment: 60_000,
  comment_like: 60_000,
  follow: 150_000,
  tip: 10_000,
  product_view: 200_000,
  favorite_product: 50_000,
  favorite_brand: 50_000,
  favorite_post: 50_000,
  brand_member: 60_000,
  held_coupon: 60_000,
  held_benefit: 20_000,
  product_review: 30_000,
  store_review: 20_000,
  meal: 40_000,
  meal_item: 80_000,
  combo_order: 10_000,
  receipt: 20_000,
  reservation: 20_000,
  queue_ticket: 30_000,
  activity_registration: 20_000,
  trial_application: 20_000,
  trial_report: 10_000,
  draw: 100_000,
  address: 100_000,
  cart_line: 50_000,
  staff_act: 50_000,
  stored_value_entry: 30_000,
  stored_value_order: 10_000,
  verification: 20_000,
  cooperation: 5_000,
  daren_announcement: 1_000,
  daren_card: 5_000,
  creator: 5_000,
  commission: 20_000,
  withdrawal: 10_000,
  poll_vote: 20_000,
  chat: 20_000,
  chat_message: 100_000,
  dining_referral: 10_000,
  dining_commission: 10_000,
  rental: 5_000,
  own_punch_card: 10_000,
  punch_card_use: 10_000,
  report: 20_000,
  look: 10_000,
}
const BOOKINGS = 1_000_000

interface Column {
  name: string
  type: string
  pk: number
}

/** Tables whose rows others name, by the column that does. The sample members stay busier than the rest. */
const OWNERS: Record<string, string> = {
  brand_id: 'brand',
  merchant_id: 'brand',
  store_id: 'store',
  product_id: 'product',
  task_id: 'task',
  post_id: 'post',
  comment_id: 'comment',
  activity_id: 'activity',
  trial_id: 'trial',
  meal_id: 'meal',
  chat_id: 'chat',
  announcement_id: 'daren_announcement',
  own_id: 'own_punch_card',
}

/** One of those who joined. */
export const anyMember = () => FIRST_MEMBER + Math.floor(Math.random() * MEMBERS)

const MEMBER = /^(member|owner|payer|sender|receiver|peer|inviter|writer)_id$|^used_by$/

const ANY_MEMBER = `(CASE WHEN n.i % 500 = 0 THEN 1 + n.i / 500 % 12 ELSE ${FIRST_MEMBER} + ABS(RANDOM()) % ${MEMBERS} END)`
/** Half of all that happens belongs to the hundred oldest things, as everywhere. */
const anyOf = (table: string, column: string) =>
  `(CASE WHEN s.${column} = 0 THEN 0 WHEN n.i % 2 THEN s.${column} ELSE (SELECT ids.id FROM load_${table} ids WHERE ids.at = 1 + ABS(RANDOM()) % (SELECT MAX(at) FROM load_${table})) END)`

function valueOf(table: string, { name, type }: Column, isUnique: boolean, isFree: boolean): string {
  // Most come by themselves.
  // Few answer somebody.
  if (name === 'parent_id') return `CASE WHEN n.i % 50 = 0 THEN s.parent_id ELSE 0 END`
  if (name === 'invited_by') return `CASE WHEN n.i % 20 = 0 THEN ${ANY_MEMBER} END`
  if (MEMBER.test(name)) return `(CASE WHEN s.${name} = 0 THEN 0 ELSE ${ANY_MEMBER} END)`
  if (name === 'target_id' && table === 'follow') return `(CASE WHEN s.kind = 'brand' THEN s.target_id ELSE ${ANY_MEMBER} END)`
  if (name in OWNERS && isFree) return anyOf(OWNERS[name]!, name)
  if (isUnique) return type === 'TEXT' ? `CASE WHEN s.${name} IS NULL THEN NULL ELSE 'load' || n.i END` : `${FIRST_MEMBER} + n.i`
  if (/_at$/.test(name) && type === 'INTEGER') return `CASE WHEN s.${name} > 0 THEN s.${name} - n.age ELSE s.${name} END`
  if (name === 'day') return `DATE(s.day, '-' || (n.age / ${DAY}) || ' days')`
  if (name === 'round' && table === 'participation') return `s.round || n.i`
  return `s.${name}`
}

function copyRows(db: Database, table: string, count: number): void {
  const columns = db.all<Column>(`PRAGMA table_info(${table})`)
  const unique = new Set(
    db
      .all<{ name: string; unique: number }>(`PRAGMA index_list(${table})`)
      .filter((index) => index.unique)
      .map((index) => db.all<{ name: string }>(`PRAGMA index_info(${index.name})`))
      .flatMap((names) => (names.length === 1 ? [names[0]!.name] : [])),
  )
  const keys = columns.filter(({ pk }) => pk)
  const isCounted = keys.length === 1 && keys[0]!.name === 'id'
  const copied = columns.filter(({ name }) => !isCounted || name !== 'id')
  db.script(`DROP TABLE IF EXISTS temp.sample; CREATE TEMP TABLE sample AS SELECT * FROM ${table};`)
  const samples = db.value<number>('SELECT COUNT(*) FROM temp.sample')!
  if (!samples) throw new Error(`${table} has no rows that could be copied`)
  // What names both a shop and something of that shop keeps them together.
  const isFree = (name: string) =>
    !unique.has(name) && columns.filter((column) => /^(?!member|owner|payer).+_id$/.test(column.name)).length === 1
  const first = table === 'member' ? [`id`, `${FIRST_MEMBER} + n.i`] : undefined
  db.script(`
    INSERT OR IGNORE INTO ${table} (${[...(first ? [first[0]] : []), ...copied.map(({ name }) => name)].join(', ')})
    WITH RECURSIVE c(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM c WHERE i + 1 < ${count}),
    n AS MATERIALIZED (SELECT i, ABS(RANDOM()) % ${DAYS * DAY} AS age FROM c)
    SELECT ${[...(first ? [first[1]] : []), ...copied.map((column) => valueOf(table, column, unique.has(column.name), isFree(column.name)))].join(', ')}
    FROM n JOIN temp.sample s ON s.rowid = 1 + n.i % ${samples};
  `)
  if (Object.values(OWNERS).includes(table))
    db.script(
      `CREATE TEMP TABLE load_${table} (at INTEGER PRIMARY KEY, id INTEGER); INSERT INTO load_${table} (id) SELECT id FROM ${table};`,
    )
}

/** Everybody earns more than they spend, so that each balance stands above 0 at any time. */
const bookEggs = (db: Database, now: number) =>
  db.script(
    `
    INSERT INTO ledger (member_id, account, amount, balance, bound, brand_id, kind, title, source, created_at)
    WITH RECURSIVE c(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM c WHERE i + 1 < ${BOOKINGS}),
    n AS MATERIALIZED (SELECT i, ${ANY_MEMBER} AS member_id FROM c n),
    b AS (SELECT *, CASE WHEN i % 5 = 4 THEN -1 ELSE 12 END AS amount FROM n)
    SELECT member_id, 'eggs', amount, 100 +
      COALESCE((SELECT balance FROM ledger l WHERE l.member_id = b.member_id AND account = 'eggs' ORDER BY id DESC LIMIT 1), 0)
      + SUM(amount) OVER (PARTITION BY member_id ORDER BY i), 0, CASE WHEN i % 10 = 0 THEN 1 + i / 10 % 14 ELSE 0 END,
      CASE WHEN amount < 0 THEN 'exchange' WHEN i % 4 = 0 THEN 'game' WHEN i % 4 = 1 THEN 'task' WHEN i % 4 = 2 THEN 'signin' ELSE 'chest' END, '小游戏', 'load:' || i,
      ${now} - ${DAYS * DAY} + CAST(i * ${(DAYS * DAY) / BOOKINGS} AS INTEGER)
    FROM b ORDER BY i;
  `,
  )

export function fillWorld(db: Database, now: number): void {
  db.script('PRAGMA synchronous = OFF; PRAGMA cache_size = -200000')
  db.transaction(() => {
    for (const [table, count] of Object.entries(COPIES)) copyRows(db, table, count)
    // Whoever gave only a year was born on its first day.
    db.run(
      `UPDATE member SET birthday = CASE WHEN id % 33 THEN DATE('1980-01-01', '+' || (id * 7 % 9000) || ' days') ELSE '1995-01-01' END WHERE id >= ${FIRST_MEMBER}`,
    )
    // What is some days old has come by now.
    db.run(`UPDATE purchase SET status = ${ORDER.completed} WHERE status < ${ORDER.completed} AND changed_at < :since`, {
      since: now - 3 * DAY,
    })
    bookEggs(db, now)
  })
}

const RELAY_PLAYERS = 600
/** They won the first three legs last week, and are paid now. */
export function endRelay(db: Database, now: number): void {
  for (const leg of [1, 2, 3])
    db.run(
      `INSERT INTO relay_leg (member_id, monday, leg, score)
      SELECT id, :monday, :leg, :score FROM member WHERE id >= ${FIRST_MEMBER} LIMIT ${RELAY_PLAYERS}`,
      { monday: mondayOf(now - 7 * DAY), leg, score: relayOwnTarget(leg) },
    )
}
