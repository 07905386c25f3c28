/** What the games of luck promise, with the chance of each prize: the app shows it, and the draws go by the same tables. */
import type { GamePrize } from '@/api/modules/game'
import { FORTUNE_BOXES, FORTUNE_REWARDS, RARITIES } from '@/game-kit/rules/fortune-box'
import { BET_LINES, BLIND_BOXES, FORTUNE_PRIZES, PLATFORM_WHEEL, SCRATCH_CARDS, type Prize } from '../samples/odds'

const percent = (share: number) => `${Number((share * 100).toFixed(2))}%`

function poolOf(prizes: Prize[], group?: { id: string; name: string }): GamePrize[] {
  const all = prizes.reduce((sum, { weight }) => sum + weight, 0)
  return prizes.map(({ type, name, value, weight }) => ({
    type,
    name,
    probability_text: `${group ? `${group.name} ` : ''}${percent(weight / all)}`,
    ...(type === 'integral' && { value_numeric: value }),
    ...(type === 'coupon' && { comes_once: true }),
    ...(group && { group: group.id }),
  }))
}

/** A game's own page shows six prizes: some stand there as one, so that all chances are told. */
function asOne(prizes: Prize[], name: string, isMeant: (prize: Prize) => boolean): Prize[] {
  const [first, ...others] = prizes.filter(isMeant)
  const sum = (field: 'value' | 'weight') => others.reduce((all, prize) => all + prize[field], first![field])
  const one = { ...first!, name, value: sum('value'), weight: sum('weight') }
  return prizes.filter((prize) => !others.includes(prize)).map((prize) => (prize === first ? one : prize))
}
const wheel = asOne(PLATFORM_WHEEL, '优惠券', ({ type }) => type === 'coupon')

/** In the first box, which costs least. */
const fortunes = FORTUNE_PRIZES.map((prize, i) => {
  const { rarity } = FORTUNE_REWARDS[i]!
  const kinds = FORTUNE_REWARDS.filter((reward) => reward.rarity === rarity).length
  return { ...prize, weight: FORTUNE_BOXES[0]!.odds[RARITIES.indexOf(rarity)]! / kinds }
})

const LINES = [
  { name: '三个皇冠，下注的 5 倍', icon: 'crown' },
  { name: '三个钻石，返还下注', icon: 'gem' },
  { name: '其他三个一样，返还下注', icon: 'target' },
  { name: '谢谢参与' },
]

const POOLS: Record<string, GamePrize[]> = {
  lucky_wheel: poolOf(asOne(wheel, '66 或 20 枚金蛋', ({ value }) => value === 66 || value === 20)),
  guaguale: poolOf(SCRATCH_CARDS).reverse(),
  // Eggs go by the bet, so that no number would be true.
  slot_machine: poolOf(BET_LINES).map(({ type, probability_text }, i) => ({ type, ...LINES[i]!, probability_text })),
  blind_box: (['gold', 'silver', 'bronze'] as const).flatMap((id) => poolOf(BLIND_BOXES[id].prizes, { id, name: BLIND_BOXES[id].name })),
  fortune_box: poolOf(asOne(fortunes, '30 到 50 点运势值', ({ type }) => type === 'thanks')).reverse(),
}

/** Nothing for a game that is played for a score. */
export const prizePool = (game: string): GamePrize[] | undefined => POOLS[game]
