/*
 * Pins down what the task, sign-in and home modules send, and how task claims and brand page
 * checks end. The first test is a set of tables that only compare calls with the expected method,
 * path, payload and options. The later ones look at behaviour: the claim test holds back the
 * client's answers to see which calls share a request, and the rest feed raw platform responses to
 * `manualVerifyTask`. A changed path therefore shows up in the tables, a changed rule about
 * repeating or refusing in the tests below them.
 */
import { expect, it, vi } from 'vitest'
import { expectCalls } from '@tests/recording-client'
import { platform } from '@tests/platform'
import { requestClient } from '@/utils/request'
import { homeApi } from './home'
import { signinApi } from './signin'
import { taskApi } from './task'

/**
 * Its content means nothing to the endpoints. The same object is expected back as query or body,
 * which shows that the methods pass it on unchanged.
 */
const record = { page: 2, name: 'x' }

it('calls tasks, sign-in and home as agreed', async () => {
  // Each row holds the arguments, then method and path, then the payload and the request options
  // where there are any. Ids go into the path: `likeTaskComment` with 4 and 5 gives
  // /tasks/4/comments/5/like. Two names may share an endpoint, as `getMyTasks` and `getUserTasks`
  // do, so a change to one path has to be weighed for both.
  await expectCalls(taskApi, {
    appealTask: [[record], 'POST /task/appeal', record],
    submitSurvey: [[4, record], 'POST /survey/4/submit', record],
    getSurveyDetail: [[4], 'GET /survey/4'],
    getTaskList: [[record], 'GET /tasks', record],
    getTaskDetail: [[4, true], 'GET /tasks/detail/4'],
    getVerifyAssets: [[4], 'GET /tasks/4/verify-assets'],
    verifyTask: [[4, record], 'POST /tasks/4/verify', record],
    browseReport: [[4, record], 'POST /tasks/4/browse-report', record, { silentFail: true, showLoading: false }],
    submitProof: [[4, record], 'POST /tasks/4/proof', record],
    recordTaskShare: [[4, record], 'POST /tasks/4/share-record', record],
    getTaskComments: [[4, record], 'GET /tasks/4/comments', record],
    addTaskComment: [[4, record], 'POST /tasks/4/comments', record],
    likeTaskComment: [[4, 5], 'POST /tasks/4/comments/5/like'],
    getTaskCommentPermission: [[4], 'GET /tasks/4/comment-permission'],
    applyTask: [[record], 'POST /tasks/apply', record],
    submitTask: [[4, record], 'POST /tasks/4/submit', record],
    getMyTasks: [[record], 'GET /user/tasks', record],
    getUserTasks: [[record], 'GET /user/tasks', record],
    getTaskCategories: [[], 'GET /tasks/categories'],
    getTopics: [[record], 'GET /topics', record],
    getUnifiedTasks: [[record], 'GET /unified/tasks', record],
    getBanners: [[], 'GET /tasks/banners'],
    claimReward: [[4], 'POST /unified/records/4/claim-reward', {}, { silentBizError: true }],
    claimTask: [[4], 'POST /tasks/4/claim'],
    getTaskSubmissions: [[record], 'GET /task/submissions', record],
    getTaskReviewStatus: [[4], 'GET /task-records/4/audit-status'],
    getTaskAnalytics: [[record], 'GET /analytics/task-completion', record],
    getUserTaskStats: [[], 'GET /user/tasks/stats'],
    getRecentCompletedTasks: [[record], 'GET /user/tasks/recent-completed', record],
    getRecommendedTasks: [[record], 'GET /tasks/recommended', record],
    getExchangeTasks: [[record], 'GET /task-exchange/scene-tasks', record],
    setTaskReminder: [[4, '09:00'], 'POST /tasks/4/reminder', { reminder_time: '09:00' }],
    getHotTasks: [[record], 'GET /tasks/hot', record],
    getTaskActivities: [[record], 'GET /tasks/activities', record],
    getTaskRankings: [[record], 'GET /task/ranking', record],
  })
  // `signIn` silences business errors, so telling the member why it failed is left to the caller.
  // `claimMilestoneReward` and `claimMilestone` send the same request.
  await expectCalls(signinApi, {
    signIn: [[record], 'POST /signin', record, { silentBizError: true }],
    getSignInStatus: [[], 'GET /signin/status'],
    getSignInHistory: [[record], 'GET /signin/history', record],
    makeupSignIn: [[record], 'POST /signin/makeup', record],
    getMakeupInfo: [[], 'GET /signin/makeup-info'],
    getRewardInfo: [[record], 'GET /signin/rewards', record],
    getContinuousRewards: [[], 'GET /signin/continuous-rewards'],
    claimContinuousReward: [[record], 'POST /signin/claim-reward', record],
    claimMilestoneReward: [[record], 'POST /signin/claim-milestone', record],
    claimMilestone: [[record], 'POST /signin/claim-milestone', record],
    claimSpecialReward: [[record], 'POST /signin/claim-special', record],
    getSignInRanking: [[record], 'GET /signin/ranking', record],
    getSignInStats: [[], 'GET /signin/stats'],
    getFriendRankings: [[record], 'GET /signin/friend-rankings', record],
    getGlobalRankings: [[record], 'GET /signin/global-rankings', record],
  })
  // `getHomePageData` and `getUserBalance` read the same account, the first with a query and the
  // second without. `getSignInStatus` exists here as well as in the sign-in module and has to keep
  // the same path.
  await expectCalls(homeApi, {
    getHomePageData: [[record], 'GET /integral/account', record],
    getUserBalance: [[], 'GET /integral/account'],
    getHomeCarousels: [[], 'GET /home/carousels'],
    getHomeStats: [[], 'GET /home/stats'],
    getHomeNotices: [[record], 'GET /home/notices', record],
    getNewbieTasks: [[record], 'GET /home/newbie-tasks', record],
    getRecommendTasks: [[record], 'GET /home/recommend-tasks', record],
    getHomeHotTasks: [[record], 'GET /home/hot-tasks', record],
    getHomeHighRewardTasks: [[record], 'GET /home/high-reward-tasks', record],
    getVipTasks: [[record], 'GET /home/vip-tasks', record],
    getHotTrials: [[record], 'GET /home/hot-trials', record],
    getFreeTrials: [[record], 'GET /home/free-trials', record],
    getBrandTrials: [[record], 'GET /home/brand-trials', record],
    getHotExchangeProducts: [[record], 'GET /home/hot-exchange-products', record],
    getHomeActivities: [[record], 'GET /home/activities', record],
    getHotActivities: [[record], 'GET /home/hot-activities', record],
    getHotGames: [[record], 'GET /home/hot-games', record],
    getHomeTopics: [[record], 'GET /home/topics', record],
    getHomeRankings: [[record], 'GET /home/rankings', record],
    getRecentReviews: [[record], 'GET /home/reviews', record],
    getMicroDramas: [[record], 'GET /home/micro-dramas', record],
    getBrandPlaza: [[record], 'GET /home/brand-plaza', record],
    getSignInStatus: [[], 'GET /signin/status'],
    getExpiringPoints: [[], 'GET /user/expiring-points'],
    getUserLevelInfo: [[], 'GET /user/level-info'],
    getUnreadNotificationCount: [[], 'GET /notifications/unread-count'],
    getAvailableCoupons: [[record], 'GET /coupons/available/count', record],
  })
})

