import { defineTexts } from '@/utils/i18n'

defineTexts({
  cityArchive: {
    note: ['贡献、入驻、到访与每一次喜欢，都记在这里', 'All that you shared, saw and liked'],
    sync: ['互动同步到社区', 'Share in the community'],
    syncNote: ['打卡、到访、收藏、喜欢、分享自动生成社区动态', 'Your check-ins, visits, saves, likes and shares become posts'],
    syncOn: ['已开启互动同步', 'Others now see what you do'],
    syncOff: ['已关闭互动同步', 'Others no longer see what you do'],
    syncFailed: ['设置失败，请重试', 'Not changed, please try again'],
    syncLogin: ['登录后可以开启同步', 'Log in to switch this on'],

    ugc: ['我的贡献', 'Given'],
    join: ['我的入驻', 'Applied'],
    trip: ['我的足迹', 'Visited'],
    favorite: ['我的收藏', 'Saved'],
    like: ['我的喜欢', 'Liked'],
    share: ['我的分享', 'Shared'],
    none_ugc: ['还没有贡献，去商圈页发现一个宝藏地点吧', 'Nothing yet: find a place worth showing'],
    none_join: ['还没有入驻申请', 'No applications yet'],
    none_trip: ['还没有到访记录，到商圈打卡或标记去过试试', 'No visits yet: check in at a quarter, or mark where you have been'],
    none_favorite: ['还没有收藏商圈，遇到喜欢的商圈先收藏起来', 'Nothing saved yet: keep the quarters you like'],
    none_like: ['还没有点赞记录，去喜欢一个地点或餐厅吧', 'No likes yet: find a place or a restaurant you like'],
    none_share: ['还没有分享记录，把值得逛的地方分享给朋友吧', 'Nothing shared yet: show your friends a good place'],
    toWalks: ['去逛逛', 'Look around'],
    toJoin: ['申请入驻', 'Apply'],
    guest: ['登录以后，去过和喜欢的都记在这里', 'Log in, and all you visit and like is kept here'],
    loadFailed: ['城市档案没有加载出来', "Your archive didn't load"],

    visits: ['足迹记录', 'Visits'],
    zones: ['涉足商圈', 'Quarters'],
    page: ['收藏工具', 'Page'],
    got: ['已获 {n} 金蛋', '{n} gold eggs earned'],
    unnamed: ['未命名', 'Unnamed'],
    open: ['查看详情', 'Open'],
  },
})
