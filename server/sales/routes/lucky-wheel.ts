/** The lucky wheels: the platform's own, and one for each brand that gives coupons away. */
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import type { luckyWheelApi, LuckyWheelPrize } from '@/api/modules/lucky-wheel'
import { isReceiverPhone } from '@/utils/phone'
import { brandById, isClosed } from '../../brands/brands'
import { hasReceived } from '../../members/addresses'
import { OPEN_COUPONS } from '../../coupons/coupons'
import { draw, eggsToCome, freeTries, IS_BIG_PRIZE, levelOfPrize, PRIZE_STATUS, stockOf, type Draw } from '../draws'
import { gameOf } from '../../play/game-rows'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, refuse, type Call, type Database, type Input } from '../../family'
import { brandWheel, PLATFORM_WHEEL, type Prize } from '../../samples/odds'
import { timeText } from '../../time'

const GAME = 'lucky_wheel'
/** Eggs for a spin beyond the free ones. */
const PRICE = 100

interface Wheel {
  brandId: number
  name: string
  description: string
  prizes: Prize[]
}

function wheelOf({ db, input }: { db: Database; input: Input }): Wheel {
  const brandId = input.integer('brand_id', 0, 0)
  if (!brandId) return { brandId, name: '幸运转盘', description: '每天来试试手气', prizes: PLATFORM_WHEEL }
  const brand = brandById(db, brandId)
  const coupons = db.all<{ id: number; name: string }>(`SELECT id, name FROM ${OPEN_COUPONS} WHERE brand_id = :brandId ORDER BY id`, {
    brandId,
  })
  if (!coupons.length || isClosed(db, brandId)) refuse(REFUSED.notThere, '这个品牌没有转盘')
  return { brandId, name: brand.name, description: brand.slogan, prizes: brandWheel(brandId, coupons) }
}

const prizeRecord = (db: Database, prize: Prize): LuckyWheelPrize => {
  const remaining_stock = stockOf(db, prize)
  return { id: prize.id, name: prize.name, type: prize.type, ...(remaining_stock !== undefined && { remaining_stock }) }
}

const RULES = ['每天免费转一次，所有转盘合在一起算；转到“再转一次”，当天多一次', '优惠券每种只有一张；金蛋超出当天上限的，过几天自动到账']
const TOLD: Record<Draw['type'], string> = {
  integral: '已经放进你的金蛋账户',
  coupon: '已经放进你的优惠券',
  physical: '留下地址，我们寄给你',
  free_try: '今天还能免费再转一次',
  thanks: '下次手气会更好',
}

/** Free spins come first, also for whoever offers eggs. */
function spin({ db, memberId, input, now }: Call, { brandId, prizes }: Wheel): Draw {
  const isFree = freeTries(db, memberId, GAME, now) > 0
  if (!isFree && input.oneOf('draw_type', ['free', 'points'], 'points') === 'free') refuse(LUCK_REFUSED.dayOver, '今天的免费次数用完了')
  return draw(db, memberId, { game: GAME, prizes, brandId, cost: isFree ? 0 : PRICE }, now)
}

/** Where others have had the same prize sent for nothing. */
const SENT_TO = `SELECT address ->> 'phone' AS phone, (address ->> 'province') || (address ->> 'city') || (address ->> 'address') AS place FROM draw
  WHERE type = 'physical' AND cost = 0 AND prize_id = :prize_id AND member_id <> :memberId AND address <> ''`

function drawRecord(db: Database, { id, name, game, type, value, status, created_at }: Draw) {
  const eggs_to_come = eggsToCome(db, id)
  return {
    id,
    prize_name: name,
    game_name: gameOf(game).name,
    prize_level: levelOfPrize({ type, value }),
    prize_type: type,
    ...(eggs_to_come ? { eggs_to_come } : status !== null && { prize_status: status }),
    created_at: timeText(created_at),
  }
}

