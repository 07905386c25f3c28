/** One board: its places in one city or quarter, by one view and price. Each choice begins the list anew, and the newest one counts. */
import { computed, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { rankApi, type RankEntriesPage, type RankEntriesQuery, type RankEntry } from '@/api/modules/rank'
import { useListPage } from '@/composables/useListPage'
import { hasOwn, numberIn, withoutNulls, flagIn, presentIn, rowsOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { keysOf } from '@/utils/tables'
import { withType } from './subject'
import './texts'

const PAGE_SIZE = 20
const OVERALL = 'comprehensive'
const say = textsOf('rankListPage')

/** Boards that come in pairs. */
const TWINS: Record<string, { label: TextKeys['rankListPage']; twin: string }> = {
  must_visit: { label: 'twinStore', twin: 'must_mall' },
  must_mall: { label: 'twinMall', twin: 'must_visit' },
  must_play: { label: 'twinSpot', twin: 'must_street' },
  must_street: { label: 'twinStreet', twin: 'must_play' },
  must_redeem: { label: 'twinBenefit', twin: 'must_product' },
  must_product: { label: 'twinProduct', twin: 'must_redeem' },
}

/** Of food alone one knows what it costs for one. */
const WITH_PRICES = 'must_eat'
const PRICES = {
  all: {},
  p1: { price: 'p1' },
  p2: { price: 'p2' },
  p3: { price: 'p3' },
  p4: { price: 'p4' },
  chain: { chain: '1' },
  single: { chain: '0' },
} satisfies Record<string, Partial<RankEntriesQuery>>
export type Price = keyof typeof PRICES

const isClosed = (answer: unknown) =>
  presentIn(bodyOf(answer as RankEntriesPage), 'open') !== undefined && !flagIn(bodyOf(answer as RankEntriesPage), 'open')

export function useBoard() {
  const wish = shallowRef({ board: '', scope: '', view: OVERALL, price: 'all' as Price })
  /** What the server says of the board, besides its places. */
  const board = shallowRef<Partial<RankEntriesPage>>({})

  const list = useListPage<Partial<RankEntry>>(
    (page) => {
      const { price, ...askedBoard } = wish.value
      return rankApi.getRankEntries({ ...askedBoard, page, limit: PAGE_SIZE, ...PRICES[price] })
    },
    {
      open: ({ board: code = '', scope = '' }) => {
        wish.value = { ...wish.value, board: code, scope }
      },
      keyOf: ({ subject }) => subject?.id && `${subject.type}:${subject.id}`,
      // Called for the newest answer only, so that a late one changes nothing.
      read: (answer) => {
        const body = withoutNulls(bodyOf(answer as RankEntriesPage))
        board.value = { ...body, board: body.board ?? board.value.board }
        return isClosed(answer) ? [] : rowsOf(extractList<RankEntry>(answer)).map(withType)
      },
      hasMore: (answer, page) => !isClosed(answer) && page * PAGE_SIZE < numberIn(bodyOf(answer as RankEntriesPage), 'total'),
    },
  )

  function choose(next: Partial<typeof wish.value>): void {
    if (Object.entries(next).every(([name, value]) => value === wish.value[name as keyof typeof next])) return
    wish.value = { ...wish.value, ...next }
    void list.reset()
  }

  const twins = computed(() => {
    const code = wish.value.board
    const ownTwin = hasOwn(TWINS, code) ? TWINS[code] : undefined
    return ownTwin ? [code, ownTwin.twin].map((id) => ({ id, name: say(TWINS[id]!.label) })) : []
  })
  const prices = computed(() => (wish.value.board === WITH_PRICES ? keysOf(PRICES).map((id) => ({ id, name: say(id) })) : []))
  /** Another board is seen as a whole first; city and price stay. */
  const chooseTwin = (code: string) => code !== wish.value.board && choose({ board: code, view: OVERALL })

  return { wish, board, list, twins, prices, choose, chooseTwin }
}
