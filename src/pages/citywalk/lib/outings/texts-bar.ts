import { defineTexts } from '@/utils/i18n'

defineTexts({
  pageShareBar: {
    tool: ['城市商圈工具', 'City walk page'],
    share: ['城市商圈', 'City walks'],
    noKey: ['当前页面暂时无法收藏', "This page can't be saved yet"],
    kept: ['已收藏，可在我的城市档案查看', 'Saved: you find it in your city archive'],
    gone: ['已取消收藏', 'No longer saved'],
    failed: ['收藏失败', 'Not saved'],
    save: ['收藏', 'Save'],
    saved: ['已收藏', 'Saved'],
    toFriend: ['分享好友', 'Share'],
  },
})
