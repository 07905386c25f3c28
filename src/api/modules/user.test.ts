import { expect, it, vi } from 'vitest'
import { expectCalls } from '@tests/recording-client'
import { saveSession } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { authApi } from './auth'
import { consumerClaimApi } from './consumer-claim'
import { followApi } from './follow'
import { levelApi } from './level'
import { notificationSettingsApi } from './notification-settings'
import { pointsApi } from './points'
import { userApi } from './user'
import { walletApi } from './wallet'

const record = { page: 2, name: 'x' }

it('calls the account as agreed', async () => {
  await expectCalls(userApi, {
    login: [[record], 'POST /auth/password-login', record],
    logout: [[], 'POST /auth/logout'],
    getUserInfo: [[], 'GET /user/profile'],
    getUserInfoSilent: [[], 'GET /user/profile', {}, { silent401: true }],
    updateUserInfo: [[record], 'PUT /user/profile', record],
    getAchievements: [[], 'GET /tasks/getAchievements'],
    getRealnameStatus: [[], 'GET /user/realname/status'],
    submitRealname: [[record], 'POST /user/realname/submit', record],
    getSecurityInfo: [[], 'GET /user/security-info'],
    bindPhone: [[record], 'POST /user/bind-phone', record],
    bindWechat: [[record], 'POST /user/bind-wechat', record],
    unbindWechat: [[], 'POST /user/unbind-wechat'],
    bindApple: [[record], 'POST /user/bind-apple', record, { silentBizError: true }],
    appleTransfer: [[record], 'POST /user/apple-transfer', record],
    unbindApple: [[], 'POST /user/unbind-apple'],
    setPassword: [[record], 'POST /user/set-password', record],
    setPayPassword: [[record], 'POST /user/pay-password/set', record],
    getInviteStats: [[], 'GET /user/invite/stats'],
    getInviteRecords: [[], 'GET /user/invite/records'],
    getIntegralDetail: [[], 'GET /user/integral/detail'],
    getTrustScore: [[], 'GET /user/trust-score'],
    getTrustScoreHistory: [[record], 'GET /user/trust-score/history', record],
    getTrustScoreOverview: [[], 'GET /user/trust-score/overview'],
    getAddressList: [[], 'GET /user/addresses'],
    getDefaultAddress: [[], 'GET /user/addresses/default'],
    getAddressDetail: [[4], 'GET /user/addresses/4', {}, { silentFail: true }],
    addAddress: [[record], 'POST /user/addresses', record],
    updateAddress: [[4, record], 'PUT /user/addresses/4', record],
    setDefaultAddress: [[4], 'PUT /user/addresses/4/default'],
    deleteAddress: [[4], 'DELETE /user/addresses/4'],
    getUserBalance: [[], 'GET /integral/account'],
    getUserBalanceSilent: [[], 'GET /integral/account', {}, { silent401: true }],
    getPointsRanking: [[record], 'GET /integral/ranking', record],
    getFriends: [[record], 'GET /follow/get-following-list', record],
    getExpSummary: [[], 'GET /user/exp-summary'],
    getExpLog: [[], 'GET /user/exp-log'],
    getExpRanking: [[], 'GET /user/exp-ranking'],
    getGrowthPanel: [[], 'GET /user/growth-panel'],
    getGrowthLogs: [[record], 'GET /user/growth-logs', record],
    getFeatureFlags: [[], 'GET /user/feature-flags', {}],
    getExpUnlockItems: [[], 'GET /user/exp-unlock-items'],
    getExpUserUnlockedItems: [[], 'GET /user/exp-unlocked-items'],
    unlockExpItem: [[record], 'POST /user/exp-unlock', record],
    transferIntegral: [[record], 'POST /integral-transfer/execute', record, { silentBizError: true }],
    previewTransferIntegral: [[50], 'POST /integral-transfer/preview', { amount: 50 }],
    getTransferRecords: [[record], 'GET /integral-transfer/records', record],
    getTransferSettings: [[], 'GET /integral-transfer/settings'],
    getTransferSettingsSilent: [[], 'GET /integral-transfer/settings', {}, { silent401: true }],
    deleteAccount: [[record], 'POST /user/account/delete', record, { silentBizError: true }],
    getDeleteAccountStatus: [[], 'GET /user/account/delete/status', {}, { silentFail: true }],
    cancelDeleteAccount: [[record], 'POST /user/account/delete/cancel', record],
    buyVip: [[record], 'POST /user/buy-vip', record],
    getVipRecords: [[record], 'GET /user/vip-records', record],
    getVipRecord: [[4], 'GET /user/vip-records/4'],
    getFavorites: [[record], 'GET /user/favorites', record],
    getHistory: [[record], 'GET /user/history', record],
    clearHistory: [[[3, 4]], 'DELETE /user/history', { ids: [3, 4] }],
    getFootprints: [[record], 'GET /user/footprints', record],
    getMyContent: [[], 'GET /user/content'],
    getMyReviews: [[], 'GET /user/reviews'],
    deleteMyReview: [[4], 'DELETE /user/reviews/4'],
    appendMyReview: [[4, record], 'POST /user/reviews/4/append', record],
    getMyProps: [[record], 'GET /integral/props/my', record],
    equipProp: [[4], 'POST /integral/props/4/equip'],
    unequipProp: [[4], 'POST /integral/props/4/unequip'],
    saveStyleLook: [[record], 'POST /user/style/looks', record, { silent401: true }],
    getStyleLooks: [[record], 'GET /user/style/looks', record, { silent401: true }],
    getCurrentStyleLook: [[], 'GET /user/style/looks/current', {}, { silent401: true }],
    setCurrentStyleLook: [[4], 'POST /user/style/looks/4/current', {}, { silent401: true }],
    getStyleLookLibrary: [[], 'GET /style/looks/library', {}, { silent401: true }],
    createStyleRequest: [[record], 'POST /user/style/requests', record, { silent401: true, silentBizError: true, showLoading: false }],
    getStyleRequests: [[], 'GET /user/style/requests', {}, { silent401: true }],
    readStyleRequest: [[4], 'POST /user/style/requests/4/read', {}, { silent401: true, silentBizError: true, showLoading: false }],
    useStyleRequest: [[4], 'POST /user/style/requests/4/use', {}, { silent401: true, silentBizError: true, showLoading: false }],
  })
})

