/** The campus channel as students and visitors see it: brands, events, tasks, benefits and goods of the partner. */
import { REFUSED } from '@/api/codes'
import type { campusChannelApi, CampusBenefit, CampusClaimRow } from '@/api/modules/campus-channel'
import { benefitsFor, benefitsLeft, hasBenefit } from '../../coupons/brand-benefits'
import { levelOf } from '../../eggs/levels'
import { answers, defineFamily, listPage, membersOnly, pageFrom, refuse, type Call } from '../../family'
import { memberById } from '../../members/members'
import { answerOnce } from '../../eggs/requests'
import { buyerOf } from '../../products/product-record'
import { priceFor, type Product } from '../../products/products'
import { hasWord } from '../../shared/find-words'
import { DAY, dayText } from '../../time'
import { inEnglish } from '../../translation'
import { yuan } from '@/utils/money'
import { activityRecord, goneLast } from '../activity-record'
import { claimRecord, claimSample, type CampusClaim } from '../claims'
import { eventById, openEvents } from '../events'
import { campusTasks, taskRow } from '../follow-tasks'
import { channelSchool, isShownAt, PARTNER, partnerBrand, partnerBrands, schoolById, type PartnerBrand } from '../partner'
import { studentOf } from '../students'

/**
 * Counted back from now by passTime, which deletes the rows of earlier days.
 */
const VISITS_KEPT = 90 * DAY

/** A page of the channel, with what the next one must know of it. */
function channelPage(call: Call, page: string, pageQuery: Record<string, number> = {}): string {
  // URLSearchParams also does the encoding, so a channel code `a&b` leaves as `a%26b`.
  const query = new URLSearchParams(Object.entries(pageQuery).map(([name, value]) => [name, String(value)]))
  // Partner, school and code are set after the caller's own values and would replace entries of
  // the same name in `pageQuery`. School and code are left out when there is none, so a path
  // carries no empty parameters.
  query.set('partner_id', String(PARTNER.id))
  const school = channelSchool(call)
  if (school) query.set('school_id', String(school.school_id))
  const code = call.input.text('channel_code', '', 64)
  if (code) query.set('channel_code', code)
  return `/pages/campus/${page}?${query}`
}

/**
 * The key goes out as `link_type`; the value holds the label and then the page that channelPage
 * puts into the path. The menu appears in the order written here.
 */
const MENU = {
  campus_home: ['首页', 'partner-home'],
  campus_brands: ['品牌', 'brand-wall'],
  campus_cases: ['案例', 'cases'],
  campus_exchange: ['兑换', 'exchange'],
  campus_profile: ['我的', 'member'],
}
const MODULES = ['activities', 'tasks', 'benefits'].map((type) => ({ type }))

/**
 * Without a school the answer has null for it, and the menu still works, since channelPage then
 * leaves `school_id` out of the paths.
 */
function channelOf(call: Call) {
  const school = channelSchool(call)
  return {
    partner: PARTNER,
    school: school ? { school_id: school.school_id, name: school.school_name } : null,
    navigation: Object.entries(MENU).map(([link_type, [name, page]]) => ({ link_type, name, path: channelPage(call, page!) })),
    homepage: { modules: MODULES },
  }
}

function userOf({ db, visitorId, now }: Call) {
  if (visitorId === undefined) return { logged_in: false, student_verified: false }
  const { nickname, growth } = memberById(db, visitorId)
  const student = studentOf(db, visitorId, now)
  // Somebody logged in who is no student has no school: id 0 is looked up in its place, the name
  // stays undefined and `student_verified` is false.
  return {
    logged_in: true,
    nickname,
    school_name: schoolById(student?.school_id ?? 0)?.school_name,
    level_name: levelOf(growth).name,
    student_verified: !!student,
  }
}

/**
 * Joins each benefit that benefitsFor gives for this visitor with what is left of it and whether
 * they have it already. It serves the home page and the page of a brand, so a benefit reads the
 * same in both.
 */
const benefitsOf = (call: Call, brand: PartnerBrand): CampusBenefit[] =>
  benefitsFor(call.db, brand.id, call.visitorId, call.now).map((benefit) => {
    const stockLeft = benefitsLeft(call.db, benefit)
    const my_claimed = hasBenefit(call.db, benefit, call.visitorId)
    // The texts follow the numbers: 30 eggs give `30 金蛋` and none give `到店免费`; a stock of 5 gives
    // `剩 5 份` and 0 gives `已领完`. Once the benefit is claimed, the link to the brand carries
    // `tab=mine`.
    return {
      id: benefit.id,
      brand_id: brand.id,
      brand_name: brand.name,
      brand_logo: brand.logo,
      title: benefit.title,
      image: benefit.image,
      price_display: benefit.eggs ? `${benefit.eggs} 金蛋` : '到店免费',
      stock_text: stockLeft ? `剩 ${stockLeft} 份` : '已领完',
      stock_left: stockLeft,
      limit_per_user: 1,
      my_claimed,
      brand_home_path: `/pages/venue/brand/benefit?brand_id=${brand.id}${my_claimed ? '&tab=mine' : ''}`,
      action_path: { mini: channelPage(call, 'benefit-detail', { benefit_id: benefit.id, brand_id: brand.id }) },
    }
  })

