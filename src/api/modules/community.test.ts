/*
 * Checks which requests the API objects send and how two calls outside the shared request client
 * treat their answers. The first two tests hand tables to `expectCalls`, where an entry holds the
 * arguments, the method with the path, then the data and the request options. The payment and the
 * picture upload are tested apart, with answers prepared on `platform`, since their handling of
 * the answer matters as much as the request. A changed path, body or option in an API module
 * therefore needs the same change here.
 */
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { expectCalls } from '@tests/recording-client'
import { aiApi } from './ai'
import { communityApi } from './community'
import { contentApi } from './content'
import { donateApi } from './donate'

/**
 * Stands in for queries and bodies alike. Its fields mean nothing to most calls, so finding it
 * again in the expected data shows that the argument went through unchanged.
 */
const record = { page: 2, name: 'x' }

// A key's first word is the method; words after it tell apart several cases of one method.
// `getCommentList` takes `feed_id` before `post_id`, so 8 wins over 9 in the path while both ids
// still travel in the query, and without either the path falls back to post 1. In `searchPosts`
// the query is spread after the keyword, so "egg" replaces "tea".
it('calls the community as agreed', async () => {
  // `likeContent` and `toggleLike` differ in more than their arguments: one path has `content`,
  // the other `contents`. The flag of `toggleLike` is the state before the tap, so `true` leads to
  // DELETE. An entry with a fourth element pins options too, such as `silentBizError` where the
  // page itself tells of the failure.
  await expectCalls(communityApi, {
    getPosts: [[record], 'GET /community/posts', record],
    getPostList: [[record], 'GET /community/posts', record],
    getFeedList: [[record], 'GET /community/feed', record],
    getRecommendedContent: [[record], 'GET /community/recommended', record],
    getRelatedContent: [[record], 'GET /community/related-content', record],
    getPostDetail: [[3], 'GET /community/posts/3'],
    publishPost: [[record], 'POST /community/posts', record],
    deletePost: [[3], 'DELETE /community/posts/3'],
    likePost: [[record], 'POST /community/like', record, { showLoading: false }],
    unlikePost: [[record], 'POST /community/unlike', record, { showLoading: false }],
    favoritePost: [[record], 'POST /community/favorite', record],
    unfavoritePost: [[record], 'POST /community/unfavorite', record],
    getCommentList: [[{ post_id: 9 }], 'GET /community/posts/9/comments', { post_id: 9 }],
    'getCommentList of a feed entry': [[{ feed_id: 8, post_id: 9 }], 'GET /community/posts/8/comments', { feed_id: 8, post_id: 9 }],
    'getCommentList of nothing': [[], 'GET /community/posts/1/comments'],
    addComment: [[record], 'POST /community/comment', record],
    addTopicComment: [[3, record], 'POST /community/posts/3/comments', record],
    deleteComment: [[3], 'DELETE /community/comments/3'],
    likeComment: [[3], 'POST /community/comments/3/like', {}, { showLoading: false }],
    likeContent: [[3], 'POST /community/content/3/like'],
    'likeContent undone': [[3, 'unlike'], 'DELETE /community/content/3/like'],
    toggleLike: [[3, false], 'POST /community/contents/3/like'],
    'toggleLike of a liked one': [[3, true], 'DELETE /community/contents/3/like'],
    postComment: [[3, record], 'POST /community/contents/3/comments', record],
    getComments: [[3, record], 'GET /community/contents/3/comments', record, { silentBizError: true }],
    recordShare: [[3, record], 'POST /community/contents/3/share', record, { showLoading: false, silentFail: true }],
    reportContent: [[3, record], 'POST /community/contents/3/report', record],
    followUser: [[3], 'POST /community/users/3/follow', {}, { showLoading: false }],
    unfollowUser: [[3], 'DELETE /community/users/3/follow', {}, { showLoading: false }],
    getUserPosts: [[3, record], 'GET /community/users/3/posts', record],
    getUserProfile: [[3, record], 'GET /community/users/3/profile', record, { silentBizError: true }],
    blockUser: [[3, record], 'POST /community/users/3/block', record],
    unblockUser: [[3], 'POST /user/unblock', { user_id: 3 }],
    getBlockList: [[record], 'GET /user/blocks', record],
    getTopics: [[record], 'GET /community/topics', record],
    getTopicList: [[record], 'GET /community/topics', record],
    getAllTopics: [[record], 'GET /community/all-topics', record],
    searchTopics: [[record], 'GET /community/all-topics', record],
    getTopicDetail: [[3], 'GET /community/topics/3'],
    getTopicPosts: [[3, record], 'GET /community/topics/3/posts', record],
    searchPosts: [['tea', record], 'GET /community/search/posts', { keyword: 'tea', ...record }],
    'searchPosts with a keyword in the query': [['tea', { keyword: 'egg' }], 'GET /community/search/posts', { keyword: 'egg' }],
    searchUsers: [['tea', record], 'GET /community/search/users', { keyword: 'tea', ...record }],
    getTopicCategories: [[record], 'GET /content-topic/categories', record],
    getHotTopics: [[record], 'GET /content-topic/hot-topics', record],
    getFeaturedTopics: [[record], 'GET /content-topic/featured-topics', record],
    getContentList: [[record], 'GET /content-topic/list', record],
    getTopicRankings: [[record], 'GET /content-topic/rankings', record],
    publishContentTopic: [[record], 'POST /content-topic/publish', record],
    followTopic: [[3], 'POST /content-topic/3/follow'],
    followTopicById: [[3], 'POST /content-topic/3/follow'],
    unfollowTopic: [[3], 'DELETE /content-topic/3/follow'],
    getTemplateTopics: [[record], 'GET /topics/template-topics', record],
    getVotes: [[record], 'GET /votes', record],
    getVoteDetail: [[3], 'GET /vote/3', undefined, { silentFail: true }],
    submitVote: [[3, record], 'POST /vote/3/submit', record, { showLoading: false }],
    getNotifications: [[record], 'GET /community/notifications', record],
    markNotificationRead: [[3], 'PUT /community/notifications/3/read'],
    getReviewList: [[record], 'GET /community/review-list', record],
    reviewApprove: [[record], 'POST /community/review/approve', record],
    reviewReject: [[record], 'POST /community/review/reject', record],
    tipAuthor: [[record], 'POST /donate', record],
    getBrandHome: [[3], 'GET /community/brand-home/3'],
    toggleBrandFollow: [[record], 'POST /community/brand-follow', record],
    getMerchantProduct: [[3], 'GET /community/product/3', {}, { silentBizError: true }],
    createExchangeOrder: [[record], 'POST /exchanges/orders', record, { silentBizError: true }],
    completeTodo: [[record], 'POST /merchant/todo/complete', record],
    updateSettings: [[record], 'POST /merchant/settings', record],
  })
})

