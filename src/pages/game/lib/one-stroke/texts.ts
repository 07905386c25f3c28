/*
 * Registers the Chinese and English wording of the one-stroke page under `oneStrokePage`, the
 * Chinese one first in each pair. The call runs on import and nothing is exported, so the module
 * must be loaded before its keys are looked up. `useOneStroke` names the notices by key and hands
 * over the numbers: `used` and `total` after a line, `n` with a hint.
 */
import { defineTexts } from '@/utils/i18n'

// `twice` and `apart` are also the values with which `drawTo` refuses a move, and `useOneStroke`
// passes them straight on as keys. Renaming one here means renaming it in the rules, too. In
// `{n:line|lines}` the number picks the word.
defineTexts({
  oneStrokePage: {
    title: ['一笔画', 'One stroke'],
    say: ['一笔画完，线不重复', 'Draw every line once, in one stroke'],
    note: ['选择难度后，从火箭起点开始连线', 'You begin at the rocket'],
    lines: ['{n} 条线', '{n} lines'],

    drawnLabel: ['线路', 'Lines'],
    shareLabel: ['进度', 'Done'],
    timeLabel: ['时间', 'Time'],

    begins: ['从火箭起点出发，点击相邻节点开始连线', 'Begin at the rocket: tap a point beside it'],
    ready: ['线路已经生成，先找出必须经过的岔路', 'First look where lines cross'],
    resumed: ['计时继续，当前线路保持不变', 'The clock goes on, your lines stayed'],
    left: ['还剩 {n} 条线，继续从当前位置连线', '{n} {n:line|lines} to go'],
    over: ['本局已经结束', 'This round is over'],

    here: ['当前笔尖已经在这个节点上，请点击相邻节点', 'The pen is here. Tap a point beside it'],
    twice: ['这条线已经走过，不能重复', 'This line is drawn already'],
    apart: ['只能沿着与当前位置直接相连的线移动', 'No line leads there from the pen'],
    drawn: ['落笔成功，已点亮 {used}/{total} 条线', '{used} of {total} lines are drawn'],
    undone: ['已撤回上一条线，当前节点也随之恢复', 'One line back'],
    hinted: ['提示：沿高亮线继续，之后还需要走 {n} 步', 'Follow the marked line: {n} to go'],
    deadEnd: ['当前路线已经进入死角，撤回一步后再使用提示', 'A dead end. Take a line back, then ask again'],
    allDrawn: ['全部线路已经点亮', 'All lines are drawn'],

    hintDesc: ['标出下一条线', 'Marks a line'],

    won: ['一笔画成了', 'Drawn in one stroke'],
    late: ['时间到', "Time's up"],
    wonBest: ['线路规划连贯，辅助使用也很少。', 'In one go, and nearly without help.'],
    wonMore: ['全部线路已经点亮，继续优化顺序可以获得更高评价。', 'Be quicker and need fewer hints for more stars.'],
    lostTime: ['倒计时已经结束，先观察终点附近的必走线路再试一次。', 'Look for lines that leave no choice, and try again.'],
    refusedLabel: ['走错', 'Missteps'],

    rulesText: [
      '从火箭出发，一笔把所有的线都画完。\n点相邻的点画一条线，也可以按住往前划。\n每条线只能画一次，经过的点可以再来。\n走进死角就撤回几步，时间也会还给你。\n画得越快，提示和走错越少，分数越高。',
      'Start at the rocket and draw all the lines in one stroke.\nTap a point beside the pen, or draw with your finger.\nEach line can be drawn only once, but you may pass a point again.\nIn a dead end, take some lines back: the time comes back, too.\nBe quick, and need few hints and missteps, to score more.',
    ],
  },
})
