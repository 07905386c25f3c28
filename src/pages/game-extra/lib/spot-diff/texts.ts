import { defineTexts } from '@/utils/i18n'

defineTexts({
  spotDiffPage: {
    gameTitle: ['找不同', 'Spot the difference'],
    say: ['找出 5 处不同，淡圈不算', "Find 5 differences. Pale circles don't count"],
    goal: ['{s} 秒，找出 {n} 处不同', '{n} differences, {s} seconds'],
    note: ['找到一处加 100 分，点错减 10 分、少一颗心', '100 points for each. A wrong tap costs 10 and a heart'],
    originalLabel: ['原图', 'Model'],
    spotLabel: ['找不同', 'Tap here'],

    remainingLabel: ['剩余', 'Left'],
    diffsLeftValue: ['{n}处', '{n}'],
    timeLabel: ['时间', 'Time'],
    tapHint: ['点击找出两图不同之处', 'Tap what differs on the right'],
    found: ['找到一处', 'Found one'],
    missed: ['这里两边一样', 'No difference here'],
    otherSide: ['点右边的图', 'Tap the picture on the right'],

    winTitle: ['火眼金睛', 'Eagle eyes'],
    winMessage: ['5 处不同全找到了', 'You found all 5 differences'],
    gameOverTitle: ['游戏结束', 'Game over'],
    lostMessage: ['还有 {n} 处没找到', '{n} {n:difference|differences} left to find'],
    foundLabel: ['找到', 'Found'],

    rulesText: [
      '1. 左右两图中有5处不同\n2. 点击右侧不同的位置\n3. 点击正确位置得分\n4. 点击错误位置扣命\n5. 找出所有不同即可通关',
      '1. The two pictures differ in 5 places.\n2. Tap these places on the right.\n3. Each one that you find scores.\n4. A wrong tap costs a life.\n5. Find them all to win.',
    ],
  },
})
