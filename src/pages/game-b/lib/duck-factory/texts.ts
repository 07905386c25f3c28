/*
 * Puts the words of the game into the shared text table, in Chinese first and English second. It
 * works by being imported: nothing is exported, and the call must have run before a text is asked
 * for. The game then names a text by its path, such as `duckFactoryPage.missingFmt`, and hands
 * over the values for its braces. The equipment table refers to the machine names here by key.
 */
import { defineTexts } from '@/utils/i18n'

// Names in braces must match the values that callers pass: `eggs` for a tap, `n` for what is
// missing. A form such as `{n:egg|eggs}` holds the singular and the plural. The 2,000 points in
// the rules are plain text and have to follow `maxRoundScore` by hand.
defineTexts({
  duckFactoryPage: {
    title: ['小鸭工厂', 'Duck factory'],
    setupTitle: ['点鸭窝，收鸭蛋', 'Tap the nest, collect eggs'],
    setupNote: ['攒够蛋就添设备，蛋会自己来', 'Buy machines and eggs come by themselves'],

    equipmentManual: ['巧手', 'Hands'],
    equipmentManualNote: ['每点一下，蛋更多', 'More eggs a tap'],
    equipmentIncubator: ['孵蛋机', 'Incubator'],
    equipmentIncubatorNote: ['自己下蛋', 'Lays by itself'],
    equipmentFeed: ['喂食机', 'Feeder'],
    equipmentFeedNote: ['让两台机器下得更多', 'Makes both machines lay more'],
    equipmentAuto: ['流水线', 'Egg line'],
    equipmentAutoNote: ['也自己下蛋，贵一些', 'Lays too, for a higher price'],

    levelFmt: ['{level} 级', 'Lv. {level}'],
    yieldFmt: ['每下 {n}', '{n} a tap'],
    rateValueFmt: ['每秒 {n}', '{n} a second'],
    multiplierFmt: ['产量 ×{n}', 'Eggs ×{n}'],
    maxed: ['满级', 'Top'],
    isMaxed: ['已经升到顶了', 'This is as good as it gets'],
    missingFmt: ['还差 {n} 个蛋', '{n} more {n:egg|eggs} needed'],

    eggs: ['蛋', 'Eggs'],
    rate: ['每秒', 'A second'],
    offline: ['离开时每秒', 'While away'],
    totalLevel: ['设备总级数', 'Levels in all'],
    scoreUnit: ['每个蛋得分', 'Points an egg'],
    tapGainFmt: ['+{eggs}', '+{eggs}'],
    tapCriticalFmt: ['双倍 +{eggs}', 'Double +{eggs}'],

    subRunning: ['点鸭窝收蛋', 'Tap the nest'],
    canBuy: ['蛋够了，升级一台设备', 'Enough eggs for an upgrade'],
    tryMachines: ['分数满了，设备还能再升几级', 'Points are full. Try a few more machines'],
    isFull: ['这局的分数满了，收工吧', "No more points this round. Let's finish"],
    subPaused: ['工厂歇一会儿', 'The factory rests'],
    finish: ['收工', 'Finish'],

    resultTitle: ['今天收工', "That's a day's work"],
    resultMessage: [
      '产了 {eggs} 个蛋，设备一共升了 {levels} 级',
      '{eggs} {eggs:egg|eggs} laid, {levels} {levels:level|levels} of machines',
    ],
    scored: ['得分的蛋', 'Eggs that counted'],

    rulesText: [
      '点鸭窝就有蛋，偶尔一下顶两下。\n用蛋升级设备：孵蛋机和流水线自己下蛋，喂食机让它们下得更多。\n每个蛋都有分，设备级数越高，分越多。\n一局最多 2,000 分，什么时候收工由你定。',
      'Tap the nest for eggs. Now and then a tap counts twice.\nSpend them on machines: the incubator and the egg line lay by themselves, the feeder makes them lay more.\nEach egg brings points, more with better machines.\nA round brings 2,000 points at most. You decide when to finish.',
    ],
  },
})
