/**
 * Whom a shop knows: those it wrote down by hand, its members, and whoever scanned one of its codes or came back to buy. All
 * but the first are read from what they did, so that nobody stays in the list who has left. How to reach members it never learns.
 */
import { CUSTOMER_KNOWN } from '@/api/codes/customer'
import type { NewCustomer, PrivateDomainCustomer, PrivateDomainTag } from '@/api/modules/private-domain'
import { plainPhone } from '@/utils/phone'
import { LEVELS, levelOf } from '../eggs/levels'
import { defineFamily, pageOf, refuse, type Database, type PageWish, type RowOf, type Values } from '../family'
import { SAMPLE_CARDS, SAMPLE_LABELS } from '../samples/customers'
import { holds } from '../shared/find-words'
import { DAY, timeText } from '../time'
import { PAID, SERVED } from './merchant-figures'

/** Members stand in the list by their number from here on, cards below. */
const MEMBERS_FROM = 1_000_000_000

/** In SQL, how members came to know `:brandId`. */
const WAYS_IN = `
  SELECT member_id, joined_at AS at, 'member' AS way FROM brand_member WHERE brand_id = :brandId
  UNION ALL SELECT p.member_id, p.created_at, 'scene' FROM scene_campaign c JOIN scene_participation p ON p.campaign_id = c.id WHERE c.brand_id = :brandId
  UNION ALL SELECT s.member_id, s.created_at, 'channel' FROM channel c JOIN channel_scan s ON s.channel_id = c.id WHERE c.brand_id = :brandId`

/** Whoever came back to buy is known too, from the second day on: a cart of two things, or another dish, is still the first time. */
const CAME_BACK = `
  SELECT payer, at, 'order' FROM (
    SELECT payer, at, DENSE_RANK() OVER (PARTITION BY payer ORDER BY date(at / 1000, 'unixepoch', '+8 hours')) AS day FROM (${PAID})
  ) WHERE day = 2`

/** The same for all that they did there since. What is paid for at one moment is one deed, also with stored value. */
export const DEEDS = `
  SELECT member_id, at, 0 AS is_sale FROM (${WAYS_IN})
  UNION SELECT payer, at, is_sale FROM (${SERVED})
  UNION ALL SELECT c.member_id, c.created_at, 0 FROM store s JOIN check_in c ON c.store_id = s.id WHERE s.brand_id = :brandId`

/** Each once, by the first way in. The shop's own people are no customers. */
export const CUSTOMERS = `
  SELECT id, 0 AS member_id, name, '' AS avatar, phone, wechat_id, notes, 'form' AS way, 0 AS growth, created_at FROM customer_card WHERE brand_id = :brandId
  UNION ALL SELECT ${MEMBERS_FROM} + m.id, m.id, m.nickname, m.avatar, '', '', '', w.way, m.growth, MIN(w.at) FROM (${WAYS_IN} UNION ALL ${CAME_BACK}) w
  JOIN member m ON m.id = w.member_id AND m.disabled_at IS NULL
  WHERE m.id NOT IN (SELECT owner_id FROM brand WHERE id = :brandId UNION ALL SELECT member_id FROM brand_staff WHERE brand_id = :brandId) GROUP BY m.id`

/** The shop's own words, by customer: on a card, or for a scan of a code. */
const LABELLED = `
  SELECT card_id AS customer_id, label_id FROM customer_card_label
  UNION ALL SELECT ${MEMBERS_FROM} + s.member_id, c.label_id FROM channel c JOIN channel_scan s ON s.channel_id = c.id
  WHERE c.brand_id = :brandId AND s.joined_group = (c.group_name <> '')`

/** What is read with these starts from a number of its own, after the tags that every shop has. */
const LABELS_FROM = 1000
const NEW_DAYS = 30
const QUIET_DAYS = 60

