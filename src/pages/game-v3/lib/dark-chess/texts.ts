import { defineTexts } from '@/utils/i18n'

defineTexts({
  darkChessPage: {
    title: ['暗棋翻翻战', 'Dark chess'],
    note: ['对小鸭 · {level}', 'Against the duck · {level}'],
    say: ['翻开棋子，大的吃小的', 'Turn pieces up. The strong take the weak'],
    rulesText: [
      '你执红棋。每次翻开一颗暗子，或者把自己的明棋走一格。能吃同级和更小的：帅 > 仕 > 相 > 车 > 马 > 炮 > 兵，但兵能吃将，帅不能吃卒。炮要隔着一颗棋子跳过去吃。暗子谁也不能吃。走错了可以悔棋。吃光对方或让对方无棋可走就赢；10 分钟到了，剩下的棋子更值钱的一方赢。',
      'You play red. Each turn, turn one piece up or move one of your own a step. A piece takes its equals and the weaker ones. From the strongest: 帅 general, 仕 advisor, 相 elephant, 车 chariot, 马 horse, 炮 cannon, 兵 soldier. But soldiers take the general, never the other way round. A cannon takes by jumping over one piece. Nobody takes a piece that lies face down. A turn can be taken back. Take everything or leave the duck no move, and you win; after 10 minutes the more valuable pieces do.',
    ],
    red: ['红棋', 'Red'],
    score: ['得分', 'Score'],
    preview: ['赢了得金蛋', 'For a win'],
    hidden: ['暗子', 'Face down'],
    moves: ['步数', 'Moves'],

    begin: ['选择难度后开始随机暗棋局', 'Each deal is another one'],
    anyHidden: ['可翻开任意*暗子*，或先点选一枚*己方明棋*', 'Turn *any piece* up, or pick a *red* one'],
    thinking: ['AI 正在从暗子与明棋中寻找走法', 'Let me have a look'],
    wait: ['等待 AI 行动', 'Wait for the duck'],
    canGo: ['已选中*{piece}*，请选择落点', '*{piece}* can go to the green'],
    stuck: ['该棋子当前没有合法落点', 'That piece has nowhere to go'],
    hintedReveal: ['翻开发光的这一颗', 'Turn the glowing one up'],
    hintedMove: ['让 *{piece}* 走到发光的另一格', 'Take *{piece}* to the other glowing cell'],
    illegal: ['这一步不符合暗棋规则', 'It cannot go there'],
    pickOwn: ['先点一枚红棋，再点要去的地方', 'Pick a red piece first'],
    noHints: ['本局提示次数已用完', 'No hints left'],
    noAction: ['当前没有可执行的动作', 'There is nothing to do'],

    win: ['棋子占优，你赢了', 'You won'],
    lose: ['AI 控制了棋面', 'The duck won'],
    draw: ['双方本局和棋', 'A draw'],
    lateTitle: ['时间到', "Time's up"],
    lateDraw: ['时间到，和棋', "Time's up, a draw"],
    winText: ['在{level}难度下消除了 AI 的全部棋子', 'You took every piece, level {level}'],
    trappedText: ['在{level}难度下让 AI 无棋可走', 'You left the duck no move, level {level}'],
    drawText: ['双方剩余棋子价值相同，再来一局分胜负', 'What is left is worth the same. Another game decides'],
    loseText: ['留意炮架、兵吃将和将帅的走位再试一局', 'Mind the cannons, and soldiers near your general'],
    lateText: ['时间到，红方剩余 {red} 子，黑方剩余 {black} 子', 'Red has {red} left, black {black}'],
    share: ['来一局暗棋翻翻战，翻开随机棋局挑战 AI', 'Turn the pieces up and beat the duck'],
  },
})
