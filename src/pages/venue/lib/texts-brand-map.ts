import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandMapIndexPage: {
    searchPlaceholder: ['搜品牌或门店', 'Search brands or stores'],
    shareTitle: ['Pembrik · 品牌地图', 'Pembrik · Brand map'],
    sharePromo: ['看看附近有什么店', 'See which stores are nearby'],
    shareCta: ['去逛逛', 'Look around'],
  },
  treasureHuntPage: {
    foundCount: ['{found}/{total}', '{found}/{total}'],
    itemsWord: ['件已找到', 'found'],
    timeLeft: ['剩余', 'Time left'],
    sceneArea: ['找一找', 'Look here'],
    findItems: ['要找的东西', 'What to find'],
    prizes: ['奖品', 'Prizes'],
    shareBtn: ['叫朋友一起找', 'Ask friends to join'],
    example: ['这是一个例子，寻宝还没有开放', "This is an example, the hunt isn't open yet"],
    soon: ['寻宝还没有开放', "The hunt isn't open yet"],
    rankTitle: ['排行榜', 'Ranking'],
    rankLabel: ['当前', 'You are'],
    found: ['已找到', 'Found'],
    places: {
      buildingA: ['建筑A', 'Building A'],
      buildingB: ['建筑B', 'Building B'],
      park: ['公园', 'Park'],
      fountain: ['喷泉', 'Fountain'],
      statue: ['雕塑', 'Statue'],
      shop: ['商店', 'Shop'],
    },
    gifts: {
      fifty: ['50金蛋', '50 gold eggs'],
      hundred: ['100金蛋', '100 gold eggs'],
      twoHundred: ['200金蛋', '200 gold eggs'],
      coupon: ['优惠券', 'Coupon'],
    },
    conditions: {
      fifty: ['完成3件', 'Find 3'],
      hundred: ['完成5件', 'Find 5'],
      twoHundred: ['完成全部', 'Find all'],
      coupon: ['排行榜前50', 'Top 50'],
    },
    shareCardTitle: ['一起去寻宝', 'Come treasure hunting'],
    shareCardPromo: ['找到宝贝得金蛋', 'Find things, get gold eggs'],
    shareCardNote: ['已找到 4 件', '4 found so far'],
  },
})
