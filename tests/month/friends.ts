/** Friends who are made up: they take part in events through somebody's link, have goods sent to one door, and give a shop one star. */
import { brandById, ratingOf } from '../../server/brands/brands'
import { MEMBER_DAY } from '../../server/eggs/unseen-work'
import { ORDER } from '../../src/api/codes/order'
import { runRelay, type Phone } from './phone'

/**
 * The one address that every friend saves. Wheel prizes are sent to it as well, in a form that
 * names the fields differently and leaves out the district.
 */
const DOOR = {
  consignee: '路过',
  phone: '13912345678',
  province: '浙江省',
  city: '杭州市',
  district: '西湖区',
  detail_address: '学院路 77 号',
}
/** It has a store under this number, too, and nobody runs it. */
const SHOP = 1
const BAD = { rating: 1, content: '再也不来了', images: [] }

async function goToEvents(friend: Phone, inviter: Phone): Promise<void> {
  // The ids come straight from the table, so each activity is tried whatever its state; a refusal
  // below 500 ends in `claim` and the loop goes on.
  for (const { id } of friend.server.db.all<{ id: number }>('SELECT id FROM activity')) {
    const link = { inviter_user_id: inviter.id, activity_type: 'marketing', activity_id: `${id}` }
    // The link is entered before registering, because the registration itself doesn't say who
    // invited.
    await friend.claim('/activity-invite/entry', link)
    await friend.claim('/activity-registrations', { activity_id: id, real_name: '路过', phone: friend.number, remark: '来' })
  }
}

async function haveGoodsSent(friend: Phone): Promise<void> {
  const { db } = friend.server
  // This runs again every fifth day, so a friend who already has a default address adds no second
  // one.
  if (!(await friend.read('/user/addresses/default'))) await friend.claim('/user/addresses', DOOR)
  for (const { id } of db.all<{ id: number }>('SELECT id FROM trial WHERE NOT cash')) await friend.claim('/trial/apply', { trial_id: id })
  // Grouping by product leaves one row for each, however many devices stock it, so a friend orders
  // a free sample once per visit and not once per device.
  const samples =
    'SELECT product_id, device_id FROM device_stock s JOIN product p ON p.id = product_id AND NOT points AND NOT cash GROUP BY 1'
  for (const sample of db.all<object>(samples)) await friend.claim('/devices/orders', { ...sample, quantity: 1 })
  const { consignee: name, phone, province, city, detail_address: address } = DOOR
  for (const { id, prize_type, prize_status } of await friend.list('/lucky-wheel/records?type=big'))
    if (prize_type === 'physical' && !prize_status)
      await friend.claim('/lucky-wheel/address', { recordId: id, name, phone, province, city, address })
}

async function speakIll(friend: Phone): Promise<void> {
  // The check-in sends the store's own coordinates, so the friend seems to stand right at it.
  const store = friend.server.db.one<{ latitude: number; longitude: number }>(`SELECT latitude, longitude FROM store WHERE id = ${SHOP}`)!
  await friend.claim('/store/check-in', { store_id: SHOP, ...store })
  await friend.claim('/review/store', { store_id: SHOP, ...BAD })
  await friend.claim('/brand-review/submit', { brand_id: SHOP, ...BAD })
  await friend.claim(`/citywalk/food/shop/${SHOP}/review`, BAD)
}

/**
 * The first phone only lends its link; the others act. Day 3 brings just the relay, day 5 just the
 * events, goods and reviews, and day 10 both, since 10 % 7 is 3 and 10 % 5 is 0.
 */
export async function helpByFriends([inviter, ...friends]: Phone[], day: number): Promise<void> {
  for (const friend of friends) {
    friend.open()
    if (day % 7 === 3) await runRelay(friend)
    if (day % 5) continue
    await goToEvents(friend, inviter!)
    await haveGoodsSent(friend)
    await speakIll(friend)
  }
}

/** What they must not change: the stars of the shop, that each thing comes to one door once, and how much their events bring in a day. */
export function untouched(phones: Phone[]): object {
  const { db } = phones[0]!.server
  const ids = `(${phones.map(({ id }) => id).join()})`
  // `UNION ALL` keeps equal rows, which a plain `UNION` would merge before they are counted. All
  // phones count together: two friends with the same approved trial give one row with `times` 2.
  const often = db.all(
    `SELECT thing, COUNT(*) AS times FROM (
      SELECT 'trial ' || trial_id AS thing FROM trial_application WHERE approved_at AND member_id IN ${ids}
      UNION ALL SELECT name FROM draw WHERE type = 'physical' AND NOT cost AND member_id IN ${ids}
      UNION ALL SELECT name FROM purchase WHERE way = 'device_pickup' AND NOT points AND NOT cash AND status <> ${ORDER.cancelled} AND member_id IN ${ids}
    ) GROUP BY thing HAVING COUNT(*) > 1`,
  )
  // Only the first phone's ledger is summed, by days at UTC+8. Spending doesn't lower a day's sum,
  // invitation rewards are left out, and a day that exactly reaches `MEMBER_DAY` isn't listed.
  const richDays = db.all(
    `SELECT date(created_at / 1000, 'unixepoch', '+8 hours') AS day, SUM(bound) AS eggs FROM ledger
    WHERE member_id = ${phones[0]!.id} AND bound > 0 AND source NOT GLOB 'invite:*' GROUP BY day HAVING SUM(bound) > ${MEMBER_DAY}`,
  )
  return { stars: ratingOf(db, brandById(db, SHOP)), often, richDays }
}
