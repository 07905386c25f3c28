/** Rewarded videos of the host: plays one for an ad unit, and tells whether it was watched to its end. */
import { offersVideoAds } from '@/utils/build-env'
import { t, type TextKeys } from '@/utils/i18n'

const TIMEOUT = 120_000

/** `AD_NOT_COMPLETED` is for callers that treat an early close as a failure; here it is a result. */
export type AdErrorCode =
  | 'AD_NOT_CONFIGURED'
  | 'AD_VERSION_UNSUPPORTED'
  | 'AD_ENV_UNSUPPORTED'
  | 'AD_BUSY'
  | 'AD_TIMEOUT'
  | 'AD_LOAD_FAIL'
  | 'AD_FAILED'
  | 'AD_NOT_COMPLETED'

export interface RewardedAdResult {
  completed: boolean
  isEnded: boolean
}

export class RewardedAdError extends Error {
  constructor(
    readonly code: AdErrorCode | (string & {}),
    message: string,
    readonly cause?: unknown,
  ) {
    super(message)
  }
}

type PlatformError = { errCode?: number | string; code?: number | string } | undefined

interface RewardedVideoAd {
  load: () => Promise<unknown>
  show: () => Promise<unknown>
  onLoad?: (listener: () => void) => void
  onClose: (listener: (result?: { isEnded?: boolean }) => void) => void
  onError: (listener: (error?: PlatformError) => void) => void
}

interface PendingCall {
  resolve: (result: RewardedAdResult) => void
  reject: (error: RewardedAdError) => void
  timer: ReturnType<typeof setTimeout>
  /** Before the video shows, a failure is answered by another try. */
  isShowing: boolean
}

export interface RewardedAdEntry {
  ad: RewardedVideoAd
  call?: PendingCall
}

/** The host wants one object for each ad unit, for as long as the app lives. */
const entries = new Map<string, RewardedAdEntry>()

const refusal = (code: Extract<AdErrorCode, TextKeys['rewardedAd']>, cause?: unknown) =>
  new RewardedAdError(code, t(`rewardedAd.${code}`), cause)
const platformFailure = (key: TextKeys['rewardedAd'], error: unknown) => {
  const { errCode, code } = (error ?? {}) as NonNullable<PlatformError>
  return new RewardedAdError(String(errCode ?? code ?? 'AD_FAILED'), t(`rewardedAd.${key}`), error)
}

type AdFactory = (options: { adUnitId: string } | { adpid: string }) => RewardedVideoAd
const adFactory = () => (uni as unknown as { createRewardedVideoAd?: AdFactory }).createRewardedVideoAd

/** A plain browser has none, nor has an app without the part for them. */
export const canShowVideos = (): boolean => offersVideoAds() && !!adFactory()

export type AdUnitInput = string | { ad_unit_id?: unknown; app_ad_unit_id?: unknown } | null | undefined

/** The native app has units of its own. */
export function resolveAdUnitId(input: AdUnitInput): string {
  if (typeof input === 'string') return input.trim()
  let unit = input?.ad_unit_id
  // #ifdef APP-PLUS
  unit = input?.app_ad_unit_id
  // #endif
  return String(unit ?? '').trim()
}

/** Ends the pending call; what the video does afterwards concerns nobody. */
function takeCall(entry: RewardedAdEntry): PendingCall | undefined {
  const { call } = entry
  clearTimeout(call?.timer)
  entry.call = undefined
  return call
}

export function getRewardedAdEntry(unit: string): RewardedAdEntry {
  let entry = entries.get(unit)
  if (!entry) {
    let options: Parameters<AdFactory>[0] = { adUnitId: unit }
    // #ifdef APP-PLUS
    options = { adpid: unit }
    // #endif
    const created: RewardedAdEntry = { ad: adFactory()!(options) }
    // The native framework tells of each loaded video, and breaks where nobody listens.
    created.ad.onLoad?.(() => {})
    created.ad.onClose((result) => {
      const completed = !!result?.isEnded
      takeCall(created)?.resolve({ completed, isEnded: completed })
    })
    created.ad.onError((error) => {
      if (created.call?.isShowing) takeCall(created)?.reject(platformFailure('failed', error))
    })
    entries.set(unit, (entry = created))
  }
  return entry
}

/** Loads a video before it is asked for. Whoever calls this need not care how it ends. */
export async function preloadRewardedVideoAd(unit: string): Promise<void> {
  await getRewardedAdEntry(unit).ad.load()
}

async function play(entry: RewardedAdEntry, call: PendingCall): Promise<void> {
  const { ad } = entry
  const isPending = () => entry.call === call
  const load = async () => void (await ad.load())
  const show = async () => {
    if (isPending()) await ad.show()
  }
  const fail = (error: RewardedAdError) => isPending() && takeCall(entry)?.reject(error)

  try {
    await load().catch(load)
  } catch (error) {
    return void fail(refusal('AD_LOAD_FAIL', error))
  }
  try {
    await show().catch(() => load().then(show))
    call.isShowing = true
  } catch (error) {
    fail(platformFailure('showFailed', error))
  }
}

export async function showRewardedVideoAd(input: AdUnitInput, { timeout = TIMEOUT }: { timeout?: number } = {}): Promise<RewardedAdResult> {
  const unit = resolveAdUnitId(input)
  if (!unit) throw refusal('AD_NOT_CONFIGURED')
  if (!offersVideoAds()) throw refusal('AD_VERSION_UNSUPPORTED')
  if (!adFactory()) throw refusal('AD_ENV_UNSUPPORTED')
  let entry: RewardedAdEntry
  try {
    entry = getRewardedAdEntry(unit)
  } catch (error) {
    throw new RewardedAdError('AD_NOT_CONFIGURED', t('rewardedAd.notCreated'), error)
  }
  if (entry.call) throw refusal('AD_BUSY')

  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => takeCall(entry)?.reject(refusal('AD_TIMEOUT')), timeout)
    const call = (entry.call = { resolve, reject, timer, isShowing: false })
    void play(entry, call)
  })
}
