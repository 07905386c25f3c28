import { defineTexts } from '@/utils/i18n'

defineTexts({
  mazeEscapePage: {
    title: ['迷宫逃脱', 'Maze escape'],
    say: ['拿钥匙，开门，去小屋', 'Get the key, open the door, reach the house'],
    note: ['选择难度后，从左上角入口开始探索', 'You begin in the upper left corner'],

    stepsLabel: ['剩余步数', 'Steps left'],
    seenLabel: ['探索', 'Explored'],
    timeLabel: ['时间', 'Time'],

    begins: ['入口视野已经点亮，先判断岔路与钥匙方向', 'You see the first cells. Which way is the key?'],
    ready: ['迷雾已经展开，寻找钥匙并记住返回路线', 'Fog lies over the maze. Find the key'],
    resumed: ['计时继续，当前位置和探索区域保持不变', 'The clock goes on, you are where you were'],
    findKey: ['继续寻找钥匙', 'Go and find the key'],
    haveKey: ['钥匙已经取得', 'You have the key. On to the door'],
    doorOpen: ['机关门已经打开，钥匙已经取得，寻找出口', 'The door is open. On to the house'],
    over: ['本局已经结束', 'This round is over'],

    here: ['当前位置已经在这里，请选择相通的相邻格', 'You are here. Tap a cell beside you'],
    locked: ['机关门仍然锁着，需要先找到钥匙', 'The door is locked. Find the key first'],
    wall: ['这里存在墙体或无法直接到达，只能走相邻通道', 'No way there: one step at a time, around walls'],
    key: ['已经取得钥匙，机关门现在可以打开', 'You have the key! Now you can open the door'],
    door: ['机关门已经打开，出口路径保持畅通', 'The door is open, the way out is free'],
    moved: ['移动成功，还剩 {n} 步', '{n} {n:step|steps} left'],
    out: ['到出口了', 'You are out'],
    undone: ['已撤回上一步，钥匙和机关门状态同时恢复', 'One step back, key and door too'],
    wayToKey: ['路线已高亮，先沿标记取得钥匙，还需 {n} 步', 'Follow the marks, first to the key: {n} {n:step|steps}'],
    wayOut: ['出口路线已高亮，还需 {n} 步', 'Follow the marks to the exit: {n} {n:step|steps}'],

    won: ['逃出来了', 'You made it out'],
    lost: ['步数用完了', 'No steps left'],
    late: ['时间到', "Time's up"],
    wonBest: ['路线判断准确，探索和资源使用都很高效。', 'You chose well at every fork.'],
    wonMore: ['已经成功找到出口，继续优化岔路选择可以获得更高评价。', 'Fewer wrong turns earn more stars.'],
    wonHinted: ['找到出口了，少用提示，星星更多。', 'You found the exit. Fewer hints earn more stars.'],
    lostTime: ['倒计时已经结束，先记住钥匙附近的岔路再试一次。', 'Remember the forks near the key, and try again.'],
    lostSteps: ['步数已经用完，提示能够帮助找出剩余路线。', 'A hint shows the rest of the way.'],
    walkedLabel: ['步数', 'Steps'],

    rulesText: [
      '从左上角出发，走到右下角的小屋。\n点相邻的格子走一步，也可以按住往前划。迷雾里只看得见附近两步。\n门锁着，先拿到钥匙才能过。\n时间或步数用完，本局就结束。\n走得越快、弯路越少，分数越高。撤回一步，时间也会还给你。',
      'Go from the upper left corner to the house in the lower right one.\nTap a cell beside you to take a step, or draw a line along the way. In the fog you see two steps ahead.\nThe door is locked until you have the key.\nThe round ends when time or steps run out.\nBe quick and take few wrong turns to score more. Undo gives back the time, too.',
    ],
  },
})
