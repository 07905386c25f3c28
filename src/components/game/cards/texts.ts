import { defineTexts } from '@/utils/i18n'

defineTexts({
  playCard: {
    /** In the corner of the card, where only Chinese is short enough; else a crown stands there. */
    big: ['大王', ''],
    small: ['小王', ''],
    bigName: ['大王', 'Red joker'],
    smallName: ['小王', 'Black joker'],
    wild: ['逢人配 ', 'Wild '],
    level: ['级牌 ', 'Level '],
    back: ['一张背面朝上的牌', 'A card, face down'],
  },
  cardTable: {
    pass: ['不出', 'Pass'],
    play: ['出牌', 'Play'],
    notYet: ['还没轮到你', 'Not your turn'],
    cardsLeft: ['还有 {n} 张牌', '{n} {n:card|cards} left'],
  },
})
