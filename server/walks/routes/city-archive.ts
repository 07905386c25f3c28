/** What a member did on the walks, what is on around them, and businesses that want to join a quarter. */
import { REFUSED } from '@/api/codes'
import type { ArchiveList, cityArchiveApi, CityArchiveItem } from '@/api/modules/city-archive'
import { isMobile } from '@/utils/phone'
import { TYPES, termsOf } from '../../coupons/coupon-record'
import { claimedCount, claimCoupon, couponById } from '../../coupons/coupons'
import { degrees } from '../../community/new-post'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'
import { sayTo } from '../../answer-language'
import { runningPromotions } from '../../sales/promotions'
import { SAMPLE_CITIES } from '../../samples/cities'
import { timeText } from '../../time'
import { happeningsAt, merchantCard } from '../happenings'
import { applyForZones, JOIN, nextStep, zonesOf, type Application } from '../join-applications'
import { thingOf } from '../marked-things'
import type { MarkTarget } from '../marks'
import { QUARTERS, quarterBy } from '../../places/places'
import type { Suggestion } from '../quarter-life'
import { setTelling, tellsOthers } from '../telling'
import { distance } from '../../places/distance'

/**
 * Apart from db, the names are those of the SQL parameters, so the rest of a wish can be passed to
 * a query as it is.
 */
interface Wish {
  db: Database
  memberId: number
  limit: number
}
/**
 * One source of entries for a list. Both members must select the same rows, or the number shown
 * beside a list no longer fits what it holds.
 */
interface Part {
  /** Gives the newest first. */
  read: (wish: Wish) => CityArchiveItem[]
  /** In SQL, all of `:memberId`. */
  count: string
}

/**
 * Indexed by the status number in the tables: 0 is pending, 1 approved, 2 rejected. Changing the
 * order would change what stored rows say.
 */
const STANDING = [
  { status: 'pending', status_text: '审核中' },
  { status: 'approved', status_text: '已通过' },
  { status: 'rejected', status_text: '未通过' },
]

const covers: Part = {
  count: 'SELECT COUNT(*) FROM zone_cover WHERE member_id = :memberId',
  // Taking db out leaves just memberId and limit, the two parameters that the query names. The
  // other parts do the same.
  read: ({ db, ...wish }) =>
    db
      .all<Suggestion>('SELECT * FROM zone_cover WHERE member_id = :memberId ORDER BY id DESC LIMIT :limit', wish)
      .map(({ id, zone_key, image, status, created_at }) => {
        const { name, city } = quarterBy(zone_key)
        return {
          id: `cover-${id}`,
          kind_label: '推荐封面',
          title: name,
          subtitle: city,
          images: [image],
          ...STANDING[status],
          time: timeText(created_at),
          url: `/pages/citywalk/detail?key=${zone_key}`,
        }
      }),
}

const posts: Part = {
  count: "SELECT COUNT(*) FROM post WHERE member_id = :memberId AND source = 'citywalk_zone'",
  // The reward is found through zone_post, which ties a post to the source of its ledger entry. A
  // post that earned nothing gives null there, which becomes 0 below.
  read: ({ db, ...wish }) =>
    db
      .all<{ id: number; subject: number; title: string; content: string; images: string; reward: number | null; created_at: number }>(
        `SELECT p.*, (SELECT amount FROM ledger l JOIN zone_post z ON z.source = l.source WHERE z.post_id = p.id) AS reward
        FROM post p WHERE p.member_id = :memberId AND p.source = 'citywalk_zone' ORDER BY p.id DESC LIMIT :limit`,
        wish,
      )
      .map(({ id, subject, title, content, images, reward, created_at }) => {
        // A post keeps the id of its quarter and not its key, hence the search here instead of
        // quarterBy. If no quarter has that id, the entry merely lacks its subtitle.
        const quarter = QUARTERS.find((one) => one.id === subject)
        return {
          id: `post-${id}`,
          kind_label: '商圈动态',
          title: title || content,
          subtitle: quarter?.name,
          time: timeText(created_at),
          images: JSON.parse(images) as string[],
          reward: reward ?? 0,
          url: `/pages/community/detail?id=${id}`,
        }
      }),
}

/**
 * The keys are also the modules that join accepts, and they are stored with the application.
 * Removing one would leave older applications without a label.
 */
