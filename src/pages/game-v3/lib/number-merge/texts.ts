import { defineTexts } from '@/utils/i18n'

defineTexts({
  numberMergePage: {
    title: ['数字合并', 'Number merge'],
    goal: ['合出 {n}', 'Make {n}'],

    say: ['往一边滑，一样的数字合起来', 'Swipe, and equal numbers become one'],
    difficultyNote: ['选择四档难度，准备开始', 'Four levels, each with a higher goal'],

    scoreLabel: ['得分', 'Score'],
    largestLabel: ['最大', 'Largest'],
    timeLabel: ['时间', 'Time'],

    up: ['向上', 'up'],
    down: ['向下', 'down'],
    left: ['向左', 'left'],
    right: ['向右', 'right'],
    rule: ['上下左右滑动棋盘，合并相同数字', 'Swipe the board any way to merge'],
    moved: ['{way}移动', 'Moved {way}'],
    merged: ['合并 {n} 组，获得 {gain} 分', '{n} {n:pair|pairs} merged, {gain} points'],
    refused: ['{way}没有可合并的数字', 'Nothing can move {way}'],
    hinted: ['提示：{way}滑动，可获得 {gain} 分', 'Hint: swipe {way} for {gain} points'],
    noWay: ['当前没有可用的移动方向', 'No way is open now'],
    paused: ['棋盘已暂停', 'Paused'],
    over: ['本轮已经结束', 'This round is over'],

    hintDesc: ['往哪边滑', 'Which way'],

    wonTitle: ['合出 {n} 了', 'You made {n}'],
    timeoutTitle: ['时间到', "Time's up"],
    blockedTitle: ['滑不动了', 'No way left'],
    wonResult: ['用时 {time}，剩余 {left}', '{time}, with {left} to spare'],
    timeoutResult: ['时间已到，本轮最大数字为 {n}', 'Your largest number was {n}'],
    blockedResult: ['没有可用移动，本轮最大数字为 {n}', 'The board is full. Your largest number was {n}'],
    timeBonus: ['时间奖励', 'Time bonus'],
    movesLabel: ['步数', 'Moves'],

    rulesText: [
      '往一个方向滑，所有数字一起走到边上。\n两个一样的碰到一起，就合成它们的和，也是你得的分。\n每滑一次，空格里多出一个 2 或 4。\n时间到之前合出目标数字就赢；格子满了又合不动，就输了。',
      'Swipe, and all numbers move to that edge.\nTwo equal ones that meet become their sum, which you score.\nEach move brings a new 2 or 4.\nMake the target number before the time is up. A full board with nothing to merge is lost.',
    ],
  },
})
