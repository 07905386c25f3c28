/*
 * Tests the member centre and the level privileges page, from single lines of text up to a mounted
 * page. The first tests feed the reading functions plain objects with fields missing or named
 * differently. The later ones run `useMemberCentre` and `useLevelPrivileges` against a faked
 * server that fails, refuses or answers late. Fake timers drive the waiting, so time passes only
 * where a test moves it on.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { UNLOCK_REFUSED } from '@/api/codes/level'
import { walletApi, type WithdrawRule } from '@/api/modules/wallet'
import { saveSession } from '@/utils/auth'
import MemberCentre from '../index.vue'
import { buildPrivilegeCards, hasNextLevel, levelTitle, nextLevelName, readLadder, readProfile, withdrawalBrief } from './centre'
import { sectionsOf, tabOf } from './level-privileges'
import { readProduct } from './member-products'
import PrivilegeCards from './PrivilegeCards.vue'
import { useLevelPrivileges } from './useLevelPrivileges'
import { useMemberCentre } from './useMemberCentre'

/**
 * A complete rule with both limits set and no fee, so that each case names only the fields it is
 * about.
 */
const rule = (fields: Partial<WithdrawRule> = {}): WithdrawRule => ({
  vip_level: 1,
  is_enabled: 1,
  min_integral: 5000,
  max_integral: 20000,
  daily_limit: 3,
  fee_rate: 0,
  ...fields,
})

// A maximum of 0 means no upper limit, and a daily limit of 0 drops that part. With a minimum of 0
// no range is named, even though the maximum is still 20000.
it.each([
  [{}, '提现 5000~2万金蛋 · 每日3次 · 免手续费'],
  [{ min_integral: 15000, max_integral: 0, daily_limit: 0, fee_rate: 1 }, '最低1.5万金蛋起提 · 手续费1%'],
  [{ min_integral: 0 }, '金蛋提现 · 每日3次 · 免手续费'],
  [{ is_enabled: 0 }, '金蛋提现权益未开放'],
])('puts the withdrawal rule %j in one line', (fields, words) => {
  expect(withdrawalBrief(rule(fields))).toBe(words)
})

/**
 * Passed in as the current time, so the expiry cases do not depend on the day the tests run. The
 * offset pins it to one instant in any time zone.
 */
const NOW = Date.parse('2026-05-01T00:00:00+08:00')
// One sign of membership is enough: level 2 counts although its end date is long past, and an end
// one day ahead counts without a level.
it.each([
  [{ is_vip: false, vip_level: 0, vip_expire_time: '0000-00-00 00:00:00' }, false],
  [{ vip_level: 2, vip_expire_time: '2020-01-01 00:00:00' }, true],
  [{ vip_expire_time: '2026-05-02 00:00:00' }, true],
  [{ vip_expire_time: '2026-04-30 00:00:00' }, false],
])('tells VIP members by %j', (profile, isVip) => {
  expect(readProfile({}, profile, NOW).is_vip).toBe(isVip)
})

it('names the level, whatever the server leaves out', () => {
  // The two rows name their level differently, `level` and `value`, and the first has no rate,
  // which must read as the base multiplier.
  const ladder = readLadder(
    [
      { level: 1, name: '新手' },
      { value: 2, name: '青铜', integral_rate: 1.5 },
    ],
    undefined,
    1,
    new Map(),
  )
  // The ladder is left empty here, so the title can come only from the two fields given.
  const titled = (current_level_name: string, current_level_value: number) =>
    levelTitle({ ...readProfile({}, {}), current_level_name, current_level_value }, [])
  // The placeholder name gives way to the number 3 when there is one and stays when the level is
  // 0. A real name wins over its number and loses its spaces.
  expect([titled('普通用户', 3), titled('普通用户', 0), titled(' 白银 ', 3)]).toEqual(['LV3', '普通用户', '白银'])
  expect(levelTitle(readProfile({}, {}), ladder)).toBe('新手')
  // Three sources in order: the server's next level, the row after the current one, then a general
  // wording.
  expect([nextLevelName({ next_level: { name: '白银' } }, ladder), nextLevelName({}, ladder), nextLevelName({}, [])]).toEqual([
    '白银',
    '青铜',
    '下一级',
  ])
  // Moves the current mark to the last row, where the ladder has nothing further to offer.
  const onTop = ladder.map((level, index) => ({ ...level, isCurrent: index === 1 }))
  expect([hasNextLevel({}, ladder), hasNextLevel({}, onTop), hasNextLevel({ upgrade_remaining: 5 }, [])]).toEqual([true, false, true])
  expect(ladder.map(({ multiplier }) => multiplier)).toEqual(['基础', '×1.5'])
})

