/*
 * Registers the words of the pipe page when the module is loaded; nothing is exported, so it has
 * to be imported for its effect. Each entry is a pair, Chinese first, then English, and is looked
 * up by a key such as `pipeConnectPage.noHint`. Names in braces are filled in from values, and
 * {n:tap|taps} picks the word by the number, so a renamed placeholder has to change in both
 * languages and at its caller.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  pipeConnectPage: {
    title: ['水管连通', 'Pipe connect'],
    boardSize: ['{n}×{n} · {level}', '{n}×{n} · {level}'],

    say: ['点一下转一转，让每格都亮', 'Tap to turn, light every cell'],
    difficultyNote: ['选择难度，准备规划光流路线', 'The larger the board, the longer the way'],

    turnsLabel: ['转动', 'Turns'],
    litLabel: ['亮起', 'Lit'],
    timeLabel: ['时间', 'Time'],

    lit: ['光流已接通 {n}/{all} 格', '{n} of {all} cells are lit'],
    sourceFixed: ['彩虹起点已固定，不需要旋转', 'The rainbow stays as it is'],
    sinkFixed: ['小屋终点已固定，不需要旋转', 'The house stays as it is'],
    cw: ['顺时针旋转第 {row} 行第 {col} 列管道，点 {n} 下', 'Row {row}, column {col}: clockwise, {n} {n:tap|taps}'],
    ccw: ['逆时针旋转第 {row} 行第 {col} 列管道，点 {n} 下', 'Row {row}, column {col}: to the left, {n} {n:tap|taps}'],
    noHint: ['当前没有可调整的主干管道', 'No pipe needs a turn now'],
    won: ['线路连接完成', 'All joined'],
    lost: ['等待再次挑战', 'Ready when you are'],

    hintDesc: ['转哪一格', 'Which one'],

    wonTitle: ['彩虹到家了', 'The rainbow is home'],
    overTitle: ['时间到', "Time's up"],
    wonResult: ['用时 {time}，转了 {n} 次，最少 {least} 次', '{time}, {n} {n:turn|turns}, {least} would do'],
    lostResult: ['亮了 {n}/{all} 格，就差一点', '{n} of {all} cells were lit'],
    timeBonus: ['时间奖励', 'Time bonus'],
    efficiency: ['效率', 'Efficiency'],

    rulesText: [
      '点一下水管，它就顺时针转四分之一圈。\n光从彩虹出发，接上的水管会亮起来。\n时间到之前让每一格都亮，把彩虹引到小屋，就赢了。\n转得越少、越快，分数越高。',
      'Tap a pipe and it makes a quarter turn clockwise.\nLight comes from the rainbow, and pipes that are joined to it light up.\nLight every cell, up to the house, before the time is up.\nFew turns and speed score more.',
    ],
  },
})