const MODULES = { hotel: '酒店', food: '本地好味', retail: '商圈热卖', task: '品牌任务', service: '景点服务' }
type Module = keyof typeof MODULES
/** Into the shop that it opened, to another try, or meanwhile to the quarter that it is for. */
function wayOn(db: Database, application: Application): string {
  const { status, module, member_id } = application
  if (status === JOIN.accepted) return nextStep(db, member_id)
  // A refused application takes all of its quarters back to the form, as in zone=a,b, while a
  // waiting one leads to the first of them only.
  const keys = zonesOf(application).map(({ zone_key }) => zone_key)
  return status === JOIN.refused
    ? `/pages/citywalk/join?module=${module}&zone=${keys.join(',')}`
    : `/pages/citywalk/detail?key=${keys[0] ?? ''}`
}
const joins: Part = {
  count: 'SELECT COUNT(*) FROM zone_join WHERE member_id = :memberId',
  // One application can cover several quarters but stays one entry, with their names joined in the
  // subtitle. The remark is passed on as the note beside the status.
  read: ({ db, ...wish }) =>
    db.all<Application>('SELECT * FROM zone_join WHERE member_id = :memberId ORDER BY id DESC LIMIT :limit', wish).map((application) => ({
      id: `join-${application.id}`,
      kind_label: MODULES[application.module as Module],
      title: application.subject_name,
      subtitle: zonesOf(application)
        .map(({ name }) => name)
        .join('、'),
      ...STANDING[application.status],
      note: application.remark,
      time: timeText(application.created_at),
      url: wayOn(db, application),
    })),
}

/**
 * Check-ins are not judged by anyone, so unlike covers and applications they carry no status.
 */
const checkins: Part = {
  count: 'SELECT COUNT(*) FROM zone_checkin WHERE member_id = :memberId',
  read: ({ db, ...wish }) =>
    db
      .all<{ id: number; zone_key: string; created_at: number }>(
        'SELECT * FROM zone_checkin WHERE member_id = :memberId ORDER BY created_at DESC LIMIT :limit',
        wish,
      )
      .map(({ id, zone_key, created_at }) => {
        const { name, city } = quarterBy(zone_key)
        return {
          id: `checkin-${id}`,
          kind_label: '商圈打卡',
          title: name,
          subtitle: city,
          zone_key,
          zone_name: name,
          time: timeText(created_at),
          url: `/pages/citywalk/detail?key=${zone_key}`,
        }
      }),
}

/**
 * The kind is written into the SQL text, as the count may use no parameter but :memberId. It must
 * therefore stay one of the fixed words that LISTS passes and never be taken from a request.
 */
const marks = (kind: string): Part => ({
  count: `SELECT COUNT(*) FROM walk_mark WHERE member_id = :memberId AND kind = '${kind}'`,
  read: ({ db, ...wish }) =>
    db
      .all<{ id: number; target: MarkTarget; target_id: number; created_at: number }>(
        `SELECT * FROM walk_mark WHERE member_id = :memberId AND kind = '${kind}' ORDER BY created_at DESC LIMIT :limit`,
        wish,
      )
      .flatMap(({ id, target, target_id, created_at }) => {
        // A mark whose thing is not found drops out of the list. It has already used up a place
        // under LIMIT and is still counted, so a list can be shorter than its count.
        const thing = thingOf(db, target, target_id)
        if (!thing) return []
        const { label: kind_label, name: title, city: subtitle, route: url, zone_key } = thing
        const zone_name = QUARTERS.find((quarter) => quarter.zone_key === zone_key)?.name
        return { id: `mark-${id}`, kind_label, title, subtitle, url, zone_key, zone_name, time: timeText(created_at) }
      }),
})

/**
 * A list may draw on several parts: a trip is made of check-ins and of things marked as visited. A
 * new list needs only an entry here, since archive goes through all of them.
 */
const LISTS: Record<ArchiveList, Part[]> = {
  ugc: [covers, posts],
  join: [joins],
  trip: [checkins, marks('visit')],
  favorite: [marks('favorite')],
  like: [marks('like')],
  share: [marks('share')],
}

function archive({ db, memberId, input }: Call) {
  const wish = { db, memberId, limit: input.integer('limit', 50, 1, 100) }
  // Runs one function over the parts of each list and returns the results under the same names. It
  // serves twice, for the entries and for the counts.
  const each = <Result,>(read: (parts: Part[]) => Result) =>
    Object.fromEntries(Object.entries(LISTS).map(([name, parts]) => [name, read(parts)])) as Record<ArchiveList, Result>
  // Each part reads up to the full limit, because the newest entries might all come from one of
  // them: with 50, covers and posts give up to 100, of which the newest 50 stay. The times are
  // compared as text, so timeText must keep giving a form that sorts by time. The counts ignore
  // the limit.
  return {
    ...each((parts): CityArchiveItem[] =>
      parts
        .flatMap(({ read }) => read(wish))
        .sort((one, other) => other.time.localeCompare(one.time))
        .slice(0, wish.limit),
    ),
    counts: each((parts) => parts.reduce((sum, { count }) => sum + db.value<number>(count, { memberId })!, 0)),
    settings: { sync_community: tellsOthers(db, memberId) },
  }
}

function join({ db, memberId, input, now }: Call) {
  const mobile = input.text('mobile')
  if (!isMobile(mobile)) refuse(REFUSED.badRequest, '手机号格式不正确')
  // An application without a quarter would have nothing to join, so an empty list is refused.
  const zone_keys = input.list('zone_keys', undefined, 30).map(String)
  if (!zone_keys.length) refuse(REFUSED.badRequest, '请填写入驻商圈')
  const application = {
    module: input.oneOf('module', Object.keys(MODULES) as Module[]),
    subject_type: input.integer('subject_type', undefined, 1, 3),
    subject_name: input.text('subject_name', undefined, 100),
    license_no: input.text('license_no', '', 40),
    contact: input.text('contact', '', 30),
    mobile,
    zone_keys,
    address: input.text('address', '', 200),
    category: input.text('category', '', 50),
    intro: input.text('intro', '', 500),
    image_urls: input.pictures('image_urls', 6),
  }
  // Comes after all fields have been read and checked, so that a refusal of one of them leaves
  // nothing stored.
  applyForZones(db, memberId, application, now)
  return {}
}

