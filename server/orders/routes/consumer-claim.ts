/** Purchases that brands recorded under a phone number, often before its owner joined: their gold eggs can be claimed once. */
import type { consumerClaimApi } from '@/api/modules/consumer-claim'
import { maskPhone } from '@/utils/phone'
import { SIZE_REFUSED } from '@/api/codes/size'
import { hasAgreed } from '../../members/body-sizes'
import { isWelcomed } from '../../coupons/brand-benefits'
import { brandById } from '../../brands/brands'
import { chooseSize, sizeRows } from '../../members/chosen-sizes'
import { answers, defineFamily, refuse, type Call, type Database, type RowOf } from '../../family'
import { Input } from '../../input'
import { book, isBooked } from '../../eggs/ledger'
import { isReturning } from '../../members/former-logins'
import { memberById } from '../../members/members'
import { samplePhone } from '../../samples/members'
import { dayText } from '../../time'

/** Once for each member, whichever brand it was. */
const CLAIM_GIFT = 20
const giftSource = (memberId: number) => `claim-gift:${memberId}`
const SIZE_REWARD = 10
const sizeSource = (memberId: number) => `size-assistant:${memberId}`
/** How people come here; other words count as none. */
const WAYS = ['parcel', 'table', 'store', 'brand']

type Purchases = RowOf<typeof TABLES, 'past_purchase'>

const purchasesOf = (db: Database, phone: string | null) =>
  db.all<Purchases>('SELECT * FROM past_purchase WHERE phone = :phone ORDER BY id', { phone })
const sum = (rows: Purchases[], read: (row: Purchases) => number) => rows.reduce((total, row) => total + read(row), 0)
const claimable = (row: Purchases) => (row.claimed_at ? 0 : row.points)
const claimed = (row: Purchases) => (row.claimed_at ? row.points : 0)

/** What is given once, also to whoever comes back with a new account. */
const hasHad = (db: Database, memberId: number, source: string) => isBooked(db, source) || isReturning(db, memberId)

/** A brand's table may have welcomed the member already. */
const hasHadGift = (db: Database, memberId: number) => hasHad(db, memberId, giftSource(memberId)) || isWelcomed(db, memberId)

function giveGift({ db, memberId, now }: Call): number {
  const source = giftSource(memberId)
  if (hasHadGift(db, memberId)) return 0
  book(db, { memberId, amount: CLAIM_GIFT, kind: 'activity', title: '消费金蛋见面礼', source }, now)
  return CLAIM_GIFT
}

/** Whether sizes matter there: something in its shop comes in several. */
const sellsSizes = (db: Database, brandId: number) =>
  db.has(`SELECT 1 FROM product WHERE brand_id = :brandId AND on_shelf AND json_extract(specs, '$."尺码"') IS NOT NULL`, { brandId })

/** Only sizes of those who agreed that they are kept. */
function saveSizes({ db, input, memberId, now }: Call) {
  if (!hasAgreed(db, memberId, now)) refuse(SIZE_REFUSED.consentMissing, '需要先同意保存尺码信息')
  const items = input.list('items').map((item) => new Input([Object(item) as Record<string, unknown>]))
  return db.transaction(() => {
    const applied_count = items.filter((item) =>
      chooseSize(db, memberId, item.text('category_l1'), item.text('category_l2'), item.text('size_value')),
    ).length
    const source = sizeSource(memberId)
    const granted = applied_count > 0 && !hasHad(db, memberId, source)
    if (granted) book(db, { memberId, amount: SIZE_REWARD, kind: 'activity', title: '完善尺码', source }, now)
    return { applied_count, reward: { granted, points: granted ? SIZE_REWARD : 0 } }
  })
}

const past = (member: number, merchant_id: number, brand_name: string, orders: number, amount: number, points: number) => ({
  phone: samplePhone(member),
  merchant_id,
  brand_name,
  orders,
  amount,
  points,
})

