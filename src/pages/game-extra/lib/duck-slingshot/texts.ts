import { defineTexts } from '@/utils/i18n'

defineTexts({
  duckSlingshotPage: {
    title: ['鸭弹射', 'Duck slingshot'],
    setupNote: ['拉住鸭蛋往后拖，松手就飞出去', 'Pull the egg back and let go'],
    levels: ['选关', 'Levels'],
    selectLevel: ['选择关卡', 'Choose a level'],
    levelFmt: ['第 {n} 关', 'Level {n}'],
    levelBestFmt: ['最佳 {n} 星', 'Best: {n} {n:star|stars}'],
    levelEmptyBest: ['尚未通关', 'Not cleared yet'],
    start: ['开始弹射', 'Start'],

    hudScore: ['得分', 'Score'],
    hudShots: ['弹丸', 'Eggs'],
    hudTargets: ['目标', 'Targets'],
    hudLevel: ['关卡', 'Level'],
    hudStars: ['最佳星级', 'Best stars'],
    hudValueFmt: ['{n}/3', '{n}/3'],

    readyHint: ['按住鸭蛋，往后拖', 'Hold the egg and pull it back'],
    dragHint: ['再拉远一点', 'A little further'],
    aimFmt: ['力度 {power}% · 角度 {angle}°', 'Power {power}% · Angle {angle}°'],
    flyingHint: ['鸭蛋飞行中', 'There it goes'],
    settledHint: ['调整角度和力度再试一次', 'Try another angle or more power'],

    pausedTitle: ['弹射已暂停', 'Paused'],
    quitTitle: ['结束本局？', 'End this round?'],
    quitContent: ['会按现在的进度结算', 'It is settled as it stands now'],
    quitConfirm: ['结束', 'End it'],
    quitCancel: ['继续弹射', 'Play on'],

    rulesText: [
      '按住鸭蛋往后拖，拖远一点再松手，它就朝反方向飞出去，虚线是它要走的路。\n木箱要打两下，用力撞一下也会碎；水晶一碰就碎；铁块打不碎，可以借它反弹。\n每关三枚鸭蛋，打碎全部木箱和水晶就过关：用一枚得三星，两枚得二星，三枚得一星。\n打碎东西、过关和星星都有分。',
      'Hold the egg, pull it well back and let go: it flies the other way, along the dotted line.\nCrates take two hits, or one hard one. Crystals break at a touch. Iron never breaks, but eggs bounce off it.\nYou have three eggs a level to break all crates and crystals: three stars with one egg, two with two, one with three.\nWhat breaks scores, and so do clearing the level and its stars.',
    ],

    resultWinTitle: ['通关成功', 'Level cleared'],
    resultLoseTitle: ['弹丸用尽', 'Out of eggs'],
    resultWinCopyFmt: ['第 {level} 关完成，获得 {stars} 星', 'Level {level} done with {stars} {stars:star|stars}'],
    resultLoseCopyFmt: [
      '第 {level} 关还剩 {n} 个目标，再调整一次角度和力度',
      '{n} {n:target|targets} left in level {level}. Try another angle',
    ],
    resultShots: ['用了鸭蛋', 'Eggs used'],
    resultTargets: ['击碎', 'Broken'],
    starsFmt: ['{n} 星', '{n} ★'],
    again: ['再弹一次', 'Once more'],
  },
})
