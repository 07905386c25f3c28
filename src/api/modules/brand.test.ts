import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { expectCalls } from '@tests/recording-client'
import { behaviorTriggerApi } from './behavior-trigger'
import { brandApi, brandFollowApi } from './brand'
import { campusApi } from './campus'
import { citywalkApi } from './citywalk'

const record = { page: 2, name: 'x' }

it('calls brands as agreed', async () => {
  await expectCalls(brandApi, {
    getDetail: [[record], 'GET /brand/detail', record],
    getList: [[record], 'GET /brand/list', record],
    search: [[record], 'GET /brand/search', record],
    getBrandFans: [[record], 'GET /brand/fans', record],
    getBrandMemberCenter: [[record], 'GET /brand/member-center', record],
    'getBrandMemberCenter quietly': [[record, true, true], 'GET /brand/member-center', record, { silent401: true, silentBizError: true }],
    getBrandMemberPass: [[record], 'GET /brand/member-pass', record],
    joinBrandMember: [[record], 'POST /brand/member-join', record],
    getWifiJoin: [[record], 'GET /brand/wifi-join', record],
    claimWifiGift: [[record], 'POST /brand/wifi-join/claim', record],
    follow: [[record], 'POST /brand/follow', record],
    unfollow: [[record], 'POST /brand/unfollow', record],
    getBrandFavorite: [[record], 'GET /brand/favorite/status', record],
    'getBrandFavorite quietly': [[record, true], 'GET /brand/favorite/status', record, { silent401: true }],
    favoriteBrand: [[record], 'POST /brand/favorite', record],
    unfavoriteBrand: [[record], 'POST /brand/unfavorite', record],
    getIntegralBalance: [[record], 'GET /brand-integral/balance', record],
    'getIntegralBalance quietly': [[record, true], 'GET /brand-integral/balance', record, { silent401: true }],
    getIntegralDetail: [[record], 'GET /brand-integral/detail', record],
    'getIntegralDetail quietly': [[record, true], 'GET /brand-integral/detail', record, { silent401: true }],
    getBrandTasks: [[record], 'GET /brand-task/list', record],
    getBrandTaskDetail: [[record], 'GET /brand-task/detail', record],
    getBrandTaskStats: [[record], 'GET /brand-task/stats', record],
    getBrandProducts: [[record], 'GET /brand-product/list', record],
    getBrandProductDetail: [[record], 'GET /brand-product/detail', record],
    getBrandProductCategories: [[record], 'GET /brand-product/categories', record],
    getBrandActivities: [[record], 'GET /brand-activity/list', record],
    getBrandActivityFeed: [[record], 'GET /brand-activity/feed', record],
    getBrandActivityDetail: [[record], 'GET /brand-activity/detail', record],
    getBrandActivityStats: [[record], 'GET /brand-activity/stats', record],
    getBrandBottomNav: [[record], 'GET /brand/bottom-nav', record],
    'getBrandBottomNav quietly': [[record, true], 'GET /brand/bottom-nav', record, { silent401: true }],
    getBrandHomeDining: [[4], 'GET /community/brand-home/4', {}, { silent401: true, silentBizError: true }],
    'getBrandHomeDining with a login page': [[4, false], 'GET /community/brand-home/4', {}, { silentBizError: true }],
    getStoredValueAccount: [[record], 'GET /stored-value/account', record, { silent401: true }],
    'getStoredValueAccount with a login page': [[record, false], 'GET /stored-value/account', record],
    getStoredValuePackages: [[record], 'GET /stored-value/packages', record, { silent401: true }],
    'getStoredValuePackages with a login page': [[record, false], 'GET /stored-value/packages', record],
    getStoredValueTransactions: [[record], 'GET /stored-value/transactions', record, { silent401: true }],
    'getStoredValueTransactions with a login page': [[record, false], 'GET /stored-value/transactions', record],
    getStoredValueSummary: [[record], 'GET /stored-value/summary', record, { silent401: true }],
    'getStoredValueSummary with a login page': [[record, false], 'GET /stored-value/summary', record],
    purchaseStoredValue: [[record], 'POST /stored-value/purchase', record],
    getBrandMiniQr: [[record], 'GET /brand/mini-qr', record],
    'getBrandMiniQr quietly': [[record, true], 'GET /brand/mini-qr', record, { silent401: true }],
    getBrandStores: [[record], 'GET /brand-store/list', record],
    getBrandNews: [[record], 'GET /brand-news/list', record],
    getBrandReviews: [[record], 'GET /brand-review/list', record],
    getBrandReviewStats: [[record], 'GET /brand-review/stats', record],
    getBrandReviewPermission: [[record], 'GET /brand-review/permission', record],
    submitBrandReview: [[record], 'POST /brand-review/submit', record],
    likeBrandReview: [[record], 'POST /brand-review/like', record],
    getBrandBenefits: [[record], 'GET /brand-benefit/list', record],
    'getBrandBenefits quietly': [[record, true], 'GET /brand-benefit/list', record, { silent401: true }],
    getMyBrandBenefits: [[record], 'GET /brand-benefit/my', record],
    claimBrandBenefit: [[record], 'POST /brand-benefit/claim', record],
    claimDeviceBenefit: [[{ id: 4, kind: 'coupon' }], 'POST /brand-benefit/claim', { id: 4, kind: 'device' }],
    getFeaturedBenefits: [[record], 'GET /benefits/featured', record],
    getBrandBenefitCoupon: [[4, record], 'GET /benefits/coupon/4', record],
    claimFeaturedCoupon: [[record], 'POST /benefits/coupon/receive', record],
  })
  await expectCalls(brandFollowApi, {
    getFollowedList: [[record], 'GET /brand/followed-list', record],
    followBrand: [[4], 'POST /brand/follow', { brand_id: 4 }],
    unfollowBrand: [[4], 'POST /brand/unfollow', { brand_id: 4 }],
    getFollowStatus: [[4], 'GET /brand/follow/status', { brand_id: 4 }],
  })
})

