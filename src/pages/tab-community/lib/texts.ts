import { defineTexts } from '@/utils/i18n'

defineTexts({
  communityPage: {
    sort_hot: ['最热', 'Hot'],
    sort_new: ['最新', 'New'],
    sort_popular: ['最受欢迎', 'Popular'],
    showGrid: ['看图片', 'Show as pictures'],
    showList: ['看全文', 'Show as posts'],
    contentFeed: ['找内容和话题', 'Find posts and topics'],
    shareTitle: ['看看大家在聊什么好物', 'See what everyone is talking about'],

    emptyTitle: ['还没有人说话', 'No posts yet'],
    emptyNote: ['拍一张路上的照片，说说今天', 'Take a picture along the way and tell us about your day'],
    feedOff: ['这里正在整理，晚点再来看看', 'We are tidying up here, please come back later'],

    write: ['发动态', 'New post'],
    hint: ['今天遇见了什么？', 'What did you come across today?'],
  },
})
