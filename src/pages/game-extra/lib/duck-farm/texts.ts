import { FARM_GOODS } from '@/game-kit/rules/duck-farm'
import { defineTexts } from '@/utils/i18n'

defineTexts({
  duckFarmPage: {
    ...Object.fromEntries(Object.entries(FARM_GOODS).map(([code, { name }]) => [code, name])),
    title: ['小鸭农场', 'Duck farm'],
    rulesText: [
      '领养一只小鸭，它就开始下蛋：4 小时一枚，关掉页面也不停。\n窝里最多放 6 枚，满了就先歇着，收了再接着下。\n每收一枚蛋，得 1 枚金蛋，算在每天玩游戏能得的金蛋里。\n饲料、鸭窝和装饰各能升级一次，每升一次，下一枚蛋快半小时。\n把鸭窝分享给朋友，朋友喂一次能得 2 枚金蛋，每天最多喂三家。',
      'Adopt a duck and it begins to lay: an egg every 4 hours, also while you are away.\nThe nest holds 6. When it is full the duck rests until you collect.\nEach egg brings you 1 gold egg, within what games can bring a day.\nFeed, nest and trimmings can each be improved once, and each makes the next egg half an hour quicker.\nShare your farm: a friend who feeds the duck gets 2 gold eggs, on up to three farms a day.',
    ],
    shareTitle: ['我的鸭窝正在产金蛋，来帮我喂养', 'My duck is laying gold eggs. Come and feed it!'],

    figureNest: ['窝里的蛋', 'In the nest'],
    figureSpeed: ['速度', 'Speed'],
    figureEggs: ['我的金蛋', 'Gold eggs'],
    speed: ['{n} 小时/蛋', '{n} h an egg'],

    loading: ['去鸭窝看看…', 'On the way to the nest…'],
    failed: ['鸭窝加载失败', "Your farm didn't load"],
    failedNote: ['小鸭和蛋都好好的', 'Duck and eggs are safe'],
    retry: ['重试', 'Try again'],
    empty: ['鸭窝还空着', 'No duck here yet'],
    emptyNote: ['领养一只，几小时下一枚金蛋', 'A duck lays a gold egg every few hours'],
    adopt: ['领养小鸭', 'Adopt a duck'],
    waiting: ['小鸭正在下蛋', 'Your duck is laying'],
    waitingNote: ['离开也不停，回来再收', 'It goes on while you are away'],
    ready: ['有 {n} 枚金蛋可以收', '{n} gold {n:egg|eggs} for you'],
    readyNote: ['窝里还能放 {n} 枚', 'Room for {n} more'],
    fullNote: ['窝满了，收了才接着下', 'The nest is full: collect them so that it lays again'],
    spent: ['今天的蛋下完了', 'No more eggs today'],
    spentNote: ['明天接着下', 'It lays again tomorrow'],
    collect: ['收蛋', 'Collect'],
    collected: ['收到 {n} 枚金蛋', '{n} gold {n:egg|eggs} collected'],
    notCollected: ['没有收到蛋', 'No eggs collected'],
    notBought: ['没有买成', 'Nothing was bought'],
    movedIn: ['小鸭已入住鸭窝', 'Your duck has moved in'],

    nextEgg: ['下一枚蛋', 'The next egg'],
    nextTime: ['还要 {time}', 'In {time}'],
    nextFull: ['等你收蛋', 'Waits until you collect'],
    nextNobody: ['等小鸭住进来', 'Waits for a duck'],
    hours: ['{h} 小时 {mm} 分', '{h} h {mm} min'],

    upgrades: ['升级鸭窝', 'Improve'],
    upgradesNote: ['每升一级，下一枚蛋快半小时', 'Each makes the next egg half an hour quicker'],
    feedNote: ['提升鸭鸭活力', 'Keeps the duck lively'],
    nestNote: ['优化休息环境', 'A better place to rest'],
    decorNote: ['让鸭窝更有生气', 'Makes the nest a home'],
    bought: ['已升级', 'Improved'],
    adoptFirst: ['先领养小鸭', 'Adopt first'],

    ducks: ['换只小鸭', 'Ducks'],
    ducksNote: ['换个模样，下蛋一样快', 'Another look, and just as many eggs'],
    common: ['跑跑鸭', 'Running duck'],
    shown: ['住在窝里', 'In the nest'],
    chosen: ['选好了', 'Chosen'],
    choose: ['换上', 'Choose'],
    notForSale: ['这个暂时换不了', 'Not for sale at the moment'],

    friend: ['朋友的小鸭饿了', "Your friend's duck is hungry"],
    friendNote: ['喂一次，得 2 枚金蛋', 'Feed it for 2 gold eggs'],
    friendNest: ['朋友的鸭窝', "Your friend's nest"],
    feedIt: ['喂一喂', 'Feed it'],
    fed: ['喂养成功，获得 {n} 金蛋', 'Fed, and {n} gold {n:egg|eggs} for you'],
  },
})