it('calls city walks and universities as agreed', async () => {
  await expectCalls(citywalkApi, {
    getUserGuides: [[3], 'GET /guide/user/3', {}, { silentFail: true }],
    getCitywalkCities: [[], 'GET /citywalk/cities', {}, { silent401: true, silentFail: true }],
    locateCitywalkCity: [[record], 'GET /citywalk/locate-city', record, { silent401: true, silentFail: true }],
    searchCitywalk: [[record], 'GET /citywalk/search', record],
    getCitywalkHotSearch: [['深圳'], 'GET /citywalk/hot-search', { city: '深圳' }],
    'getCitywalkHotSearch everywhere': [[''], 'GET /citywalk/hot-search'],
    getCitywalkZones: [[record], 'GET /citywalk/zones', record],
    getCitywalkZoneMap: [[], 'GET /citywalk/zones/map?city=%E5%B9%BF%E5%B7%9E'],
    'getCitywalkZoneMap of a city': [['A & B'], 'GET /citywalk/zones/map?city=A%20%26%20B'],
    getCitywalkGuides: [[record], 'GET /citywalk/guides', record, { silent401: true, silentFail: true }],
    searchCitywalkPlaces: [[record], 'GET /citywalk/place-search', record, { silentFail: true }],
    interactCitywalkTarget: [['zone', 4, 'like'], 'POST /citywalk/interact', { target_type: 'zone', target_id: 4, action: 'like' }],
  })
  await expectCalls(campusApi, { getUniversities: [[record], 'GET /universities', record] })
})

it('reports behaviour in the background, every field filled', async () => {
  const background = { silentFail: true, silent401: true, showLoading: false }
  await expectCalls(behaviorTriggerApi, {
    reportGoodsEvent: [
      [{}],
      'POST /behavior/goods-event',
      {
        product_id: 0,
        item_source: '',
        merchant_id: 0,
        event_type: 'view',
        duration: 0,
        search_keyword: '',
        session_id: '',
        from_page: '',
      },
      background,
    ],
    evaluateBehaviorTrigger: [
      [{ scene: 'detail', product_id: 7 }],
      'POST /marketing/behavior-trigger/evaluate',
      {
        scene: 'detail',
        product_id: 7,
        item_source: '',
        merchant_id: 0,
        brand_id: 0,
        category_id: 0,
        search_keyword: '',
        session_id: '',
        from_page: '',
      },
      background,
    ],
    grantBehaviorTrigger: [
      [{ template_id: 3 }],
      'POST /marketing/behavior-trigger/grant',
      { template_id: 3, rule_id: 0, scene_key: '' },
      { silentFail: true },
    ],
    trackBehaviorTrigger: [
      [{}],
      'POST /marketing/behavior-trigger/track',
      { action: 'show', scene_key: '', rule_id: 0, template_id: 0, product_id: 0, category_id: 0, brand_id: 0, from_page: '', duration: 0 },
      background,
    ],
  })
})

it('reads the menu of a brand from its web pages, without a session', async () => {
  platform.answers('request', { statusCode: 200, data: { code: 200, data: { list: [1] } } })
  expect(await brandApi.getBrandMenuItems(4, { category_id: '', page: null, keyword: '面 & 饭' })).toEqual({ list: [1] })
  const [{ url, header }] = platform.calls('request')
  expect(url).toMatch(/[^1]\/h5web\/api\/brand\/4\/menu\/items\?keyword=%E9%9D%A2%20%26%20%E9%A5%AD$/)
  expect(header?.Authorization).toBeUndefined()

  platform.answers('request', { statusCode: 200, data: { code: 500 } })
  await expect(brandApi.getBrandMenuCategories(4)).rejects.toThrow('请求失败')
})

it.each([[[{ store_id: 4 }]], [{ stores: [{ store_id: 4 }] }], [{ total: 1, data: { stores: [{ id: 4 }] } }], [{ items: [{ id: 4 }] }]])(
  'finds the stores of a brand in %j',
  async (answer) => {
    platform.api({ 'GET /brand-store/list': answer })
    expect((await brandApi.getBrandStores({ brand_id: 1 })).list).toMatchObject([{ id: 4 }])
  },
)
