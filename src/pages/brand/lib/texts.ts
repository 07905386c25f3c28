import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: { pages__brand__webview__webview: ['品牌', 'Brand'], pages__brand__table__index: ['桌台', 'Your table'] },
  brandWebviewPage: { loadError: ['页面加载失败', 'Failed to load page'] },
  tableLanding: {
    badge: ['桌台扫码', 'Table QR'],
    tableNo: ['桌号 {no}', 'Table {no}'],
    slogan: ['专属福利已开启', 'Your perks are unlocked'],
    open: ['营业中', 'Open'],
    closed: ['休息中', 'Closed'],
    call: ['打电话', 'Call'],
    navigate: ['导航到店', 'Directions'],
    giftsTitle: ['扫码立享', 'Claim on the spot'],
    actCoupon: ['领新人券', 'Newcomer coupon'],
    actCouponDesc: ['到店核销可用', 'Redeem in store'],
    actGift: ['送菜送饮品', 'Free dish / drink'],
    actGiftDesc: ['按门店规则赠送', 'Per store rules'],
    actGroup: ['入会员社群', 'Join member group'],
    actGroupDesc: ['社群专属券与秒杀', 'Group-only deals'],
    actComment: ['评价得金蛋', 'Review for Gold Eggs'],
    actCommentDesc: ['晒图评价即得', 'Post a photo review'],
    vipTitle: ['开通会员', 'Become a member'],
    vipDesc: ['会员价 · 赠菜 · 积分加成', 'Member price · free dish · bonus points'],
    orderTitle: ['点餐请用美团', 'Order on Meituan'],
    orderDesc: ['本店点餐/收银由美团提供', 'Ordering & cashier are handled by Meituan'],
    meituanTip: ['请打开美团小程序点餐', 'Please order in the Meituan mini program'],
    footNote: [
      'Pembrik提供会员权益与私域运营，点餐与收银请使用美团',
      'Pembrik handles member benefits & private-domain ops. Ordering & cashier use Meituan.',
    ],
    claimPending: ['领取功能即将上线，敬请期待', 'Claiming is coming soon. Stay tuned.'],
  },
})
