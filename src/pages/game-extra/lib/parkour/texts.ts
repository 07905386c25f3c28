import { defineTexts } from '@/utils/i18n'

defineTexts({
  parkourPage: {
    title: ['跑酷挑战', 'Parkour'],
    note: ['砖块和仙人掌都要跳过去', 'Jump over blocks and cacti'],
    distance: ['距离', 'Distance'],
    coins: ['金币', 'Coins'],
    tapHint: ['点击跳跃躲避障碍', 'Tap to jump over what comes'],
    gameOver: ['跑酷结束', 'The run is over'],
    resultSummary: ['距离: {d}m | 金币: {c}', '{d} m and {c} {c:coin|coins}'],
    restart: ['再来一局', 'Run again'],
    rulesTitle: ['游戏规则', 'Rules'],
    rulesBody: [
      '1. 点击屏幕让角色跳跃\n2. 躲避路上的障碍物\n3. 收集金币获得金蛋\n4. 碰到障碍物扣一条命\n5. 跑得越远得分越高',
      '1. Tap the screen to jump\n2. Dodge what stands in the way\n3. Collect coins: each is 10 points towards gold eggs\n4. Each hit costs one of three lives\n5. The further you run, the higher your score',
    ],
    gotIt: ['知道了', 'Got it'],
  },
})
