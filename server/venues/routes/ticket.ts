/** Paper tickets of partner stores: each printed code is worth ad coins once, for whoever scans it first. */
import { REFUSED } from '@/api/codes'
import type { ticketApi, TicketEntry, TicketIntake, TicketRuleGroup } from '@/api/modules/ticket'
import { namedBrand, storeById, type Store } from '../../brands/brands'
import { findProducts } from '../../products/find-products'
import { balanceOf, book } from '../../eggs/ledger'
import { answerOnce } from '../../eggs/requests'
import { noteTry, PAUSE, wrongTries } from '../../members/tries'
import { answers, defineFamily, refuse, type Call, type RowOf } from '../../family'
import { startOfDay } from '../../time'

/** What is printed: kind, series and number. Codes of a series that begin alike belong to one kind of ticket. */
const KINDS = [
  { prefix: '3611', name: '拾光影院电影票', value: 45, eggs: 45, store: 16, isPartner: true },
  { prefix: '3622', name: '水上巴士船票', value: 3, eggs: 10, store: 0, isPartner: true },
  { prefix: '3699', name: '景区门票', value: 60, eggs: 0, store: 0, isPartner: false },
]
const SERIES_LENGTH = 40
/** Printed numbers follow each other, so whoever holds one ticket knows the others of its series. */
const MOST_A_DAY = 5
/** In a row: whoever guesses numbers meets many that bring nothing. */
const MOST_WRONG = 10
const PAUSE_MINUTES = PAUSE / 60_000

type Ticket = RowOf<typeof TABLES, 'ticket'>

/** As the codes stand in the book, whatever the printer or the member put between their parts. */
const normalized = (code: string) => code.toUpperCase().replace(/[\s-]/g, '')
const printed = (prefix: string, number: number) => `${prefix}2026${String(number).padStart(8, '0')}`

const balance = ({ db, memberId, now }: Call) => {
  const today = db.one<{ count: number; eggs: number }>(
    `
    SELECT COUNT(*) AS count, COALESCE(SUM(amount), 0) AS eggs FROM ledger WHERE member_id = :memberId AND kind = 'ticket' AND created_at >= :since`,
    { memberId, since: startOfDay(now) },
  )!
  return { ad_integral: balanceOf(db, memberId, 'ad'), today_count: today.count, today_gold_eggs: today.eggs }
}

function handIn(call: Call, code: string): TicketIntake {
  const { db, memberId, now } = call
  const tail = code.slice(-6)
  const kind = KINDS.find(({ prefix }) => code.startsWith(prefix))
  if (!kind) return { status: 'unknown', status_text: '这不是可以换广告币的票', code_tail: tail }
  const about = {
    ticket_type_name: kind.name,
    face_value: kind.value,
    code_tail: tail,
    store_id: kind.store,
    store_name: kind.store ? storeById(db, kind.store).name : '',
  }
  if (!kind.isPartner) return { ...about, status: 'not_member_store', status_text: '这张票不是合作门店的' }
  return db.transaction(() => {
    const ticket = db.one<Ticket>('SELECT * FROM ticket WHERE code = :code', { code })
    if (!ticket) return { ...about, status: 'not_in_ledger', status_text: '这张票还没有登记，过一会儿再试' }
    if (ticket.used_at)
      return { ...about, status: 'duplicate', status_text: ticket.used_by === memberId ? '这张票你已经换过了' : '这张票已经换过了' }
    if (balance(call).today_count >= MOST_A_DAY) refuse(REFUSED.overLimit, `每天最多换 ${MOST_A_DAY} 张票，明天再来`)
    db.run('UPDATE ticket SET used_by = :memberId, used_at = :now WHERE code = :code', { memberId, now, code })
    book(db, { memberId, amount: kind.eggs, kind: 'ticket', title: `票根奖励：${kind.name}`, source: `ticket:${code}`, account: 'ad' }, now)
    return {
      ...about,
      status: 'ok',
      status_text: '广告币已到账',
      gold_eggs: kind.eggs,
      balance: { ad_integral: balanceOf(db, memberId, 'ad') },
    }
  })
}

