/** The ranking boards as pages show them: a board's list, and where a shop, a thing or a brand stands. */
import { REFUSED } from '@/api/codes'
import type { rankApi } from '@/api/modules/rank'
import type { Store } from '../../brands/brands'
import { answers, defineFamily, pageFrom, refuse, type Call } from '../../family'
import { SAMPLE_CITIES } from '../../samples/cities'
import { cityAt, isCity } from '../../places/city-at'
import {
  allBoards,
  cityOf,
  entriesOf,
  EVERYWHERE,
  HONOURED,
  isPublished,
  isQuarter,
  labelOf,
  LEAST,
  listsOf,
  periodOf,
  PLACES,
  scopesOf,
  viewsOf,
  type Placed,
} from '../rank-boards'

/** In yuan for one person: above the first, up to the second. */
const PRICES: Record<string, [number, number]> = { p1: [0, 50], p2: [50, 100], p3: [100, 200], p4: [200, Infinity] }

/** Only those whose price is known, or of whom it is known whether they have other shops, can be told apart by it. */
function wished({ input }: Call): (placed: Placed) => boolean {
  const price = input.pick('price', PRICES)
  const chain = input.text('chain', '')
  return ({ subject: { avg_price = 0 }, isChain }) =>
    (!price || (avg_price > price[0] && avg_price <= price[1])) && (!chain || isChain === (chain === '1'))
}

function entries(call: Call) {
  const { db, input, now } = call
  const code = input.text('board')
  const board = allBoards().get(code) ?? refuse(REFUSED.notThere, '没有这个榜单')
  const lists = listsOf(db, board, now)
  const scope = input.text('scope', '').replace(/市$/, '') || (scopesOf(lists, board)[0]?.scope_key ?? '')
  const scopes = scopesOf(lists, board, cityOf(scope))
  const list = lists.get(scope)
  const open = isPublished(list, board)
  const found = open ? entriesOf(list, input.text('view', 'comprehensive'), wished(call)) : []
  return {
    board: { code, name: board.name },
    period: periodOf(now),
    scopes,
    views: open ? viewsOf(list) : [],
    open,
    reason: open ? '' : '筹备中',
    ...pageFrom(found, input.page(20)),
  }
}

/** What it takes to be published, and whether that is so anywhere. */
const boards = ({ db, now }: Call) => ({
  boards: [...allBoards()].map(([code, board]) => ({
    code,
    name: board.name,
    min_sample: board.least ?? LEAST,
    top_n: PLACES,
    open: scopesOf(listsOf(db, board, now), board).length > 0,
  })),
})

const sum = (counts: number[]) => counts.reduce((all, count) => all + count, 0)
/** So many stand for a board where all of it is shown. */
const LEADERS = 3

/** All boards as they stand in one city; what can be had anywhere is the same in each. */
function cityRank({ db, input, now }: Call) {
  const all = [...allBoards()].map(([code, board]) => {
    const lists = listsOf(db, board, now)
    return { code, board, lists, scopes: scopesOf(lists, board) }
  })
  const entriesIn = (city: string) =>
    sum(all.flatMap(({ scopes }) => scopes.filter(({ scope_key }) => scope_key === city).map(({ count }) => count)))
  const names = new Set([
    ...SAMPLE_CITIES.map(({ city }) => city),
    ...all.flatMap(({ scopes }) => scopes.map(({ scope_key }) => scope_key)),
  ])
  names.delete(EVERYWHERE)
  const cities = [...names].map((name) => ({ name, entries: entriesIn(name) })).sort((one, other) => other.entries - one.entries)

  const namedCity = input.city()
  const point = input.place('lat', 'lng')
  const city = (isCity(namedCity) && namedCity) || (point && cityAt(point)) || cities[0]!.name

  const sections = all.map(({ code, board, lists }) => {
    const scope = lists.has(EVERYWHERE) ? EVERYWHERE : city
    const list = lists.get(scope)
    const open = isPublished(list, board)
    return {
      code,
      name: board.name,
      group: board.group,
      open,
      entries: open ? Math.min(list.length, PLACES) : 0,
      scopes: scopesOf(lists, board, city).filter(({ scope_key }) => cityOf(scope_key) === scope),
      leaders: open ? list.slice(0, LEADERS).map(({ subject }) => subject) : [],
      ...(!open && { todo: { candidates: lists.get(scope)?.length ?? 0, min_sample: board.least ?? LEAST } }),
    }
  })
  const published = sections.filter(({ open }) => open)
  return { city, cities, sections, totals: { boards: published.length, entries: sum(published.map(({ entries: count }) => count)) } }
}

