/** Who says that a restaurant is theirs. One at a time is looked at; accepted, it becomes a store of the member's brand. */
import type { ClaimForm, ShopClaim } from '@/api/modules/food'
import { REFUSED } from '@/api/codes'
import { addStore, brandById, storeById } from '../brands/brands'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { openBrand } from '../merchants/merchant-applications'
import { notify } from '../messages/notifications'
import { obstacle } from '../refusal'
import { defineReview } from '../shared/reviews'
import { merchantOf } from '../staff/staff'
import { restaurantById, type Restaurant } from './restaurants'

/**
 * The SQL further down writes these numbers out: 0 in the checks for a waiting claim, 2 in the
 * unique index. A number changed here has to change there too.
 */
const CLAIM = { waiting: 0, accepted: 1, refused: 2 } as const
/** Nobody sits at the desk here. */
const CHECK_TIME = 60_000
type Claim = RowOf<typeof TABLES, 'restaurant_claim'>

/** For the member who asks. */
export function claimOf(db: Database, { id, store_id }: Restaurant, memberId = 0): ShopClaim {
  // A restaurant that has a store is settled before any claim is read. A visitor comes in as
  // member 0, and the test for a set memberId keeps that 0 from being compared with an owner.
  if (store_id) {
    const isMine = !!memberId && brandById(db, storeById(db, store_id).brand_id).owner_id === memberId
    return { status: 'claimed', status_text: '已认领', can_claim: false, is_mine: isMine }
  }
  // Newest first, so that the member's own claim found below is the latest one and last_remark is
  // the latest answer.
  const claims = db.all<Claim>('SELECT * FROM restaurant_claim WHERE restaurant_id = :id ORDER BY id DESC', { id })
  const open = claims.find(({ status }) => status === CLAIM.waiting)
  if (open) return { status: 'pending', status_text: '审核中', can_claim: false, is_mine: open.member_id === memberId }
  // Its status needs no look: a waiting claim has returned above, and so has a restaurant that has
  // a store.
  const ownClaim = claims.find(({ member_id }) => member_id === memberId)
  // The same check that claim() makes, here turned into a text, so that the page can say
  // beforehand why a form would be refused. A visitor gets no reason and reads can_claim as true.
  const block_reason = memberId ? obstacle(() => checkNewClaim(db, memberId)) : ''
  return ownClaim
    ? { status: 'rejected', status_text: '未通过', can_claim: !block_reason, is_mine: true, last_remark: ownClaim.remark, block_reason }
    : { status: 'available', status_text: '待认领', can_claim: !block_reason, is_mine: false, block_reason }
}

/**
 * The lowest id wins, so a member with several brands gets each new store in the same one. With no
 * brand there is no value, and openStore opens one.
 */
const ownBrandOf = (db: Database, memberId: number) =>
  db.value<number>('SELECT id FROM brand WHERE owner_id = :memberId ORDER BY id LIMIT 1', { memberId })
/** Whoever keeps another one's shop would claim it for that one, or run two. */
function checkClaimant(db: Database, memberId: number): void {
  // The brand found may be one the member only works for, hence the look at its owner. Somebody
  // with no brand at all passes.
  const brand = merchantOf(db, memberId)
  if (brand && brand.owner_id !== memberId) refuse(REFUSED.barred, '你在替别人管店，请店主来认领')
}
/** One after another: else a single call each takes every restaurant from those who run it. */
function checkNewClaim(db: Database, memberId: number): void {
  // Kept apart from the query below because decide() needs this half alone: the claim being
  // decided is still waiting itself and would always stand in its own way.
  checkClaimant(db, memberId)
  if (db.has('SELECT 1 FROM restaurant_claim WHERE member_id = :memberId AND status = 0', { memberId }))
    refuse(REFUSED.applicationState, '你认领的另一家店还在审核，通过后再认领这一家')
}

export function claim(db: Database, memberId: number, restaurant: Restaurant, form: ClaimForm, now: number): void {
  // Both 'available' and 'rejected' go on from here, so a refused member may try again. Should two
  // claims for one restaurant get this far, the unique index lets only one row in.
  const { status } = claimOf(db, restaurant, memberId)
  if (status === 'claimed') refuse(REFUSED.applicationState, '这家店已经有人认领了')
  if (status === 'pending') refuse(REFUSED.applicationState, '这家店的认领正在审核')
  checkNewClaim(db, memberId)
  const { contact_mobile, ...papers } = form
  db.insert('restaurant_claim', {
    restaurant_id: restaurant.id,
    member_id: memberId,
    mobile: contact_mobile,
    papers,
    status: CLAIM.waiting,
    created_at: now,
  })
}

