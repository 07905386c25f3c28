import { defineTexts } from '@/utils/i18n'

defineTexts({
  paodekuaiPracticePage: {
    game: ['跑得快', 'Run fast'],
    title: ['跑得快练习', 'Run fast practice'],
    line: ['三个人各打各的，先出完就赢', 'Each for themselves: be out first'],
    won: ['你第一个出完了手牌', 'You were the first to lay all your cards'],
    lost: ['别人先出完了，你还剩 {n} 张', 'Somebody else was out first. You had {n} {n:card|cards} left'],
    outFirst: ['{name}先出完手牌', 'Out first: {name}'],
    shareTitle: ['来一局跑得快，看谁先出完', "Let's play: who is out of cards first?"],
    rulesText: [
      '谁先出完手牌谁赢。\n轮流出牌：牌型和张数一样，点数更大，或者不出。另外两家都不出，最后出牌的人重新开始。\n牌从 3 到 A，没有 2 和王。',
      'The first to lay all cards wins.\nIn turn, lay the same kind of play and as many cards, but higher, or pass. When the other two pass, the last to play leads again.\nCards go from 3 to the ace: no 2, no jokers.',
    ],
    exampleTriple: ['三张，可带一张或一对', 'Triple, alone or with a card or a pair'],
    exampleStraight: ['顺子，5 张起', 'Straight of 5 or more'],
    examplePairs: ['连对，3 对起', '3 pairs in a row or more'],
    examplePlane: ['飞机，2 组三张起', '2 triples in a row or more'],
    exampleBomb: ['炸弹，压过上面所有牌型', 'Bomb: beats all of these'],
  },
})