it('offers what is to be claimed first, then what the level grants', () => {
  const cards = buildPrivilegeCards(
    [{ id: 7, name: '', status: 0 }],
    { service_level: 2, birthday_integral: 50, exclusive_product: 0, free_shipping: 1 },
    0,
  )
  // `exclusive_product` is 0 and gives no card. The last two cards do not depend on the level, so
  // they close the list.
  expect(cards.map(({ key }) => key)).toEqual(['privilege-7', 'service', 'birthday', 'free_shipping', 'my-coupons', 'benefit-showcase'])
  expect(cards[1]!.desc).toBe('在线客服')
  // The level passed in is 0, and the link falls back to level 1.
  expect(cards[2]).toMatchObject({ link: '/pages/user-extra/member/level-privileges?level=1', desc: '生日时送的金蛋 +50' })
})

it('reads products of the mall and of shops', () => {
  // A stock of 0 is sold out, while the product below, which states no stock, is not.
  expect(readProduct({ id: 1, title: '茶', stock: 0, brand_id: 4, integral_price: 300 })).toMatchObject({
    name: '茶',
    soldOut: true,
    merchant_id: 4,
    points: 300,
    cash: 0,
    brand: '品牌商家',
  })
  // When both prices are given, the payable one leads: 320 rather than 300.
  expect(readProduct({ id: 1, name: '茶', price_points_payable: 320, integral_price: 300 })).toMatchObject({
    soldOut: false,
    points: 320,
    brand: 'Pembrik 商城',
  })
})

it('keeps the parts of the page that loaded, and claims one privilege at a time', async () => {
  // The failures below are intended, so their log output is kept quiet.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({
    'GET /user/level': { nickname: '林小满', current_level: { value: 3, name: '白银', growth_max: 5000 }, current_growth: 2360 },
    'GET /user/levels': fail(500, '', 500),
    'GET /user/privileges': {
      list: [
        { id: 1, name: '礼', status: 0 },
        { id: 2, name: '锁', status: 2 },
      ],
    },
    'POST /user/privileges/1/claim': fail(UNLOCK_REFUSED, '这个月已经领过了'),
  })
  const { load, claim, profile, ladder, cards, isKnown } = useMemberCentre()
  await load()
  // The ladder stays empty because its request failed, yet the profile is known and takes its
  // target of 5000 from the current level's `growth_max`.
  expect([profile.value.target_growth, ladder.value.length, isKnown.value]).toEqual([5000, 0, true])

  // Both calls start before either is answered, as two quick taps would. Only one request may go
  // out, and the server's own words for the refusal are shown.
  await Promise.all([claim(cards.value[0]!), claim(cards.value[0]!)])
  expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '这个月已经领过了' })
})

it('offers a gift no longer that has been collected on another phone', async () => {
  // One shared object that the list answer returns on each request, so the change made during the
  // claim shows in later answers.
  const gift = { id: 1, name: '每月等级礼', status: 0 }
  platform.api({
    'GET /user/level': { nickname: '林小满', current_level: { value: 3 } },
    'GET /user/levels': [],
    'GET /user/privileges': () => [gift],
    'GET /wallet/withdraw-rules/all': {},
    'GET /user/profile': {},
    'GET /exchanges/products': [],
    'POST /user/privileges/1/claim': () => {
      // The status changes before the refusal is returned. A list read after that holds the gift
      // with status 1, which `claimableOf` leaves out.
      gift.status = 1
      return fail(UNLOCK_REFUSED, '这个月已经领过了')
    },
  })
  const page = await openPage(MemberCentre)
  expect(page.text()).toContain('每月等级礼')
  await page.findComponent(PrivilegeCards).find('.app-button').trigger('click')
  await flushPromises()
  expect(page.text()).not.toContain('每月等级礼')
})

