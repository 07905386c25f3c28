/**
 * Which features this phone platform may offer, and what to say where one may not. The server decides; until it has
 * answered, the built-in set holds.
 */
import { shallowRef } from 'vue'
import { API_BASE_URL, getClientPlatform } from '@/utils/build-env'
import { flagIn, hasOwn, isPlainObject } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'

export const CAPABILITY_KEYS = [
  'recharge',
  'withdraw',
  'virtual_goods',
  'lottery',
  'game_center',
  'merchant_funds',
  'auction',
  'crowdfunding',
] as const
export type CapabilityKey = (typeof CAPABILITY_KEYS)[number]
/** A key that is missing counts as enabled. */
export type CapabilitySet = { [Key in CapabilityKey]?: boolean }
type Platform = ReturnType<typeof getClientPlatform>

const WITHDRAWN: readonly CapabilityKey[] = ['auction', 'crowdfunding']
const CACHE_KEY = 'qv_platform_caps_v2'
const DAY = 24 * 60 * 60 * 1000

/** The last answer, as it is kept for a day. */
interface CapabilityCache {
  platform: Platform
  version: string
  capabilities: CapabilitySet
  reasons: Record<string, string>
  /** Rewards can be spent, but not paid out. */
  areRewardsBound?: boolean
  /** When the server last answered; 0 while it has not. */
  loadedAt: number
}
/** What pages show by it changes with the answer. */
const state = shallowRef<CapabilityCache>()
let loading: Promise<CapabilitySet> | undefined

const setOf = (isEnabled: (key: CapabilityKey) => boolean): CapabilitySet =>
  Object.fromEntries(CAPABILITY_KEYS.map((key) => [key, isEnabled(key)]))

export const defaultCapabilities = (platform: Platform): CapabilitySet => setOf((key) => platform !== 'ios' && !WITHDRAWN.includes(key))

/** In the language that is chosen now. */
export function defaultCapabilityReasons(platform: Platform): Record<string, string> {
  const refused = platform === 'ios' ? CAPABILITY_KEYS : WITHDRAWN
  return Object.fromEntries(refused.map((key) => [key, t(`capabilities.${key}`)]))
}

function readCache(platform: Platform): CapabilityCache | undefined {
  try {
    const stored: unknown = uni.getStorageSync(CACHE_KEY)
    const cache = (typeof stored === 'string' ? JSON.parse(stored || 'null') : stored) as CapabilityCache | null
    if (
      !cache ||
      cache.platform !== platform ||
      !cache.loadedAt ||
      Date.now() - cache.loadedAt > DAY ||
      !isPlainObject(cache.capabilities) ||
      // Kept before this was known.
      typeof cache.areRewardsBound !== 'boolean'
    )
      return undefined
    return {
      platform,
      version: cache.version || '',
      capabilities: cache.capabilities,
      reasons: cache.reasons || {},
      areRewardsBound: cache.areRewardsBound,
      loadedAt: cache.loadedAt,
    }
  } catch {
    return undefined
  }
}

export function ensureCapabilitiesLoaded(): void {
  current()
}

function current(): CapabilityCache {
  if (state.value) return state.value
  const platform = getClientPlatform()
  const builtIn = { platform, version: '', capabilities: defaultCapabilities(platform), reasons: {}, loadedAt: 0 }
  return (state.value = readCache(platform) ?? builtIn)
}

/** Asks the server at most once a day, unless forced. Never rejects. */
export async function refreshCapabilities(force = false): Promise<CapabilitySet> {
  const { capabilities, loadedAt } = current()
  if (!force && loadedAt && Date.now() - loadedAt < DAY) return capabilities
  loading ??= askServer()
    .catch(() => {})
    .then(() => {
      loading = undefined
      return current().capabilities
    })
  return loading
}

async function askServer(): Promise<void> {
  const { platform } = current()
  const answer = await callPlatform('request', {
    url: `${API_BASE_URL}/app/capabilities?platform=${encodeURIComponent(platform)}`,
    method: 'GET',
    timeout: 6000,
    header: { 'X-Client-Platform': platform },
  })
  const { code, data } = answer.data as {
    code?: unknown
    data?: { version?: string; capabilities?: Record<string, unknown>; reasons?: Record<string, string>; rewards_spend_only?: unknown }
  }
  const served = data?.capabilities
  if (![200, 0].includes(Number(code ?? 0)) || !isPlainObject(served)) return
  state.value = {
    platform,
    version: data?.version || '',
    capabilities: setOf((key) => (hasOwn(served, key) ? flagIn(served, key) : platform !== 'ios')),
    reasons: isPlainObject(data?.reasons) ? data.reasons : {},
    areRewardsBound: flagIn(data, 'rewards_spend_only'),
    loadedAt: Date.now(),
  }
  uni.setStorageSync(CACHE_KEY, JSON.stringify(state.value))
}

export const isCapabilityEnabled = (key: string): boolean => (current().capabilities as Record<string, boolean | undefined>)[key] !== false
export const canRecharge = (): boolean => isCapabilityEnabled('recharge')
export const canBuyVirtualGoods = (): boolean => isCapabilityEnabled('virtual_goods')
export const isGameCenterEnabled = (): boolean => isCapabilityEnabled('game_center')
/** Whether pages may say so: not every server keeps rewards from being paid out. */
export const areRewardsBound = (): boolean => !!current().areRewardsBound

export function getCapabilityReason(key: string): string {
  const { platform, reasons } = current()
  return reasons[key] || defaultCapabilityReasons(platform)[key] || t('capabilities.unsupported')
}

/**
 * True when prize draws are refused here: the page that asked says why and is left. An iPhone allows none until the server has
 * been asked, which a link to such a page may be too quick for.
 */
export async function guardLotteryPage(): Promise<boolean> {
  const topPage = () => getCurrentPages().slice(-1)[0]
  const asking = topPage()
  if (!isCapabilityEnabled('lottery')) await refreshCapabilities()
  if (isCapabilityEnabled('lottery')) return false
  // A member who was quicker is not sent back a second time.
  if (topPage() !== asking) return true
  callPlatform('showToast', { title: getCapabilityReason('lottery'), icon: 'none', duration: 2200 }).catch(() => {})
  setTimeout(() => topPage() === asking && goBack(), 800)
  return true
}
