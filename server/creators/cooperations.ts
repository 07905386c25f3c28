/**
 * Brands ask single creators to work for them. Each cooperation is answered once and goes its way by these steps alone:
 *   pending or negotiating → active → reviewing → completed, or back to active with what the work still lacks;
 *   pending or negotiating → rejected, or → cancelled when nobody answered in time.
 */
import { REFUSED } from '@/api/codes'
import type { CooperationRecord } from '@/api/modules/daren'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { fen, FEN_PER_EGG, shortAmount, yuan } from '@/utils/money'
import { PAST_OFFERS, SAMPLE_COOPERATIONS, SAMPLE_OFFERS, type SampleCooperation, type SampleOffer } from '../samples/cooperations'
import { SAMPLE_PRODUCTS } from '../samples/products'
import { DAY, lastMoment, timeText } from '../time'
import { brandById, brandPhone, ratingOf, type Brand } from '../brands/brands'
import { bookCommission, settlementOf } from './commission'
import { creatorOf, welcomeCreators } from './creators'
import { oweCreator, owedFor } from '../eggs/unseen-work'
import { allBefore } from '../members/former-logins'
import { defineReview } from '../shared/reviews'
import { claimLink, type DeliveredWork } from './delivered-work'
import { notify } from '../messages/notifications'
import { worksFor } from '../staff/staff'

type Status = 'pending' | 'negotiating' | 'active' | 'reviewing' | 'completed' | 'rejected' | 'cancelled'

export interface Cooperation extends RowOf<typeof TABLES, 'cooperation'> {
  status: Status
  /** What it pays in fen: for the work, for the products in it, and on top. */
  base: number
  /** In per cent of a product's price. */
  rate: number
  /** When the brand will have looked at the work. */
  due_at: number | null
}

const STATUS_TEXT: Record<Status, string> = {
  pending: '待回复',
  negotiating: '商谈中',
  active: '进行中',
  reviewing: '审核中',
  completed: '已完成',
  rejected: '已婉拒',
  cancelled: '已取消',
}
const REVIEW_TIME = 2 * 60_000
/** How long a cooperation lasts. Whoever has not answered by the end of its last day is no longer waited for. */
const PERIOD_DAYS = 30

const refuseMissing = () => refuse(REFUSED.notThere, '合作不存在')

const cooperationById = (db: Database, id: number): Cooperation =>
  db.one<Cooperation>('SELECT * FROM cooperation WHERE id = :id', { id }) ?? refuseMissing()

export const ownCooperation = (db: Database, id: number, memberId: number): Cooperation => {
  const cooperation = cooperationById(db, id)
  return cooperation.member_id === memberId ? cooperation : refuseMissing()
}

const isOpen = ({ status }: Cooperation) => status === 'pending' || status === 'negotiating'
const eventOf = ({ id }: Cooperation) => `cooperation:${id}`
const rewardOf = ({ base, sales, bonus }: Cooperation) => base + sales + bonus

const move = (db: Database, { id }: Cooperation, status: Status, fields: Partial<Cooperation> = {}) =>
  db.update('cooperation', id, { due_at: null, remark: '', ...fields, status })

const tell = (db: Database, { id, member_id }: Pick<Cooperation, 'id' | 'member_id'>, title: string, content: string, now: number) =>
  notify(
    db,
    member_id,
    { category: 'task', title, content, route: `/pages/daren/cooperation-detail?id=${id}`, bizType: 'cooperation', bizId: id },
    now,
  )

export function respond(db: Database, cooperation: Cooperation, isAccepted: boolean, now: number): Status {
  const { status: formerStatus, answered_at } = cooperation
  // Who says the same again has not heard that it arrived.
  if (answered_at && isAccepted === (formerStatus !== 'rejected')) return formerStatus
  if (!isOpen(cooperation)) refuse(REFUSED.notNow, '这次合作已经回复过了')
  const status = isAccepted ? 'active' : 'rejected'
  move(db, cooperation, status, { answered_at: now, ...(!isAccepted && { ended_at: now }) })
  return status
}

export function deliver(db: Database, cooperation: Cooperation, { url, screenshot }: DeliveredWork, now: number): Status {
  const { status, content_url, content_screenshot } = cooperation
  if (status !== 'active')
    return url === content_url && screenshot === content_screenshot ? status : refuse(REFUSED.notNow, '当前状态不可提交作品')
  claimLink(db, url, `cooperation:${cooperation.id}`)
  const due_at = now + (creatorOf(db, cooperation.member_id)?.level.reviewTime ?? REVIEW_TIME)
  move(db, cooperation, 'reviewing', { content_url: url, content_screenshot: screenshot, handed_at: now, due_at })
  return 'reviewing'
}

