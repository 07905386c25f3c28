/*
 * Registers the wording of the sandbox page under one key, each entry a pair with the Chinese text
 * first and the English second. Names in braces are filled in by the caller, and a form such as
 * `{kinds:material|materials}` gives the singular and the plural for that number.
 */
import { defineTexts } from '@/utils/i18n'

// `fire_fuel`, `water_fire` and `seed_growth` are spelt like the reactions themselves, because the
// round builds their keys from the reaction's name; renaming one here alone leaves its notice
// without words. Points and seconds are typed into the sentences by hand: 60 seconds, 50 for a new
// material, 70, 55 and 90 for reactions, 2,000 at most. When the constants of the game change,
// `setupNote`, `tryKinds` and `rulesText` have to follow in both languages.
defineTexts({
  duckSandboxPage: {
    title: ['小鸭沙盒', 'Duck sandbox'],
    setupTitle: ['选一种材料，用手指画', 'Pick a material, paint with a finger'],
    setupNote: ['60 秒，看看什么碰到一起会有反应', 'Sixty seconds to find out what reacts'],

    materialSand: ['沙', 'Sand'],
    materialWater: ['水', 'Water'],
    materialStone: ['石', 'Stone'],
    materialWood: ['木', 'Wood'],
    materialFire: ['火', 'Fire'],
    materialOil: ['油', 'Oil'],
    materialPlant: ['草', 'Plant'],
    materialSeed: ['种子', 'Seed'],
    materialSteam: ['汽', 'Steam'],
    materialIce: ['冰', 'Ice'],
    materialAcid: ['酸', 'Acid'],
    materialMetal: ['铁', 'Metal'],
    toolErase: ['擦', 'Erase'],
    toolClear: ['清空', 'Clear'],
    toolShare: ['分享', 'Share'],
    toolShareLocal: ['点右上角，发给好友', 'Share it from the menu at the top'],
    finish: ['收工', 'Finish'],

    hudKinds: ['材料', 'Kinds'],
    time: ['时间', 'Time'],
    reactions: ['反应', 'Reactions'],
    cells: ['沙盒里的颗粒', 'Grains'],

    tryFirst: ['用手指在沙盒里画', 'Paint in the box'],
    tryFire: ['画点木头，再点把火', 'Paint some wood, then light it'],
    tryWater: ['给火浇点水', 'Now pour water on the fire'],
    trySeed: ['沙子上撒种子，再浇水', 'Put seeds on sand and water them'],
    tryKinds: ['每种新材料加 50 分', 'Each new material brings 50'],
    tryOthers: ['分数满了，再试试别的材料', 'Points are full. Try the other materials'],
    isFull: ['这局的分数满了，收工吧', "No more points this round. Let's finish"],
    fire_fuel: ['烧起来了，+{n}', "It's burning, +{n}"],
    water_fire: ['水灭了火，+{n}', 'Fire out, +{n}'],
    seed_growth: ['种子发芽了，+{n}', 'A seed grows, +{n}'],

    resultTimeoutTitle: ['时间到', "Time's up"],
    resultManualTitle: ['先玩到这里', 'That was your sandbox'],
    resultMessage: [
      '用了 {kinds} 种材料，有 {reactions} 次反应',
      '{kinds} {kinds:material|materials}, {reactions} {reactions:reaction|reactions}',
    ],

    rulesText: [
      '在下面选一种材料，用手指画进沙盒。沙子往下落，水会流，油浮在水上。\n每种新材料第一次用，加 50 分。\n火点着木头或油加 70 分，水灭火加 55 分，种子挨着沙和水发芽加 90 分。\n一局 60 秒，最多 2,000 分，也可以提前收工。',
      'Pick a material below and paint it into the box. Sand falls, water flows, oil floats on it.\nThe first use of each material brings 50.\nFire that spreads to wood or oil brings 70, water on fire 55, and a seed that grows beside sand and water 90.\nA round lasts 60 seconds and brings 2,000 points at most. You can finish sooner.',
    ],
  },
})
