import { beforeEach, expect, it, vi } from 'vitest'
import { showRewardedVideoAd } from '.'

/** One platform ad for each unit, driven by the test. */
function installAds() {
  const listeners: Record<'close' | 'error', (event: object) => void> = { close: () => {}, error: () => {} }
  /** Called as the native framework does, without asking whether anybody listens. */
  let tellLoaded: (() => void) | undefined
  const ad = {
    load: vi.fn(async () => tellLoaded!()),
    show: vi.fn(async () => {}),
    onLoad: (listener: () => void) => {
      tellLoaded = listener
    },
    onClose: (listener: typeof listeners.close) => {
      listeners.close = listener
    },
    onError: (listener: typeof listeners.close) => {
      listeners.error = listener
    },
  }
  const create = vi.fn(() => ad)
  Object.assign(uni, { createRewardedVideoAd: create })
  return { ad, create, listeners }
}

let units = 0
const newUnit = () => `unit-${(units += 1)}`
const outcome = (call: Promise<unknown>) => call.catch(({ code, message }) => [code, message])

beforeEach(() => {
  vi.useRealTimers()
})

it('tells whether the video was watched to its end, with one object for all calls of a unit', async () => {
  const { create, listeners } = installAds()
  const unit = newUnit()
  for (const [event, completed] of [
    [{ isEnded: true }, true],
    [{}, false],
  ] as const) {
    const call = showRewardedVideoAd(unit)
    expect(await outcome(showRewardedVideoAd({ ad_unit_id: unit }))).toEqual(['AD_BUSY', '广告播放中，请稍候'])
    await vi.waitFor(() => expect(create.mock.results[0]!.value.show).toHaveBeenCalled())
    listeners.close(event)
    expect(await call).toEqual({ completed, isEnded: completed })
  }
  expect(create).toHaveBeenCalledTimes(1)
})

it('says why nothing can play', async () => {
  expect(await outcome(showRewardedVideoAd('  '))).toEqual(['AD_NOT_CONFIGURED', '当前版本广告暂不可用，请稍后再试'])
  expect(await outcome(showRewardedVideoAd(newUnit()))).toEqual(['AD_ENV_UNSUPPORTED', '当前环境不支持激励视频广告'])
  Object.assign(globalThis, { plus: {} })
  expect(await outcome(showRewardedVideoAd(newUnit()))).toEqual(['AD_VERSION_UNSUPPORTED', '当前版本暂不支持观看视频，请稍后再试'])
  Reflect.deleteProperty(globalThis, 'plus')
  installAds().create.mockImplementation(() => {
    throw new Error('no such unit')
  })
  expect(await outcome(showRewardedVideoAd(newUnit()))).toEqual(['AD_NOT_CONFIGURED', '创建激励视频广告失败'])
})

it('tries again before it gives up, whatever the ad reports meanwhile', async () => {
  const { ad, listeners } = installAds()
  const failure = { errCode: 1004 }
  const refuse = async () => {
    listeners.error(failure)
    throw failure
  }
  ad.load.mockImplementationOnce(refuse)
  ad.show.mockImplementationOnce(refuse)
  const call = showRewardedVideoAd(newUnit())
  await vi.waitFor(() => expect(ad.show).toHaveBeenCalledTimes(2))
  expect(ad.load).toHaveBeenCalledTimes(3)
  await Promise.resolve()
  listeners.error(failure)
  expect(await outcome(call)).toEqual(['1004', '激励视频广告出错'])

  ad.show.mockImplementation(refuse)
  expect(await outcome(showRewardedVideoAd(newUnit()))).toEqual(['1004', '广告展示失败'])
  ad.load.mockImplementation(refuse)
  expect(await outcome(showRewardedVideoAd(newUnit()))).toEqual(['AD_LOAD_FAIL', '广告加载失败'])
})

it('never shows a video that came too late', async () => {
  vi.useFakeTimers()
  const { ad } = installAds()
  ad.load.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 5000)))
  const call = outcome(showRewardedVideoAd(newUnit(), { timeout: 3000 }))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await call).toEqual(['AD_TIMEOUT', '广告播放超时'])
  expect(ad.show).not.toHaveBeenCalled()
})