it('calls the families around the account as agreed', async () => {
  saveSession('token', {})
  await expectCalls(authApi, {
    sendSmsCode: [[record], 'POST /auth/send-sms-code', record],
    phoneLogin: [[record], 'POST /auth/phone-login', record],
  })
  await expectCalls(consumerClaimApi, {
    getConsumerClaimProfile: [[], 'GET /consumer/claim/profile', {}, { silent401: true }],
    claimConsumerPoints: [[], 'POST /consumer/claim/claim'],
  })
  await expectCalls(levelApi, {
    getUserLevel: [[], 'GET /user/level'],
    getUserLevelSilent: [[], 'GET /user/level', {}, { silent401: true }],
    getUserLevels: [[], 'GET /user/levels'],
    refreshUserLevel: [[], 'POST /user/level/refresh', {}, { silent401: true, silentFail: true, showLoading: false }],
    getUserPrivileges: [[record], 'GET /user/privileges', record],
    claimPrivilege: [[4], 'POST /user/privileges/4/claim', {}, { silentBizError: true }],
  })
  await expectCalls(followApi, {
    getFollowers: [[record], 'GET /follow/get-follower-list', record],
    followUser: [[3], 'POST /follow/follow-user', { user_id: 3 }, { showLoading: false }],
    unfollowUser: [[3], 'POST /follow/unfollow-user', { user_id: 3 }, { showLoading: false }],
  })
  await expectCalls(pointsApi, {
    getIntegralRecords: [[record], 'GET /integral/records', record],
    getIntegralAccount: [[], 'GET /integral/account'],
  })
  await expectCalls(walletApi, {
    getRechargeStatus: [[4], 'GET /wallet/recharge/status', { record_id: 4 }, { silentFail: true }],
    getWithdrawRules: [[], 'GET /wallet/withdraw-rules/all', {}, { silent401: true }],
    withdraw: [[record], 'POST /wallet/withdraw', record, { silentBizError: true }],
  })
  await expectCalls(notificationSettingsApi, {
    updateNotificationSettings: [
      [record],
      'PUT /notification-settings',
      record,
      { showLoading: false, silentBizError: true, silentFail: true },
    ],
  })
})

it('asks for no level without a session', async () => {
  const request = vi.spyOn(requestClient, 'request')
  expect(await levelApi.getUserLevelSilent()).toBeNull()
  expect(request).not.toHaveBeenCalled()
})

it('finds a member under the names of any server', async () => {
  vi.spyOn(requestClient, 'request').mockResolvedValueOnce({ name: '小满', avatar_url: '/a.png', points: 120, is_daren: 1 })
  expect(await userApi.getUserInfo()).toMatchObject({ nickname: '小满', avatar: '/a.png', available_integral: 120, daren_status: 1 })
})
