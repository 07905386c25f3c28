import { defineTexts } from '@/utils/i18n'

defineTexts({
  guandanPracticePage: {
    title: ['掼蛋练习', 'Guandan practice'],
    line: ['和对家一队，两个人都出完就赢', 'Your side must be out first'],
    won: ['你和对家都出完了', 'You and your partner are out'],
    lost: ['对手两家都出完了，换个出法再试', 'Both rivals are out. Try another way'],
    shareTitle: ['来练一局掼蛋，每人只有 13 张牌', 'Practise guandan, with only 13 cards each'],
    rulesText: [
      '四个人，你和对家一队，每人 13 张，你先出。轮流出牌：出同样的牌型，点数更大，或者不出。大家都不出，最后出牌的人重新开始。一队两个人都出完，这局就赢了。这里没有级牌和配牌，2 比 A 大。',
      'Four players, and your partner sits across. Each has 13 cards, and you lead. In turn, lay the same kind of play as the last one, but higher, or pass. When all others pass, the last to play leads again. The side whose two players are both out wins. There is no level here and no wild card, and the 2 beats the ace.',
    ],
    exampleStraight: ['顺子，正好 5 张', 'Straight of exactly 5'],
    examplePairs: ['连对，正好 3 对', 'Exactly 3 pairs in a row'],
    exampleBomb: ['炸弹，4 张起，越多越大', 'Bomb of 4 or more: longer ones win'],
    exampleJokers: ['四王炸弹，最大', 'Four jokers: beat everything'],
  },
})
