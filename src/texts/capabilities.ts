import { defineTexts } from '@/utils/i18n'

/** Why a feature is refused on this platform, when the server gives no reason of its own. */
defineTexts({
  capabilities: {
    unsupported: ['当前版本暂不支持该功能', "This version doesn't support this"],
    recharge: ['当前版本暂不支持金蛋充值', 'Gold eggs cannot be bought in this version'],
    withdraw: [
      '当前版本暂不支持金蛋提现，可在兑换商城兑换实物',
      'Gold eggs cannot be withdrawn in this version, but you can exchange them for products',
    ],
    virtual_goods: ['当前版本暂不支持购买虚拟权益', "Virtual benefits can't be bought in this version"],
    lottery: ['当前版本暂不开放抽奖活动', 'Prize draws are not open in this version'],
    game_center: ['当前版本暂不开放游戏中心', 'The game center is not open in this version'],
    merchant_funds: ['当前版本暂不支持该资金操作', 'This version does not support moving these funds'],
    auction: ['积分竞价功能已下线', 'Bidding with gold eggs has ended'],
    crowdfunding: ['项目众筹功能已下线', 'Crowdfunding has ended'],
  },
})
