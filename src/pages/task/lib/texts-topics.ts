/*
 * Registers the words of the topics page, Chinese first and English second, when it is imported.
 * followed and followSuccess read the same but are separate keys, so either can change without the
 * other.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  taskTopicsPage: {
    postCount: ['{n} 条动态', '{n} {n:post|posts}'],
    followerCount: ['{n} 人关注', '{n} following'],
    activityCount: ['最近 {n} 条', '{n} lately'],
    followed: ['已关注', 'Following'],
    followPlus: ['+ 关注', '+ Follow'],
    participate: ['去聊聊', 'Join in'],
    followSuccess: ['已关注', 'Following'],
    unfollowSuccess: ['已取消关注', 'No longer following'],
    opFailed: ['没有成功，请再试一次', 'That did not work. Please try again'],
    noTopics: ['这里还没有话题', 'No topics here yet'],
    emptyDesc: ['换个分类看看', 'Try another category'],
    sharePromo: ['{n} 个话题，等你来聊', '{n} {n:topic|topics}, come and talk'],
    shareNote: ['{n} 条动态', '{n} {n:post|posts}'],
  },
})
