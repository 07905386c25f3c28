/** The members' duck farms. They lay by the server's clock, and stand here, so that each phone shows the same one. */
import { LUCK_REFUSED } from '@/api/codes/luck'
import { REFUSED } from '@/api/codes'
import {
  adoptDuck,
  claimableEggsOf,
  createDuckFarmState,
  DUCK_FARM_DEFAULTS,
  DUCK_FARM_GAME_TYPE,
  FARM_GOODS,
  giveGoods,
  hasGoods,
  produceEggs,
  SETTLED_SESSION_STATUS,
  type DuckFarmState,
} from '@/game-kit/rules/duck-farm'
import { defineFamily, refuse, type Database } from '../family'
import { leftToday } from './round-worth'
import { defineRound } from './special-rounds'

const RULES = DUCK_FARM_DEFAULTS
const IS_OVER = { session_status: SETTLED_SESSION_STATUS }

export function farmOf(db: Database, memberId: number, now: number): DuckFarmState {
  const stored = db.value<string>('SELECT farm FROM duck_farm WHERE member_id = :memberId', { memberId })
  const farm = stored ? (JSON.parse(stored) as DuckFarmState) : createDuckFarmState(now)
  produceEggs(farm, RULES, now)
  return farm
}

export const keepFarm = (db: Database, memberId: number, farm: DuckFarmState): void =>
  void db.run('INSERT OR REPLACE INTO duck_farm VALUES (:memberId, :farm)', { memberId, farm: JSON.stringify(farm) })

/** Eggs that can't be paid today stay in the nest, and their round stays open: settled for nothing, it would be their last. */
function payableEggs(db: Database, memberId: number, farm: DuckFarmState, now: number): number {
  const laid = claimableEggsOf(farm, RULES) || refuse(REFUSED.badRequest, '窝里还没有蛋，过会儿再来')
  const { rounds, eggs } = leftToday(db, memberId, now)
  return Math.min(laid, rounds && eggs) || refuse(LUCK_REFUSED.dayOver, '今天玩游戏得的金蛋到上限了，蛋留在窝里，明天再收')
}

defineRound(DUCK_FARM_GAME_TYPE, {
  started: ({ db, memberId, input, now }) => {
    const farm = farmOf(db, memberId, now)
    if (input.text('action') === 'adopt') {
      adoptDuck(farm, now)
      keepFarm(db, memberId, farm)
      return IS_OVER
    }
    payableEggs(db, memberId, farm, now)
    return undefined
  },
  settled: ({ db, memberId, round, input, now }) => {
    const farm = farmOf(db, memberId, now)
    const eggs = round.mark ? 0 : Math.min(input.integer('egg_count', 0, 0), payableEggs(db, memberId, farm, now))
    farm.pendingSlots.splice(0, eggs)
    keepFarm(db, memberId, farm)
    return { eggs, points: 100 * eggs }
  },
})

for (const [code, { gameType }] of Object.entries(FARM_GOODS))
  defineRound(gameType, {
    started: ({ db, memberId, round, input, now }) => {
      const farm = farmOf(db, memberId, now)
      if (hasGoods(farm, code)) refuse(REFUSED.badRequest, '已经有了，不用再买')
      if (code in farm.upgrades && !farm.adopted) refuse(REFUSED.badRequest, '先领养一只小鸭')
      // Whoever refuses here has taken nothing: the price is given back with all else.
      if (input.number('entry_cost') !== round.cost) refuse(REFUSED.priceChanged, '价格变了，请刷新后再看看')
      giveGoods(farm, code)
      keepFarm(db, memberId, farm)
      return IS_OVER
    },
  })

export default defineFamily({
  tables: 'CREATE TABLE duck_farm (member_id INTEGER PRIMARY KEY, farm TEXT NOT NULL)',
  personal: { duck_farm: 'delete' },
})
