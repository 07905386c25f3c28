/** A fortune box is opened when its round begins: whoever closes the page then has what was in it all the same. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { FORTUNE_BOXES, FORTUNE_REWARDS, rarityOf } from '@/game-kit/rules/fortune-box'
import { addVipDays } from '../eggs/vip'
import { refuse } from '../family'
import { defineRound } from '../play/special-rounds'
import { FORTUNE_PRIZES } from '../samples/odds'
import { draw, freeTries } from './draws'
import { boxesLeft } from './luck-figures'

const GAME = 'fortune_box'
const FINE = 1e6

defineRound(GAME, {
  // The draw takes the price, and none where a box was won.
  price: () => 0,
  started: ({ db, memberId, input, now }) => {
    const boxType = input.integer('box_type')
    const box = FORTUNE_BOXES.find(({ id }) => id === boxType) ?? refuse(REFUSED.badRequest, '没有这种盒子')
    if (!boxesLeft(db, memberId, now)) refuse(LUCK_REFUSED.dayOver, '今天的盒子开完了，明天再来')
    const isFree = box === FORTUNE_BOXES[0] && freeTries(db, memberId, GAME, now) > 0
    const rarity = rarityOf(box, randomInt(FINE) / FINE)
    const prizes = FORTUNE_PRIZES.filter((_, i) => FORTUNE_REWARDS[i]!.rarity === rarity)
    const { prize_id, cost } = draw(db, memberId, { game: GAME, prizes, cost: isFree ? 0 : box.price, isInRound: true }, now)
    const { code, vipDays } = FORTUNE_REWARDS[prize_id - 1]!
    if (vipDays) addVipDays(db, memberId, vipDays, now)
    return { entry_cost: cost, reward: code }
  },
})
