import { defineTexts } from '@/utils/i18n'

defineTexts({
  darkChessPage: {
    title: ['暗棋翻翻战', 'Dark chess'],
    note: ['对小鸭 · {level}', 'Against the duck · {level}'],
    say: ['翻开棋子，大的吃小的', 'Turn pieces up. The strong take the weak'],
    rulesText: [
      '你执红棋。每次翻开一颗暗子，或者把自己的明棋走一格。能吃同级和更小的：帅 > 仕 > 相 > 车 > 马 > 炮 > 兵，但兵能吃将，帅不能吃卒。炮要隔着一颗棋子跳过去吃。暗子谁也不能吃。走错了可以悔棋，翻开的棋子不能再扣回去。吃光对方或让对方无棋可走就赢；10 分钟到了，剩下的棋子更值钱的一方赢。赢了或和棋有金蛋。',
      'You play red. Each turn, turn one piece up or move one of your own a step. A piece takes its equals and the weaker ones. From the strongest: 帅 general, 仕 advisor, 相 elephant, 车 chariot, 马 horse, 炮 cannon, 兵 soldier. But soldiers take the general, never the other way round. A cannon takes by jumping over one piece. Nobody takes a piece that lies face down. A move can be taken back, a piece that was turned up stays up. Take everything or leave the duck no move, and you win; after 10 minutes the more valuable pieces do. Wins and draws earn gold eggs.',
    ],
    red: ['红棋', 'Red'],
    score: ['得分', 'Score'],
    preview: ['赢了得金蛋', 'For a win'],
    hidden: ['暗子', 'Face down'],
    moves: ['步数', 'Moves'],

    anyHidden: ['可翻开任意*暗子*，或先点选一枚*红棋*', 'Turn *any piece* up, or pick a *red* one'],
    thinking: ['让我看看走哪步', 'Let me have a look'],
    canGo: ['*{piece}* 能走到绿点', '*{piece}* can go to the green'],
    stuck: ['*{piece}* 现在没有地方可走', '*{piece}* has nowhere to go'],
    hintedReveal: ['翻开发光的这一颗', 'Turn the glowing one up'],
    hintedMove: ['让 *{piece}* 走到发光的另一格', 'Take *{piece}* to the other glowing cell'],
    over: ['下得真好！', 'Well played!'],
    illegal: ['这一步不符合暗棋规则', 'It cannot go there'],
    pickOwn: ['先点一枚红棋，再点要去的地方', 'Pick a red piece first'],
    staysUp: ['翻开的棋子不能再扣回去', 'What was turned up stays up'],
    noAction: ['当前没有可执行的动作', 'There is nothing to do'],

    win: ['棋子占优，你赢了', 'You won'],
    lose: ['小鸭控制了棋面', 'The duck won'],
    draw: ['双方本局和棋', 'A draw'],
    lateTitle: ['时间到', "Time's up"],
    lateDraw: ['时间到，和棋', "Time's up, a draw"],
    winText: ['在{level}难度下战胜了小鸭', 'You beat the duck, level {level}'],
    loseText: ['留意炮架、兵吃将和将帅的走位，再试一局', 'Mind the cannons, and soldiers near your general'],
    lateText: ['红方剩余 {red} 子，黑方剩余 {black} 子', 'Red has {red} left, black {black}'],
    share: ['来一局暗棋翻翻战，翻开随机棋局挑战小鸭', 'Turn the pieces up and beat the duck'],
  },
})
