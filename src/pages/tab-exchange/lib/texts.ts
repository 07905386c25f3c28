import { defineTexts } from '@/utils/i18n'

defineTexts({
  exchangePage: {
    // Head
    search: ['搜索商品', 'Search'],
    searchHint: ['想换点什么', 'What are you looking for?'],
    searchClose: ['取消', 'Cancel'],
    walletTitle: ['我的金蛋', 'My gold eggs'],
    walletAffordable: ['我的金蛋，够换 {n} 件', 'Gold eggs for {n} {n:product|products}'],
    walletUnit: ['枚', 'eggs'],
    walletNoPoints: ['还没有金蛋，先去做个任务', 'No eggs yet. Do a task to earn some'],
    guestNote: ['金蛋换好物', 'Swap eggs for good things'],
    guestLine: ['登录看看够换什么', 'See what you can get'],
    welcome: ['攒下的蛋，换点喜欢的', 'Swap your eggs for something nice'],

    // Categories and order
    allCategories: ['精选', 'Picks'],
    category: ['分类', 'Category'],
    benefit_coupon: ['到店券', 'Store coupons'],
    benefit_digital: ['线上权益', 'Online'],
    sortDefault: ['综合', 'Best'],
    sortEggs: ['金蛋数', 'Eggs'],
    sortNew: ['新上架', 'New'],
    filter: ['筛选', 'Filter'],
    filterCount: ['筛选 {n}', 'Filter {n}'],

    // Scenes
    sceneAffordable: ['我能兑换的', 'Affordable'],
    sceneUnder500: ['500 枚以内', 'Up to 500'],
    sceneEggsOnly: ['只用金蛋', 'Eggs only'],
    sceneMember: ['会员专享', 'For members'],
    sceneRank: ['大家在换', 'Most exchanged'],
    scenePopup: ['附近快闪店', 'Pop-up stores'],

    // Filters
    filterTitle: ['想换什么样的', 'What are you looking for?'],
    filterKind: ['种类', 'Type'],
    filterPoints: ['金蛋数', 'Gold eggs'],
    filterCash: ['再付的钱', 'Extra cash'],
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
    filterApply: ['看看结果', 'Show results'],

    // Results
    noProductsNote: ['放宽一点条件再看看', 'Try fewer filters'],
    leaveBrand: ['看所有品牌', 'All brands'],
    showAll: ['看全部', 'Show all'],
    gridOff: ['商城正在整理货架', "We're stocking the shelves"],
    socialTitle: ['好友也在换', 'What friends got'],

    // Compare
    compareAdded: ['已加入对比', 'Added to compare'],
    compareExists: ['已经在对比里了', 'Already added'],
    compareFull: ['最多对比 4 件', 'You can compare up to 4'],

    // Cart
    addedToCart: ['已放进购物车', 'Added to your cart'],
    addToCartFailed: ['没有放进购物车，再试一次', 'Not added, please try again'],
    operationFailed: ['没有改成，再试一次', "That didn't work, try again"],
    cartEmptyToast: ['先放点东西进购物车', 'Add something to your cart first'],
    submittingOrder: ['正在下单', 'Placing the order'],
    orderSuccess: ['下单成功', 'Order placed'],
    orderFailed: ['没有下单成功', "The order wasn't placed"],
    orderFailedDetail: ['没有下单：{msg}', 'Order not placed: {msg}'],
    pleaseRetry: ['请再试一次', 'please try again'],
  },
})
