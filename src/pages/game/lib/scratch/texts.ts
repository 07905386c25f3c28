/*
 * Registers the wording of the scratch card under scratchPage, each entry a pair with Chinese
 * first and English second. useScratch looks up several of these by key, so a renamed key must be
 * renamed there as well. The three cards a day named in the texts go with CARDS_A_DAY in
 * useScratch, and nothing but care keeps the two equal.
 */
import { defineTexts } from '@/utils/i18n'

// thanksToast is both a text key and one of the values of outcome in useScratch.
defineTexts({
  scratchPage: {
    title: ['刮刮乐', 'Scratch card'],
    line: ['每张都有奖', 'Every card wins'],
    chancesLeft: ['今天还剩', 'Left today'],
    totalPoints: ['一共刮到', 'Won in all'],
    winCount: ['中了几次', 'Wins'],
    canvasHint: ['刮开看看', 'Scratch me'],
    scratchHint: ['点下面的按钮，领一张卡', 'Take a card with the button below'],
    tomorrow: ['明天又有三张新的', 'Three new ones tomorrow'],
    rub: ['用手指刮开银层', 'Rub off the silver with your finger'],
    booking: ['正在揭晓', 'Uncovering it'],
    won: ['奖品是你的了', 'The prize is yours'],
    startScratch: ['领一张', 'Take a card'],
    again: ['再来一张', 'Another card'],
    scratchFirst: ['先刮开这张', 'Scratch this one first'],
    noChances: ['今天的卡刮完了，明天再来', 'No cards left today, come back tomorrow'],
    winRecords: ['中奖记录', 'My prizes'],
    rulesTitle: ['怎么玩', 'How it works'],
    ruleLogin: ['登录后就能领卡', 'Log in to take a card'],
    ruleDailyTask: ['每天三张，不花金蛋', 'Three cards a day, for nothing'],
    rulePrizes: [
      '优惠券马上到账；金蛋超出当天上限的，过几天自动到账',
      "Coupons are yours at once. Eggs above the day's limit follow by themselves in a few days",
    ],
    ruleAddress: ['没刮开的卡给你留着，明天也在', 'A card that you leave unscratched waits for you, tomorrow too'],
    winToast: ['中奖了', 'You won'],
    thanksToast: ['收到一张优惠券', 'A coupon is yours'],
    sharePromo: ['玩游戏赚金蛋', 'Play and earn gold eggs'],
  },
})
