import { defineTexts } from '@/utils/i18n'

defineTexts({
  pkLinkGamePage: {
    gameTitle: ['连连看对战', 'Link duel'],
    say: ['90 秒，比谁连得多', '90 seconds. Who links more?'],
    setupTitle: ['和陪练比一场', 'Play a practice partner'],
    setupNote: ['它每 3 秒得一次分，你连得越顺，分越高', 'It scores every 3 seconds. Pairs in a row score more'],
    matching: ['开始对战', 'Start the duel'],

    me: ['我', 'Me'],
    opponent: ['对手', 'Rival'],
    score: ['得分', 'Score'],
    combo: ['连击', 'Combo'],
    time: ['时间', 'Time'],
    hintBtn: ['提示', 'Hint'],
    shuffleBtn: ['洗牌', 'Shuffle'],

    winTitle: ['你赢了', 'You won'],
    loseTitle: ['这局对手赢了', 'Your rival won'],
    resultScore: ['你 {n} 分，对手 {m} 分', 'You {n}, rival {m}'],
    rematch: ['再比一场', 'Play again'],

    rulesTitle: ['怎么比', 'How it goes'],
    rulesText: [
      '点两张一样的图，能用一条线连上就消掉，线最多拐两个弯。\n一对接一对地连，分数越来越高：10、15、20……连错就重新算。\n陪练每 3 秒得 3 到 7 分。90 秒到了，或者你全部连完，比谁的分高。打平算你赢。',
      'Tap two equal pictures. If a line with two turns at most can join them, they go.\nEach pair in a row scores more: 10, 15, 20… A wrong pair starts again at 10.\nYour practice partner scores 3 to 7 every 3 seconds. After 90 seconds, or when you have cleared the board, the higher score wins. A tie is yours.',
    ],
    gotIt: ['知道了', 'Got it'],
  },
})