export default defineFamily({
  spoken: { '/lucky-wheel/': 'prize_name name brand_name description rules' },
  routes: {
    'GET /lucky-wheel/config': answers<typeof luckyWheelApi.getLuckyWheelConfig>((call) => {
      const { db, visitorId, now } = call
      const { name, description, prizes } = wheelOf(call)
      return {
        brand_name: name,
        description,
        prizes: prizes.map((prize) => prizeRecord(db, prize)),
        cost_per_draw: PRICE,
        remaining_free: freeTries(db, visitorId, GAME, now),
        rules: RULES,
      }
    }),
    'GET /lucky-wheel/prizes': answers<typeof luckyWheelApi.getLuckyWheelPrizes>((call) => ({
      list: wheelOf(call).prizes.map((prize) => prizeRecord(call.db, prize)),
    })),
    'POST /lucky-wheel/draw': answers<typeof luckyWheelApi.drawLuckyWheel>((call) =>
      answerOnce(call, () => {
        const { db, memberId, now } = call
        const wheel = wheelOf(call)
        const { id, prize_id, name, type, value } = spin(call, wheel)
        const rest = eggsToCome(db, id)
        return {
          id,
          prize_id,
          prize_index: wheel.prizes.findIndex((prize) => prize.id === prize_id),
          prize_name: name,
          is_win: type !== 'thanks',
          need_address: type === 'physical',
          description: rest ? `今天到账 ${value - rest} 枚，还有 ${rest} 枚过几天自动到账` : TOLD[type],
          remaining_free: freeTries(db, memberId, GAME, now),
        }
      }),
    ),
    'POST /lucky-wheel/address': answers<typeof luckyWheelApi.submitLuckyWheelAddress>((call) =>
      answerOnce(call, () => {
        const { db, memberId, input, now } = call
        const won = db.one<Draw>("SELECT * FROM draw WHERE id = :id AND member_id = :memberId AND type = 'physical'", {
          id: input.id('recordId'),
          memberId,
        })
        if (!won) refuse(REFUSED.notThere, '没有这份奖品')
        const { id, status, prize_id, cost } = won!
        if (status !== PRIZE_STATUS.pending) refuse(REFUSED.notNow, '这份奖品已经有地址了')
        const phone = input.text('phone', undefined, 20)
        if (!isReceiverPhone(phone)) refuse(REFUSED.badRequest, '手机号不正确')
        const address = {
          name: input.text('name', undefined, 30),
          phone,
          province: input.text('province', '', 30),
          city: input.text('city', '', 30),
          address: input.text('address', undefined, 200),
        }
        const place = address.province + address.city + address.address
        // Whoever paid for a try may send what it won anywhere.
        if (!cost && hasReceived(db, SENT_TO, { prize_id, memberId }, { phone, place }))
          refuse(REFUSED.notNow, '这个电话或地址已经有一份了，每个收货人一份')
        db.update('draw', id, { address, status: PRIZE_STATUS.shipping, changed_at: now })
        return { id }
      }),
    ),

    /** A wheel's own page asks for all tries there, the page of prizes for what was won in any game of luck. */
    'GET /lucky-wheel/records': answers<typeof luckyWheelApi.getLuckyWheelRecords>(({ db, memberId, input }) => {
      if (!input.has('type'))
        return listPage(
          db,
          'SELECT * FROM draw WHERE member_id = :memberId AND game = :GAME AND brand_id = :brandId ORDER BY created_at DESC, id DESC',
          { memberId, GAME, brandId: input.integer('brand_id', 0, 0) },
          input.page(20),
          (won: Draw) => drawRecord(db, won),
        )
      const type = input.text('type')
      const won = db.all<Draw>(
        // Many small prizes push no big one off the list.
        `SELECT * FROM (
          SELECT *, ROW_NUMBER() OVER (PARTITION BY ${IS_BIG_PRIZE} ORDER BY created_at DESC, id DESC) AS place FROM draw
          WHERE member_id = :memberId AND type NOT IN ('thanks', 'free_try') AND is_closed = 0)
        WHERE place <= 500 ORDER BY created_at DESC, id DESC`,
        { memberId },
      )
      return { list: won.map((row) => drawRecord(db, row)).filter(({ prize_level }) => type === 'all' || type === prize_level) }
    }),
  },
})
