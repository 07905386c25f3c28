/*
 * Registers the words of the blind box page, Chinese first and English second, as soon as it is
 * imported. Some have gaps to fill, such as `{n}` for an amount of gold eggs and `{box}` for the
 * name of a box.
 */
import { defineTexts } from '@/utils/i18n'

// useBlindBox takes the name of the prize from `thanksPrize` when the server sends none.
defineTexts({
  blindBoxPage: {
    title: ['盲盒', 'Blind box'],
    myPoints: ['你有 {n} 枚金蛋', '{n} gold eggs'],
    guest: ['登录后开盒', 'Log in to open one'],
    say: ['挑一个，看看里面有什么', 'Pick one and see what is inside'],
    share: ['告诉朋友', 'Tell a friend'],
    copyShareLink: ['链接复制好了，发给朋友吧', 'Link copied. Send it to a friend'],
    bronzeName: ['铜盒', 'Bronze'],
    silverName: ['银盒', 'Silver'],
    goldName: ['金盒', 'Gold'],
    priceUnit: ['{n} 金蛋', '{n} gold eggs'],
    chancesOf: ['{box}概率', '{box} odds'],
    rareLabel: ['中奖率', 'Wins'],
    openingLoading: ['正在打开', 'Opening'],
    insufficientPoints: ['金蛋不够开这个盒子', "You don't have enough gold eggs for this box"],
    openTitle: ['你开出了', 'Inside was'],
    emptyTitle: ['这次是空的', 'The box was empty'],
    thanksPrize: ['谢谢参与', 'Not this time'],
    confirm: ['好', 'OK'],
    winnersTitle: ['刚刚开出', 'Just opened'],
    leaderboard: ['兑换排行榜', 'Exchange ranking'],
    sharePromo: ['玩游戏赚金蛋', 'Play and earn gold eggs'],
  },
})