it('calls articles, tips and writing help as agreed', async () => {
  // `getContentDetail` wraps the bare id as `content_id` in the query, and the topic calls carry
  // their topic in the body, whereas `communityApi` puts such ids in the path. `followAuthor` also
  // builds a follow key from `author_id`, which `record` lacks; the table compares just the
  // request.
  await expectCalls(contentApi, {
    getContentList: [[record], 'GET /content/list', record],
    getContentDetail: [[3], 'GET /content/detail', { content_id: 3 }],
    publishContent: [[record], 'POST /content/publish', record],
    getCategories: [[], 'GET /content/categories'],
    getTopics: [[record], 'GET /content/topics', record],
    getHotTopics: [[record], 'GET /content/hot-topics', record],
    followTopic: [[record], 'POST /content/follow-topic', record, { showLoading: false }],
    unfollowTopic: [[record], 'POST /content/unfollow-topic', record, { showLoading: false }],
    followAuthor: [[record], 'POST /content/follow-author', record, { showLoading: false }],
  })
  // Giving posts to the same `/donate` as `tipAuthor` above, but with `silentBizError`, so the two
  // are not interchangeable. The balance comes from the egg account's address, not from one under
  // `/donate`.
  await expectCalls(donateApi, {
    donate: [[record], 'POST /donate', record, { silentBizError: true }],
    getDonateRanking: [[record], 'GET /donate/ranking', record],
    getDonateBalance: [[], 'GET /integral/account', {}, { silentBizError: true }],
  })
  // The calls that review, polish or generate text switch the loading overlay off; the analysis
  // and the two reads name no options. The portrait has its own prefix, `/ai-advanced`.
  await expectCalls(aiApi, {
    reviewContent: [[record], 'POST /ai/review-content', record, { showLoading: false }],
    analyzeData: [[record], 'POST /ai/analyze-data', record],
    polishText: [[record], 'POST /ai/polish-text', record, { showLoading: false }],
    generateContent: [[record], 'POST /ai/generate-content', record, { showLoading: false }],
    getAiStatistics: [[record], 'GET /ai/statistics', record],
    getUserPortrait: [[record], 'GET /ai-advanced/user-portrait', record],
  })
})

it('pays a brand order outside the API, where only code 200 is a payment', async () => {
  // The outer 200 is the HTTP status, the inner one the code in the body; the payment depends on
  // both layers. The body brings no `data`, and the call must still resolve to an empty object.
  platform.answers('request', { statusCode: 200, data: { code: 200 } })
  expect(await communityApi.payMerchantOrder(4, 9)).toEqual({})
  // The brand, 4, belongs in the path and the order, 9, in the body; swapping the two ids would
  // fail here. The pattern accepts any host but wants `/h5web/api` directly after it.
  expect(platform.calls('request')[0]).toMatchObject({
    url: expect.stringMatching(/:\/\/[^/]+\/h5web\/api\/brand\/4\/order-pay$/),
    method: 'POST',
    data: { order_id: 9 },
  })

  // HTTP still reports success, so the body's code alone makes this a failure. With no message in
  // the answer, the error carries the fallback text that `payMerchantOrder` passes along, and
  // `bizCode` keeps the 500 for callers.
  platform.answers('request', { statusCode: 200, data: { code: 500 } })
  await expect(communityApi.payMerchantOrder(4, 9)).rejects.toMatchObject({ message: '支付失败，请稍后重试', bizCode: 500 })
})

it('hands on the whole answer to a picture, also when it was refused', async () => {
  // An upload answers with text rather than an object, so the prepared data is a JSON string that
  // `uploadContentImage` has to parse.
  platform.answers('uploadFile', { statusCode: 200, data: '{"code":500,"message":"too large"}' })
  // A refusal resolves like a success: callers must read `code` themselves, as no rejection will
  // warn them.
  expect(await communityApi.uploadContentImage('tmp/a.png')).toEqual({ code: 500, message: 'too large' })
  expect(platform.calls('uploadFile')[0]).toMatchObject({ name: 'image', filePath: 'tmp/a.png' })
})