const TABLES = `CREATE TABLE past_purchase (id INTEGER PRIMARY KEY, phone TEXT NOT NULL, merchant_id INTEGER NOT NULL, brand_name TEXT NOT NULL,
  orders INTEGER NOT NULL, amount REAL NOT NULL, points INTEGER NOT NULL, claimed_at INTEGER);
  CREATE INDEX past_purchase_phone ON past_purchase (phone);
  CREATE TABLE claim_visit (brand_id INTEGER NOT NULL, day TEXT NOT NULL, way TEXT NOT NULL, count INTEGER NOT NULL, PRIMARY KEY (brand_id, day, way))`

export default defineFamily({
  tables: TABLES,
  firstData: () => ({
    past_purchase: [past(2, 7, '一盏茶社', 6, 268.5, 120), past(2, 3, '折角书店', 2, 96, 45), past(4, 7, '一盏茶社', 1, 38, 18)],
  }),
  spoken: { '/consumer/size-assistant': 'category_l1 category_l2' },
  routes: {
    'GET /consumer/claim/profile': answers<typeof consumerClaimApi.getConsumerClaimProfile>(({ db, memberId, input }) => {
      const { phone } = memberById(db, memberId)
      const merchant = input.number('merchant_id', 0)
      const rows = purchasesOf(db, phone).filter((row) => !merchant || row.merchant_id === merchant)
      const gift = isBooked(db, giftSource(memberId)) ? CLAIM_GIFT : 0
      return {
        found: rows.length > 0,
        phone_mask: maskPhone(phone ?? ''),
        total_orders: sum(rows, (row) => row.orders),
        total_amount: sum(rows, (row) => row.amount),
        claimable_points: sum(rows, claimable),
        claim_gift_points: hasHadGift(db, memberId) ? 0 : CLAIM_GIFT,
        claimed_points: sum(rows, claimed) + gift,
        accounts: rows.map((row) => ({
          merchant_id: row.merchant_id,
          brand_name: row.brand_name,
          claimed: !!row.claimed_at,
          claimed_points: claimed(row),
          claimable_points: claimable(row),
          total_orders: row.orders,
          total_amount: row.amount,
        })),
      }
    }),

    'POST /consumer/claim/claim': answers<typeof consumerClaimApi.claimConsumerPoints>((call) =>
      call.db.transaction(() => {
        const { db, memberId, now } = call
        const open = purchasesOf(db, memberById(db, memberId).phone).filter((row) => !row.claimed_at)
        for (const { id, points, brand_name, merchant_id } of open) {
          db.update('past_purchase', id, { claimed_at: now })
          book(
            db,
            {
              memberId,
              amount: points,
              kind: 'system',
              title: `${brand_name}消费补发`,
              source: `past_purchase:${id}`,
              brandId: merchant_id,
            },
            now,
          )
        }
        return { granted_points: sum(open, (row) => row.points), claim_gift_points: giveGift(call) }
      }),
    ),
    // Tells the brand where people come from, not who they are.
    'POST /consumer/claim/touch': answers<typeof consumerClaimApi.touchClaim>(({ db, input, now }) => {
      const way = input.text('src', '')
      db.run('INSERT INTO claim_visit VALUES (:brandId, :day, :way, 1) ON CONFLICT DO UPDATE SET count = count + 1', {
        brandId: brandById(db, input.id('merchant_id')).id,
        day: dayText(now),
        way: WAYS.includes(way) ? way : '',
      })
    }),
    'GET /consumer/size-assistant': answers<typeof consumerClaimApi.getSizeAssistant>(({ db, input, memberId, now }) => {
      const brandId = input.integer('brand_id', 0, 0)
      const agreed = hasAgreed(db, memberId, now)
      return {
        sells_sizes: !brandId || sellsSizes(db, brandId),
        agreed,
        rows: agreed ? sizeRows(db, memberId) : [],
        reward_points: hasHad(db, memberId, sizeSource(memberId)) ? 0 : SIZE_REWARD,
      }
    }),
    'POST /consumer/size-assistant/save': answers<typeof consumerClaimApi.saveSizes>(saveSizes),
  },
})
