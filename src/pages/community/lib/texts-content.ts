/*
 * Registers, when imported, the Chinese and English words for the post feed, its picture wall and
 * the titles of the pages around it.
 */
import { defineTexts } from '@/utils/i18n'

// The keys under navPages are page paths with two underscores in place of each slash, so they have
// to change together with the path. The three type_ keys differ only in the kind of post.
defineTexts({
  navPages: {
    pages__community__content__index: ['内容', 'Posts'],
    pages__community__content__square: ['图片墙', 'Picture wall'],
    pages__community__content__post: ['写内容', 'Write a post'],
  },
  contentFeedPage: {
    shareTitle: ['看看大家都写了什么', 'See what everyone has written'],
    search: ['搜索内容', 'Search posts'],
    wall: ['图片墙', 'Picture wall'],
    polls: ['投票', 'Polls'],
    recommended: ['推荐', 'For you'],
    type_topic: ['话题', 'Topics'],
    type_article: ['文章', 'Articles'],
    type_video: ['视频', 'Videos'],
    hotTopics: ['热门话题', 'Hot topics'],
    allTopics: ['查看全部', 'See all'],
    topicPosts: ['{n} 条内容', '{n} {n:post|posts}'],
    heat: ['热度 {n}', 'Heat {n}'],
    newest: ['最新内容', 'New posts'],
    selected: ['精选内容', 'Selected posts'],
    empty: ['暂无内容', 'No posts yet'],
    write: ['发布内容', 'Write a post'],
    end: ['没有更多内容了', 'That was all'],
    followed: ['关注成功', 'Following'],
    unfollowed: ['已取消关注', 'No longer following'],
  },
})
