import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [
    { key: 'wallet', icon: 'wallet', title: ['钱包', 'Wallet'], link: '/pages/user/wallet', group: 'mine', tile: 10 },
    { key: 'favorites', icon: 'star', title: ['收藏', 'Favourites'], link: '/pages/user/favorites', group: 'mine', tile: 20 },
    { key: 'history', icon: 'footprints', title: ['看过的', 'History'], link: '/pages/user/history', group: 'mine', tile: 30 },
    { key: 'myContent', icon: 'image', title: ['我的内容', 'My posts'], link: '/pages/user/my-content', group: 'mine', tile: 40 },
    { key: 'myReviews', icon: 'compose', title: ['我的评价', 'Reviews'], link: '/pages/user/my-reviews', group: 'mine', tile: 50 },
    { key: 'props', icon: 'tshirt', title: ['我的道具', 'Props'], link: '/pages/user/my-props', group: 'mine', tile: 100 },
    { key: 'cityFootprints', icon: 'map', title: ['城市足迹', 'Footprints'], link: '/pages/user/footprint', group: 'out', tile: 30 },
    { key: 'invite', icon: 'personadd', title: ['邀请好友', 'Invite friends'], link: '/pages/user/invite', group: 'circle', tile: 110 },
    { key: 'friends', icon: 'staff', title: ['好友', 'Friends'], link: '/pages/user/friends', group: 'circle', tile: 120 },
    { key: 'brands', icon: 'shop', title: ['关注品牌', 'Brands'], link: '/pages/user/follows', group: 'circle', tile: 130 },
    { key: 'badges', icon: 'medal', title: ['徽章', 'Badges'], link: '/pages/user/badges', group: 'mine', tile: 140 },
    { key: 'tags', icon: 'tag', title: ['兴趣标签', 'Interests'], link: '/pages/user/tags/index', row: 95 },
    { key: 'messages', icon: 'notification', title: ['消息', 'Messages'], link: '/pages/user/message/index', row: 40 },
    { key: 'creator', icon: 'sparkle', title: ['达人中心', 'Creator hub'], link: '/pages/user/daren/index', group: 'earning', tile: 10 },
    { key: 'addresses', icon: 'location', title: ['收货地址', 'Addresses'], link: '/pages/user/address', row: 90 },
    { key: 'help', icon: 'headphones', title: ['客服与帮助', 'Help and service'], link: '/pages/user/help', row: 100 },
    { key: 'settings', icon: 'gear', title: ['设置', 'Settings'], link: '/pages/user/settings', row: 110 },
  ],
  push: {
    '/pages/user/integral': 'integral integral_ points points_ reward_',
    '/pages/user/message/index': 'interaction system',
    '/pages/user/daren/index': 'daren',
  },
})
