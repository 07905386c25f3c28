import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandHomePage: {
    followed: ['✓ 已关注', 'Followed'],
    notFound: ['品牌主页不存在或已下线', 'Brand page does not exist or has been removed'],
    products: ['品牌商品', 'Brand products'],
    statFollowers: ['粉丝', 'Followers'],
    topics: ['品牌话题', 'Brand topics'],
    welcomeDesc: ['欢迎来到品牌主页', 'Welcome to the brand home page'],
  },
  restaurantPage: {
    openNow: ['营业中', 'Open'],
    closedNow: ['已打烊', 'Closed'],
    switchStore: ['切换门店', 'Other store'],
    otherStores: ['同品牌其他门店', 'Other stores of this brand'],
    orderCardTitle: ['桌边点餐', 'Order at the table'],
    scanTip: ['扫码领新客礼 · 会员菜 · 入社群', "Scan for a welcome gift · members' dishes · the group"],

    queueTitle: ['在线取号 · 免排队', 'Queue online · skip the line'],
    queueAhead: ['当前前方', 'Ahead'],
    queueTable: ['桌', 'tables'],
    queueEstimate: ['预计等', 'est.'],
    queueMinute: ['分钟', 'min'],
    queueFree: ['当前无需排队', 'No queue now'],

    memberLevelDefault: ['普通会员', 'Member'],
    vipMeta: ['会员价 · 赠菜 · 生日双倍 · 积分加成', 'Member prices · free dishes · birthday double · more gold eggs'],
    vipMetaDishes: ['会员价 · 赠菜', 'Member prices · free dishes'],
    vipRights: ['会员权益', 'Member benefits'],
    memberUnlock: ['开通会员解锁', 'Join to unlock'],
    myPoints: ['我的金蛋', 'My gold eggs'],
    myCoupons: ['我的优惠券', 'My coupons'],
    couponUnit: ['张待用', 'to use'],
    benefitTitle: ['免费领权益', 'Free benefits'],
    earnPoints: ['做任务赚金蛋', 'Earn gold eggs with tasks'],
    announcements: ['达人通告', 'For creators'],

    touchTitle: ['常联系', 'Stay in touch'],
    followMp: ['关注公众号', 'Follow WeChat OA'],
    followMpDesc: ['每周福利 + 到号提醒', 'Weekly perks + arrival notice'],
    addWework: ['添加企微', 'Add WeCom'],
    addWeworkDesc: ['1v1 订座 · 包间 · 询单', '1-on-1 booking · rooms · inquiry'],
    joinGroup: ['入社群', 'Join community'],
    joinGroupDesc: ['社群专属券 · 秒杀', 'Group-only coupons · flash sales'],
    rewardPoints: ['完成任务得金蛋', 'Complete tasks for gold eggs'],
    rewardGroup: ['社群福利', 'Group perks'],

    memberDishTitle: ['会员菜', "Members' dishes"],
    memberGift: ['会员赠送', 'Free for members'],
    redeemTitle: ['金蛋换', 'For gold eggs'],
    redeemAll: ['全部', 'All'],
  },
})
