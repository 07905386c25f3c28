import { defineTexts } from '@/utils/i18n'

defineTexts({
  fruitSlicePage: {
    startTitle: ['点切水果', 'Fruit tap'],
    startDesc: ['点一下飞起来的水果，切开它', 'Tap the flying fruit to slice it'],
    startNote: ['一共 60 秒，别点炸弹', 'You have 60 seconds. Mind the bombs'],
    startGameBtn: ['开始切', 'Start'],
    timeLabel: ['时间', 'Time'],
    comboLabel: ['连击', 'Combo'],
    scoreLabel: ['得分', 'Score'],
    bombToast: ['点到炸弹了', 'That was a bomb'],
    comboPopup: ['{n} 连击', '{n} in a row'],

    gameOver: ['时间到了', "Time's up"],
    noLives: ['三个炸弹都响了', 'Three bombs went off'],
    overMessage: ['切开 {n} 个水果', '{n} {n:fruit|fruits} sliced'],
    slicedCount: ['切开', 'Sliced'],
    maxComboLabel: ['最高连击', 'Best combo'],
    bombsHit: ['炸弹', 'Bombs'],
    restartBtn: ['再来一局', 'Play again'],

    rulesText: [
      '水果从摊子后面飞上来，点一下就切开。\n接连切开的分数越来越高：10、15、20，一直到 60 分。\n有水果掉下去，连击就从头算。\n点到炸弹丢一条命，三条命用完就结束。炸弹自己掉下去没关系。',
      'Fruit flies up from behind the stall: tap it to slice it.\nEach one in a row brings more: 10, 15, 20 and so on up to 60 points.\nA fruit that falls back breaks the row.\nA bomb that you tap costs one of three lives. Just let it fall.',
    ],
  },
})