/** The number on a claim is for the desk alone: what guests may dial, the owner enters in the workbench. */
function openStore(db: Database, { member_id }: Claim, restaurant: Restaurant): number {
  const { brand, city, district, address, latitude, longitude, hours, cat_group } = restaurant
  const brand_id =
    ownBrandOf(db, member_id) ??
    openBrand(db, { owner_id: member_id, name: brand, category: cat_group === '茶饮甜品' ? '饮品' : '小吃', description: '' })
  // "10:00–22:00" gives 10:00 and 22:00. The split is at the long dash; hours without one land in
  // opens as a whole and leave closes empty.
  const [opens = '', closes = ''] = hours.split('–')
  // Guests read the brand's name before that of its store.
  const front = `${brandById(db, brand_id).name}（`
  return addStore(db, {
    brand_id,
    name: restaurant.name.startsWith(front) ? restaurant.name.slice(front.length, -1) : restaurant.name,
    city: `${city}市`,
    district,
    address,
    latitude,
    longitude,
    phone: restaurant.phone,
    opens,
    closes,
  })
}

function decide(db: Database, id: number, isGood: boolean, reason: string, now: number): void {
  const claim = db.one<Claim>('SELECT * FROM restaurant_claim WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '申请不存在')
  // Decided once only: the desk and the clock both come through here, and a second acceptance
  // would open a second store.
  if (claim.status !== CLAIM.waiting) refuse(REFUSED.applicationState, '这份申请已经审核过了')
  const restaurant = restaurantById(db, claim.restaurant_id)
  // Asked again, as the member may have joined somebody else's brand since the claim was made.
  // Then even a good claim is turned down.
  const obstructed = obstacle(() => checkClaimant(db, claim.member_id))
  const isAccepted = isGood && !obstructed
  // The desk's own reason goes first, then the obstacle, then a stock sentence, so a refused
  // member always reads something.
  const remark = isAccepted ? '' : reason || obstructed || '证明材料看不清楚'
  // The store comes first because the deletion and the claim both need its id. If a step throws,
  // none of it stays and the claim is still waiting.
  db.transaction(() => {
    const store_id = isAccepted ? openStore(db, claim, restaurant) : 0
    // Who runs it, or works there, has no say in how good it is.
    if (isAccepted)
      db.run(
        `DELETE FROM food_review WHERE shop_id = :shop AND (member_id = :owner
          OR member_id IN (SELECT t.member_id FROM brand_staff t JOIN store s ON s.brand_id = t.brand_id WHERE s.id = :store_id))`,
        { shop: restaurant.id, owner: claim.member_id, store_id },
      )
    // Status 2 takes the row out of the unique index, which frees the restaurant for the next
    // claim.
    db.update('restaurant_claim', id, { status: isAccepted ? CLAIM.accepted : CLAIM.refused, remark, store_id })
    const notice = isAccepted
      ? { title: '门店认领通过了', content: `${restaurant.name}已经是你的店，去商家后台看看。` }
      : { title: '门店认领没有通过', content: `${remark}。补充后可以再交一次。` }
    notify(db, claim.member_id, { category: 'system', ...notice, route: `/pages/citywalk/claim?id=${restaurant.id}` }, now)
  })
}
defineReview('restaurant-claim', decide)

/**
 * The unique index leaves out refused claims: a restaurant can have any number of those, but one
 * waiting or accepted claim at most.
 */
const TABLES = `
  CREATE TABLE restaurant_claim (
    id INTEGER PRIMARY KEY AUTOINCREMENT, restaurant_id INTEGER NOT NULL, member_id INTEGER NOT NULL, mobile TEXT NOT NULL, papers TEXT NOT NULL,
    status INTEGER NOT NULL, remark TEXT NOT NULL DEFAULT '', store_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
  CREATE UNIQUE INDEX restaurant_claim_open ON restaurant_claim (restaurant_id) WHERE status <> 2;
  CREATE INDEX restaurant_claim_store ON restaurant_claim (store_id)`

export default defineFamily({
  tables: TABLES,
  personal: { restaurant_claim: 'delete' },
  // A claim made at 0 is due from 60,000 on, that moment included. It is accepted unless decide()
  // finds an obstacle, whose text then becomes the remark.
  passTime: (db, now) => {
    const due = { before: now - CHECK_TIME }
    for (const { id } of db.all<Claim>('SELECT id FROM restaurant_claim WHERE status = 0 AND created_at <= :before', due))
      decide(db, id, true, '', now)
  },
})
