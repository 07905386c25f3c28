import { defineTexts } from '@/utils/i18n'

defineTexts({
  advertisementDetailPage: {
    title: ['广告详情', 'Advertisement Details'],
    consult: ['咨询', 'Consult'],
    like: ['喜欢', 'Like'],
    liked: ['已喜欢', 'Liked'],
    noActivityContent: ['暂无活动内容', 'No activity available'],
    relatedProducts: ['相关产品', 'Related Products'],
    userReviews: ['用户评价', 'User Reviews'],
    user: ['用户', 'Member'],
    watchNow: ['立即观看', 'Watch now'],
    joinNow: ['立即参与', 'Join now'],
    idMissing: ['参数缺失，请从列表进入', 'Open it from the list'],
    missing: ['这个活动不在了', "This isn't here any more"],
    browse: ['看看有什么剧', 'See all dramas'],
    nextByVideo: ['看一段视频，打开第 {n} 集', 'Watch a video to open episode {n}'],
    episodes: ['全 {n} 集', '{n} {n:episode|episodes}'],
    plays: ['{n}次播放', '{n} plays'],

    sampleNote: ['没有加载出来，下面只是示例', "It didn't load. What follows is only an example"],
    sampleBody: [
      '欢迎参与本次品牌新品发布活动！\n活动期间，所有新品享受专属会员折扣，金蛋兑换更优惠。\n快来看看吧！',
      "Welcome to the launch of this brand's new things!\nMembers pay less for all of them, and gold eggs buy more.\nCome and see!",
    ],
    giftSet: ['新品礼盒套装', 'Gift set'],
    giftBag: ['精美礼品袋', 'Gift bag'],
    limitedEdition: ['限量版周边', 'Limited edition'],
    membersBox: ['会员专属礼包', 'Box for members'],
    userA: ['用户A', 'Member A'],
    userB: ['用户B', 'Member B'],
    hoursAgo: ['{n}小时前', '{n} hours ago'],
    joined: ['活动很给力，已经参与了！', 'Great, I have joined already!'],
    waited: ['期待已久的新品，终于等到了！', 'I have waited long for this!'],

    shareCardTitle: ['Pembrik · 精彩活动', 'Pembrik · Worth a look'],
    shareCardPromo: ['{n} 次浏览', '{n} views'],
    shareCardNote: ['{n} 个点赞 · 点击查看', '{n} likes · tap to see'],
    shareCardMeta1: ['品牌活动', 'Brand event'],
    shareCardMeta2: ['精选推荐', 'Picked for you'],
  },
})
