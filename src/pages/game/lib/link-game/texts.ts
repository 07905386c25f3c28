import { defineTexts } from '@/utils/i18n'

defineTexts({
  linkGamePage: {
    title: ['连连看', 'Link pairs'],
    boardSize: ['{cols}×{rows} · {n} 类', '{cols}×{rows} · {n} kinds'],

    say: ['点两张一样的，连上就消掉', 'Link two of a kind to clear them'],
    difficultyTitle: ['选个难度', 'Pick a difficulty'],
    diffEasy: ['简单', 'Easy'],
    diffMedium: ['普通', 'Medium'],
    diffHard: ['困难', 'Hard'],
    diffExpert: ['专家', 'Expert'],
    difficultyMeta: ['{cols}×{rows}\n{time} 秒', '{cols}×{rows}\n{time} s'],
    rewardMultiplier: ['×{n}', '×{n}'],
    startGame: ['开始', 'Start'],

    scoreLabel: ['得分', 'Score'],
    comboLabel: ['连击', 'Combo'],
    timeLabel: ['时间', 'Time'],

    /** What stands between stars is strong. */
    rule: ['*相同图标*可连线，最多 *2 个拐点*', '*Two of a kind*, *2 turns* at most'],
    different: ['这两张不一样', 'These two are not the same'],
    blocked: ['一样，可是中间有牌挡着', 'The same, but other tiles are in the way'],
    hinted: ['亮着的这张能连，找找另一张', 'This one can go. Where is the other?'],
    noPair: ['现在没有能连的，洗一洗牌吧', 'No pair can go now. Try a shuffle'],
    noHints: ['提示用完了', 'No hints left'],
    noShuffles: ['洗牌用完了', 'No shuffles left'],

    hint: ['提示', 'Hint'],
    hintDesc: ['选出能连的', 'Shows one'],
    shuffle: ['洗牌', 'Shuffle'],
    shuffleDesc: ['换换位置', 'New places'],

    wonTitle: ['全部连完了', 'You cleared them all'],
    overTitle: ['时间到', "Time's up"],
    scoreResult: ['{level}难度，连了 {n} 对，奖励 ×{reward}', '{level}: {n} {n:pair|pairs}, reward ×{reward}'],

    rulesTitle: ['怎么玩', 'How to play'],
    rulesText: [
      '点两张一样的图，能用一条线连上就消掉。\n线最多拐两个弯，只能走空格，也可以从四周绕过去。\n时间到之前全部消完就赢。\n一对接一对地连，分数越来越高：10、15、20……连错就重新算。',
      'Tap two tiles with the same picture. If a line can join them, they go.\nThe line has two turns at most. It runs through empty cells, and round the outside of the board.\nClear them all before the time is up.\nEach pair in a row scores more: 10, 15, 20… A wrong pair starts again at 10.',
    ],
    gotIt: ['知道了', 'Got it'],
  },
})
