/** The own campus: what students find at their school, and people of the partner in its channel. */
import type { MyCampus, studentApi } from '@/api/modules/campus-students'
import { answers, defineFamily, membersOnly, type Call } from '../../family'
import { CAMPUS_CASES } from '../../samples/campus-cases'
import { eventStatus, openEvents, type CampusEvent } from '../events'
import { campusTasks } from '../follow-tasks'
import { isPartnerStaff, isShownAt, PARTNER, partnerBrands, schoolById } from '../partner'
import { standingOf } from '../students'
import { siteRow, sitesOf } from '../universities'

/**
 * One element of the optional entries list; NonNullable takes away the undefined that could not be
 * indexed.
 */
type Entry = NonNullable<MyCampus['entries']>[number]
const entry = (key: string, title: string, desc: string, url: string): Entry => ({ key, title, desc, url })

/**
 * The part of the answer that verified students get on top of their standing. The school must be a
 * known one, since its row is read without a check.
 */
function ofStudent({ db, now }: Call, schoolId: number): Partial<MyCampus> {
  const school = schoolById(schoolId)!
  const { univ_key, school_name, city, district } = school
  // The first site is the main one and must exist; the others are just counted. With three sites,
  // further holds two and campus_n becomes 3.
  const [main, ...further] = sitesOf(school)
  // Tasks are added up over these brands alone, so a brand not shown at this school does not raise
  // the student's number.
  const brands = partnerBrands(db).filter((brand) => isShownAt(brand, schoolId))
  return {
    school: { school_name, city, district, campus_n: 1 + further.length },
    campus: siteRow(db, main!),
    counts: { placements: openEvents(db, now, { schoolId }).length, tasks: brands.flatMap(({ id }) => campusTasks(db, now, id)).length },
    entries: [
      entry('school', '学校主页', '权益、任务、交通和周边', `/pages/campus/detail?key=${univ_key}`),
      entry('claims', '我领到的', '取货码和礼品码', '/pages/campus/my-rights'),
      entry('coupons', '学生券', '合作品牌的九折券', '/pages/exchange/coupon/my-coupons'),
      entry('channel', '校园频道', '品牌的活动和福利', `/pages/campus/partner-home?partner_id=${PARTNER.id}&school_id=${schoolId}`),
      entry('jobs', '校园兼职', '实习、兼职和校园大使', '/pages/campus/jobs'),
      entry('promoting', '校园推广', '把好东西推荐给同学，赚佣金', '/pages/campus/supply-items'),
    ],
  }
}

/** Whoever runs a stall gives the phrase to those who work there; the code hangs where students see it. */
const onsiteEntry = ({ id, title, phrase, material_code }: CampusEvent): Entry =>
  entry(`onsite-${id}`, title, `现场核销 · 口令 ${phrase} · 物料码 ${material_code}`, `/pages/campus/onsite-verify?token=${phrase}`)

/**
 * The staff view is not tied to a school: events and tasks are counted without one. Two fixed
 * entries come first, then one for each open event whose status is 2. Those entries carry the pass
 * phrase in text and link, so this part must go to nobody but partner staff.
 */
const ofStaff = ({ db, now }: Call): Partial<MyCampus> => ({
  campus_staff: true,
  partner: { name: PARTNER.name },
  counts: { brands: partnerBrands(db).length, cases: CAMPUS_CASES.length, tasks: campusTasks(db, now).length },
  entries: [
    entry('channel', '校园频道', '学生看到的样子', `/pages/campus/partner-home?partner_id=${PARTNER.id}`),
    entry('cases', '案例', '品牌在校园做过的活动', `/pages/campus/cases?partner_id=${PARTNER.id}`),
    ...openEvents(db, now, {})
      .filter((event) => eventStatus(event, now) === 2)
      .map(onsiteEntry),
  ],
})

/**
 * Puts the standing, which every member gets, together with at most one of the two views.
 */
function myCampus(call: Call): MyCampus {
  const { state, verified, expire_at, reject_reason, school } = standingOf(call)
  const isStaff = isPartnerStaff(call.db, call.memberId)
  // Staff are asked about first, so someone who is both staff and a verified student sees the
  // staff view. For a member who is neither, the last line spreads false, which adds no fields. A
  // verified standing has to bring a school with its id, as ofStudent relies on it. expire_at is
  // cut to its first ten characters, the date without the time.
  return {
    state,
    access_granted: isStaff || verified,
    verify: { expire_at: expire_at?.slice(0, 10), reject_reason, school },
    ...(isStaff ? ofStaff(call) : verified && ofStudent(call, school!.school_id!)),
  }
}

export default defineFamily({
  spoken: { '/campus/my': 'entries.title entries.desc reject_reason hint' },
  routes: { 'GET /campus/my': answers<typeof studentApi.getMyCampus>(membersOnly(myCampus)) },
})
