import { defineTexts } from '@/utils/i18n'

defineTexts({
  pkLinklinkPage: {
    title: ['直线连连看', 'Straight-line duel'],
    say: ['同行同列、中间没东西就能连', 'Same row or column, nothing between'],
    setupTitle: ['和陪练比一场', 'Play a practice partner'],
    rival: ['连胜达人', 'Streak master'],
    rivalLevel: ['Lv.{n}', 'Lv.{n}'],
    rivalNote: ['对手：{name}，Lv.{level}，钻石段位', 'Your rival: {name}, Lv.{level}, Diamond'],
    modeQuick: ['快速', 'Quick'],
    modeNormal: ['普通', 'Normal'],
    otherTime: ['换个时长', 'Another length'],
    modeLong: ['持久', 'Long'],
    start: ['开始对战', 'Start the duel'],

    me: ['我', 'Me'],
    rule: ['相同的图，中间没东西就能连', 'Two alike, nothing between'],
    inRow: ['{n} 连击！越连分越高', '{n} in a row! Keep going'],
    different: ['这两张不一样', 'These two differ'],
    blocked: ['中间被挡住了，或不在一条线上', 'They are not in a free line'],
    newBoard: ['全部连完，换一盘接着来', 'All gone! Here is a new board'],
    frozen: ['对手停 10 秒', 'Your rival rests for 10 seconds'],

    hint: ['提示', 'Hint'],
    shuffle: ['洗牌', 'Shuffle'],
    freeze: ['冻结对手', 'Freeze'],

    winTitle: ['你赢了', 'You won'],
    loseTitle: ['这局对手赢了', 'Your rival won'],
    resultScore: ['你 {n} 分，对手 {m} 分', 'You {n}, rival {m}'],
    pairs: ['连了几对', 'Pairs'],
    bestCombo: ['最高连击', 'Best streak'],
    rating: ['段位分变化', 'Rating'],
    rematch: ['再比一场', 'Play again'],

    rulesText: [
      '点两张一样的图。它们在同一行或同一列，中间没有别的牌，就能连上消掉。\n一对接一对地连，分数越来越高：10、15、20……点错，或者 5 秒没连上，就重新算。\n全部连完会换一盘，时间到了比谁的分高。打平算对手赢。\n提示会标出一对；洗牌让图案换位置；冻结让对手停 10 秒。',
      'Tap two of a kind. If they lie in one row or column with nothing in between, they go.\nEach pair in a row scores more: 10, 15, 20… A wrong pair, or 5 seconds without one, starts again at 10.\nA cleared board is followed by a new one. When the time is up, the higher score wins; a tie goes to your rival.\nA hint marks a pair, shuffle mixes the pictures, and freeze stops your rival for 10 seconds.',
    ],
  },
})