interface Tag extends Omit<PrivateDomainTag, 'customer_count'> {
  /** In SQL, for a customer. */
  holds: string
}
const AUTOMATIC: Tag[] = [
  {
    id: 1,
    name: '新客',
    description: `认识不到 ${NEW_DAYS} 天`,
    type: 'automatic',
    color: '#4CAF50',
    is_automated: true,
    holds: `created_at >= :now - ${NEW_DAYS * DAY}`,
  },
  {
    id: 2,
    name: '好久没来',
    description: `${QUIET_DAYS} 天没有来过，也没有买过`,
    type: 'automatic',
    color: '#FF9800',
    is_automated: true,
    holds: `member_id AND member_id NOT IN (SELECT member_id FROM (${DEEDS}) WHERE at >= :now - ${QUIET_DAYS * DAY})`,
  },
  {
    id: 3,
    name: '会员',
    description: '加入了店里的会员',
    type: 'system',
    color: '#2D9CDB',
    is_automated: true,
    holds: 'member_id IN (SELECT member_id FROM brand_member WHERE brand_id = :brandId)',
  },
]

type Label = RowOf<typeof TABLES, 'customer_label'>
export const labelsOf = (db: Database, brandId: number) =>
  db.all<Label>('SELECT * FROM customer_label WHERE brand_id = :brandId ORDER BY id', { brandId })

const tagsOf = (db: Database, brandId: number): Tag[] => [
  ...AUTOMATIC,
  ...labelsOf(db, brandId).map(({ id, name, description, color }) => ({
    id: LABELS_FROM + id,
    name,
    description,
    color,
    type: 'manual' as const,
    is_automated: false,
    holds: `id IN (SELECT customer_id FROM (${LABELLED}) WHERE label_id = ${id})`,
  })),
]

/** How many customers have each tag, and how many of them meet a condition besides. */
function countTags(db: Database, brandId: number, now: number, conditions: Record<string, string>, values: Values = {}) {
  const tags = tagsOf(db, brandId)
  const names = Object.keys(conditions)
  const counts = db.one<Record<string, number>>(
    `WITH held AS MATERIALIZED (SELECT ${[
      ...tags.map(({ id, holds }) => `(${holds}) AS tag${id}`),
      ...names.map((name) => `(${conditions[name]}) AS ${name}`),
    ].join()} FROM (${CUSTOMERS}))
    SELECT ${tags.flatMap(({ id }) => names.map((name) => `TOTAL(tag${id} AND ${name}) AS ${name}${id}`)).join()} FROM held`,
    { brandId, now, ...values },
  )!
  return tags.map((tag) => ({ tag, count: (name: string) => counts[`${name}${tag.id}`]! }))
}

export const tagCount = (db: Database, brandId: number): number => tagsOf(db, brandId).length

export const tagRecords = (db: Database, brandId: number, now: number): PrivateDomainTag[] =>
  countTags(db, brandId, now, { everybody: '1' }).map(({ tag: { id, name, description, type, color, is_automated }, count }) => ({
    id,
    name,
    description,
    type,
    color,
    is_automated,
    customer_count: count('everybody'),
  }))

/** What a tag is worth: how many of those who have it came since then. */
export const tagEffects = (db: Database, brandId: number, since: number, now: number) =>
  countTags(
    ...([db, brandId, now] as const),
    { everybody: '1', active: `member_id IN (SELECT member_id FROM (${DEEDS}) WHERE at >= :since)` },
    { since },
  )
    .map(({ tag: { name }, count }) => ({ name, customers: count('everybody'), active: count('active') }))
    .filter(({ customers }) => customers)

interface Row {
  id: number
  member_id: number
  name: string
  avatar: string
  phone: string
  wechat_id: string
  notes: string
  growth: number
  created_at: number
  [tag: `tag${number}`]: number
}

export interface CustomerWish {
  keyword: string
  /** 0 for all, as for the level. */
  tag: number
  level: number
  /** Only those who came after it. */
  since: number
}

