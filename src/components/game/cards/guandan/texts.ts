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
  },
})
