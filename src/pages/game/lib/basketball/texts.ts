/*
 * Registers the wording of the two hoops pages with the translation helper, as a side effect of
 * being imported: nothing is exported, so the module has to be loaded before a page can show these
 * words. Each entry is a pair, Chinese first and English second, and its key is the path by which
 * code asks for it, as useHoops does with basketballPage.short. Names in braces are places for
 * values, and a form such as {n:basket|baskets} offers the singular and the plural for the number
 * n.
 */
import { defineTexts } from '@/utils/i18n'

// Both courts use basketballPage.short for a weak throw, so that key matters to the pro page too.
// The rule texts repeat figures that the rules compute: the goal grows by 30 a level, so level 1
// asks for 30 points and level 2 for 60. A change to such a figure has to reach both languages as
// well as the rules.
defineTexts({
  basketballPage: {
    gameTitle: ['投篮', 'Hoops'],
    startDesc: ['按住蓄力，松手投篮', 'Hold to charge, let go to throw'],
    modeLabel: ['力气过了横线，进球算 3 分', 'Past the line on the meter, a basket counts three'],
    startGameBtn: ['开始投篮', 'Start'],
    modeEasy: ['轻松', 'Easy'],
    modeNormal: ['普通', 'Medium'],
    modeHard: ['快手', 'Quick'],
    secondsUnit: ['{n} 秒', '{n} s'],

    highScore: ['最高分', 'Best'],
    playedCount: ['玩过', 'Rounds'],
    totalPoints: ['累计获得', 'Earned'],

    scoreLabel: ['得分', 'Score'],
    timeLeft: ['时间', 'Time'],
    shotCount: ['出手', 'Shots'],
    accuracy: ['命中率', 'Accuracy'],
    holdShoot: ['按住蓄力', 'Hold to charge'],
    charging: ['蓄力中', 'Charging'],
    short: ['按久一点，球才飞得到篮筐', 'Hold longer, or the ball falls short'],
    angleLabel: ['弧度 {n}°', 'Arc {n}°'],

    resultTitle: ['时间到了', "Time's up"],
    resultMessage: ['出手 {shots} 次，投进 {n} 个', '{n} {n:basket|baskets} in {shots} {shots:throw|throws}'],
    madeShots: ['投进', 'Baskets'],
    playAgain: ['再来一局', 'Play again'],

    rulesText: [
      '按住投篮键，力气就往上涨；一松手，球就飞出去。按住画面也行，键盘上用空格。\n力气过了横线，投进算 3 分，不到算 2 分。力气条还是灰的，球就飞不到篮筐。\n滑块能改弧度，球会飞得更高或更平，不影响进球。\n时间到了就结束，投进越多，分数越高。',
      'Hold the key and the power rises; let go and the ball flies. You can hold the screen as well, or the space bar.\nPast the line on the meter a basket counts three, below it two. While the meter is grey, the ball falls short.\nThe slider bends the arc: higher or flatter, it falls in all the same.\nThe round ends with the time. More baskets score more.',
    ],
  },
  basketballProPage: {
    title: ['投篮高手', 'Hoops pro'],
    say: ['看准篮筐，松手投篮', 'Watch the hoop, then let go'],
    note: ['第 {n} 关，目标 {y} 分', 'Level {n}: {y} points to make'],
    diffEasy: ['入门', 'Easy'],
    diffEasyDesc: ['篮筐不动', 'Still hoop'],
    diffNormal: ['进阶', 'Medium'],
    diffNormalDesc: ['篮筐会走', 'It moves'],
    diffHard: ['高手', 'Hard'],
    diffHardDesc: ['还会起风', 'And wind'],
    goal: ['目标 {y}', 'Goal {y}'],
    windLeft: ['风往左吹 {n}', 'Wind to the left, {n}'],
    windRight: ['风往右吹 {n}', 'Wind to the right, {n}'],

    passed: ['第 {n} 关过了', 'Level {n} is done'],
    failed: ['这关没过', 'Not this time'],
    passedMessage: ['目标 {y} 分，命中率 {n}%', '{y} points to make, {n}% on target'],
    failedMessage: ['离目标还差 {n} 分', '{n} {n:point|points} short of the goal'],

    rulesText: [
      '按住蓄力，松手投篮，球飞向松手那一刻的篮筐。\n篮筐会走的时候，等它往中间走再松手。起风时球会偏一点。\n力气过了横线，投进算 3 分，不到算 2 分。力气条还是灰的，球就飞不到篮筐。\n每关的目标比上一关多 30 分。过了关，命中率 60% 以上两颗星，80% 以上三颗星。',
      'Hold to charge and let go to throw: the ball flies to where the hoop is at that moment.\nWhen the hoop moves, let go while it is on its way to the middle. The wind turns the ball a little.\nPast the line on the meter a basket counts three, below it two. While the meter is grey, the ball falls short.\nEach level asks for 30 points more. Pass it with 60% on target for two stars, with 80% for three.',
    ],
  },
})
