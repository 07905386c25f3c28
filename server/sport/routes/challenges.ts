/** Sport challenges: finding one, signing up, riding for it, and what its brand gives for gold eggs. */
import { REFUSED } from '@/api/codes'
import type { challengeApi, ChallengeRank } from '@/api/modules/challenge'
import { SIGNUP } from '@/api/codes/challenge'
import { balanceOf } from '../../eggs/ledger'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { orderOnce } from '../../orders/order'
import { placeOrders } from '../../orders/placing'
import { isSample, OF_SHOP, type Product } from '../../products/products'
import { challengeById, challengeRecord, countRide, joinChallenge, participationOf, type Challenge } from '../challenges'

/** What is had at the counter of the brand, for gold eggs alone. */
const goodsOf = ({ db, input }: Pick<Call, 'db' | 'input'>): Product[] =>
  db
    .all<Product>(
      `SELECT * FROM product WHERE ${OF_SHOP} AND on_shelf AND cash = 0 AND points > 0 AND way IN ('store_pickup', 'store_consume')
      ORDER BY stock > 0 DESC, points`,
      { brandId: challengeById(db, input.id()).brand_id },
    )
    .filter((product) => !isSample(product))

/**
 * Tells how the visitor stands to one challenge in the list. A sign-up that was refused reads as
 * none: my_join is 0 and my_audit_status is left out, whereas a waiting one gives my_join 1 along
 * with its status. A visitor who isn't logged in is looked up as member 0.
 */
const joined = ({ db, visitorId = 0, now }: Call, challenge: Challenge) => {
  const mine = participationOf(db, challenge, visitorId, now)
  const isIn = mine && mine.audit_status !== SIGNUP.refused
  return { my_join: isIn ? 1 : 0, ...(isIn && { my_audit_status: mine.audit_status }) } as const
}

/**
 * In the list, starts_at > :now is 0 for challenges under way and 1 for those to come, so the
 * first kind leads, the latest start on top; the id settles ties and keeps the pages steady. The
 * ranking sorts by the metres themselves and rounds just what is shown: 12,341 and 12,344 metres
 * both read 12.34, yet the longer way stands first.
 */
export default defineFamily({
  spoken: { '/challenge': 'closed_reason' },
  routes: {
    'GET /challenge/list': answers<typeof challengeApi.getChallenges>((call) =>
      listPage(
        call.db,
        'SELECT * FROM challenge WHERE ends_at > :now ORDER BY starts_at > :now, starts_at DESC, id',
        { now: call.now },
        call.input.page(20),
        (challenge: Challenge) => ({ ...challengeRecord(call.db, challenge, call.now), ...joined(call, challenge) }),
      ),
    ),
    'GET /challenge/my': answers<typeof challengeApi.getMyChallenges>(({ db, memberId, now }) => ({
      list: db
        .all<Challenge & { status: number }>(
          `SELECT c.*, s.status FROM challenge c JOIN challenge_signup s ON s.challenge_id = c.id WHERE s.member_id = :memberId
          ORDER BY c.ends_at <= :now, s.joined_at DESC, c.id`,
          { memberId, now },
        )
        .map(({ status, ...challenge }) => {
          // The status was read from the sign-up and is taken off the row before challengeRecord
          // gets it. The query leaves out no status, so a refused sign-up appears here too, with
          // audit_status telling so.
          const { id, challenge_name, cover_image, min_distance_km, daily_punch_limit } = challengeRecord(db, challenge, now)
          return { challenge_id: id, challenge_name, cover_image, min_distance_km, daily_punch_limit, audit_status: status }
        }),
    })),
    'GET /challenge/:id': answers<typeof challengeApi.getChallenge>(({ db, visitorId = 0, input, now }) => {
      const challenge = challengeById(db, input.id())
      // Unlike joined, this hands on a refused sign-up as well; the field mine is missing just
      // where participationOf gives nothing.
      const mine = participationOf(db, challenge, visitorId, now)
      return { ...challengeRecord(db, challenge, now), ...(mine && { mine }) }
    }),
    'GET /challenge/:id/ranking': answers<typeof challengeApi.getChallengeRanking>(({ db, input }) => ({
      list: db.all<ChallengeRank>(
        `SELECT m.id, m.nickname, m.avatar, ROUND(SUM(r.distance_m) / 1000.0, 2) AS distance_km FROM challenge_ride r JOIN member m ON m.id = r.member_id
        WHERE r.challenge_id = :id AND m.disabled_at IS NULL GROUP BY m.id ORDER BY SUM(r.distance_m) DESC, m.id LIMIT :limit`,
        { id: input.id(), limit: input.integer('limit', 10, 1, 100) },
      ),
    })),
    'POST /challenge/:id/join': answers<typeof challengeApi.joinChallenge>(({ db, memberId, input, now }) => {
      // A status of waiting has its own text; whatever else joinChallenge returns reads as signed
      // up.
      const audit_status = joinChallenge(db, memberId, input.id(), now)
      return { audit_status, message: audit_status === SIGNUP.waiting ? '已提交，等待审核' : '报名成功' }
    }),
    'POST /challenge/:id/ride': answers<typeof challengeApi.recordChallengeRide>(({ db, memberId, input, now }) =>
      countRide(db, memberId, input.id(), input.text('client_track_id', undefined, 64), now),
    ),

    'GET /challenge/:id/shop': answers<typeof challengeApi.getChallengeShop>((call) => ({
      list: goodsOf(call).map(({ id, name, subtitle, image, points, stock }) => ({
        id,
        title: name,
        description: subtitle,
        images: image,
        score: points,
        stock,
      })),
      balance: call.visitorId ? balanceOf(call.db, call.visitorId) : undefined,
    })),
    'POST /challenge/:id/shop/exchange': answers<typeof challengeApi.exchangeChallengeProduct>((call) => {
      const { db, memberId, input, now } = call
      // Looking among goodsOf again ties the product to this challenge's brand and to a price in
      // eggs alone: the number of other goods ends in the refusal. Goods without stock are sorted
      // last there, not dropped, so this step doesn't judge stock.
      const { id: productId } = goodsOf(call).find(({ id }) => id === input.id('product_id')) ?? refuse(REFUSED.notNow, '这件商品已经下架')
      return orderOnce(call, () => {
        // One line goes in, with a quantity of exactly 1, so the first order is the one to name.
        const [order] = placeOrders(db, memberId, [{ productId, quantity: input.integer('qty', 1, 1, 1) }], {}, now)
        return { order_id: order!.id, message: '兑换成功' }
      })
    }),
  },
})
