import { defineTexts } from '@/utils/i18n'

defineTexts({
  memberPage: {
    memberUser: ['会员', 'Member'],
    normalMember: ['普通会员', 'Member'],
    memberLoadFailed: ['会员信息没加载出来', "Your membership didn't load"],
    distanceToLevel: ['再得 {value} 成长值，升到{name}', '{value} more growth to reach {name}'],
    allLevels: ['全部等级', 'All levels'],
    benefitsTitle: ['会员权益', 'Benefits'],
    unlockedTag: ['已有', 'Yours'],
    lockedTag: ['未解锁', 'Locked'],
    brandMemberTitle: ['品牌会员', 'Brand memberships'],
    noBrands: ['还没有加入品牌会员', 'No brand memberships yet'],
    memberLevelLabel: ['会员等级：', 'Level: '],
    levelNormal: ['普通会员', 'Member'],
    brandHomeClosed: ['品牌主页还没开放', 'This brand has no page yet'],
    memberExclusive: ['常用入口', 'Shortcuts'],
    exclBenefits: ['等级权益', 'Benefits'],
    exclGrowth: ['成长值', 'Growth'],
    exclProfile: ['个人资料', 'Profile'],
    exclPoints: ['金蛋', 'Gold eggs'],
  },
  generalMemberPage: {
    shareCardTitle: ['我的 Pembrik 会员卡', 'My Pembrik membership card'],
    shareCardPromo: ['{n} 个会员等级', '{n} member levels'],
    shareCardNote: ['到店、签到、做任务都能升级', 'Visits, check-ins and tasks all help you level up'],
    shareCardCta: ['看看会员', 'See membership'],
    shareCardMetaBenefits: ['{n} 项权益', '{n} benefits'],
  },
})
