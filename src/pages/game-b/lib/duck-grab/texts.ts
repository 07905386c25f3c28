/*
 * Registers the words of the game under `duckGrabPage`, each as a pair of Chinese and English. It
 * exports nothing: importing it for its effect is enough, as `useDuckGrab.ts` does before its
 * texts are asked for. Names in braces are filled in by the caller, such as `sec` in `stunTip`.
 */
import { defineTexts } from '@/utils/i18n'

// The maps in `levels.ts` refer to their names and descriptions by these keys, so renaming one
// means changing both. The rules spell out numbers that the code keeps elsewhere: 10 and 5 points,
// two peels, 1.4 seconds. They do not follow when those constants change.
defineTexts({
  duckGrabPage: {
    title: ['小鸭抢蛋', 'Duck grab'],
    setupTitle: ['两个人，一部手机', 'Two players, one phone'],
    setupNote: ['面对面坐，一分钟里抢得多的赢', 'Face each other. Most points in a minute wins'],
    mapFlat: ['草地', 'Meadow'],
    mapFlatDesc: ['一片平地', 'Wide open'],
    mapCrates: ['木箱', 'Crates'],
    mapCratesDesc: ['能躲能挡', 'Take cover'],
    mapBelts: ['小溪', 'Brooks'],
    mapBeltsDesc: ['顺水漂走', 'They carry you'],

    playerBottom: ['橙鸭', 'Orange'],
    playerTop: ['蓝鸭', 'Blue'],
    zoneLine: ['{name} {score} 分 · 香蕉皮 {peel}', '{name} {score} · {peel} {peel:peel|peels}'],
    throwPeel: ['扔香蕉皮', 'Throw a peel'],
    peelTip: ['香蕉皮', 'Peel'],
    stunTip: ['晕 {sec} 秒', 'Dizzy {sec} s'],

    timeLabel: ['时间', 'Time'],
    gapLabel: ['差距', 'Gap'],
    grabsLabel: ['抢到', 'Grabbed'],
    hitsLabel: ['砸中', 'Hits'],

    resultWin: ['橙鸭赢了', 'Orange wins'],
    resultLose: ['蓝鸭赢了', 'Blue wins'],
    resultDraw: ['打成平手', "It's a draw"],
    resultLine: ['橙鸭 {p1} 分，蓝鸭 {p2} 分，{map}', 'Orange {p1}, Blue {p2}, {map}'],
    resultHint: ['换边再来一局？', 'Swap sides and play again?'],
    otherMap: ['换张地图', 'Another map'],

    rule1: [
      '手机放在中间，两个人面对面。左边的方向键管走，右边的大键扔香蕉皮。',
      'Put the phone between you. The pad steers your duck, the big key throws a peel.',
    ],
    rule2: ['金蛋 10 分，星星 5 分，一分钟后分多的赢。', 'An egg is 10 points, a star 5. Most points after a minute wins.'],
    rule3: ['捡到香蕉皮先拿着，最多两块。', 'Peels go into your wing, two at most.'],
    rule4: [
      '扔出去直直飞向对面，砸中就晕 1.4 秒。走开就躲过了。',
      'A thrown peel flies straight at your rival and makes them dizzy for 1.4 seconds. Step aside and it misses.',
    ],
    rule5: ['中间那一条两边都能去，再往前就过不去了。', 'Both may enter the strip in the middle, but nobody goes beyond.'],
    rule6: [
      '结算看两人里高的那个分，记在这部手机登录的账号上。',
      'The higher score is the one that counts, for the account on this phone.',
    ],
  },
})
