/** Guides that members write, read and follow. */
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import type { citywalkApi } from '@/api/modules/citywalk'
import { GUIDE_STATUS } from '@/api/codes/guide'
import type { GuidePlace, guideApi, MemberGuide } from '@/api/modules/guide'
import { degrees } from '../../community/new-post'
import { needOpen } from '../../members/publishing'
import { answers, defineFamily, membersOnly, refuse, type Call, type Database } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { addedToday } from '../../members/actions'
import { onFoot } from '../lines'
import {
  checkIn,
  guideFor,
  hasCheckedIn,
  knownPlace,
  MOST_PLACES,
  placeRecord,
  placesIn,
  READABLE,
  rewardFor,
  stopsOf,
  type Guide,
} from '../member-guides'
import { QUARTERS } from '../../places/places'
import { LINKS, linksIn } from '@/utils/links'

const MOST_A_DAY = 10

const lengthOf = (db: Database, { id }: Guide) => {
  const { distance_m, walk_min } = onFoot(stopsOf(db, id).filter(({ latitude }) => latitude))
  return { distance_m, duration_min: walk_min }
}

function read({ db, input, visitorId = 0, now }: Call): MemberGuide {
  const guide = guideFor(db, input.id(), visitorId)
  const { id, title, summary, content_text, city, status, source_type, source_url, source_platform } = guide
  return {
    id,
    title,
    summary,
    content_text,
    city,
    status,
    source_type,
    source_url,
    source_platform,
    ...lengthOf(db, guide),
    district: QUARTERS.find((quarter) => quarter.zone_key === guide.zone_key && quarter.city === city)?.district ?? '',
    places: stopsOf(db, id).map((stop) => ({ ...placeRecord(stop), id: stop.id, checked: hasCheckedIn(db, visitorId, stop.target) })),
    checkin_reward: rewardFor(db, visitorId, guide, now),
    is_owner: guide.member_id === visitorId,
  }
}

function listOf({ db, input, visitorId = 0 }: Call) {
  const guides = db.all<Guide>(`SELECT * FROM member_guide WHERE member_id = :id AND ${READABLE} ORDER BY id DESC LIMIT 100`, {
    id: input.id(),
    me: visitorId,
  })
  return {
    list: guides.map((guide) => ({
      id: guide.id,
      title: guide.title,
      status: guide.status,
      places_n: stopsOf(db, guide.id).length,
      ...lengthOf(db, guide),
    })),
  }
}

/** The places come as a list in a text. */
function sentPlaces({ input }: Call): Partial<GuidePlace>[] {
  try {
    const places: unknown = JSON.parse(input.text('places', '[]'))
    if (Array.isArray(places) && places.length <= MOST_PLACES) return places.filter((place) => place && typeof place === 'object')
  } catch {
    /* told below */
  }
  return refuse(REFUSED.badRequest, `最多添加 ${MOST_PLACES} 个地点`)
}

const PLATFORMS: [host: RegExp, platform: string][] = [
  [/(^|\.)weixin\.qq\.com$/, 'wechat'],
  [/(^|\.)(xiaohongshu|xhslink)\.com$/, 'xiaohongshu'],
]
function sourceIn(text: string): { source_url: string; source_platform: string } {
  const [source_url = ''] = linksIn(text)
  const host = URL.canParse(source_url) ? new URL(source_url).hostname : ''
  return { source_url, source_platform: PLATFORMS.find(([pattern]) => pattern.test(host))?.[1] ?? '' }
}