/** Money off in a shop: it is counted at the counter. */
function activity({ db, input, now }: Call) {
  const id = input.id()
  // Searching only what runs at this moment makes a promotion that has ended answer just like an
  // id that never existed.
  const found = runningPromotions(db, 0, now).find((promotion) => promotion.id === id) ?? refuse(REFUSED.notThere, '活动不存在或已结束')
  const merchant = merchantCard(db, found.brand_id, input.integer('store', 0))
  // Sixteen characters of a text like YYYY-MM-DD hh:mm:ss reach as far as the minute. A rule with
  // threshold 100 and discount 20 reads 满 100 减 20.
  return {
    title: found.title,
    cover_image: found.image,
    start_time: found.start_at.slice(0, 16),
    end_time: found.end_at.slice(0, 16),
    location: merchant.name,
    merchant,
    description: found.scope_summary,
    rules: found.promotion_rules.map((rule) => `满 ${rule.threshold_amount} 减 ${rule.discount_amount}`),
  }
}

/** So far from the middle of a city one is still in it. */
const CITY_M = 60_000
function nearby(call: Call) {
  const { db, input, visitorId: memberId, now } = call
  // The place tells whether a position was sent at all. The coordinates are then read once more
  // through degrees, with 90 and 180 as their bounds.
  const from = input.place('lat', 'lng') && { latitude: degrees(call, 'lat', 90), longitude: degrees(call, 'lng', 180) }
  // Takes the first city in the list that is within reach, which is not necessarily the nearest
  // one.
  const here = from && SAMPLE_CITIES.find((city) => distance(from, city) <= CITY_M)
  // A position near a known city outweighs the city named in the request, which counts only when
  // there is no position or no city around it.
  const city = here?.city ?? input.city()
  const radius = input.integer('radius_m', 5000, 100, 50_000)
  // Without a position the map centres on the city. If that is not among the sample cities either,
  // the answer has no center.
  const middle = from ?? SAMPLE_CITIES.find((one) => one.city === city)
  return {
    list: happeningsAt(db, { from, radius, city, memberId, say: sayTo(call) }, now).slice(0, input.integer('limit', 50, 1, 100)),
    mode: from ? ('geo' as const) : ('city' as const),
    city,
    ...(middle && { center: { lat: middle.latitude, lng: middle.longitude } }),
  }
}

export default defineFamily({
  spoken: {
    '/citywalk/mine': 'kind_label status_text note',
    '/citywalk/activity/': 'title description rules',
    '/citywalk/nearby-activity': 'title subtitle status_text',
    '/citywalk/coupon/': 'type_text name',
  },
  routes: {
    'GET /citywalk/mine': answers<typeof cityArchiveApi.getArchive>(archive),
    'POST /citywalk/sync-settings': answers<typeof cityArchiveApi.setCommunitySync>(({ db, memberId, input }) => {
      // The archive reads the same setting back as sync_community.
      setTelling(db, memberId, input.flag('enabled'))
      return {}
    }),
    'POST /citywalk/join/submit': answers<typeof cityArchiveApi.apply>(join),
    'GET /citywalk/activity/:id': answers<typeof cityArchiveApi.getActivity>(activity),
    'GET /citywalk/nearby-activity': answers<typeof cityArchiveApi.getNearbyActivities>(nearby),
    'GET /citywalk/coupon/:id': answers<typeof cityArchiveApi.getCoupon>((call) => {
      // The call is kept whole because sayTo needs it: terms and description are put into the
      // reader's language one by one, before they are joined into a single text.
      const { db, input } = call
      const coupon = couponById(db, input.id())
      // The total is needed for what is left: with 100 in all and 40 claimed, 60 remain. Should
      // more be claimed than the total, it shows 0 and no negative number.
      const { id, name, description, type, valid_days, total, brand_id } = coupon
      return {
        id,
        name,
        desc: [termsOf(coupon), description].map(sayTo(call)).join(' · '),
        valid_days,
        type_text: TYPES[type],
        merchant: merchantCard(db, brand_id, input.integer('store', 0)),
        left: Math.max(0, total - claimedCount(db, id)),
        total_count: total,
        stackable: false,
      }
    }),
    'POST /coupons/receive': answers<typeof cityArchiveApi.claimCoupon>(({ db, memberId, input, now }) => {
      // The message below is reached only if claiming did not throw. The id comes as template_id
      // here, and not as part of the path.
      claimCoupon(db, input.id('template_id'), memberId, now)
      return { msg: '领取成功' }
    }),
  },
})