it('shows the rest after six seconds, tries again then, and keeps what comes late', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.useFakeTimers()
  let answerLate: (answer: object) => void = () => {}
  // The promise stays open until `answerLate` is called. The mock returns this same promise for
  // each call, so a second attempt waits for it as well.
  vi.spyOn(walletApi, 'getWithdrawRules').mockReturnValue(new Promise((resolve) => void (answerLate = resolve as never)))
  platform.api({
    'GET /user/level': { nickname: '林小满', current_level: { value: 1 } },
    'GET /user/levels': [{ value: 1, name: '新手' }],
    'GET /user/privileges': [],
    'GET /user/profile': {},
  })
  const { load, loading, hasGaps, isKnown, ladder } = useMemberCentre()
  const run = load()
  await vi.advanceTimersByTimeAsync(6000)
  await run
  expect([isKnown.value, loading.value, hasGaps.value]).toEqual([true, false, true])
  // The figures arrive as text here. They must become numbers before the line is built: `'0.00'
  // === 0` is false, and the words for no fee would be missing.
  answerLate({ global_enabled: true, rules: [{ ...rule(), min_integral: '5000', fee_rate: '0.00' }] })
  await vi.advanceTimersByTimeAsync(0)
  vi.useRealTimers()
  expect([hasGaps.value, ladder.value[0]!.withdrawal]).toEqual([false, '提现 5000~2万金蛋 · 每日3次 · 免手续费'])
})

it('shows each level with what it opens, and locks what lies ahead', () => {
  // A rate and a ratio of 0 stand for the defaults, shown as the base value and 50%.
  // `free_shipping` is 2 and yields no item, so the service section has two.
  const tab = tabOf({ level: 2, integral_rate: 0, exchange_ratio: 0, privileges: { service_level: 2, sign_bonus: 3, free_shipping: 2 } })
  const withdrawals = {
    isOpen: true,
    rules: new Map([
      [2, rule({ min_integral: 100, max_integral: 0, daily_limit: 0, pay_channel: '微信零钱' })],
      [3, rule({ is_enabled: 0 })],
    ]),
  }
  const [growth, service, withdrawal] = sectionsOf(tab, 2, withdrawals)
  expect(growth!.items.map(({ value, isOpen }) => [value, isOpen])).toEqual([
    ['基础', true],
    ['50%', true],
  ])
  expect(service!.items.map(({ desc, value }) => [desc, value])).toEqual([
    ['在线客服，可转人工', ''],
    ['每次签到多得的金蛋', '每天 +3'],
  ])
  expect(withdrawal!.items[0]!.desc).toBe('每次 100 枚起 · 次数不限 · 到微信零钱')
  // A level the member has reached can still be closed for withdrawals when its own rule is
  // disabled.
  expect(sectionsOf({ ...tab, level: 3 }, 3, withdrawals)[2]!.items[0]).toMatchObject({ isOpen: false, value: '未开放' })
  // The member is at level 1 and the tab at level 2, with withdrawals closed altogether, so
  // nothing may be open.
  expect(
    sectionsOf(tab, 1, { ...withdrawals, isOpen: false })
      .flatMap(({ items }) => items)
      .some(({ isOpen }) => isOpen),
  ).toBe(false)
})

// Level 4 is not on the ladder and 0 names none, so both open the member's own level 2. An
// existing level is opened even when it is not the member's.
it.each([
  [4, 2],
  [1, 1],
  [0, 2],
])('asked for level %i opens %i', async (wantedLevel, shown) => {
  platform.api({
    'GET /user/levels': [{ level: 1 }, { level: 2 }],
    'GET /user/level': { current_level: { value: 2 } },
    'GET /wallet/withdraw-rules/all': {},
  })
  const { load, selected, memberLevel } = useLevelPrivileges()
  saveSession('token', {})
  await load(wantedLevel)
  expect([selected.value, memberLevel.value]).toEqual([shown, 2])
})

it('shows which level is the own one, also where that is told late', async () => {
  vi.useFakeTimers()
  // Restores the real clock even when an expectation fails, so later tests do not inherit the fake
  // one.
  onTestFinished(() => void vi.useRealTimers())
  saveSession('token', {})
  platform.api({
    'GET /user/levels': { list: [{ level: 1 }, { level: 2 }] },
    'GET /user/level': () => new Promise((resolve) => setTimeout(resolve, 4000, { current_level: { value: 2 } })),
    'GET /wallet/withdraw-rules/all': {},
  })
  const { load, selected, hasGaps } = useLevelPrivileges()
  void load()
  // At 3500 ms the level answer, due at 4000 ms, is still out: the first level is shown and a gap
  // reported. At 4500 ms the selection has moved to level 2 and the gap is closed.
  await vi.advanceTimersByTimeAsync(3500)
  expect([selected.value, hasGaps.value]).toEqual([1, true])
  await vi.advanceTimersByTimeAsync(1000)
  expect([selected.value, hasGaps.value]).toEqual([2, false])
})
