import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'

const ADDRESS = 'GET /app/capabilities'
const HOUR = 60 * 60 * 1000

async function start(system: 'ios' | 'android', stored?: object) {
  vi.resetModules()
  vi.mocked(uni.getSystemInfoSync).mockReturnValue({ platform: system } as never)
  if (stored)
    platform.storage.set(
      'qv_platform_caps_v2',
      JSON.stringify({
        platform: 'android',
        capabilities: { lottery: false },
        areRewardsBound: false,
        loadedAt: Date.now() - HOUR,
        ...stored,
      }),
    )
  return import('./capabilities')
}

it('refuses on iOS, each feature with its reason, until the server allows it', async () => {
  const { CAPABILITY_KEYS, canRecharge, getCapabilityReason, isCapabilityEnabled, refreshCapabilities } = await start('ios')
  // A page that is open shows it, too.
  const { computed } = await import('vue')
  const offersRecharge = computed(canRecharge)
  expect([offersRecharge.value, CAPABILITY_KEYS.filter(isCapabilityEnabled)]).toEqual([false, []])
  expect(getCapabilityReason('recharge')).toBe('当前版本暂不支持金蛋充值')
  expect([isCapabilityEnabled('flying'), getCapabilityReason('flying')]).toEqual([true, '当前版本暂不支持该功能'])

  platform.api({ [ADDRESS]: { capabilities: { recharge: 1, withdraw: false }, reasons: { withdraw: '请到官网提现', virtual_goods: '' } } })
  await refreshCapabilities()
  expect([offersRecharge.value, isCapabilityEnabled('lottery')]).toEqual([true, false])
  expect([getCapabilityReason('withdraw'), getCapabilityReason('virtual_goods')]).toEqual(['请到官网提现', '当前版本暂不支持购买虚拟权益'])
})

it('allows on Android all but what has ended', async () => {
  const { CAPABILITY_KEYS, isCapabilityEnabled, refreshCapabilities } = await start('android')
  expect(CAPABILITY_KEYS.filter((key) => !isCapabilityEnabled(key))).toEqual(['auction', 'crowdfunding'])
  platform.api({ [ADDRESS]: { capabilities: { recharge: false } } })
  await refreshCapabilities()
  expect(CAPABILITY_KEYS.filter((key) => !isCapabilityEnabled(key))).toEqual(['recharge'])
})

it.each([
  ['fresh', {}, false],
  ['of an older app, which knew less', { areRewardsBound: undefined }, true],
  ['of another platform', { platform: 'ios' }, true],
  ['older than a day', { loadedAt: Date.now() - 25 * HOUR }, true],
])('a kept answer: %s', async (_, stored, lottery) => {
  const { isCapabilityEnabled } = await start('android', stored)
  expect(isCapabilityEnabled('lottery')).toBe(lottery)
})

it('asks once for all callers and once a day, and again after a failure', async () => {
  const { refreshCapabilities } = await start('android')
  platform.api({ [ADDRESS]: fail(500) })
  const before = await refreshCapabilities()
  expect(before.recharge).toBe(true)
  platform.api({ [ADDRESS]: { capabilities: {} } })
  await Promise.all([refreshCapabilities(), refreshCapabilities(true)])
  await refreshCapabilities()
  expect(platform.requests).toHaveLength(2)
  await refreshCapabilities(true)
  expect(platform.requests).toHaveLength(3)
})

it('opens a page of prize draws as soon as the server allows it, and else leaves it, unless the member already did', async () => {
  vi.useFakeTimers()
  const open = () => platform.pages.push({ route: 'pages/wheel/index', options: {} })
  const { guardLotteryPage } = await start('ios')
  open()
  platform.api({ [ADDRESS]: fail(500) })
  expect(await guardLotteryPage()).toBe(true)
  await vi.advanceTimersByTimeAsync(800)
  expect(platform.pages).toHaveLength(1)
  expect(platform.calls('showToast')[0]).toMatchObject({ title: '当前版本暂不开放抽奖活动', icon: 'none', duration: 2200 })

  open()
  await guardLotteryPage()
  platform.pages.push({ route: 'pages/user/wallet', options: {} })
  await vi.advanceTimersByTimeAsync(800)
  expect(platform.pages).toHaveLength(3)

  platform.api({ [ADDRESS]: { capabilities: { lottery: true } } })
  expect(await guardLotteryPage()).toBe(false)
  await vi.advanceTimersByTimeAsync(800)
  expect([platform.pages.length, platform.calls('showToast').length]).toEqual([3, 2])
  vi.useRealTimers()
})
