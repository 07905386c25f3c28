import { defineTexts } from '@/utils/i18n'

/** What a brand's pages say in the look of its opening weeks and of its feast days. */
defineTexts({
  brandNav: {
    home: ['首页', 'Home'],
    book: ['预定', 'Book'],
    products: ['兑换', 'Rewards'],
    member: ['会员', 'Member'],
    profile: ['我的', 'Me'],
  },

  brandTheme: {
    cold_start: {
      name: ['新店开业', 'New store'],
      heroBadge: ['新店开业', 'New store'],
      heroTitle: ['到店先取号，入会再吃会员菜', 'Take a number, join, and eat at member prices'],
      heroSubtitle: ['100金蛋等于1元 · 堂食消费返金蛋 · 排队进度实时同步', '100 gold eggs make ¥1 · Eggs back on every meal · Live queue'],
      memberBandTitle: ['会员专享菜，最低 7 折', 'Member dishes, up to 30% off'],
      memberBandDesc: ['加入免费，到店报会员身份即可使用', 'Joining is free: just say you are a member'],
    },
    holiday: {
      name: ['节日限定', 'Holiday'],
      heroBadge: ['节日限定', 'Holiday'],
      heroTitle: ['过节这几天，位子给你留着', 'Your table for the holidays'],
      heroSubtitle: ['提前预约不排队 · 堂食消费返金蛋', 'Book ahead, skip the queue · Eggs back on every meal'],
      memberBandTitle: ['会员过节有专享菜', 'Holiday dishes for members'],
      memberBandDesc: ['加入免费，到店报会员身份即可使用', 'Joining is free: just say you are a member'],
    },
    anniversary: {
      name: ['品牌周年', 'Anniversary'],
      heroBadge: ['周年庆', 'Anniversary'],
      heroTitle: ['又一年，谢谢你常来', 'Another year. Thank you for coming back'],
      heroSubtitle: ['老味道都在 · 堂食消费返金蛋', 'The dishes you know · Eggs back on every meal'],
      memberBandTitle: ['会员一起过周年', 'Celebrate with us as a member'],
      memberBandDesc: ['加入免费，到店报会员身份即可使用', 'Joining is free: just say you are a member'],
    },
    member_day: {
      name: ['会员日', "Members' day"],
      heroBadge: ['会员日', "Members' day"],
      heroTitle: ['今天是会员的日子', 'Today belongs to our members'],
      heroSubtitle: ['会员价今天都生效 · 堂食消费返金蛋', 'Member prices all day · Eggs back on every meal'],
      memberBandTitle: ['还不是会员？现在加入，马上能用', 'Not a member yet? Join now and use it at once'],
      memberBandDesc: ['加入免费，到店报会员身份即可使用', 'Joining is free: just say you are a member'],
    },
    modules: {
      queue: { title: ['排队取号', 'Queue number'], desc: ['实时等位，到号提醒', 'Live waiting time, we call you'] },
      reservation: { title: ['在线预约', 'Book a table'], desc: ['日期、时段、人数与包间', 'Day, time, guests and room'] },
      member: { title: ['加入会员', 'Join'], desc: ['解锁会员价和会员菜', 'Member prices and dishes'] },
      stored_value: { title: ['余额储值', 'Top up'], desc: ['本金赠送分账，可到店消费', 'With a bonus, to spend in the store'] },
    },
  },
})