function write(call: Call) {
  const { db, memberId, input, now } = call
  needOpen(db, 'community')
  const city = input.city()
  const stops = sentPlaces(call).map(({ name, note, zone_key }) => {
    const called =
      String(name ?? '')
        .trim()
        .slice(0, 60) || refuse(REFUSED.badRequest, '每个地点都要有名字')
    const unknown = { target: '', name: called, address: '', spot_id: 0, zone_key: '', kind: '', latitude: 0, longitude: 0 }
    // Its writer may have chosen another city since.
    const home = QUARTERS.find((quarter) => quarter.zone_key === zone_key)?.city ?? city
    return { ...(knownPlace(db, called, home) ?? knownPlace(db, called, '') ?? unknown), note: String(note ?? '').slice(0, 200) }
  })
  const isExternal = input.oneOf('source_type', ['manual', 'external'], 'manual') === 'external'
  return db.transaction(() => {
    if (addedToday(db, 'member_guide', memberId, now) >= MOST_A_DAY) refuse(REFUSED.notNow, '今天发布的攻略够多了，明天再来')
    const guide_id = db.insert('member_guide', {
      member_id: memberId,
      city,
      status: GUIDE_STATUS.shown,
      created_at: now,
      title: input.text('title', undefined, 60),
      summary: input.text('summary', '', 200),
      content_text: input.text('content_text', '', 3000),
      zone_key: stops.find(({ zone_key }) => zone_key)?.zone_key ?? '',
      is_public: input.flag('is_public', true),
      source_type: isExternal ? 'external' : 'manual',
      ...(isExternal ? sourceIn(input.text('source_url', '')) : { source_url: '', source_platform: '' }),
      source_note: isExternal ? input.text('source_note', '', 100) : '',
    })
    stops.forEach((stop) => db.insert('member_guide_place', { guide_id, ...stop }))
    return { guide_id }
  })
}

/** Nothing is fetched: a page behind a link is its writer's. */
function parse({ db, input }: Call) {
  const pasted = input.text('source_value', undefined, 5000)
  const text = pasted.replace(LINKS, ' ').trim()
  if (!text) refuse(PLACE_REFUSED.nameless, '只有链接读不出地点，把文字也一起粘贴过来')
  const [title = ''] = text.split('\n')
  return {
    places: placesIn(db, text, input.city()).slice(0, 30),
    text,
    title: [...title.trim()].slice(0, 60).join(''),
    ...sourceIn(pasted),
  }
}

const ownGuide = ({ db, memberId, input }: Call): Guide =>
  db.one<Guide>('SELECT * FROM member_guide WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId }) ??
  refuse(REFUSED.notThere, '攻略不存在或未公开')

export default defineFamily({
  routes: {
    'GET /guide/:id': answers<typeof guideApi.getGuide>(read),
    'GET /guide/user/:id': answers<typeof citywalkApi.getUserGuides>(listOf),
    'POST /guide/create': answers<typeof guideApi.createGuide>((call) =>
      answerOnce(
        call,
        () => write(call),
        // What was deleted since can be written again.
        ({ guide_id }) => call.db.has('SELECT 1 FROM member_guide WHERE id = :guide_id', { guide_id }),
      ),
    ),
    'POST /guide/parse': answers<typeof guideApi.parseGuide>(membersOnly(parse)),
    'POST /guide/checkin': answers<typeof guideApi.checkIn>((call) => {
      const { db, memberId, input, now } = call
      const guide = guideFor(db, input.id('guide_id'), memberId)
      const stop = stopsOf(db, guide.id).find(({ id }) => id === input.id('place_id')) ?? refuse(REFUSED.notThere, '没有找到这个地点')
      const here = { latitude: degrees(call, 'latitude', 90), longitude: degrees(call, 'longitude', 180) }
      return checkIn(db, memberId, guide, stop, here, now)
    }),
    'POST /guide/status': answers<typeof guideApi.setStatus>((call) => {
      call.db.update('member_guide', ownGuide(call).id, {
        status: call.input.integer('status', undefined, GUIDE_STATUS.shown, GUIDE_STATUS.down),
      })
      return {}
    }),
    'POST /guide/delete': answers<typeof guideApi.deleteGuide>((call) => {
      call.db.run('DELETE FROM member_guide WHERE id = :id', { id: ownGuide(call).id })
      return {}
    }),
  },
})
