import { defineTexts } from '@/utils/i18n'

defineTexts({
  duckMergePage: {
    title: ['合成大金蛋', 'Egg merge'],
    say: ['两颗一样的蛋，一碰就变大', 'Two eggs alike make a bigger one'],
    goal: ['合到 7 阶「金蛋王」', 'All the way to the king egg'],
    round: ['一局 {n} 秒，合得越大，金蛋越多', '{n} seconds. The bigger the egg, the more gold eggs'],
    free: ['今天还有 {n} 局免费，之后每局 {cost} 枚金蛋', '{n} free {n:round|rounds} left today, then {cost} gold eggs each'],
    cost: ['本局消耗 {n} 枚金蛋，合到 3 阶就有奖励', 'This round costs {n} gold eggs. Tier 3 already pays'],
    forFun: ['今天的金蛋已经赚满，接着玩不花金蛋', "You've earned all of today's eggs. More rounds are free"],
    startFor: ['花 {n} 枚金蛋开始', 'Start for {n} gold eggs'],
    againFor: ['再来一局，{n} 枚金蛋', 'Again, for {n} gold eggs'],

    highestLabel: ['最高阶', 'Largest'],
    leftLabel: ['剩余', 'Left'],
    seconds: ['{n}s', '{n}s'],
    none: ['—', '—'],
    tierShort: ['{n} 阶', 'Tier {n}'],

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
    best: ['最高合出了{name}', 'Your largest was the {name} egg'],
    nothing: ['合到 3 阶就有金蛋，下次快点放', 'A tier 3 egg pays. Drop them faster next time'],

    shareTitle: ['我合出了{name}，得分 {score}', 'I made the {name} egg, {score} points'],
    sharePromo: ['90 秒，合出大金蛋', 'Merge the biggest egg in 90 seconds'],
    shareNote: ['合出了{tier}，得分 {score}', '{tier} egg, {score} points'],
    shareNoteHint: ['{seconds} 秒，看你能合多大', '{seconds} seconds. How big can you go?'],
    shareMetaCost: ['每局 {cost} 枚金蛋', '{cost} gold eggs a round'],
    shareMetaRound: ['一局 {seconds} 秒', '{seconds} seconds'],

    rulesText: [
      '左右拖动对准，松手放下一颗小蛋。同阶的两颗一碰，就合成大一阶的。\n一共 7 阶：铜蛋、银蛋、金蛋、宝石蛋、皇冠蛋、王者蛋、金蛋王。\n合到 3 阶得 5 枚金蛋，5 阶再得 20 枚，7 阶再得 100 枚。\n每局 90 秒。蛋在红线上面停 1.5 秒，这局就结束，合出来的奖励照样给。\n每天前 2 局免费，之后每局 10 枚金蛋；中途离开没有奖励，花掉的不退。',
      'Drag to aim and let go to drop a little egg. Two of the same tier that touch become one of the next.\nThere are seven: copper, silver, gold, gem, crown, royal and the king egg.\nTier 3 brings 5 gold eggs, tier 5 another 20, tier 7 another 100.\nA round lasts 90 seconds. When an egg lies above the red line for 1.5 seconds it ends, and what you reached still pays.\nTwo rounds a day are free, further ones cost 10 gold eggs. Whoever leaves gets nothing, and the price is not given back.',
    ],
  },
})
