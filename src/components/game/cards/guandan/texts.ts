import { defineTexts } from '@/utils/i18n'

defineTexts({
  guandanCards: {
    seatYou: ['你', 'You'],
    seatRight: ['下家', 'Right'],
    seatPartner: ['对家', 'Partner'],
    seatLeft: ['上家', 'Left'],
    partner: ['搭档', 'On your side'],
    passed: ['不出', 'Passed'],
    placeFmt: ['第 {n} 个出完', 'Out: no. {n}'],
    tableEmpty: ['轮到你先出', 'You lead'],
    leadFmt: ['{name}先出', '{name} leads'],
    tablePlayFmt: ['{name}：{play}', '{name}: {play}'],

    typeSingle: ['单张', 'Single'],
    typePair: ['对子', 'Pair'],
    typeTriple: ['三张', 'Triple'],
    typeFullHouse: ['三带二', 'Full house'],
    typeStraight: ['顺子', 'Straight'],
    typePairRun: ['连对', 'Pairs in a row'],
    typeTripleRun: ['钢板', 'Triples in a row'],
    typeBomb: ['炸弹', 'Bomb'],
    typeStraightFlush: ['同花顺', 'Straight flush'],
    typeJokerBomb: ['四王炸弹', 'Four jokers'],

    rules: [
      '四个人，两副牌，你和对家一队。一队两个人都出完，这局就赢了。\n轮流出牌：出同样的牌型，比上一手大，或者不出。大家都不出，最后出牌的人重新开始。\n牌型：单张、对子、三张、三带二、五张顺子、两三组连对、两组连着的三张。\n炸弹压过这些：四张以上一样的牌，张数多的更大。同花顺比五张炸弹大，四张王最大。\n级牌带金边，比 A 大。红桃级牌是配牌，带星标，能当除王以外的任何牌。',
      'Four players, two packs, and your partner sits across. The side whose two players are both out wins.\nIn turn, lay the same kind of play as the last one, but higher, or pass. When all others pass, the last to play leads again.\nPlays: single, pair, triple, full house, straight of five, two or three pairs in a row, two triples in a row.\nBombs beat all of these: four or more of a kind, and longer ones win. A straight flush beats a bomb of five, and four jokers beat everything.\nCards of the level rank have a golden edge, and beat aces. Its hearts carry a star and are wild: they stand for anything but a joker.',
    ],
  },
})
