import { defineTexts } from '@/utils/i18n'

defineTexts({
  classicDoudizhuPage: {
    title: ['经典斗地主', 'Classic doudizhu'],
    line: ['你是地主，先出完手牌就赢', 'You are the landlord: lay all your cards first'],
    landlord: ['地主', 'Landlord'],
    farmer: ['农民', 'Farmer'],
    won: ['你先出完了手牌，两个农民都没拦住', 'You were out first, and neither farmer could stop you'],
    lost: ['农民先出完了，你还剩 {n} 张', 'A farmer was out first. You had {n} {n:card|cards} left'],
    shareTitle: ['几张牌的斗地主残局，你来当地主', 'You are the landlord: a few cards to win with'],
    rulesText: [
      '你当地主，先出，一个人对两个农民。轮流出牌：出同样的牌型，张数一样，点数更大，或者不出。另外两家都不出，最后出牌的人重新开始。谁先出完手牌，谁那边就赢。',
      'You are the landlord and lead against two farmers. In turn, lay the same kind of play as the last one, as many cards but higher, or pass. When the other two pass, the last to play leads again. The side that is out first wins.',
    ],
    exampleTriple: ['三张，可带一张或一对', 'Triple, alone or with a card or a pair'],
    exampleStraight: ['顺子，5 张起，最大到 A', 'Straight of 5 or more, up to the ace'],
    examplePairs: ['连对，3 对起', '3 pairs in a row or more'],
    examplePlane: ['飞机，2 组三张起', '2 triples in a row or more'],
    exampleBomb: ['炸弹，压过上面所有牌型', 'Bomb: beats all of these'],
    exampleRocket: ['王炸，最大', 'Rocket: beats everything'],
  },
})