/** Work that no person has seen brings eggs in place of money. */
function judge(db: Database, cooperation: Cooperation, isGood: boolean, reason: string, now: number, isSeen = true): void {
  if (cooperation.status !== 'reviewing') refuse(REFUSED.notNow, '还没有交作品')
  const { member_id: memberId, title } = cooperation
  db.transaction(() => {
    if (!isGood) {
      const remark = reason || '作品和要求不太一样，改一改再交'
      move(db, cooperation, 'active', { remark })
      return tell(db, cooperation, '作品还差一点', `「${title}」：${remark}。`, now)
    }
    const multiplier = creatorOf(db, memberId)?.level.multiplier
    const event = eventOf(cooperation)
    if (!isSeen) {
      const eggs = Math.round((rewardOf(cooperation) * (multiplier ?? 1)) / FEN_PER_EGG)
      move(db, cooperation, 'completed', { ended_at: now })
      const news = oweCreator(db, { source: event, member_id: memberId, brand_id: cooperation.brand_id, title, eggs }, now)
      return tell(db, cooperation, '合作完成了', news, now)
    }
    const work = { event, fen: rewardOf(cooperation), title, note: cooperation.type, multiplier }
    const paid = bookCommission(db, memberId, work, now)
    move(db, cooperation, 'completed', { ended_at: now })
    tell(db, cooperation, '合作完成了', `「${title}」得了 ¥${shortAmount(yuan(paid))}。`, now)
  })
}
defineReview('cooperation', (db, id, ...decision) => judge(db, cooperationById(db, id), ...decision))

/** How many worked for the brand so far, and how many of those came to the end. */
const figuresOf = (db: Database, brandId: number) =>
  db.one<{ begun: number; done: number; broken: number }>(
    `SELECT COALESCE(SUM(status IN ('active', 'reviewing', 'completed')), 0) AS begun, COALESCE(SUM(status = 'completed'), 0) AS done,
      COALESCE(SUM(status = 'cancelled'), 0) AS broken FROM cooperation WHERE brand_id = :brandId`,
    { brandId },
  )!

function timelineOf(cooperation: Cooperation, isPaidInEggs: boolean): CooperationRecord['timeline'] {
  const { status, created_at, answered_at, handed_at, ended_at } = cooperation
  const at = (time: number | null) => (time ? timeText(time) : '')
  const invitation = { title: '商家发起合作', desc: '商家已向您发起合作邀请', time: at(created_at), completed: true }
  if (status === 'rejected') return [invitation, { title: '你婉拒了合作', time: at(ended_at), current: true }]
  if (status === 'cancelled') return [invitation, { title: '合作已取消', time: at(ended_at), current: true }]
  const step = { pending: 1, negotiating: 1, active: 2, reviewing: 3, completed: 5 }[status]
  return [
    invitation,
    { title: '达人接受合作', desc: answered_at ? '您已接受本次合作' : '看看要求和报酬，再决定', time: at(answered_at) },
    { title: '内容创作中', desc: step === 2 ? '您正在进行内容创作，加油！' : '' },
    { title: '提交审核', desc: step < 3 ? '内容创作完成后提交商家审核' : step === 3 ? '商家正在看你的作品' : '', time: at(handed_at) },
    {
      title: '合作完成',
      desc: step < 5 ? '审核通过后结算报酬' : isPaidInEggs ? '报酬以金蛋到账' : '佣金已经入账',
      time: at(ended_at),
    },
  ].map((row, index) => ({ ...row, completed: index < step, current: index === step }))
}

/** As lists show it. */
export function cooperationRecord(db: Database, cooperation: Cooperation, now: number, brand = brandById(db, cooperation.brand_id)) {
  const { id, title, status, type, rate, remark, created_at, starts_at, ends_at } = cooperation
  return {
    id,
    title,
    status,
    type,
    remark,
    merchant_name: brand.name,
    merchant_logo: brand.logo,
    status_text: STATUS_TEXT[status],
    reward: yuan(rewardOf(cooperation)),
    pays_eggs_only: !settlementOf(db, eventOf(cooperation), now),
    commission_rate: rate,
    created_at: timeText(created_at),
    start_time: timeText(starts_at),
    end_time: timeText(ends_at),
  }
}

interface OfferedProduct {
  id: number
  name: string
  subtitle: string
  image: string
  worth: number
}

const productsOf = (db: Database, { products, rate }: Cooperation) =>
  db
    .all<OfferedProduct>('SELECT * FROM product WHERE id IN (SELECT value FROM json_each(:products))', { products })
    .map(({ id, name, subtitle, image, worth }) => ({ id, name, desc: subtitle, image, price: yuan(worth), commission_rate: rate }))