export function listCustomers(db: Database, brandId: number, { keyword, tag, level, since }: CustomerWish, wish: PageWish, now: number) {
  const tags = tagsOf(db, brandId)
  const conditions = [
    keyword && `(${holds('name')} OR INSTR(phone, :number) OR ${holds('wechat_id')})`,
    // The tag of another shop is like none.
    tag && (tags.find(({ id }) => id === tag)?.holds ?? '0'),
    level && `member_id AND growth >= ${LEVELS[level - 1]!.minGrowth} ${LEVELS[level] ? `AND growth < ${LEVELS[level].minGrowth}` : ''}`,
    since && 'created_at > :since',
  ].filter(Boolean)
  const values = { brandId, now, keyword, number: plainPhone(keyword) || keyword, since }
  const found = `FROM (${CUSTOMERS}) WHERE ${['1', ...conditions].map((condition) => `(${condition})`).join(' AND ')}`
  const order = 'ORDER BY created_at DESC, id DESC'
  // Only the tags of those who are shown are looked for.
  const rows = db.all<Row>(
    `SELECT *, ${tags.map(({ id, holds }) => `(${holds}) AS tag${id}`).join()} FROM (SELECT * ${found} ${order} LIMIT :size OFFSET :offset) ${order}`,
    { ...values, size: wish.size, offset: wish.offset },
  )
  const total = db.value<number>(`SELECT COUNT(*) ${found}`, values)!
  return pageOf(
    rows.map((row) => customerRecord(row, tags)),
    total,
    wish,
  )
}

const customerRecord = (row: Row, tags: Tag[]): PrivateDomainCustomer => {
  const { id, member_id, name, avatar, phone, wechat_id, notes, growth, created_at } = row
  return {
    id,
    name,
    avatar,
    phone,
    wechat_id,
    notes,
    created_at: timeText(created_at),
    ...(member_id && { member_level: levelOf(growth).level }),
    tags: tags.filter((tag) => row[`tag${tag.id}`]).map((tag) => ({ id: tag.id, name: tag.name })),
  }
}

/**
 * One card for each phone number and WeChat id. Members are not compared with it: the answer would tell a shop whose number
 * that is.
 */
export function addCard(db: Database, brandId: number, card: NewCustomer, now: number): PrivateDomainCustomer {
  return db.transaction(() => {
    const { phone, wechat_id } = card
    const isKnown = db.has(
      `SELECT 1 FROM customer_card WHERE brand_id = :brandId
      AND (phone <> '' AND phone = :phone OR wechat_id <> '' AND wechat_id = :wechat_id COLLATE NOCASE)`,
      { brandId, phone, wechat_id },
    )
    if (isKnown) refuse(CUSTOMER_KNOWN, '这位客户已存在')
    const id = db.insert('customer_card', { brand_id: brandId, ...card, created_at: now })
    return { id, ...card, tags: [{ id: 1, name: AUTOMATIC[0]!.name }], created_at: timeText(now) }
  })
}

const TABLES = `
  CREATE TABLE customer_card (
    id INTEGER PRIMARY KEY AUTOINCREMENT, brand_id INTEGER NOT NULL, name TEXT NOT NULL, phone TEXT NOT NULL, wechat_id TEXT NOT NULL, notes TEXT NOT NULL,
    created_at INTEGER NOT NULL);
  CREATE INDEX customer_card_brand ON customer_card (brand_id, created_at);
  CREATE TABLE customer_label (id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, color TEXT NOT NULL);
  CREATE TABLE customer_card_label (card_id INTEGER NOT NULL, label_id INTEGER NOT NULL, PRIMARY KEY (card_id, label_id));
`

export default defineFamily({
  tables: TABLES,
  // Nobody may keep how to reach people for a shop that is gone.
  onShopClosed: (db, brandId) => {
    db.run('DELETE FROM customer_card_label WHERE card_id IN (SELECT id FROM customer_card WHERE brand_id = :brandId)', { brandId })
    db.run('DELETE FROM customer_card WHERE brand_id = :brandId', { brandId })
  },
  firstData: (now) => ({
    customer_card: SAMPLE_CARDS.map(([brand_id, name, phone, wechat_id, notes, days], index) => ({
      id: index + 1,
      brand_id,
      name,
      phone,
      wechat_id,
      notes,
      created_at: now - days * DAY,
    })),
    customer_label: SAMPLE_LABELS,
    customer_card_label: SAMPLE_CARDS.flatMap(([, , , , , , ...labels], index) =>
      labels.map((label_id) => ({ card_id: index + 1, label_id })),
    ),
  }),
})
