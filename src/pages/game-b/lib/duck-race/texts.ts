/*
 * Registers the words of the duck race under `duckRacePage`, each as a pair with Chinese first and
 * English second. Nothing is exported: importing the module is what makes the texts known, so it
 * has to run before one of them is looked up. Names in braces are places for values, and the same
 * names must stand in both languages. Where English needs it, a brace also holds two forms of a
 * word, as in `{laps:lap|laps}`; Chinese does without.
 */
import { defineTexts } from '@/utils/i18n'

// Some keys are used by name elsewhere: `trackSunny`, `trackRiver` and `trackRidge` are the values
// a track's `name` may have, so renaming one means changing the tables and their type as well. The
// rules tell numbers that the code keeps on its own: three rivals, three laps, 75 seconds, prizes
// for two places and at most 2,000 points. None of them is filled in, so a change to those
// constants has to be repeated here in both languages. `nextLap` and `lastLap` likewise fit a race
// of exactly three laps.
defineTexts({
  duckRacePage: {
    title: ['小鸭赛车', 'Duck race'],
    pick: ['选对手和赛道', 'Pick rivals and a track'],
    best: ['最佳 {score}', 'Best {score}'],

    trackSunny: ['暖阳环道', 'Sunny loop'],
    trackSunnyNote: ['长直道多，弯心宽，适合练习漂移出弯', 'Long straights and wide bends: good for learning to drift'],
    trackRiver: ['河湾 S 线', 'River bends'],
    trackRiverNote: ['连续 S 弯，直道短，漂移蓄力窗口更密集', 'One bend after the other, with many chances to drift'],
    trackRidge: ['云脊折线', 'Cloud ridge'],
    trackRidgeNote: ['折弯与短直道切换频繁，线路选择差异最大', 'Sharp turns and short straights: your line counts most here'],
    trackFacts: ['{length} 米 · {boxes} 个道具箱', '{length} m · {boxes} boxes'],

    difficultyNovice: ['新手', 'Novice'],
    difficultyNoviceNote: ['电脑车速度较慢、失误率较高、道具出现较少', 'Slow rivals that err often, and few items'],
    difficultyAdvanced: ['进阶', 'Advanced'],
    difficultyAdvancedNote: ['电脑车速度与线路更稳，道具使用更积极', 'Steadier rivals that make more of their items'],
    difficultyExpert: ['高手', 'Expert'],
    difficultyExpertNote: ['电脑车更快、失误更少，抢道具频率最高', 'Faster rivals with few mistakes, first at every box'],

    hudTrack: ['赛道', 'Track'],
    hudPlace: ['名次', 'Place'],
    hudLap: ['圈数', 'Lap'],
    hudTime: ['时间', 'Time'],
    hudSpeed: ['速度', 'Speed'],
    hudCharge: ['漂移蓄力', 'Drift charge'],

    statusNormal: ['点左右换位置，按住漂移', 'Tap a side to steer, hold to drift'],
    statusBoost: ['加速中', 'Boosted'],
    statusDisrupt: ['被捣乱了，慢一会儿', 'Pranked: slow for a moment'],
    statusShield: ['护盾开着', 'Shield up'],
    statusDrift: ['漂移中，再按一会儿', 'Drifting: hold on'],
    statusStraight: ['到了弯道，漂移才攒劲', 'Drifts charge in bends'],
    statusCharged: ['攒够了，松开就冲刺', 'Let go to boost'],

    drift: ['漂移', 'Drift'],
    useItem: ['用道具：{item}', 'Use: {item}'],
    itemBoost: ['加速', 'Boost'],
    itemDisrupt: ['捣乱', 'Prank'],
    itemShield: ['护盾', 'Shield'],
    itemNone: ['道具箱', 'Item'],

    nextLap: ['第二圈', 'Lap two'],
    lastLap: ['最后一圈', 'Last lap'],
    toastDisrupted: ['有对手捣乱', 'A rival pranked you'],
    toastBlocked: ['护盾挡住了捣乱', 'Your shield took it'],
    toastNobody: ['前面没有鸭子，捣乱落空了', 'Nobody ahead to prank'],
    toastHit: ['前面的鸭子慢下来了', 'The duck ahead slows down'],

    resultFinishTitle: ['第 {place} 名', 'Place {place}'],
    resultTimeoutTitle: ['时间到', "Time's up"],
    resultMessageFinish: ['最快一圈 {lap} 秒，漂移冲刺 {drifts} 次', 'Best lap {lap} s, {drifts} drift {drifts:boost|boosts}'],
    resultMessageTimeout: [
      '跑完 {laps} 圈，第 {place} 名，捡到 {items} 个道具',
      '{laps} {laps:lap|laps} done, place {place}, {items} {items:item|items}',
    ],

    rulesText: [
      '点屏幕左边或右边，小鸭就往那边让一点；不点，它自己沿着路跑。\n在弯道里按住「漂移」攒劲，攒到一半以上再松开，就会冲刺。漂移时会往一边滑，撞到路边就白攒了，还要慢一阵。\n撞到道具箱，可能拿到加速、捣乱或护盾，点左下的按钮用掉；手里还有的，会被新的换掉。捣乱会让前面一只鸭子慢下来，护盾能挡住它。\n对手是三只电脑小鸭，75 秒内跑完三圈。\n稳跑：贴中线稳跑，少漂移，失误率低。\n抢道：主动切线并频繁漂移，速度上限更高。\n控场：均衡线路，优先抢箱并保护优势。\n漂移冲刺、捡道具都加分；用过冲刺或道具的路段也加分，光跟着路跑不算。前两名另外加分，最多 2,000 分。',
      'Tap the left or right side to move over; otherwise the duck follows the road by itself.\nHold "Drift" in a bend to charge, and let go when it is more than half full: off you go. A drift slides to one side; whoever hits the edge loses the charge and much speed.\nBoxes may hold a boost, a prank or a shield; use it with the key on the left, or the next one replaces it. A prank slows the duck ahead, and a shield takes one.\nYour rivals are three computer ducks. Finish three laps within 75 seconds.\nThe steady one keeps to the middle, drifts little and rarely errs.\nThe pushy one cuts across, drifts a lot and is the fastest.\nThe cunning one goes for the boxes and guards its lead.\nDrift boosts and boxes score, and so do the stretches on which you used one; just following the road does not. The first two places score on top: up to 2,000 points.',
    ],
  },
})