/** Where subjects of one kind stand, by board and scope. An honour is a place among the first of a city. */
const placesOf = ({ db, now }: Call, type: string, onlyHonours = true) =>
  [...allBoards()]
    .filter(([, board]) => board.of.some((kind) => kind === type))
    .flatMap(([board_code, board]) =>
      [...listsOf(db, board, now)]
        .filter(([scope, list]) => isPublished(list, board) && !(onlyHonours && isQuarter(scope)))
        .flatMap(([scope_key, list]) =>
          list.slice(0, onlyHonours ? HONOURED : PLACES).map(({ subject, score, dims }, index) => ({
            subject,
            place: {
              board_code,
              board_name: board.name,
              scope_key,
              scope_name: labelOf(scope_key),
              scope_total: Math.min(list.length, PLACES),
              rank_no: index + 1,
              score,
              // Who hasn't been judged yet stands there like most others, which is nothing to show; nor is what hardly counts yet.
              dims: dims.filter(({ key, weight }) => (key !== 'review' || subject.rating) && weight >= 0.5),
            },
          })),
        ),
    )

function subjectRank(call: Call) {
  const { input, now } = call
  const type = input.text('type', '')
  // Stops of a walk are asked for by name, and stand on no board yet.
  const id = input.has('id') ? input.id() : 0
  const { period_no: no, end_date } = periodOf(now)
  const found = placesOf(call, type, !input.flag('all')).filter(({ subject }) => subject.type === type && subject.id === id)
  return { subject: found[0]?.subject, rankings: found.map(({ place }) => ({ ...place, period: { no, end_date } })) }
}

/** How many shops of a brand stand among the first, and where. */
function brandSummary(call: Call) {
  const { db, input } = call
  const stores = db.all<Pick<Store, 'id' | 'city'>>('SELECT id, city FROM store WHERE brand_id = :id', { id: input.id() })
  const places = placesOf(call, 'brand_store').filter(({ subject }) => stores.some(({ id }) => id === subject.id))
  return {
    store_count: stores.length,
    on_list_count: new Set(places.map(({ subject }) => subject.id)).size,
    groups: [...new Set(places.map(({ place }) => `${place.board_code} ${place.scope_key}`))].map((list) => {
      const listedPlaces = places.filter(({ place }) => `${place.board_code} ${place.scope_key}` === list)
      const { board_code, board_name, scope_key } = listedPlaces[0]!.place
      return {
        board_code,
        board_name,
        scope_key,
        entries: listedPlaces.map(({ subject, place }) => ({
          store_id: subject.id,
          store_name: subject.name,
          city: subject.city,
          rank_no: place.rank_no,
        })),
      }
    }),
  }
}

export default defineFamily({
  spoken: {
    '/rank/':
      'boards.name sections.name board.name views.label scopes.label badges.name reason board_name scope_name subject.name leaders.name',
  },
  routes: {
    'GET /rank/boards': answers<typeof rankApi.getRankBoards>(boards),
    'GET /rank/city': answers<typeof rankApi.getCityRank>(cityRank),
    'GET /rank/entries': answers<typeof rankApi.getRankEntries>(entries),
    'GET /rank/subject': answers<typeof rankApi.getSubjectRank>(subjectRank),
    'GET /rank/brand/:id/summary': answers<typeof rankApi.getBrandRankSummary>(brandSummary),
    // The bar of honours shows wherever there are any, and opens by a tap.
    'GET /rank/page': answers<typeof rankApi.getRankPage>(() => ({ config: { enabled: true, collapsed: true } })),
  },
})
