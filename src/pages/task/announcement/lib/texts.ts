import { defineTexts } from '@/utils/i18n'

/** Browsing the announcements that brands pay creators for. */
defineTexts({
  announcementSquarePage: {
    eyebrow: ['品牌任务', 'Brand tasks'],
    title: ['任务通告', 'Task Announcements'],
    subtitle: ['品牌真金白银买单 · 创作有回报', 'Funded by brands · Create and earn'],
    shareTitle: ['任务通告 · Pembrik', 'Task Announcements · Pembrik'],
    shareCta: ['去接单', 'Take task'],
    found: ['为你淘到 {n} 个通告', 'Found {n} {n:announcement|announcements}'],

    platform: ['平台', 'Platform'],
    content: ['内容形式', 'Content type'],
    source: ['来源', 'Source'],
    sort: ['排序', 'Sort by'],
    allPlatforms: ['全部平台', 'All platforms'],
    allContentTypes: ['全部类型', 'All types'],
    allSources: ['全部来源', 'All sources'],
    imageText: ['图文', 'Image & text'],
    video: ['视频', 'Video'],
    sourceMerchant: ['商家自建', 'Merchant'],
    sourceXhs: ['小红书采集', 'Xiaohongshu'],
    sourceOther: ['其他', 'Other'],
    // Whoever fits best comes first, not what is newest.
    sortMatch: ['匹配优先', 'Best match'],
    sortDeadline: ['最快截止', 'Ending soon'],
    sortBudget: ['预算优先', 'Top budget'],

    emptyTitle: ['暂无任务通告', 'No task announcements'],
    emptyDesc: [
      '当前没有可报名的任务通告，可先去福利中心看看其他任务',
      'There are no open announcements right now. Visit the Benefits Center for other tasks.',
    ],
    emptyAction: ['去福利中心看看', 'Benefits Center'],
    filteredEmptyTitle: ['当前筛选暂无结果', 'No matching announcements'],
    filteredEmptyDesc: ['换个平台、类型或来源后再试', 'Try another platform, content type or source.'],
    filteredEmptyAction: ['查看全部', 'Show all'],
    loadFailed: ['任务通告加载失败', 'Failed to load task announcements'],
    noMore: ['没有更多任务通告了', 'No more task announcements'],
    more: ['看更多通告', 'See more'],
  },
})
