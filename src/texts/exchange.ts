import { defineTexts } from '@/utils/i18n'

/** What products of the mall, their cards and the cart say, wherever they stand. */
defineTexts({
  exchangePage: {
    // Ways to get a thing
    wayStoreConsume: ['到店核销', 'Use in store'],
    wayDevicePickup: ['附近设备', 'Pickup machine nearby'],
    wayStorePickup: ['附近门店', 'Store nearby'],
    wayLocalDelivery: ['附近外送', 'Local delivery'],
    nearbyService: ['附近到店可兑', 'In a store nearby'],
    nearbyStock: ['附近可兑', 'Available nearby'],

    exchange: ['兑换', 'Get it'],
    noProducts: ['没有找到合适的', 'Nothing like that here'],

    // One product
    brand: ['品牌', 'Brand'],
    platform: ['平台', 'Pembrik'],
    productFallback: ['金蛋商品', 'Gold-egg product'],
    discount: ['{n}折', '{p}% off'],
    valuePerEgg: ['{n} 元/枚', '¥{n} per egg'],
    stockPlenty: ['库存充足', 'In stock'],
    stockNone: ['已兑完', 'Sold out'],
    kindProduct: ['商品', 'Product'],
    kindBenefit: ['权益', 'Benefit'],
    kindTagProduct: ['实物好礼', 'Physical goods'],
    kindTagBenefit: ['券和权益', 'Coupons and benefits'],

    // Its card
    tagNewbie: ['新人专享', 'First order'],
    tagMember: ['会员专享', 'Members'],
    sampleBadge: ['小样', 'Sample'],
    benefitBadge: ['权益', 'Benefit'],
    soldOut: ['换完了', 'Sold out'],
    exchangedCount: ['已兑 {n} 件', '{n} exchanged'],
    deliveryEta: ['{n} 小时内发货', 'Ships within {n} h'],
    benefitValidUntil: ['{date} 前有效', 'Valid until {date}'],
    virtualNoReturn: ['兑换后不退', 'No returns'],
    gapShort: ['还差 {n}', '{n} short'],
    seeTerms: ['看条件', 'See terms'],
    redeemNow: ['去兑换', 'Get it'],
    loginForGap: ['登录看差额', 'Log in'],
    addToCart: ['放进购物车', 'Add to cart'],
    addToCompare: ['加入对比', 'Compare'],
    favorite: ['收藏', 'Save'],

    // What others took
    darenTitle: ['创作者也在换', 'What creators got'],
    darenBought: ['{name} 换过', '{name} got it'],

    // The cart
    cart: ['购物车', 'Cart'],
    cartEmpty: ['购物车是空的', 'Your cart is empty'],
    cartTotal: ['{points} 金蛋 + ¥{cash}', '{points} gold eggs + ¥{cash}'],
    cartTotalEggs: ['{points} 金蛋', '{points} gold eggs'],
    compareEntry: ['对比 {n}', 'Compare {n}'],
    cartTitle: ['购物车，{n} 件', 'Cart: {n}'],
    cartLeft: ['只剩 {n} 件', 'Only {n} left'],
    drawerEmptyDesc: ['看中的先放进来，一起换', 'Add what you like and get it all at once'],
    goBrowse: ['去逛逛', 'Look around'],
    total: ['合计', 'Total'],
    checkout: ['下单', 'Place order'],
  },
  exchangeDetailPage: {
    notFound: ['商品不存在', "This product doesn't exist"],
    favoriteSuccess: ['已收藏', 'Saved'],
    favoriteCanceled: ['已取消收藏', 'No longer saved'],
    favoriteFailed: ['没有收藏成功，再试一次', "That didn't work, try again"],
    marketReference: ['市价 ¥{price}，省 ¥{save}', 'Worth ¥{price}, you save ¥{save}'],
  },
})
