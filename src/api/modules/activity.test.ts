/*
 * Pins down which request each listed API method makes, so that a changed path, verb or parameter
 * fails here rather than on a page. The tables pair a method's arguments with the request they
 * should lead to, and `expectCalls` runs them against one API object at a time. Uploads go through
 * `uploadFile` instead, so their test spies on the shared client and compares the raw arguments.
 */
import { expect, it, vi } from 'vitest'
import { expectCalls } from '@tests/recording-client'
import { requestClient } from '@/utils/request'
import { activityApi } from './activity'
import { afterSalesApi } from './after-sales'
import { couponCenterApi } from './coupon-center'
import { darenApi } from './daren'
import { distributionApi } from './distribution'
import { paymentApi } from './payment'
import { uploadApi } from './upload'

/**
 * Stands in for a query as well as a body: its fields mean nothing, they only have to come out as
 * they went in.
 */
const record = { page: 2, name: 'x' }

it('calls payments, coupons and referrals as agreed', async () => {
  // A row holds the arguments, then verb and path, then the query or body, and last the request's
  // options where some are expected.
  await expectCalls(paymentApi, {
    getPaymentIntegral: [[], 'GET /payment/user-integral'],
    createPayment: [[record], 'POST /payment/create', record],
    createAlipayPayment: [[record], 'POST /payments/alipay', record],
  })
  await expectCalls(afterSalesApi, {
    cancelAfterSale: [[3], 'POST /after-sales/3/cancel'],
  })
  await expectCalls(couponCenterApi, {
    getCoupons: [[record], 'GET /coupons', record],
    getCoupon: [[3], 'GET /coupons/3'],
    receiveCoupon: [[3], 'POST /coupons/3/receive'],
  })
  await expectCalls(distributionApi, {
    getDistributionInviteInfo: [[], 'GET /distribution/invite-info'],
    getDistributionWithdrawList: [[], 'GET /distribution/withdraw-list'],
    getDistributionTeam: [[record], 'GET /distribution/team', record],
    getDistributionTeamStats: [[], 'GET /distribution/team-stats'],
  })
})

it('calls activities and the creator programme as agreed', async () => {
  // `getRecommend` sets its own `sort` after spreading the query, so "newest" gives way to
  // "recommended" while page 2 stays. Reminder reads are silent on a 401 by default; passing false
  // drops that option, which the row "with a login" checks under a key of its own, as an object
  // can't hold the same key twice.
  await expectCalls(activityApi, {
    getActivities: [[record], 'GET /activities', record],
    getRecommend: [[{ page: 2, sort: 'newest' }], 'GET /activities', { page: 2, sort: 'recommended' }],
    getActivityDetail: [[3], 'GET /activity/detail', { activity_id: 3 }],
    submitActivityReview: [[record], 'POST /activity-review', record],
    getMyActivityReviews: [[record], 'GET /activity-reviews/my', record],
    setActivityReminder: [[3], 'POST /activity-reminders', { activity_id: 3 }],
    cancelActivityReminder: [[3], 'DELETE /activity-reminders/3'],
    getActivityReminderStatus: [[3], 'GET /activity-reminders/status', { activity_id: 3 }, { silent401: true }],
    'getActivityReminderStatus with a login': [[3, false], 'GET /activity-reminders/status', { activity_id: 3 }],
    getMyActivityReminders: [[], 'GET /activity-reminders/mine', {}, { silent401: true }],
    getBirthdayGifts: [[record], 'GET /birthday/gifts', record],
    sendBirthdayGift: [[record], 'POST /birthday/gifts/send', record],
    getBirthdayGiftHistory: [[], 'GET /birthday/gifts/history'],
  })
  await expectCalls(darenApi, {
    getDarenInfo: [[], 'GET /daren/info'],
    getDarenDashboard: [[], 'GET /daren/dashboard'],
    getDarenStatistics: [[record], 'GET /daren/statistics', record],
    getDarenCommission: [[record], 'GET /daren/commission', record, { silentBizError: true }],
    getDarenRecommendTasks: [[record], 'GET /daren/recommend-tasks', record],
    getDarenCooperations: [[record], 'GET /daren/cooperations', record],
    listDarenCooperations: [[record], 'GET /daren/cooperations', record],
    respondDarenCooperation: [[3, 'accept'], 'POST /daren/cooperation/3/respond', { action: 'accept' }],
  })
})

it('uploads to the place for pictures or to a given one', async () => {
  const send = vi.spyOn(requestClient, 'uploadFile').mockResolvedValue({})
  // Compared by identity: this very function has to reach the client.
  const onProgress = () => {}
  await uploadApi.uploadImage('a.png', { scene: 'post' }, onProgress)
  await uploadApi.uploadFileTo('/merchant/papers', 'b.pdf')
  expect(send.mock.calls).toEqual([
    ['a.png', '/upload/image', { scene: 'post' }, onProgress],
    ['b.pdf', '/merchant/papers', {}],
  ])
})
