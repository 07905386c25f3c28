/** A distributor's people, and what they have ordered. */
import type { distributionApi, TeamOrderStatus } from '@/api/modules/distribution'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { yuan } from '@/utils/money'
import { maskPhone } from '@/utils/phone'
import { answers, defineFamily, listPage, type Database } from '../../family'
import type { Member } from '../../members/members'
import type { Order } from '../../orders/order'
import { LOOKED_FOR } from '../../orders/order-record'
import { ORDER_NO } from '../../orders/whole-orders'
import { holds } from '../../shared/find-words'
import { timeText } from '../../time'
import { distributorOf, ownDistributor, TEAM } from '../distributors'
import { SHARES, sharesFor, shareSums } from '../order-commission'
import { broughtBy } from '../team-commission'

/** The ends of a number, which the list shows: whoever looks for a whole one finds it by these, and learns no more. */
const SHOWN_PHONE = "SUBSTR(m.phone, 1, 3) || '****' || SUBSTR(m.phone, -4)"

const STATUSES: Partial<Record<OrderStatus, TeamOrderStatus>> = {
  [ORDER.unpaid]: 'pending_pay',
  [ORDER.paid]: 'pending_ship',
  [ORDER.shipped]: 'pending_receive',
  [ORDER.completed]: 'completed',
}
const statusOf = (status: OrderStatus): TeamOrderStatus => STATUSES[status] ?? 'cancelled'

/** While somebody wants to give it back, an order stands where it stood. */
const STANDS_AT = `IIF(o.status = ${ORDER.refunding}, (SELECT order_status FROM after_sale WHERE order_id = o.id ORDER BY id DESC LIMIT 1), ${LOOKED_FOR})`

/** What the orders would bring for which somebody in the team is about to pay: [order, fen]. */
const awaited = (db: Database, memberId: number, now: number) =>
  db
    .all<Order>(`SELECT * FROM purchase WHERE status = ${ORDER.unpaid} AND payer_id IN (SELECT member_id FROM ${TEAM})`, { memberId })
    .flatMap((order) =>
      sharesFor(db, order, now)
        .filter((share) => share.memberId === memberId && share.programme === 'distribution')
        .map(({ fen }) => [order.id, fen]),
    )

interface TeamOrder extends Order {
  fen: number
  buyer: string
  known_no: string
  stands_at: OrderStatus
}

export default defineFamily({
  spoken: { '/distribution/commissions': 'product_name' },
  routes: {
    'GET /distribution/team': answers<typeof distributionApi.getDistributionTeam>(({ db, input, memberId, now }) => {
      ownDistributor(db, memberId, now)
      const keyword = input.text('keyword', '', 50)
      const brought = broughtBy(db, memberId)
      return listPage(
        db,
        `SELECT m.*, (SELECT COUNT(*) FROM member WHERE invited_by = m.id) + (SELECT COUNT(*) FROM team_place WHERE above_id = m.id) AS team_count
        FROM ${TEAM} t JOIN member m ON m.id = t.member_id WHERE t.step = :level
        AND (:keyword = '' OR ${holds('m.nickname')} OR INSTR(${SHOWN_PHONE}, :phone))
        ORDER BY m.created_at DESC, m.id DESC`,
        { memberId, level: input.integer('level', 1, 1, 3), keyword, phone: maskPhone(keyword) },
        input.page(),
        ({ id, nickname, avatar, phone, invite_code, team_count, created_at }: Member & { team_count: number }) => {
          const distributor = distributorOf(db, id, now)
          return {
            id,
            user_id: id,
            nickname,
            avatar,
            team_count,
            phone: maskPhone(phone ?? ''),
            distributor_level: distributor?.level.level ?? 0,
            invite_code: distributor ? invite_code : '',
            total_commission: yuan(brought.get(id) ?? 0),
            join_time: timeText(created_at),
          }
        },
      )
    }),

    'GET /distribution/team-stats': answers<typeof distributionApi.getDistributionTeamStats>(({ db, memberId, now }) => {
      ownDistributor(db, memberId, now)
      const counts = db.one<Record<'total_members' | 'level1_count' | 'level2_count' | 'level3_count', number>>(
        `SELECT COUNT(*) AS total_members, COALESCE(SUM(step = 1), 0) AS level1_count, COALESCE(SUM(step = 2), 0) AS level2_count,
          COALESCE(SUM(step = 3), 0) AS level3_count FROM ${TEAM}`,
        { memberId },
      )!
      const commission = yuan(shareSums(db, memberId, 'distribution').total)
      return { ...counts, total_commission: commission, total_team_commission: commission }
    }),

    'GET /distribution/commissions': answers<typeof distributionApi.getDistributionCommissions>(({ db, input, memberId, now }) => {
      ownDistributor(db, memberId, now)
      const status = input.oneOf('status', ['', 'pending_pay', 'pending_ship', 'pending_receive', 'completed', 'cancelled'], '')
      const { frozen, booked, gone } = shareSums(db, memberId, 'distribution')
      const statuses = Object.values(ORDER).filter((number) => !status || statusOf(number) === status)
      const page = listPage(
        db,
        `SELECT o.*, s.fen, b.nickname AS buyer, (SELECT ${ORDER_NO} FROM purchase WHERE id = o.id) AS known_no, ${STANDS_AT} AS stands_at FROM (
            SELECT order_id, SUM(fen) AS fen FROM ${SHARES} WHERE member_id = :memberId AND programme = 'distribution' GROUP BY order_id
            UNION ALL SELECT value ->> 0, value ->> 1 FROM json_each(:awaited)) s
          JOIN purchase o ON o.id = s.order_id JOIN member b ON b.id = o.payer_id
        WHERE stands_at IN (${statuses.join()}) ORDER BY o.created_at DESC, o.id DESC`,
        { memberId, awaited: JSON.stringify(awaited(db, memberId, now)) },
        input.page(),
        ({ id, known_no, name, image, quantity, points, cash, shipping, fen, buyer, stands_at, created_at }: TeamOrder) => ({
          id,
          // As buyer and shop know it.
          order_no: known_no,
          quantity,
          product_name: name,
          product_image: image,
          buyer_name: buyer,
          product_points: Math.round(points / quantity),
          product_price: yuan(Math.round((cash - shipping) / quantity)),
          commission: yuan(fen),
          status: statusOf(stands_at),
          created_at: timeText(created_at),
        }),
      )
      return { ...page, stats: { pending: yuan(frozen), settled: yuan(booked), expired: yuan(gone) } }
    }),
  },
})
