/** The ranking boards as pages show them: a board's list, and where a shop, a thing or a brand stands. */
import type { rankApi } from '@/api/modules/rank'
import type { Store } from '../../brands/brands'
import { answers, defineFamily, pageFrom, refuse, type Call } from '../../family'
import { allBoards, entriesOf, HONOURED, isPublished, listsOf, periodOf, PLACES, scopesOf, viewsOf, type Placed } from '../rank-boards'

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
  const board = allBoards().get(code) ?? refuse(404, '没有这个榜单')
  const lists = listsOf(db, board, now)
  const scopes = scopesOf(lists, board)
  const list = lists.get(input.text('scope', scopes[0]?.scope_key ?? '').replace(/市$/, ''))
  const open = isPublished(list, board)
  const found = open ? entriesOf(list.slice(0, PLACES).filter(wished(call)), input.text('view', 'comprehensive')) : []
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

/** Where subjects of one kind stand among the first, by board and scope. */
const placesOf = ({ db, now }: Call, type: string) =>
  [...allBoards()]
    .filter(([, board]) => board.of.some((kind) => kind === type))
    .flatMap(([board_code, board]) =>
      [...listsOf(db, board, now)]
        .filter(([, list]) => isPublished(list, board))
        .flatMap(([scope_key, list]) =>
          list.slice(0, HONOURED).map(({ subject, score, dims }, index) => ({
            subject,
            place: {
              board_code,
              board_name: board.name,
              scope_key,
              scope_name: scope_key,
              scope_total: list.length,
              rank_no: index + 1,
              score,
              dims,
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
  return {
    rankings: placesOf(call, type)
      .filter(({ subject }) => subject.type === type && subject.id === id)
      .map(({ place }) => ({ ...place, period: { no, end_date } })),
  }
}

/** How many shops of a brand stand among the first, and where. */
function brandSummary(call: Call) {
  const { db, input } = call
  const stores = db.all<Pick<Store, 'id' | 'city'>>('SELECT id, city FROM store WHERE brand_id = :id', { id: input.id() })
  const places = placesOf(call, 'brand_store').filter(({ subject }) => stores.some(({ id }) => id === subject.id))
  return {
    store_count: stores.length,
    on_list_count: new Set(places.map(({ subject }) => subject.id)).size,
    groups: [...new Set(places.map(({ place }) => place.board_code))].map((code) => {
      const own = places.filter(({ place }) => place.board_code === code)
      return {
        board_code: code,
        board_name: own[0]!.place.board_name,
        entries: own.map(({ subject, place }) => ({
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
  spoken: { '/rank/': 'board.name views.label scopes.label badges.name reason board_name scope_name subject.name' },
  routes: {
    'GET /rank/entries': answers<typeof rankApi.getRankEntries>(entries),
    'GET /rank/subject': answers<typeof rankApi.getSubjectRank>(subjectRank),
    'GET /rank/brand/:id/summary': answers<typeof rankApi.getBrandRankSummary>(brandSummary),
  },
})
