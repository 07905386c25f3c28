/** Universities: the archive of each city, and what a student finds at one of them. */
import { REFUSED } from '@/api/codes'
import type { campusApi } from '@/api/modules/campus'
import type { universityApi, UniversityProfile } from '@/api/modules/university'
import { CAMPUS_REFUSED, UNIVERSITY_LEVELS } from '@/api/codes/campus'
import { answers, defineFamily, membersOnly, pageFrom, refuse, type Call } from '../../family'
import { hasWord } from '../../shared/find-words'
import { inEnglish } from '../../translation'
import { ownCityFirst } from '../../places/places'
import { planTransit, stationsNear } from '../../walks/transit'
import { activityRecord, goneLast } from '../activity-record'
import { claimStatus, type CampusClaim } from '../claims'
import { openEvents } from '../events'
import { campusTasks, taskRow } from '../follow-tasks'
import { isShownAt, partnerBrands } from '../partner'
import {
  nearestZone,
  profileOf,
  siteBy,
  siteRow,
  sitesOf,
  surroundingsOf,
  UNIVERSITIES,
  universityBy,
  universityRecord,
  walkingTime,
  type University,
} from '../universities'

/**
 * The routes with a key in their path find their school here. An unknown key is refused on the
 * way, so what follows can count on a university.
 */
const universityIn = ({ input }: Call): University => universityBy(input.text('key', undefined, 60))

type Test = (university: University) => boolean
const LEVELS = ['all', ...UNIVERSITY_LEVELS] as const
/**
 * No level and 'all' both let every school through. The same test filters the list and counts the
 * choices, so a number and the list behind it can't drift apart.
 */
const hasLevel =
  (level: string): Test =>
  ({ level_tags }) =>
    !level || level === 'all' || level_tags.includes(level)

/** Every filter leaves its own choices open: their counts say what another one would show. */
function archive({ db, input }: Call) {
  // What the call leaves out becomes an empty text, which the tests below take as no filter. The
  // names and the variables on the left have to keep the same order.
  const [keyword, type, feature, category] = ['keyword', 'type', 'feature', 'category'].map((name) => input.text(name, '', 60)) as [
    string,
    string,
    string,
    string,
  ]
  const city = input.city()
  // The keys are more than labels: findWithout leaves a test out by its key. With satisfies they
  // stay exact, so a misspelt name doesn't compile, and a filter added here takes part in the list
  // and in all counts.
  const tests = {
    city: (school) => !city || school.city === city,
    keyword: (school) => !keyword || hasWord(keyword, school.school_name),
    type: (school) => !type || school.school_type === type,
    feature: hasLevel(feature),
    // The name counts in Chinese and in English, so a category chosen from a translated list finds
    // the same schools.
    category: (school) => !category || [school.category, inEnglish(school.category)].includes(category),
  } satisfies Record<string, Test>
  // Without an argument all tests apply. With 本科, 211 and 综合 in 杭州, leaving out 'feature' finds
  // three schools, two of them with 211, and the list itself holds those two.
  const findWithout = (leftOut?: keyof typeof tests) =>
    UNIVERSITIES.filter((school) => Object.entries(tests).every(([name, test]) => name === leftOut || test(school)))

  const ofAllLevels = findWithout('feature')
  const ofAllCategories = findWithout('category')
  // The schools of the caller's city move to the front before the list is cut into pages; done
  // afterwards, it would reorder no more than a single page.
  const page = pageFrom(ownCityFirst(findWithout(), input.city('near')), input.page(20), (school) => universityRecord(db, school))
  // The rows go out twice, as list and as items. In features, keys that look like whole numbers,
  // such as '211', come before 'all' whatever the order of LEVELS, because JavaScript sorts such
  // keys first.
  return {
    ...page,
    items: page.list,
    features: Object.fromEntries(LEVELS.map((level) => [level, ofAllLevels.filter(hasLevel(level)).length])),
    categories: [...new Set(ofAllCategories.map((school) => school.category))]
      .map((name) => ({ name, count: ofAllCategories.filter((school) => school.category === name).length }))
      .sort((one, other) => other.count - one.count),
  }
}

/**
 * Cities with the most schools come first; those with equally many keep the order in which
 * UNIVERSITIES first names them.
 */
const cities = () =>
  [...new Set(UNIVERSITIES.map(({ city }) => city))]
    .map((city) => ({ city, schools: UNIVERSITIES.filter((school) => school.city === city).length }))
    .sort((one, other) => other.schools - one.schools)

function profile(call: Call): UniversityProfile {
  const school = universityIn(call)
  const { latitude, longitude } = school
  const { intro, authority, links, figures, contact } = profileOf(school)
  // May be undefined for a school without surroundings. The profile is still answered then, with
  // poi_collected false and the school's own figures as its counts, whereas the nearby route
  // refuses.
  const around = surroundingsOf(call.db, school)
  const sites = sitesOf(school)
  // Order matters in the spreads: fields written after universityRecord replace its own of the
  // same name, and in counts the school's own figures win over those of the surroundings. Without
  // a position the list of metro stations is empty.
  return {
    ...universityRecord(call.db, school),
    province: school.province,
    address: school.address,
    lat: latitude,
    lng: longitude,
    intro,
    authority,
    links,
    contact,
    scale: school.student_total,
    poi_collected: !!around?.isSurveyed,
    counts: { ...around?.counts, ...figures },
    campus_n: sites.length,
    campuses: sites.map((site) => siteRow(call.db, site)),
    // Also beyond the quarter whose figures are lent.
    traffic: { metro: latitude && longitude ? stationsNear(call.db, { latitude, longitude }) : [] },
  }
}