/** With all that its own page tells. */
export function wholeCooperation(db: Database, cooperation: Cooperation, now: number): CooperationRecord {
  const brand: Brand = brandById(db, cooperation.brand_id)
  const store_id = db.value<number>('SELECT id FROM store WHERE brand_id = :id ORDER BY id LIMIT 1', { id: brand.id })
  const { begun, done, broken } = figuresOf(db, brand.id)
  const settlement = settlementOf(db, eventOf(cooperation), now)
  const owed = owedFor(db, eventOf(cooperation))
  const { base, sales, bonus, content_url, content_screenshot } = cooperation
  return {
    ...cooperationRecord(db, cooperation, now, brand),
    content_url,
    content_screenshot,
    merchant_type: brand.category,
    ...(store_id && { store_id, store_phone: brandPhone(db, brand.id) }),
    cooperation_count: begun,
    ...(done + broken > 0 && { completion_rate: Math.round((done / (done + broken)) * 100) }),
    rating: ratingOf(db, brand),
    expected_reward: yuan(rewardOf(cooperation)),
    base_reward: yuan(base),
    sales_reward: yuan(sales),
    bonus_reward: yuan(bonus),
    ...(owed && { settled_eggs: owed.eggs - owed.rest, eggs_to_come: owed.rest }),
    ...(settlement && { settled_reward: yuan(settlement.fen), is_settling: settlement.isPending }),
    products: productsOf(db, cooperation),
    requirements: JSON.parse(cooperation.requirements) as string[],
    timeline: timelineOf(cooperation, !!owed),
  }
}

const priceOf = (id: number) => SAMPLE_PRODUCTS.find((product) => product.id === id)!.worth

const offered = ({ brand, title, type, base, bonus, rate, products, requirements }: SampleOffer, since: number) => ({
  title,
  type,
  rate,
  products,
  requirements,
  brand_id: brand,
  base: fen(base),
  sales: products.reduce((sum, id) => sum + fen((priceOf(id) * rate) / 100), 0),
  bonus: fen(bonus),
  starts_at: since,
  ends_at: lastMoment(since, PERIOD_DAYS),
  created_at: since,
})

const FIRST_INVITATIONS = 2
/** Nobody is asked by a brand that they work for, nor again with a new account. */
welcomeCreators((db, memberId, now) => {
  const formerBrands = allBefore(db, memberId, 'cooperation')
  const offers = SAMPLE_OFFERS.filter(({ brand }) => !worksFor(db, memberId, brand))
    .slice(0, FIRST_INVITATIONS)
    .filter(({ brand }) => !formerBrands.includes(brand))
  for (const offer of offers) {
    const id = db.insert('cooperation', { ...offered(offer, now), member_id: memberId, status: 'pending' })
    tell(db, { id, member_id: memberId }, '品牌想和你合作', `「${offer.title}」等你回复。`, now)
  }
})

function sampleRow({ offer, askedAgo, changedAgo, remark = '', content_url = '', ...row }: SampleCooperation, now: number) {
  const [askedAt, changed] = [now - askedAgo * DAY, now - changedAgo * DAY]
  const isWaiting = row.status === 'pending' || row.status === 'negotiating'
  const isOver = row.status === 'completed' || row.status === 'rejected' || row.status === 'cancelled'
  const isHandedIn = row.status === 'reviewing' || row.status === 'completed'
  return {
    ...offered(
      [...SAMPLE_OFFERS, ...PAST_OFFERS].find(({ id }) => id === offer)!,
      askedAt,
    ),
    ...row,
    remark,
    content_url,
    answered_at: isWaiting || row.status === 'cancelled' ? null : Math.min(changed, askedAt + DAY / 2),
    handed_at: isHandedIn ? changed : null,
    ended_at: isOver ? changed : null,
    // Here somebody of the brand decides, so that the sample member keeps work in every state.
    due_at: null,
  }
}

const TABLES = `
  CREATE TABLE cooperation (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, title TEXT NOT NULL, type TEXT NOT NULL,
    status TEXT NOT NULL, base INTEGER NOT NULL, sales INTEGER NOT NULL, bonus INTEGER NOT NULL, rate INTEGER NOT NULL,
    products TEXT NOT NULL, requirements TEXT NOT NULL, remark TEXT NOT NULL DEFAULT '', content_url TEXT NOT NULL DEFAULT '',
    content_screenshot TEXT NOT NULL DEFAULT '', due_at INTEGER, starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL,
    created_at INTEGER NOT NULL, answered_at INTEGER, handed_at INTEGER, ended_at INTEGER);
  CREATE INDEX cooperation_member ON cooperation (member_id, created_at);
  CREATE INDEX cooperation_brand ON cooperation (brand_id);
`

export default defineFamily({
  notices: { cooperation: { kind: 'creator_work' } },
  tables: TABLES,
  personal: { cooperation: 'delete' },
  once: { cooperation: 'SELECT brand_id AS id FROM cooperation WHERE member_id = :memberId' },
  firstData: (now) => ({ cooperation: SAMPLE_COOPERATIONS.map((sample) => sampleRow(sample, now)) }),
  passTime(db, now) {
    const [delivered, unanswered] = ['due_at <= :now', "status IN ('pending', 'negotiating') AND ends_at <= :now"]
    for (const cooperation of db.all<Cooperation>(`SELECT * FROM cooperation WHERE ${delivered}`, { now }))
      judge(db, cooperation, true, '', now, false)
    for (const cooperation of db.all<Cooperation>(`SELECT * FROM cooperation WHERE ${unanswered}`, { now }))
      move(db, cooperation, 'cancelled', { remark: '没有在合作期内回复', ended_at: now })
  },
})
