import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: { 'pages__game__falling-blocks__index': ['方块坠落', 'Falling blocks'] },
  fallingBlocksPage: {
    title: ['方块坠落', 'Falling blocks'],
    boardSize: ['{cols}×{rows} · {level}', '{cols}×{rows} · {level}'],
    shareTitle: ['方块坠落闯关 · {level}难度', 'Falling blocks · {level}'],
    share: ['叫朋友来闯关', 'Challenge a friend'],

    say: ['拼满一整行，就能消掉', 'Fill a whole row and it goes'],
    difficultyNote: ['选择难度后开启星轨挑战', 'Each full row is a star track'],
    goal: ['{n} 条星轨', '{n} tracks'],

    scoreLabel: ['得分', 'Score'],
    linesLabel: ['星轨', 'Tracks'],
    timeLabel: ['时间', 'Time'],

    stick: ['短棍', 'Stick'],
    beam: ['长棍', 'Beam'],
    corner: ['小角', 'Corner'],
    crate: ['方箱', 'Crate'],
    leftHook: ['左钩', 'Left hook'],
    rightHook: ['右钩', 'Right hook'],
    leftStairs: ['左台阶', 'Left stairs'],
    rightStairs: ['右台阶', 'Right stairs'],
    hill: ['小山', 'Hill'],
    boot: ['靴子', 'Boot'],

    falling: ['{shape}来了，拼接整行星轨即可消除', '{shape}! Fill whole rows to clear them'],
    over: ['这一局结束了', 'This round is over'],
    begin: ['星轨已开启，填满整行进行消除', 'Off we go! Fill whole rows'],
    left: ['还差 {n} 条星轨', '{n} {n:track|tracks} to go'],
    several: ['连续贯通 {rows} 条星轨，还差 {n} 条', '{rows} tracks at once, {n} to go'],
    hinted: ['推荐落在第 {n} 列', 'Drop it in column {n}'],
    hintedLine: ['推荐落在第 {n} 列，可完成星轨', 'Column {n} completes a track'],
    noPlace: ['当前没有可用落点', 'There is no room for it now'],

    toLeft: ['左移', 'Left'],
    toRight: ['右移', 'Right'],
    turn: ['旋转', 'Turn'],
    softDrop: ['快一点', 'Faster'],
    hardDrop: ['落到底', 'Drop'],

    winTitle: ['星轨贯通', 'All tracks are clear'],
    timeoutTitle: ['时间到', "Time's up"],
    overTitle: ['堆到顶了', 'Piled to the top'],
    won: ['用 {pieces} 块拼出了 {n} 条星轨', '{n} tracks with {pieces} pieces'],
    lost: ['拼出了 {n}/{all} 条星轨', '{n} of {all} tracks'],
    piecesLabel: ['方块', 'Pieces'],
    leftLabel: ['剩余时间', 'Time left'],

    rulesText: [
      '方块会自己往下落，左右移动、转一转，给它找个合适的位置。\n填满一整行，这条星轨就消掉；一次消得多、接连消，分数更高。\n石头也算填满的一格。\n时间到之前消够目标就赢；新方块放不下了，就输了。',
      'Pieces sink by themselves. Move and turn them to where they fit.\nA row that is full is a star track, and goes. Several at once or one after the other score more.\nRocks count as filled.\nClear enough tracks in time to win. When a new piece finds no room, the round is lost.',
    ],
  },
})
