/*
 * Registers the wording of the slingshot page as a side effect of being imported; nothing is
 * exported, so useDuckSlingshot.ts imports it by path alone. Each key under duckSlingshotPage
 * holds a pair, Chinese first and English second. The composable names a text by its full key,
 * such as 'duckSlingshotPage.startFail', or passes the group on through textsOf for the question
 * on leaving. Braces mark values that the caller hands over by name, so a placeholder and its
 * caller have to change together.
 */
import { defineTexts } from '@/utils/i18n'

// Figures such as 56 pixels, three eggs and 200 points are plain words here, not values passed in.
// SHORTEST_DRAG in useDuckSlingshot.ts is 56 as well, and a change there leaves dragHint and
// rulesText as they were. A form like {n:target|targets} chooses the English word by the number: n
// = 1 reads "1 target left", n = 2 "2 targets left". The step function sends targetRemainingFmt
// only while n is above 0. In rulesText both languages hold seven lines parted by \n, in the same
// order.
defineTexts({
  duckSlingshotPage: {
    title: ['鸭弹射', 'Duck slingshot'],
    sub: ['单机弹射闯关', 'Level by level, on your own'],
    setupKicker: ['拖拽皮筋，瞄准弹射', 'Pull, aim and let go'],
    setupTitle: ['三十关逐关推进，击碎全部目标', 'Thirty levels: break every target'],
    setupCopy: [
      '拖动鸭蛋拉紧皮筋，松手后按反向发射。方块需要命中两次，易碎物一次即破，铁块不可击碎但可用于反弹。',
      'Pull the egg back and let go: it flies the other way. Crates take two hits, crystals one. Iron never breaks, but eggs bounce off it.',
    ],
    setupHint: [
      '每关三枚鸭蛋。用一枚通关得三星，两枚得二星，三枚通关得一星。',
      'Three eggs a level: three stars with one egg, two with two, one with three.',
    ],
    compliance: ['单机 PvE · 无联网对战 · 无押注 · 无输赢分账', 'Single player · no wagers, no stakes'],
    levels: ['选关', 'Levels'],
    selectLevel: ['选择关卡', 'Choose a level'],
    levelFmt: ['第 {n} 关', 'Level {n}'],
    levelBestFmt: ['最佳 {n} 星', 'Best: {n} {n:star|stars}'],
    levelEmptyBest: ['尚未通关', 'Not cleared yet'],
    start: ['开始弹射', 'Start'],
    startFail: ['暂时无法开始弹射，请稍后再试', "The slingshot isn't ready. Please try again later"],

    hudScore: ['得分', 'Score'],
    hudShots: ['弹丸', 'Eggs'],
    hudTargets: ['目标', 'Targets'],
    hudLevel: ['关卡', 'Level'],
    hudStars: ['星级', 'Stars'],
    hudValueFmt: ['{n}/3', '{n}/3'],

    readyHint: ['按住鸭蛋并拖拽皮筋', 'Hold the egg and pull it back'],
    dragHint: ['拖拽超过 56 像素后松手发射', 'A little further, then let go'],
    dragReady: ['松手发射', 'Let go'],
    aimFmt: ['力度 {power}% · 角度 {angle}°', 'Power {power}% · Angle {angle}°'],
    flyingHint: ['鸭蛋飞行中', 'There it goes'],
    settledHint: ['调整角度和力度后再试一次', 'Try another angle or more power'],
    controlHint: ['拖拽方向的反方向就是发射方向', 'It flies the other way than you pull'],
    targetRemainingFmt: ['剩余目标 {n}', '{n} {n:target|targets} left'],

    pausedTitle: ['弹射已暂停', 'Paused'],
    pausedCopy: ['当前关卡状态已保留，继续后从原弹丸位置接着进行。', 'The level waits as it is: the egg flies on from where it was.'],
    restart: ['重新本关', 'Start this level again'],
    quitTitle: ['结束本局', 'End this round'],
    quitContent: ['提前离开会按当前进度静默结算，确定结束吗？', 'It is settled as it stands now. End it?'],
    quitConfirm: ['确定', 'End it'],
    quitCancel: ['继续弹射', 'Play on'],

    rulesTitle: ['鸭弹射规则', 'How to shoot'],
    rulesText: [
      '目标是用有限弹丸击碎关卡内全部可破坏目标，方块两击、易碎物一击、铁块不可破坏。\n按住鸭蛋拖拽皮筋，移动超过 56 像素后松手发射；拖拽方向的反方向就是发射方向。\n鸭蛋飞行受重力与空气阻力影响，虚线轨迹与实弹使用同一套固定步长物理积分。\n方块和易碎物被击碎后得分，铁块只用于反弹，不会增加得分或目标数。\n每关三枚弹丸。用一枚通关得三星，两枚得二星，三枚通关得一星。\n得分由击碎目标、通关和星级奖励组成；每个计分单位最多 200 分。\n仅单机 PvE：无联网对战、无房间撮合、无押注、无筹码、无输赢分账、无现金表达。',
      'Break everything that can break with the eggs you have. Crates take two hits, crystals one; iron never breaks.\nHold the egg, pull it well back and let go: it flies the other way.\nGravity and air slow it down. The dotted line shows just the way it will take.\nCrates and crystals score when they break. Iron brings nothing, and is there to bounce off.\nYou have three eggs a level: three stars with one egg, two with two, one with three.\nTargets, the cleared level and its stars score, up to 200 points at a time.\nYou play alone: no matches, no wagers, no stakes, no money.',
    ],

    resultWinTitle: ['通关成功', 'Level cleared'],
    resultLoseTitle: ['弹丸用尽', 'Out of eggs'],
    resultWinCopyFmt: ['第 {level} 关完成，本关获得 {stars} 星', 'Level {level} done with {stars} {stars:star|stars}'],
    resultLoseCopyFmt: [
      '第 {level} 关还剩 {n} 个目标，再调整一次角度与力度',
      '{n} {n:target|targets} left in level {level}. Try another angle',
    ],
    resultShotsFmt: ['使用 {n} 枚', '{n} {n:egg|eggs} used'],
    resultTargetsFmt: ['击碎 {done}/{total}', '{done}/{total} broken'],
    resultBestFmt: ['本关最佳 {n} 星', 'Best: {n} {n:star|stars}'],
    again: ['再弹一次', 'Once more'],
  },
})
