import { defineTexts } from '@/utils/i18n'

defineTexts({
  greedyDuckPage: {
    title: ['贪吃鸭', 'Greedy duck'],
    setupTitle: ['滑一滑，带小鸭找吃的', 'Swipe to lead the ducks'],
    setupNote: ['撑过 90 秒就赢，别撞墙，别撞自己人', 'Last 90 seconds without a crash'],
    bestFmt: ['最佳 {n} 分', 'Best {n}'],

    difficultyCozy: ['悠闲', 'Cosy'],
    difficultyCozyNote: ['慢慢游，看得清', 'Slow, with time to look'],
    difficultyBrisk: ['轻快', 'Brisk'],
    difficultyBriskNote: ['稍快一点，刚刚好', 'A little faster'],
    difficultySharp: ['敏捷', 'Sharp'],
    difficultySharpNote: ['转弯要早一点', 'Turn early'],
    difficultyBlitz: ['闪电', 'Blitz'],
    difficultyBlitzNote: ['眨眼就到边上了', 'The edge comes in a blink'],

    mapPlaza: ['广场', 'Plaza'],
    mapPlazaNote: ['空空荡荡，放心游', 'Nothing in the way'],
    mapCanyon: ['峡谷', 'Canyon'],
    mapCanyonNote: ['两道墙，四块石头', 'Two walls and four rocks'],
    mapGateway: ['传送门', 'Gateway'],
    mapGatewayNote: ['进一个门，从对角出来', 'In at one corner, out at the other'],

    foodFruit: ['水果', 'Fruit'],
    foodEgg: ['鸭蛋', 'Egg'],
    foodStar: ['星星', 'Star'],
    powerDash: ['加速', 'Dash'],
    powerPhase: ['穿墙', 'Through walls'],
    powerSlow: ['慢动作', 'Slow motion'],

    lengthLabel: ['队伍', 'Ducks'],
    timeLabel: ['时间', 'Time'],
    eatenLabel: ['吃到', 'Eaten'],
    comboLabel: ['最长连吃', 'Best streak'],
    targetFirst: ['往哪边滑，小鸭就往哪边走', 'Swipe, and the duck sets out'],
    targetIdle: ['带着小鸭去吃东西', 'Lead the ducks to the food'],
    effectFmt: ['{name} {n} 秒', '{name} {n} s'],
    ate: ['{food} +{points}', '{food} +{points}'],
    ateCombo: ['{food} +{points}，连吃 {n} 个', '{food} +{points}, {n} in a row'],
    powerToast: ['{name} {n} 秒', '{name} for {n} s'],
    portalToast: ['从另一头出来了', 'Out at the other end'],
    wrapToast: ['穿墙到对面', 'Through the wall'],

    resultTitleWin: ['吃饱喝足', 'Well fed'],
    resultTitleLose: ['哎呀，撞上了', 'Ouch'],
    resultTimeUp: ['撑满 90 秒，一只都没撞', '90 seconds without a crash'],
    resultWall: ['撞到了墙，早一点转弯', 'That was the edge. Turn a little sooner'],
    resultObstacle: ['撞到了石头，早一点转弯', 'That was a rock. Turn a little sooner'],
    resultSelf: ['撞到了自己的队伍', 'You ran into your own ducklings'],
    resultLose: ['再来一次就熟了', 'Try again'],

    rulesText: [
      '在画面上滑一滑，或者按方向键，小鸭就出发、转弯。它不会停，也不能掉头。\n水果 10 分，鸭蛋 15 分，星星 25 分；每吃一个，身后就多一只小鸭，星星多两只。\n2.6 秒内接着吃，分数越来越高，最多两倍。\n闪电加速，盾牌能穿过石头和墙，月亮让小鸭慢下来。\n撞到墙、石头或自己的队伍就结束，撑过 90 秒就赢。',
      'Swipe, or use the arrows, and the duck sets out and turns. It never stops and cannot turn back.\nFruit is worth 10 points, an egg 15, a star 25. Each adds a duckling, a star two.\nEat again within 2.6 seconds for more points, up to double.\nLightning speeds you up, the shield leads through rocks and edges, the moon slows you down.\nAn edge, a rock or your own ducklings end the round. Last 90 seconds to win.',
    ],
  },
})