// Goes through the life of one record: a claim under way is shared, a success or a 40002 leaves
// the way open for another request, and a 40003 closes it for good.
it('claims a reward once at a time, and never again after a final refusal', async () => {
  // One function for each request that is still open, oldest first. Calling it without a code lets
  // the request succeed; with a code it fails with that `bizCode`.
  const answers: ((code?: number) => void)[] = []
  const request = vi.spyOn(requestClient, 'request').mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        answers.push((code) =>
          code ? reject(Object.assign(new Error('refused'), { bizCode: code })) : resolve({ reward_integral: 5 } as never),
        )
      }),
  )
  // Ids that name no record are turned down locally, with the same code in `bizCode` and
  // `statusCode`, as a refusal by the server might be read from either.
  for (const id of ['0', ' ', undefined as never])
    await expect(taskApi.claimReward(id)).rejects.toMatchObject({ message: '任务记录不存在', bizCode: 40001, statusCode: 40001 })
  expect(request).not.toHaveBeenCalled()

  // The second id differs only by its blanks. Both have to count as record 31, or there would be
  // two requests and one of them would never be answered.
  const claims = [taskApi.claimReward(31), taskApi.claimReward(' 31 ')]
  // This works only because `claimReward` calls the client before it first waits: the answer must
  // already be in the list when the next statement takes it out.
  answers.shift()!()
  expect(await Promise.all(claims)).toEqual([{ reward_integral: 5 }, { reward_integral: 5 }])
  expect(request).toHaveBeenCalledTimes(1)

  // The order matters. After 40002 the next round still gets a request to answer; after 40003
  // there would be none, and `shift` would find an empty list.
  for (const code of [40002, 40003]) {
    const claim = taskApi.claimReward(31)
    answers.shift()!(code)
    await expect(claim).rejects.toMatchObject({ bizCode: code })
  }
  // Nobody answers a request here, so the rejection has to come from what was remembered. The
  // count stays at three: one shared success and two refusals.
  await expect(taskApi.claimReward(31)).rejects.toMatchObject({ bizCode: 40003 })
  expect(request).toHaveBeenCalledTimes(3)
  // Gives the real method back to the client object, which the api modules share.
  request.mockRestore()
})

// The code in the body decides, and the verdict is its `data`. Where `data` is missing the caller
// gets an empty object, not undefined.
it.each([
  [{ code: 200 }, {}],
  [{ code: 200, data: { verified: true } }, { verified: true }],
])('takes %j from the brand pages as done', async (data, verdict) => {
  platform.answers('request', { statusCode: 200, data })
  expect(await taskApi.manualVerifyTask(3, 4)).toEqual(verdict)
  // No duration was passed, and it goes out as 0 instead of being left out.
  expect(platform.calls('request')[0]).toMatchObject({ method: 'POST', data: { page_duration: 0 } })
})

// Both come with HTTP status 200, so that status alone proves nothing. The code must be the number
// 200: the string '200' is refused, and as it brings no message the general text takes its place.
// A code of 0 is kept in `bizCode` although it is falsy.
it.each([
  [
    { code: 0, message: '停留时间不足' },
    { message: '停留时间不足', bizCode: 0 },
  ],
  [{ code: '200' }, { message: '检测失败，请稍后重试' }],
])('takes %j as a refusal', async (data, error) => {
  platform.answers('request', { statusCode: 200, data })
  await expect(taskApi.manualVerifyTask(3, 4)).rejects.toMatchObject(error)
})

// Here no body exists to judge, so the platform's own error text has to reach the caller instead
// of the general one.
it('tells why the brand pages were not reached', async () => {
  platform.fails('request', 'timeout')
  await expect(taskApi.manualVerifyTask(3, 4)).rejects.toThrow('request:fail timeout')
})
