/** How what lies in a fortune box looks and reads. */
import type { GamePrize } from '@/api/modules/game'
import { FORTUNE_REWARDS, RARITIES, type FortuneBox, type FortuneReward } from '@/game-kit/rules/fortune-box'
import { t, type TextKeys } from '@/utils/i18n'

export const REWARD_ICONS: Record<string, string> = {
  clover: 'clover',
  luck: 'star',
  balloon: 'balloon',
  star: 'spark_star',
  rainbow: 'rainbow',
  wheel: 'ferriswheel',
  prophecy: 'crystal_ball',
  supreme: 'medal_gold',
}
const say = (key: TextKeys['fortuneBoxPage'], values?: Record<string, string | number>) => t(`fortuneBoxPage.${key}`, values)

/** The fortune points first, then what the better ones hold besides. */
export const itemsOf = ({ fortune, eggs, coupons, boxes, vipDays }: FortuneReward) =>
  [
    { icon: 'star', name: say('itemFortune'), value: String(fortune) },
    { icon: 'gold_egg', name: say('itemEggs'), value: eggs && String(eggs) },
    { icon: 'ticket', name: say('itemCoupon'), value: coupons && String(coupons) },
    { icon: 'box', name: say('itemBox'), value: boxes && String(boxes) },
    { icon: 'crown', name: say('itemVip'), value: vipDays && say('days', { n: vipDays }) },
  ].flatMap(({ value, ...item }) => (value ? [{ ...item, value }] : []))

/** The chances of one box, the rarest first. */
export const chancesIn = ({ odds }: FortuneBox): (GamePrize & { icon?: string })[] =>
  FORTUNE_REWARDS.map((reward) => {
    const kinds = FORTUNE_REWARDS.filter(({ rarity }) => rarity === reward.rarity).length
    const share = odds[RARITIES.indexOf(reward.rarity)]! / kinds
    return {
      type: reward.coupons ? ('coupon' as const) : ('integral' as const),
      icon: REWARD_ICONS[reward.code],
      name: [
        say(reward.code),
        ...itemsOf(reward)
          .slice(1)
          .map(({ name, value }) => `${name} ${value}`),
      ].join(' · '),
      probability_text: `${Number(share.toFixed(2))}%`,
    }
  }).reverse()
