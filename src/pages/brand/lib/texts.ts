import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandWebviewPage: { loadError: ['页面加载失败', 'Failed to load page'] },
  tableLanding: {
    badge: ['桌台扫码', 'Table QR'],
    tableNo: ['桌号 {no}', 'Table {no}'],
    slogan: ['专属福利已开启', 'Your benefits are unlocked'],
    open: ['营业中', 'Open'],
    closed: ['休息中', 'Closed'],
    call: ['打电话', 'Call'],
    navigate: ['导航到店', 'Directions'],
    giftsTitle: ['扫码立享', 'Collect on the spot'],
    actCoupon: ['领新人券', 'Newcomer coupon'],
    actCouponDesc: ['到店核销可用', 'Redeem in store'],
    actGift: ['送菜送饮品', 'Free dish / drink'],
    actGiftDesc: ['按门店规则赠送', 'Per store rules'],
    actGroup: ['入会员社群', 'Join member group'],
    actGroupDesc: ['社群专属券与秒杀', 'Group-only deals'],
    actComment: ['评价得金蛋', 'Review for Gold Eggs'],
    actCommentDesc: ['晒图评价即得', 'Post a photo review'],
    vipTitle: ['开通会员', 'Become a member'],
    vipDesc: ['免费加入 · 会员价 · 赠菜', 'Free to join · member prices · free dishes'],
    orderTitle: ['去点餐', 'Order'],
    orderDesc: ['选好就下单，做好送到这桌', 'Choose here, and it comes to your table'],
    footNote: ['点好以后到柜台付款，厨房就开工', 'Order here and pay at the counter. The kitchen starts then'],
    claimPending: ['领取功能即将上线，敬请期待', 'Claiming is coming soon. Stay tuned.'],
  },
})
