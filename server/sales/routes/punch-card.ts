/** Punch cards: what is on sale, the member's own, and using one. */
import { REFUSED } from '@/api/codes'
import type { MemberPunchCardRecord, punchCardApi, PunchCardRecord } from '@/api/modules/punch-card'
import { brandById } from '../../brands/brands'
import { createPayment } from '../../eggs/payments'
import {
  benefitOf,
  buyCard,
  cardById,
  checkCard,
  OWN_CARDS,
  ownCard,
  punch,
  PUNCH_CARD,
  useRecord,
  usesOf,
  type OwnCard,
  type PunchCard,
} from '../punch-cards'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, refuse, type Database } from '../../family'
import { fen, yuan } from '@/utils/money'
import { obstacle } from '../../refusal'
import { timeText } from '../../time'

/** More than anybody pays at a counter. */
const MOST = 100_000

/** Its pages show whose card it is, and lead there. */
function brandOf(db: Database, { brand_id }: Pick<PunchCard, 'brand_id'>) {
  const { name, logo } = brandById(db, brand_id)
  return { brand_id, brand_name: name, brand_logo: logo }
}

const record = (db: Database, card: PunchCard): PunchCardRecord => ({
  id: card.id,
  name: card.name,
  description: card.description,
  total_uses: card.uses,
  reward_type: card.reward_type,
  total_price: yuan(card.cash),
  total_points: card.points,
  original_price: yuan(card.worth),
  valid_days: card.valid_days,
  discount_value: benefitOf(card).discount_value,
  discount_unit: benefitOf(card).discount_unit,
  terms: card.terms,
  is_final: true,
  cover_image: brandById(db, card.brand_id).cover_image,
  ...brandOf(db, card),
})

const ownRecord = (db: Database, card: OwnCard, now: number): MemberPunchCardRecord => ({
  id: card.id,
  card_name: card.name,
  status: card.used >= card.uses ? 'used' : card.ends_at <= now ? 'expired' : 'available',
  remaining_uses: card.uses - card.used,
  total_uses: card.uses,
  used_count: card.used,
  expire_time: timeText(card.ends_at),
  ...brandOf(db, card),
  ...benefitOf(card),
})

const TABS = { available: 'used < uses AND ends_at > :now', used: 'used >= uses', expired: 'used < uses AND ends_at <= :now' }

export default defineFamily({
  spoken: { '/punch-card/': 'name card_name description terms block_reason' },
  routes: {
    'GET /punch-card/list': answers<typeof punchCardApi.getList>(({ db, input }) =>
      listPage(
        db,
        'SELECT * FROM punch_card WHERE brand_id IN (SELECT brand_id FROM store WHERE NOT is_paused) ORDER BY id',
        {},
        input.page(20),
        (card: PunchCard) => record(db, card),
      ),
    ),
    'GET /punch-card/detail/:id': answers<typeof punchCardApi.getDetail>(({ db, input, visitorId }) => {
      const card = cardById(db, input.id())
      return { ...record(db, card), block_reason: obstacle(() => checkCard(db, card, visitorId)) }
    }),
    'POST /punch-card/purchase': answers<typeof punchCardApi.purchase>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, mode, now } = call
        const card = cardById(db, input.id('card_id'))
        const id = buyCard(db, card, memberId, now)
        const order_no = String(id)
        if (!card.cash) return { need_pay: false, order_no }
        return {
          need_pay: true,
          order_no,
          pay_params: { ...createPayment(db, memberId, PUNCH_CARD, id, mode, now), out_trade_no: order_no },
        }
      }),
    ),
    'GET /punch-card/my-list': answers<typeof punchCardApi.getMyCards>(({ db, input, memberId, now }) =>
      listPage(
        db,
        `SELECT * FROM (${OWN_CARDS} WHERE o.member_id = :memberId AND o.paid_at > 0)
          WHERE ${input.pick('status', TABS) ?? 'id > 0'} AND :now > 0 ORDER BY ends_at, id`,
        { memberId, now },
        input.page(20),
        (card: OwnCard) => ownRecord(db, card, now),
      ),
    ),
    'GET /punch-card/my/:id': answers<typeof punchCardApi.getMyCard>(({ db, input, memberId, now }) => {
      const card = ownCard(db, input.id(), memberId)
      return { ...ownRecord(db, card, now), records: usesOf(db, card).map(useRecord) }
    }),
    'POST /punch-card/use/:id': answers<typeof punchCardApi.use>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, now } = call
        const price = fen(input.number('original_price'))
        if (price <= 0 || price > fen(MOST)) refuse(REFUSED.badRequest, '请输入这次消费的金额')
        return useRecord(punch(db, ownCard(db, input.id(), memberId), price, now))
      }),
    ),
  },
})