function intake(call: Call): TicketIntake {
  const { db, memberId, input, now } = call
  const code = normalized(input.text('code', undefined, 200))
  const subject = `ticket:${memberId}`
  if (wrongTries(db, subject, now) >= MOST_WRONG) refuse(REFUSED.overLimit, `连着 ${MOST_WRONG} 张都没换成，歇 ${PAUSE_MINUTES} 分钟再来`)
  const answer = handIn(call, code)
  noteTry(db, subject, answer.status === 'ok', now)
  return { ...answer, message: answer.status_text }
}

const group = (key: string, title: string, rows: [k: string, v: string, em?: boolean][]): TicketRuleGroup => ({
  key,
  title,
  rows: rows.map(([k, v, em]) => ({ k, v, em: em ? 1 : 0 })),
})

const FOR_ALL = group('all', '每张票都一样', [
  ['能换几次', '一次', true],
  ['每天', `最多 ${MOST_A_DAY} 张`],
  ['换到的', '广告币'],
  ['连着换错', `${MOST_WRONG} 次后歇 ${PAUSE_MINUTES} 分钟`],
])

/** A brand tells of its own tickets only. Whoever comes from none names number 0. */
function entry(call: Call): TicketEntry {
  const isNamed = ['brand_id', 'merchant_id'].some((name) => call.input.integer(name, 0) > 0)
  const brand = isNamed ? namedBrand(call) : undefined
  const stores = brand ? call.db.all<Store>('SELECT * FROM store WHERE brand_id = :id', { id: brand.id }) : []
  const brandKinds = KINDS.filter((kind) => kind.isPartner && stores.some(({ id }) => id === kind.store))
  const store = stores.find(({ id }) => id === brandKinds[0]?.store)
  const kinds = brand ? brandKinds : KINDS
  return {
    enabled: !brand || !!store,
    title: '票根换广告币',
    desc: store ? '看完电影，票根别扔' : '电影票、船票，用过了别扔',
    desc_guest: '登录后，票根能换广告币',
    cta: '扫票根',
    pill: '每张只能换一次',
    scan_formats: ['条形码', '二维码', 'PDF417', 'Data Matrix'],
    rules: [
      ...kinds.map(({ prefix, name, value, eggs, isPartner }) =>
        group(prefix, name, [
          ['每张换', isPartner ? `${eggs} 枚广告币` : '还不能换', isPartner],
          ['票面价', `¥${value}`],
          ['票号开头', prefix],
        ]),
      ),
      ...(kinds.length ? [FOR_ALL] : []),
    ],
    brand_id: brand?.id ?? 0,
    merchant_id: brand?.id ?? 0,
    store_id: store?.id ?? 0,
    store_name: store?.name ?? '',
  }
}

const TABLES = 'CREATE TABLE ticket (code TEXT PRIMARY KEY, used_by INTEGER, used_at INTEGER)'

export default defineFamily({
  tables: TABLES,
  personal: {
    // Each is used once.
    ticket: 'keep',
  },
  firstData: () => ({
    ticket: KINDS.filter(({ isPartner }) => isPartner).flatMap(({ prefix }) =>
      Array.from({ length: SERIES_LENGTH }, (_, i) => ({ code: printed(prefix, i + 1), used_by: null, used_at: null })),
    ),
  }),
  spoken: { '/ticket/entry': 'title desc desc_guest cta pill scan_formats k v', '/ticket/intake': 'ticket_type_name' },
  routes: {
    'GET /ticket/entry': answers<typeof ticketApi.getTicketEntry>(entry),
    'GET /integral-products': answers<typeof ticketApi.getIntegralProducts>((call) => {
      const brand = namedBrand(call)
      return findProducts(call, ({ brand_id, stock }) => brand_id === brand.id && (stock > 0 || !call.input.flag('in_stock')))
    }),
    'POST /ticket/intake': answers<typeof ticketApi.submitTicketIntake>((call) => answerOnce(call, () => intake(call))),
    'GET /ticket/balance': answers<typeof ticketApi.getTicketBalance>(balance),
  },
})
