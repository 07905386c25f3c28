/*
 * Registers the wording for guandan under `guandanPracticePage`, Chinese first and English second,
 * as soon as the module is imported. Practice and room share the set. The rules text, with neither
 * level nor wild cards, fits practice alone, while the room reads `game`, `won`, `lostOnline` and
 * `level` from here.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  guandanPracticePage: {
    game: ['掼蛋', 'Guandan'],
    title: ['掼蛋练习', 'Guandan practice'],
    line: ['和对家一队，两个人都出完就赢', 'Your side must be out first'],
    won: ['你和对家都出完了', 'You and your partner are out'],
    lost: ['对手两家都出完了，换个出法再试', 'Both rivals are out. Try another way'],
    lostOnline: ['对手两家都出完了', 'Both rivals are out'],
    level: ['级牌', 'Level'],
    shareTitle: ['来练一局掼蛋，每人只有 13 张牌', 'Practise guandan, with only 13 cards each'],
    rulesText: [
      '你和对家一队，两个人都出完就赢。\n轮流出牌：牌型一样，点数更大，或者不出。大家都不出，最后出牌的人重新开始。\n没有级牌和配牌，2 比 A 大。',
      'Your partner sits across. The side whose two players are both out wins.\nIn turn, lay the same kind of play, but higher, or pass. When all others pass, the last to play leads again.\nNo level, no wild cards. The 2 beats the ace.',
    ],
    exampleStraight: ['顺子，正好 5 张', 'Straight of exactly 5'],
    examplePairs: ['连对，正好 3 对', 'Exactly 3 pairs in a row'],
    exampleBomb: ['炸弹，4 张起，越多越大', 'Bomb of 4 or more: longer ones win'],
    exampleJokers: ['四王炸弹，最大', 'Four jokers: beat everything'],
  },
})