/**
 * A brand with two benefits that are both used up has a `benefit_count` of 2 but is not claimable.
 * `school_eligible` only says whether the brand is shown at the school; taking hidden ones out is
 * left to the caller.
 */
function wallBrand({ db, visitorId, now }: Call, brand: PartnerBrand, schoolId: number) {
  const benefits = benefitsFor(db, brand.id, visitorId, now)
  return {
    id: brand.id,
    name: brand.name,
    logo: brand.logo,
    industry: brand.category,
    claimable: benefits.some((benefit) => benefitsLeft(db, benefit) > 0),
    benefit_count: benefits.length,
    task_count: campusTasks(db, now, brand.id).length,
    school_eligible: isShownAt(brand, schoolId),
    home: { available: true, brand_id: brand.id, homepage_id: brand.id },
  }
}

/** A student's own school counts, whichever channel they look at. */
const ownSchool = (call: Call) => studentOf(call.db, call.visitorId, call.now)?.school_id ?? channelSchool(call)?.school_id ?? 0

/**
 * A visit is not a row but one more in the count of its day, event, school and brand. No school or
 * no brand is stored as 0 and not as NULL, since SQLite takes NULLs in a unique key as different
 * from one another, and such rows would not add up.
 */
export default defineFamily({
  tables: `
    CREATE TABLE campus_visit (
      day TEXT NOT NULL, event TEXT NOT NULL, school_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, count INTEGER NOT NULL,
      PRIMARY KEY (day, event, school_id, brand_id));
  `,
  // Days are compared as text, which is right only as long as dayText writes them so that the
  // order of the text is the order of the days.
  passTime: (db, now) => void db.run('DELETE FROM campus_visit WHERE day < :since', { since: dayText(now - VISITS_KEPT) }),
  spoken: {
    '/campus/channel':
      'name level_name type_text window_text venue title reward_title stock_text price_display industry text kind_text verify_text school_name',
    '/campus/partner/brands': 'industry industries',
  },
  routes: {
    'GET /campus/channel/context': answers<typeof campusChannelApi.getChannelContext>((call) => ({
      ...channelOf(call),
      user: userOf(call),
    })),
    'GET /campus/channel/home': answers<typeof campusChannelApi.getChannelHome>((call) => {
      const { db, now, visitorId } = call
      const channel = channelOf(call)
      // Two schools are at work here. Brands, and with them tasks and rights, follow the student's
      // own school, while the events below follow the school of the channel. They differ when a
      // student opens the channel of another school.
      const schoolId = ownSchool(call)
      const brands = partnerBrands(db).filter((brand) => isShownAt(brand, schoolId))
      // Tasks are kept only for the brands that passed the filter above. For the rights, `place`
      // is the position within a brand and the sort is stable: brand A with a1 and a2 and brand B
      // with b1 come out as a1, b1, a2.
      return {
        ...channel,
        activities: openEvents(db, now, { schoolId: channel.school?.school_id })
          .map((event) => activityRecord(call, event))
          .sort(goneLast),
        tasks: campusTasks(db, now)
          .filter(({ brand_id }) => brands.some(({ id }) => id === brand_id))
          .map((task) => taskRow(db, task, visitorId)),
        // The first of each brand, then the second of each: who looks at a few sees several brands.
        rights: brands
          .flatMap((brand) => benefitsOf(call, brand).map((right, place) => ({ right, place })))
          .sort((one, other) => one.place - other.place)
          .map(({ right }) => right),
        brands: brands.map(({ id, name, logo }) => ({ id, name, logo })),
      }
    }),
    'GET /campus/channel/activities/:id': answers<typeof campusChannelApi.getCampusActivity>((call) =>
      activityRecord(call, eventById(call.db, call.input.id())),
    ),
    'GET /campus/channel/brands/:id': answers<typeof campusChannelApi.getCampusBrandDetail>((call) => {
      const { db, now, visitorId, input } = call
      const brand = partnerBrand(db, input.id()) ?? refuse(REFUSED.notThere, '这个品牌不在校园渠道里')
      // The school plays no part here: events are asked for by brand alone, so those of several
      // schools can stand side by side.
      return {
        id: brand.id,
        name: brand.name,
        logo: brand.logo,
        cover_image: brand.cover_image,
        slogan: brand.slogan,
        description: brand.description,
        industry: brand.category,
        rights: benefitsOf(call, brand),
        activities: openEvents(db, now, { brandId: brand.id })
          .map((event) => activityRecord(call, event))
          .sort(goneLast),
        tasks: campusTasks(db, now, brand.id).map((task) => taskRow(db, task, visitorId)),
        home: { available: true, path: `/pages/venue/brand/index?id=${brand.id}` },
      }
    }),
    'GET /campus/partner/brands': answers<typeof campusChannelApi.getBrands>((call) => {
      const { db, input } = call
      const schoolId = ownSchool(call)
      const [industry, keyword] = [input.text('industry', '', 30), input.text('keyword', '', 60)]
      const all = partnerBrands(db)
      // An industry has to match as a whole, in Chinese or in English, while the keyword is looked
      // for in name, industry and slogan. Both conditions must hold.
      const found = all.filter(
        (brand) =>
          (!industry || [brand.category, inEnglish(brand.category)].includes(industry)) &&
          hasWord(keyword, brand.name, brand.category, brand.slogan),
      )
      // The school does not narrow the list. A brand hidden there stays in the page and in the
      // total, and wallBrand marks it.
      const page = pageFrom(found, input.page(20), (brand) => wallBrand(call, brand, schoolId))
      // Built from `all` and not from `found`, so choosing one industry does not empty the choice
      // of the others.
      return { ...page, items: page.list, industries: [...new Set(all.map(({ category }) => category))] }
    }),
    // Each at the price that an order charges.
    'GET /campus/partner/products': answers<typeof campusChannelApi.getProducts>((call) => {
      const { db, input } = call
      const { level } = buyerOf(db, call.visitorId)
      // Serves as filter and as source of the names. A product whose brand is not in the map is
      // dropped below, which is why the `!` at `brand_name` holds.
      const brands = new Map(partnerBrands(db).map((brand) => [brand.id, brand]))
      // `stock = 0` is 0 or 1, so what is sold out comes last however well it sold. The id settles
      // equal sales, so that goods keep their places from page to page.
      const goods = db
        .all<Product>("SELECT * FROM product WHERE source = 'merchant' AND on_shelf ORDER BY stock = 0, sales DESC, id")
        .filter(({ brand_id }) => brands.has(brand_id))
      // Pages are cut after the filter by brand. A LIMIT in the SQL would count goods of other
      // brands and leave pages short.
      const page = pageFrom(goods, input.page(20), (product) => {
        const { points, cash } = priceFor(product, level)
        return {
          id: product.id,
          image: product.image,
          brand_name: brands.get(product.brand_id)!.name,
          title: product.name,
          stock: product.stock,
          price: yuan(cash),
          points,
          action_path: { mini: `/pages/exchange/detail?id=${product.id}&source=merchant&brand_id=${product.brand_id}` },
        }
      })
      return { ...page, items: page.list }
    }),
    'GET /campus/channel/claims': answers<typeof campusChannelApi.listCampusClaims>(
      membersOnly(({ db, memberId, input, now }: Call) => {
        // The member is part of the query, so nobody else's claims can get into the list; the id
        // orders claims of the same moment.
        const sql = 'SELECT * FROM campus_claim WHERE member_id = :memberId ORDER BY claimed_at DESC, id DESC'
        const page = listPage<CampusClaim, CampusClaimRow>(db, sql, { memberId }, input.page(20), (claim) => claimRecord(db, claim, now))
        return { ...page, items: page.list }
      }),
    ),
    'POST /campus/sample/claim': answers<typeof campusChannelApi.claimSample>(
      membersOnly((call: Call) =>
        answerOnce(call, () => {
          // The `placement_id` of the request goes to claimSample as the event to claim from, and
          // of the claim that comes back just the id and the code go out.
          const { id, code } = claimSample(call.db, call.input.id('placement_id'), call.memberId, call.now)
          return { claim_id: id, pickup_code: code }
        }),
      ),
    ),
    // Not by channel: anybody can call by any code, and each would stay as a row of its own.
    'POST /campus/channel/events': ({ db, input, now }) => {
      // A school or brand that is not known becomes 0 and is not stored as sent. A day can so hold
      // no more rows than two events times the known schools and brands, each with one added for
      // 0.
      const row = {
        day: dayText(now),
        event: input.oneOf('event', ['share_open', 'brand_click']),
        school: schoolById(input.integer('school_id', 0))?.school_id ?? 0,
        brand: partnerBrand(db, input.integer('brand_id', 0))?.id ?? 0,
      }
      // The first visit puts in a row with 1. A later one with the same day, event, school and
      // brand meets the primary key and adds 1, so three clicks leave one row with 3.
      db.run('INSERT INTO campus_visit VALUES (:day, :event, :school, :brand, 1) ON CONFLICT DO UPDATE SET count = count + 1', row)
      return {}
    },
  },
})
