import { defineTexts } from '@/utils/i18n'

defineTexts({
  member: {
    ordinary: ['普通用户', 'Member'],
    level: ['LV{n}', 'LV{n}'],
    level1: ['LV1 新手', 'LV1 Newcomer'],
    level2: ['LV2 青铜', 'LV2 Bronze'],
    level3: ['LV3 白银', 'LV3 Silver'],
    level4: ['LV4 黄金', 'LV4 Gold'],
    level5: ['LV5 铂金', 'LV5 Platinum'],
    level6: ['LV6 钻石', 'LV6 Diamond'],
    name1: ['新手', 'Newcomer'],
    name2: ['青铜', 'Bronze'],
    name3: ['白银', 'Silver'],
    name4: ['黄金', 'Gold'],
    name5: ['铂金', 'Platinum'],
    name6: ['钻石', 'Diamond'],
    badCredential: ['登录失败：无效的登录凭证', 'The login failed: the server sent no valid session'],
    otherMember: ['登录账号身份校验不一致，请重新登录', 'The server answered for another account. Please log in again'],
    unlocked: ['解锁成功', 'Unlocked'],
    unlockFailed: ['网络错误，请稍后重试', 'Network problem. Please try again later'],
  },
  growthPanelPage: {
    eggs: ['金蛋', 'Gold eggs'],
    exp: ['经验值', 'Experience'],
    creditScore: ['信誉分', 'Trust score'],
  },
  memberPage: {
    growth: ['成长值', 'Growth'],
    levelSystem: ['会员等级', 'Member levels'],
    nextLevel: ['下一级', 'the next level'],
    reachedMax: ['已到最高等级', 'You are at the highest level'],
    avatarFallback: ['会员', 'Member'],
    validUntil: ['有效期至 {date}', 'Valid until {date}'],
    navFail: ['这一页暂时打不开', "This page can't be opened right now"],
  },
  userFansPage: { noSignature: ['还没有写签名', 'No motto yet'] },
})
