/*
 * Hands the dash's wording to the i18n helper as soon as the module is imported; it exports
 * nothing. Each entry is a pair, Chinese first and English second, and names in braces stand for
 * values that are filled in later.
 */
import { defineTexts } from '@/utils/i18n'

// The `difficulty…` keys are put together from the ids in the levels' table, so a search for their
// full names won't find that use. The 30 seconds, three crashes, 60 points and 2,000 points are
// written out here in both languages, and have to be changed along with the constants of the
// levels.
defineTexts({
  duckDashPage: {
    title: ['小鸭快跑', 'Duck dash'],
    say: ['点左右换道，躲栏杆，吃金蛋', 'Tap left or right to change lanes'],
    note: ['跑满 30 秒就赢，撞 3 次就停', 'Last 30 seconds. Three crashes end it'],
    difficultyCruise: ['慢跑', 'Jog'],
    difficultyCruiseNote: ['栏杆稀疏', 'Few barriers'],
    difficultySprint: ['冲刺', 'Sprint'],
    difficultySprintNote: ['栏杆更密', 'More of them'],
    difficultyStorm: ['狂奔', 'Storm'],
    difficultyStormNote: ['一眨眼就到', 'Blink and crash'],

    goldLabel: ['金蛋', 'Eggs'],
    timeLabel: ['时间', 'Time'],
    speedFmt: ['速度 {speed}', 'Speed {speed}'],
    speedLabel: ['速度', 'Speed'],
    perEventLabel: ['每次得分', 'Points each'],
    distanceLabel: ['距离', 'Distance'],
    metres: ['{n} 米', '{n} m'],

    statusBoost: ['加速中', 'Speeding up'],
    statusRecover: ['撞到了，缓一缓', 'Ouch! Catching breath'],
    laneLeft: ['左道', 'Left lane'],
    laneCenter: ['中道', 'Middle lane'],
    laneRight: ['右道', 'Right lane'],
    finish: ['结束这一局', 'End this run'],

    resultTimeoutTitle: ['跑完全程', 'You made it'],
    resultCrashTitle: ['撞了三次，歇会儿', 'Three crashes'],
    resultTitle: ['先跑到这里', 'That was your run'],
    resultMessageTimeout: ['跑了 {distance} 米，吃到 {gold} 个金蛋', '{distance} m and {gold} {gold:egg|eggs}'],
    resultMessageCrash: ['跑了 {distance} 米，下次早点换道', '{distance} m. Change lanes a little sooner'],

    rulesText: [
      '点画面的左边或右边，小鸭就换一条道，左右滑也可以。\n栏杆来之前换到空道上；撞一次会慢下来，撞三次就结束。\n金蛋每个 60 分，还会让小鸭快一阵。\n跑得越远、撑得越久，分数越高，一局最多 2,000 分。',
      'Tap the left or right half, or swipe, and the duck changes lanes.\nBe in a free lane before a barrier comes. A crash slows you down, and the third one ends the run.\nEach egg is worth 60 points and speeds you up for a moment.\nDistance and time count too, up to 2,000 points a run.',
    ],
  },
})
