import { defineTexts } from '@/utils/i18n'

/** Cards of posts, and writing one. */
defineTexts({
  communityPage: {
    brand: ['商家', 'Shop'],
    sharedPost: ['{name}：{text}', '{name}: {text}'],
    aiWritten: ['AI生成', 'AI-assisted'],
    untitled: ['内容标题', 'Untitled'],
    unfold: ['全文', 'More'],
    fold: ['收起', 'Less'],
    othersToo: ['还有 {n} 位也这样做了', '{n} more did this too'],

    discountPercent: ['{n}% 折扣', '{n}% off'],
    discountAmount: ['¥{n} 优惠', '¥{n} off'],

    publish: ['发布', 'Post'],
    addPicture: ['添加图片', 'Add pictures'],
    picturesFull: ['最多 {n} 张图片', 'Up to {n} pictures'],
    addTag: ['加个标签', 'Add a tag'],
    place: ['在哪里', 'Place'],
    related: ['聊的是什么', 'About'],
    relatedTitle: ['聊的是哪一件', "What it's about"],
    relatedSearch: ['搜好物和任务', 'Search products and tasks'],
    relatedNone: ['没有找到', 'Nothing found'],
    none: ['可以不选', 'Optional'],
    takeBack: ['不要了：{what}', 'Take back: {what}'],

    publishDisabled: ['社区发布功能暂未开放', 'Posting is not open yet'],
    enterContent: ['请输入内容', 'Please write something'],
    publishing: ['发布中...', 'Posting...'],
    publishSuccess: ['发布成功', 'Posted'],
    publishFailed: ['发布失败', 'Not posted'],
    locationPrivacyNotice: [
      '位置接口未在微信隐私指引声明，请到小程序后台配置',
      'The privacy guide of the mini program does not name places yet: add them in its settings',
    ],
    locationFailed: ['无法获取位置：{detail}', 'No place found: {detail}'],
    permissionDenied: ['权限受限', 'no permission'],
  },
})
