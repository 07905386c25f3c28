import { defineTexts } from '@/utils/i18n'

defineTexts({
  exchangePage: {
    // Head
    search: ['搜索商品', 'Search'],
    searchHint: ['想换点什么', 'What are you looking for?'],
    searchClose: ['取消', 'Cancel'],
    walletTitle: ['我的金蛋', 'My gold eggs'],
    walletAffordable: ['我的金蛋，够换 {n} 件', 'Gold eggs for {n} things'],
    walletUnit: ['枚', 'eggs'],
    walletNoPoints: ['还没有金蛋，先去做个任务', 'No eggs yet: a task earns some'],
    guestNote: ['金蛋换好物', 'Eggs for good things'],
    guestLine: ['登录看看够换什么', 'What can you get?'],
    welcome: ['攒下的蛋，换点喜欢的', 'Swap your eggs for something nice'],

    // Categories and order
    allCategories: ['精选', 'Picks'],
    category: ['分类', 'Category'],
    benefit_coupon: ['到店券', 'Vouchers'],
    benefit_digital: ['线上权益', 'Online'],
    sortDefault: ['综合', 'Best'],
    sortEggs: ['金蛋数', 'Eggs'],
    sortNew: ['新上架', 'New'],
    filter: ['筛选', 'Filter'],
    filterCount: ['筛选 {n}', 'Filter {n}'],

    // Scenes
    sceneAffordable: ['我能兑换的', 'I can get'],
    sceneUnder500: ['500 枚以内', 'Up to 500'],
    sceneEggsOnly: ['只用金蛋', 'Eggs only'],
    sceneMember: ['会员专享', 'For members'],
    sceneRank: ['大家在换', 'Most taken'],

    // Filters
    filterTitle: ['想换什么样的', 'What should it be like?'],
    filterKind: ['种类', 'Kind'],
    filterPoints: ['金蛋数', 'Gold eggs'],
    filterCash: ['再付的钱', 'Money on top'],
    filterMore: ['只看', 'Only'],
    filterScope: ['在哪里拿', 'Where'],
    any: ['不限', 'Any'],
    pointsUpTo: ['{n} 以内', 'Up to {n}'],
    pointsBetween: ['{from}–{to}', '{from}–{to}'],
    pointsFrom: ['{n} 以上', 'From {n}'],
    cashFree: ['不用付钱', 'None'],
    cashUpTo: ['¥{n} 以内', 'Up to ¥{n}'],
    onlyRecommended: ['推荐', 'Recommended'],
    onlyMembers: ['会员专享', 'For members'],
    onlyNewbies: ['新人专享', 'First order'],
    onlyInStock: ['有货', 'In stock'],
    nearby: ['附近能拿', 'Nearby'],
    filterApply: ['看看结果', 'Show them'],

    // Results
    noProductsNote: ['放宽一点条件再看看', 'Try it with fewer wishes'],
    leaveBrand: ['看所有品牌', 'All brands'],
    showAll: ['看全部', 'Show all'],
    gridOff: ['商城正在整理货架', 'The shelves are being filled'],
    socialTitle: ['好友也在换', 'What friends took'],

    // Compare
    compareAdded: ['已加入对比', 'Added to compare'],
    compareExists: ['已经在对比里了', 'Already there'],
    compareFull: ['最多对比 4 件', 'Four at most'],

    // Cart
    addedToCart: ['已放进购物车', 'In the cart'],
    addToCartFailed: ['没有放进购物车，再试一次', 'Not in the cart, try again'],
    operationFailed: ['没有改成，再试一次', 'That did not work, try again'],
    cartEmptyToast: ['先放点东西进购物车', 'Put something into the cart first'],
    submittingOrder: ['正在下单', 'Placing the order'],
    orderSuccess: ['下单成功', 'Order placed'],
    orderFailed: ['没有下单成功', 'The order was not placed'],
    orderFailedDetail: ['没有下单：{msg}', 'No order: {msg}'],
    pleaseRetry: ['请再试一次', 'please try again'],
  },
})
