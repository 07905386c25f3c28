/*
 * Registers the words of the duck tug page, each as a pair of Chinese and English. It exports
 * nothing: importing it is enough, and the page model does so before it asks for its words under
 * the same `duckTugPage` key.
 */
import { defineTexts } from '@/utils/i18n'

// Keys ending in `Fmt` hold places in braces to be filled in, and both languages of a pair need
// the same ones. The rules text repeats numbers of `TUG_CONFIG` in words: 15 seconds before a
// crossing, 20 for a round, half as much power again, half for the rival, two rounds to win.
// Nothing ties them together, so a change there has to be made here in both languages.
defineTexts({
  duckTugPage: {
    title: ['小鸭拔河', 'Duck tug of war'],
    sub: ['两个人，一部手机', 'Two players, one phone'],
    note: ['面对面坐，各点各的半边，先赢两局获胜', 'Face each other and tap your half. Win two rounds'],
    start: ['开始拔河', 'Pull!'],

    hudScore: ['得分', 'Score'],
    hudWins: ['胜局', 'Rounds'],
    hudWinsFmt: ['{me} : {rival}', '{me} : {rival}'],
    hudTime: ['时间', 'Time'],
    hudRoundFmt: ['第 {n} 局', 'Round {n}'],
    hudTaps: ['点了', 'Taps'],
    hudItems: ['道具', 'Items'],

    /** On the canvas, each half turned to its player. */
    ready: ['使劲点这半边', 'Tap this half, fast'],
    itemBoost: ['点一下抢加力', 'Tap for more power'],
    itemInterference: ['点一下拖住对面', 'Tap to slow your rival'],
    boostActiveFmt: ['加力 {sec} 秒', 'Power {sec} s'],
    interferenceActiveFmt: ['被拖住 {sec} 秒', 'Slowed {sec} s'],

    roundMine: ['这局是你的', 'This round is yours'],
    roundTheirs: ['这局归对面', 'They take this round'],
    roundDraw: ['这局平手', 'Nobody wins this one'],
    roundReasonCross: ['绳结拉过线了', 'The knot crossed the line'],
    roundReasonTime: ['时间到', "Time's up"],

    pauseTitle: ['拔河已暂停', 'Paused'],
    quitTitle: ['不拔了？', 'Stop pulling?'],
    quitContent: ['会按现在的进度结算', 'It is settled as it stands now'],
    quitConfirm: ['结束', 'Stop'],
    quitCancel: ['接着拔', 'Pull on'],

    resultWinTitle: ['下边的小鸭赢了', 'The lower duck wins'],
    resultLoseTitle: ['上边的小鸭赢了', 'The upper duck wins'],
    resultDrawTitle: ['势均力敌', "It's a draw"],
    resultCopyFmt: ['拔了 {n} 局，{me} 比 {rival}', '{n} {n:round|rounds}, {me} to {rival}'],

    rulesText: [
      '手机放在中间，两个人面对面，各点各的半边。点得越快，绳结就越往自己这边来。\n前 15 秒谁也拉不过线，之后绳结碰到岸边的虚线就赢；20 秒到了，绳结离谁近谁赢。\n中间会冒出道具，谁先点就归谁：黄的让你力气大一半，蓝的让对面力气小一半。\n先赢两局的人获胜。得分和金蛋算下边这位的。',
      'Put the phone between you. Each of you taps one half, and the faster you tap, the further the knot comes to you.\nNobody can win in the first 15 seconds. Then the knot only has to touch the dashed line at your shore. After 20 seconds, whoever has it closer wins.\nItems pop up in the middle and go to whoever taps first: yellow makes you half as strong again, blue halves your rival.\nWin two rounds to win the match. Points and gold eggs are those of the lower player.',
    ],
  },
})
