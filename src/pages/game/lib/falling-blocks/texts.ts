import { defineTexts } from '@/utils/i18n'

defineTexts({
  fallingBlocksPage: {
    title: ['方块坠落', 'Falling blocks'],
    boardSize: ['{cols}×{rows} · {shape}', '{cols}×{rows} · {shape}'],
    shareTitle: ['方块坠落闯关 · {level}难度', 'Falling blocks · {level}'],
    share: ['叫朋友来闯关', 'Challenge a friend'],

    say: ['拼满一整行，就能消掉', 'Fill a whole row and it goes'],
    difficultyNote: ['选择难度后开启星轨挑战', 'Each full row is a star track, and scores'],
    goal: ['消 {n} 行', '{n} rows'],

    scoreLabel: ['得分', 'Score'],
    linesLabel: ['消行', 'Rows'],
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

    nothing: ['待生成', 'None yet'],
    rule: ['拼接整行星轨即可消除', 'Fill whole rows to clear them'],
    begin: ['星轨已开启，填满整行进行消除', 'Off we go! Fill whole rows'],
    left: ['还差 {n} 条星轨', '{n} {n:row|rows} to go'],
    several: ['连续贯通 {rows} 条星轨，还差 {n} 条星轨', '{rows} rows at once, {n} to go'],
    hinted: ['推荐落在第 {n} 列', 'Drop it in column {n}'],
    hintedLine: ['推荐落在第 {n} 列，可完成星轨', 'Column {n} completes a row'],
    noPlace: ['当前没有可用落点', 'There is no room for it now'],

    toLeft: ['左移', 'Left'],
    toRight: ['右移', 'Right'],
    turn: ['旋转', 'Turn'],
    softDrop: ['快一点', 'Faster'],
    hardDrop: ['落到底', 'Drop'],

    winTitle: ['消够了', 'All rows cleared'],
    timeoutTitle: ['时间到', "Time's up"],
    overTitle: ['堆到顶了', 'Piled to the top'],
    won: ['用 {pieces} 块消了 {n} 行', '{n} rows with {pieces} pieces'],
    lost: ['消了 {n}/{all} 行', '{n} of {all} rows'],
    piecesLabel: ['方块', 'Pieces'],
    leftLabel: ['剩余时间', 'Time left'],

    rulesText: [
      '方块会自己往下落，左右移动、转一转，给它找个合适的位置。\n填满一整行就是一条星轨，会消掉；一次消得多、接连消，分数更高。\n石头也算填满的一格。\n时间到之前消够目标就赢；新方块放不下了，就输了。',
      'Pieces sink by themselves. Move and turn them to where they fit.\nA full row goes. Several at once or one after the other score more.\nRocks count as filled.\nClear enough rows in time to win. When a new piece finds no room, the round is lost.',
    ],
  },
})