/**
 * Samples and task rewards lie in the same table, campus_claim. The list of one's samples asks for
 * an event_id above 0, since claimTask writes rows with a task_id and no event_id.
 */
export default defineFamily({
  spoken: {
    '/universities': 'school_type category categories.name level_tags',
    '/university/': 'school_type category level_tags authority rank kind_text verify_text text title note line hint',
    '/campus/': 'type_text window_text venue rights_list.title',
  },
  routes: {
    'GET /universities': answers<typeof campusApi.getUniversities>(archive),
    'GET /universities/cities': answers<typeof universityApi.getCities>(() => ({ items: cities() })),
    'GET /university/:key': answers<typeof universityApi.getUniversity>(profile),
    'GET /university/:key/nearby': answers<typeof universityApi.getNearby>((call) => {
      const school = universityIn(call)
      // Surroundings that are merely lent pass here and are told apart by poi_collected; only a
      // school with none at all is refused.
      const around = surroundingsOf(call.db, school) ?? refuse(CAMPUS_REFUSED.notSurveyed, '这所高校的周边配套尚未采集')
      return {
        school_name: school.school_name,
        city: school.city,
        address: school.address,
        poi_collected: around.isSurveyed,
        counts: { ...around.counts, ...around.places },
        traffic: around.traffic,
        nearest_zone: nearestZone(call.db, school),
        ...(around.isSurveyed && { note: '商场、小店和车站在学校 1.5km 内，附近高校按 3km 直线距离计算。' }),
      }
    }),
    'GET /university/:key/transit': answers<typeof universityApi.getTransit>((call) => {
      const { latitude, longitude } = universityIn(call)
      // Refused before the start of the way is read, as there is nowhere to lead to. The return
      // also tells the compiler that both numbers exist below.
      if (!latitude || !longitude) return refuse(REFUSED.notThere, '还不知道这所学校在哪里')
      const from = { latitude: call.input.number('from_lat'), longitude: call.input.number('from_lng') }
      return planTransit(call.db, from, { latitude, longitude })
    }),
    'GET /university/:key/tasks': answers<typeof universityApi.getTasks>((call) => {
      const { school_id } = universityIn(call)
      // A task knows its brand but not its schools, so the brands shown at this school are
      // gathered first. checkTask puts the same question to isShownAt, so a student of this school
      // isn't turned away from a listed task as belonging elsewhere.
      const shown = new Set(
        partnerBrands(call.db)
          .filter((brand) => isShownAt(brand, school_id))
          .map(({ id }) => id),
      )
      return {
        items: campusTasks(call.db, call.now)
          .filter(({ brand_id }) => shown.has(brand_id))
          .map((task) => taskRow(call.db, task, call.visitorId)),
      }
    }),
    'GET /campus/:key/placements': answers<typeof universityApi.getPlacements>((call) => ({
      items: openEvents(call.db, call.now, { schoolId: universityIn(call).school_id })
        .map((event) => activityRecord(call, event))
        .sort(goneLast),
    })),
    'GET /campus/sample/my': answers<typeof universityApi.getMySamples>(
      membersOnly(({ db, memberId, now }: Call) => ({
        items: db
          .all<CampusClaim>('SELECT * FROM campus_claim WHERE member_id = :memberId AND event_id > 0 ORDER BY id DESC', { memberId })
          .map((claim) => ({ placement_id: claim.event_id, claim_id: claim.id, status: claimStatus(claim, now), pickup_code: claim.code })),
      })),
    ),
    'GET /campus-site/:id': answers<typeof universityApi.getSite>((call) => {
      const { university, site } = siteBy(call.input.id())
      // Measured from this ground and not from the university, whose other grounds may lie in
      // another quarter.
      const zone = nearestZone(call.db, site)
      // Without a zone the field stays empty. A distance of 0 or null adds no walk_min, because
      // spreading such a value adds nothing: a ground inside the zone has no way to walk.
      return {
        id: site.id,
        campus_name: site.campus_name,
        is_main: site.is_main,
        address: site.address,
        city: university.city,
        district: site.district,
        student_n: site.student_n,
        lat: site.latitude,
        lng: site.longitude,
        school: { univ_key: university.univ_key, school_name: university.school_name },
        zone: zone && {
          key: zone.zone_key,
          name: zone.name,
          dist_m: zone.distance_m,
          malls_n: zone.malls_n,
          ...(zone.distance_m && { walk_min: walkingTime(zone.distance_m) }),
        },
        siblings: sitesOf(university)
          .filter(({ id }) => id !== site.id)
          .map((other) => siteRow(call.db, other)),
      }
    }),
  },
})
