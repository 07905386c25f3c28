/** The ground of a member, the boards of the quarters and their races. */
import type { SportType, sportRunApi } from '@/api/modules/sport-run'
import type { territoryApi, TerritoryEvent, TerritoryEventSignup, TerritoryPolygon } from '@/api/modules/territory'
import { shortAmount, yuan } from '@/utils/money'
import { answers, defineFamily, takesWay, type Call } from '../../family'
import { obstacle } from '../../refusal'
import { startOfDay, startOfWeek, timeText } from '../../time'
import { quarterBy, QUARTERS } from '../../places/places'
import { checkLeaving, comingRaces, isOpen, leaveRace, raceById, signupFor, signupsOf, signUp, type Race, type Signup } from '../races'
import { leagueOf } from '../league'
import { ownRun } from '../runs'
import { areaOf, claimGround, holdings, RULE, sumOf, weekOf, type Claim } from '../territory'
import { zoneBoard } from '../zone-board'

const SPORTS: SportType[] = ['walk', 'hike', 'run', 'ride']

/**
 * Turns a stored claim into what the map draws. The outline is kept as JSON text and parsed here;
 * the eggs for area and for distance are added up, so 12 and 5 make 17 points_awarded.
 */
const polygonOf = ({
  run_id,
  zone_key,
  outline,
  latitude,
  longitude,
  area_m2,
  created_at,
  strength,
  ...claim
}: Claim): TerritoryPolygon => ({
  id: run_id,
  zone_key,
  zone_name: quarterBy(zone_key).name,
  points: JSON.parse(outline),
  center: { lat: latitude, lng: longitude },
  area_m2,
  week_no: weekOf(created_at),
  strength,
  distance_m: claim.distance_m,
  points_awarded: claim.area_eggs + claim.distance_eggs,
})

/** What the member holds, and where ground can be held at all. */
function map({ db, memberId, now }: Call) {
  const claims = holdings(db, memberId)
  // A Set keeps the order in which keys were added, so the zones follow the claims: the quarter of
  // the first claim leads, and is also the focus_zone_key.
  const keys = new Set(claims.map(({ zone_key }) => zone_key))
  return {
    polygons: claims.map(polygonOf),
    zones: [...keys].map((zone_key) => {
      const zoneClaims = claims.filter((claim) => claim.zone_key === zone_key)
      // Asked of the table rather than of claims, so the first week doesn't hinge on which claims
      // holdings returns. MIN gives null when no row matches; the ! relies on zone_key coming from
      // a claim of this very member.
      const first = db.value<number>('SELECT MIN(created_at) FROM ground_claim WHERE member_id = :memberId AND zone_key = :zone_key', {
        memberId,
        zone_key,
      })!
      // Blocks are counted from the claims, but the area is asked of areaOf, which also gives the
      // total when no quarter is named.
      return {
        zone_key,
        name: quarterBy(zone_key).name,
        area_m2: areaOf(db, memberId, zone_key),
        blocks: zoneClaims.length,
        first_week: weekOf(first),
      }
    }),
    available_zones: QUARTERS.map(({ zone_key, name, city, latitude, longitude }) => ({
      zone_key,
      name,
      city,
      center_lat: latitude,
      center_lng: longitude,
      has_territory: keys.has(zone_key),
    })),
    total_area_m2: areaOf(db, memberId),
    week_no: weekOf(now),
    league: leagueOf(db, memberId, now),
    week_points: sumOf(db, memberId, startOfWeek(now)),
    today_points: sumOf(db, memberId, startOfDay(now)),
    focus_zone_key: claims[0]?.zone_key ?? '',
  }
}

/**
 * Describes a race to whoever asks. A visitor who isn't logged in counts as member 0, and without
 * a sign-up my_status is null. The fee goes out both in cents and as a text in yuan.
 */
function eventOf({ db, visitorId = 0, now }: Call, race: Race): TerritoryEvent {
  const { id, title, subtitle, fee, places, starts_at, closes_at } = race
  return {
    id,
    title,
    subtitle,
    fee_cents: fee,
    fee_yuan: String(yuan(fee)),
    start_at: timeText(starts_at),
    signup_deadline: timeText(closes_at),
    max_participants: places,
    signup_count: signupsOf(db, id),
    signup_open: isOpen(db, race, visitorId, now),
    my_status: signupFor(db, visitorId, id)?.status ?? null,
  }
}

/**
 * Title, start and quarter come from the race, the amount from the sign-up, so it shows its own
 * sum and not the race's fee. Bib number 7 reads 007, 1234 stays as it is, and none gives an empty
 * text. A race without a quarter skips quarterBy.
 */
function signupOf({ id, race_id, status, amount, bib_no, order_no }: Signup, now: number): TerritoryEventSignup {
  const race = raceById(race_id)
  return {
    id,
    event_id: race_id,
    title: race.title,
    status,
    start_at: timeText(race.starts_at),
    zone_key: race.zone_key,
    zone_name: race.zone_key && quarterBy(race.zone_key).name,
    bib_no: bib_no ? String(bib_no).padStart(3, '0') : '',
    order_no,
    amount_cents: amount,
    amount_yuan: String(yuan(amount)),
    block_reason: obstacle(() => checkLeaving(race, now)),
  }
}

/**
 * The claim of ground works on the run that ownRun finds under the member's own id, so the
 * track_id of somebody else's run ends there. The member's own list of races stops at the newest
 * 100 sign-ups.
 */
export default defineFamily({
  spoken: { '/territory/': 'title subtitle tier progress block_reason' },
  routes: {
    // The app sends the way again. Only the one that was stored counts.
    'POST /territory/run': takesWay(
      answers<typeof sportRunApi.claimGround>(({ db, memberId, input, now }) =>
        claimGround(db, ownRun(db, memberId, input.id('track_id')), input.oneOf('sport_type', SPORTS), now),
      ),
    ),
    'GET /territory/rule': answers<typeof territoryApi.getTerritoryRule>(() => ({ rule: RULE })),
    'GET /territory/map': answers<typeof territoryApi.getTerritoryMap>(map),
    'GET /territory/zone/:key': answers<typeof territoryApi.getTerritoryZoneBoard>(({ db, input, now }) =>
      zoneBoard(db, quarterBy(input.text('key')), input.integer('limit', 20, 1, 100), now),
    ),
    'GET /territory/events': answers<typeof territoryApi.getTerritoryEvents>((call) => ({
      list: comingRaces(call.now, call.input.text('zone_key', '')).map((race) => eventOf(call, race)),
    })),
    'GET /territory/event-mine': answers<typeof territoryApi.getMyTerritoryEvents>(({ db, memberId, now }) => ({
      list: db
        .all<Signup>('SELECT * FROM race_signup WHERE member_id = :memberId ORDER BY id DESC LIMIT 100', { memberId })
        .map((signup) => signupOf(signup, now)),
    })),
    'POST /territory/event/:id/signup': answers<typeof territoryApi.signUpTerritoryEvent>(({ db, memberId, input, mode, now }) =>
      signUp(db, memberId, input.id(), mode, now),
    ),
    'POST /territory/event/:id/cancel': answers<typeof territoryApi.cancelTerritoryEventSignup>(({ db, memberId, input, now }) => {
      // leaveRace tells in cents what goes back. With 0 the text says just that the member has
      // left; otherwise it names the sum in yuan and that it returns the way it was paid.
      const back = leaveRace(db, memberId, input.id(), now)
      return { message: back ? `已退赛，¥${shortAmount(yuan(back))} 会原路退回` : '已退赛' }
    }),
  },
})
