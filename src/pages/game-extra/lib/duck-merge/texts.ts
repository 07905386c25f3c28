/*
 * Registers the words of the merging game, each as a pair of Chinese and English, under keys that
 * begin with `duckMergePage`. It exports nothing: `useDuckMerge.ts` imports it for this effect
 * alone. Names in braces are places for values that the caller hands to `t`, as `n` and `eggs` for
 * the prizes painted in the pool.
 */
import { defineTexts } from '@/utils/i18n'

// The names from `copper` to `king` are reached through keys that `levels.ts` puts together, so a
// renamed one must change there too. `sharePromo` has the 90 seconds written out and `nothing` the
// tier 3, so they have to follow `ROUND_SECONDS` and the tier from which a round counts as won.
defineTexts({
  duckMergePage: {
    title: ['合成大金蛋', 'Egg merge'],
    say: ['同阶两蛋相碰即合成，7 阶「金蛋王」等你合成', 'Two eggs alike make a bigger one, up to the king egg'],
    goal: ['合到金蛋王', 'All the way to the king egg'],
    start: ['开始游戏', 'Start'],
    round: ['一局 {n} 秒，合得越大，金蛋越多', '{n} seconds. The bigger the egg, the more gold eggs'],
    free: ['本局消耗 {cost} 蛋（今日前 {n} 局免费）', '{cost} gold eggs a round ({n} free {n:round|rounds} left today)'],
    cost: ['本局消耗 {n} 蛋', 'This round costs {n} gold eggs'],
    noCanvas: ['画布初始化失败', 'Not ready yet. Tap again'],
    forFun: ['现在玩不花金蛋', 'Rounds are free at the moment'],
    toHall: ['返回游戏中心', 'Back to the games'],
    againFor: ['再来一局，{n} 枚金蛋', 'Again, for {n} gold eggs'],

    highestLabel: ['最高阶', 'Largest'],
    leftLabel: ['剩余', 'Left'],
    seconds: ['{n}s', '{n}s'],
    none: ['—', '—'],
    prize: ['{n}阶 +{eggs}蛋', 'Tier {n} +{eggs}'],

    copper: ['铜蛋', 'Copper'],
    silver: ['银蛋', 'Silver'],
    gold: ['金蛋', 'Gold'],
    gem: ['宝石蛋', 'Gem'],
    crowned: ['皇冠蛋', 'Crown'],
    royal: ['王者蛋', 'Royal'],
    king: ['金蛋王', 'King'],

    doneTitle: ['合成完成', 'Well merged'],
    timeTitle: ['时间到', "Time's up"],
    fullTitle: ['蛋池满了', 'The pool is full'],
    best: ['最高阶 {name}', 'Your largest was the {name} egg'],
    nothing: ['合到 3 阶就有金蛋，下次快点放', 'A tier 3 egg pays. Drop them faster next time'],

    shareTitle: ['我合出了{name}，得分 {score}', 'I made the {name} egg, {score} points'],
    sharePromo: ['90 秒，合出大金蛋', 'Merge the biggest egg in 90 seconds'],
    shareNote: ['合出了{tier}，得分 {score}', '{tier} egg, {score} points'],
    shareNoteHint: ['{seconds} 秒，看你能合多大', '{seconds} seconds. How big can you go?'],
    shareMetaCost: ['每局 {cost} 枚金蛋', '{cost} gold eggs a round'],
    shareMetaRound: ['一局 {seconds} 秒', '{seconds} seconds'],
  },
})
