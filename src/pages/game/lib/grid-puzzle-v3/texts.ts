import { defineTexts } from '@/utils/i18n'

defineTexts({
  numberSlidePage: {
    title: ['数字华容道', 'Number slide'],
    boardSize: ['{n}×{n} · {level}', '{n}×{n} · {level}'],

    say: ['把数字滑到空格里，从 1 排起', 'Slide the numbers into order'],
    difficultyNote: ['选择四档难度，准备打乱数字方阵', 'Four levels, each mixed more than the last'],

    mixed: ['打乱 {n} 步', '{n} mixes'],
    movesLabel: ['步数', 'Moves'],
    placedLabel: ['归位', 'In place'],
    timeLabel: ['时间', 'Time'],

    rule: ['点按空格旁的数字块，或向数字块方向滑动', 'Tap a tile beside the gap, or push it'],
    moved: ['数字 {n} 已滑动', 'Moved the {n}'],
    refused: ['这个数字块不能移动到空格', 'This tile does not reach the free cell'],
    hinted: ['提示：移动数字 {value}，可缩短距离 {improvement}', 'Hint: move the {value}, that is {improvement} closer'],
    hintedAway: ['提示：移动数字 {value}，为先腾出移动空间', 'Hint: move the {value} to make room first'],
    noStep: ['当前方阵已经完成，没有需要提示的步骤', 'The numbers are in order: no hint is needed'],
    paused: ['方阵已暂停', 'Paused'],
    over: ['本轮已经结束', 'This round is over'],

    hintDesc: ['指出下一步', 'Shows a move'],

    wonTitle: ['全部归位了', 'All in order'],
    overTitle: ['时间到', "Time's up"],
    wonResult: ['用时 {time}，共移动 {n} 步', '{time}, {n} {n:move|moves}'],
    overResult: ['时间已到，还剩 {n} 个数字位于目标位置', '{n} {n:number was|numbers were} in place'],
    timeBonus: ['时间奖励', 'Time bonus'],
    moveBonus: ['步数奖励', 'Move bonus'],

    rulesText: [
      '点空格旁边的数字，它就滑进空格；也可以用手指推。\n从左上角起按 1、2、3…… 排好，空格留在右下角，就赢了。\n走得少、剩的时间多，分数就高。提示和撤回会扣一点分。',
      'Tap a number beside the free cell and it slides in; you can push it with a finger, too.\nPut them in order from the upper left, 1, 2, 3…, with the free cell at the lower right.\nFew moves and time to spare score more. Hints and undos cost a few points.',
    ],
  },
})
