/** The page SDK of the host's own browser: only through it can a page say what its shared link shows. */
import type { WebShareData } from './web-page'

const SCRIPT = 'https://res.wx.qq.com/open/js/jweixin-1.6.0.js'
const MARK = 'data-velquor-wechat-sdk'
/**
 * Counts separately for loading the script and for the host's answer to the settings.
 */
const PATIENCE = 8000
/**
 * Newer and older names of the same two shares. The list serves both to ask for permission and to
 * hand over the data.
 */
const SHARE_CALLS = ['updateAppMessageShareData', 'updateTimelineShareData', 'onMenuShareAppMessage', 'onMenuShareTimeline'] as const

type ShareCall = (typeof SHARE_CALLS)[number]
interface HostSdk extends Partial<Record<ShareCall, (data: object) => void>> {
  config: (settings: object) => void
  ready: (callback: () => void) => void
  error: (callback: (error?: unknown) => void) => void
}
interface HostBridge {
  on: (event: string, handler: () => void) => void
  invoke: (operation: string, data: object, callback: () => void) => void
}
interface HostWindow {
  wx?: HostSdk
  WeixinJSBridge?: HostBridge
  /**
   * Kept on the page object rather than in this module, so the handlers are bound once per page
   * even if the module is evaluated again.
   */
  __velquorWeixinShareBound?: boolean
}
interface SdkSettings {
  appId: string
  timestamp: number
  nonceStr: string
  signature: string
  jsApiList?: string[] | null
}

/**
 * Callers that come while the SDK is being prepared share this one promise. A failure clears it,
 * so the next call starts afresh.
 */
let loading: Promise<boolean> | undefined
let isReady = false
/**
 * The bridge handlers read this at the moment of sharing, so a new value takes effect without
 * binding again.
 */
let current: WebShareData | undefined

export const setCurrentShare = (data: WebShareData) => void (current = data)

const page = () => globalThis as unknown as HostWindow
/** A page runtime may put an object of its own in the same place. */
const hostObject = () => (typeof page().wx?.config === 'function' ? page().wx : undefined)

export const isHostBrowser = () => typeof document !== 'undefined' && /MicroMessenger/i.test(globalThis.navigator?.userAgent ?? '')

/**
 * Answers false outside the host's browser without loading anything. Inside it, a failed
 * preparation rejects, so callers must handle both.
 */
export async function loadHostSdk(): Promise<boolean> {
  if (!isHostBrowser()) return false
  if (isReady && hostObject()) return true
  loading ??= prepare().catch((error) => {
    loading = undefined
    isReady = false
    throw error
  })
  return loading
}

/**
 * Script, settings and configuration follow one another, and `isReady` is set only after the host
 * has accepted the settings. Until then `applyHostShareData` does nothing.
 */
async function prepare(): Promise<true> {
  const sdk = hostObject() ?? (await inTime(loadScript(), 'WeChat SDK load failed'))
  if (!sdk) throw new Error('WeChat SDK unavailable')
  const settings = await fetchSettings()
  await inTime(
    new Promise<void>((resolve, reject) => {
      // Both callbacks are registered before `config` is called, so that its answer finds them.
      sdk.ready(resolve)
      sdk.error((error) => reject(error ?? new Error('WeChat JS-SDK config failed')))
      const { appId, timestamp, nonceStr, signature, jsApiList } = settings
      sdk.config({ debug: false, appId, timestamp, nonceStr, signature, jsApiList: jsApiList?.length ? jsApiList : [...SHARE_CALLS] })
    }),
    'WeChat JS-SDK ready timeout',
  )
  isReady = true
  return true
}

function inTime<T>(work: Promise<T>, message: string): Promise<T> {
  let timer: ReturnType<typeof setTimeout>
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(message)), PATIENCE)
  })
  // Losing the race does not stop the work itself; clearing the timer only spares a needless late
  // rejection.
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}

/** A script that failed is taken out again, so that the next share loads it anew. */
function loadScript(): Promise<HostSdk | undefined> {
  if (typeof document === 'undefined') return Promise.reject(new Error('DOM unavailable'))
  // A tag from an earlier attempt that ran out of time may still be loading; it is waited for
  // instead of adding a second one.
  let script = document.querySelector<HTMLScriptElement>(`script[${MARK}="1"]`)
  const isNew = !script
  script ??= document.createElement('script')
  const loaded = new Promise<HostSdk | undefined>((resolve, reject) => {
    script.addEventListener('load', () => {
      // After this rejection the `resolve` below has no effect, as a promise settles once. For a
      // tag found in the page an absent SDK resolves as undefined, which `prepare` turns into an
      // error.
      if (isNew && !hostObject()) reject(new Error('WeChat SDK unavailable'))
      resolve(hostObject())
    })
    script.addEventListener('error', () => {
      script.remove()
      reject(new Error('WeChat SDK load failed'))
    })
  })
  if (isNew) {
    script.src = SCRIPT
    script.async = true
    script.setAttribute(MARK, '1')
    document.head.append(script)
  }
  return loaded
}

async function fetchSettings(): Promise<SdkSettings> {
  // The host checks the signature against the page address without its "#" part, so that part is
  // cut off before asking.
  const address = encodeURIComponent(location.href.split('#')[0]!)
  const response = await fetch(`/h5/api/wechat/js-config?url=${address}`, { credentials: 'same-origin', cache: 'no-store' })
  if (!response.ok) throw new Error(`WeChat JS-SDK config HTTP ${response.status}`)
  const { code, message, data } = (await response.json()) as { code?: number; message?: string; data?: SdkSettings }
  // A reply can succeed over HTTP and still report failure in its own `code`, so both are checked.
  if (code !== 200 || !data) throw new Error(message || 'WeChat JS-SDK config unavailable')
  return data
}

export function applyHostShareData({ title, description, url, image }: WebShareData): boolean {
  const sdk = isReady ? hostObject() : undefined
  if (!sdk) return false
  // Calls that this SDK lacks are skipped. Only the two for chat messages get a description; for
  // the timeline the spread of `false` adds nothing.
  for (const call of SHARE_CALLS) sdk[call]?.({ title, link: url, imgUrl: image, ...(/AppMessage/.test(call) && { desc: description }) })
  return true
}

/** Older hosts ask the page at the moment of sharing. */
export function bindHostBridgeShare(): boolean {
  const bridge = page().WeixinJSBridge
  if (typeof document === 'undefined' || !bridge) return false
  // Binding again would add a second handler, and one share would then be invoked twice.
  if (page().__velquorWeixinShareBound) return true
  page().__velquorWeixinShareBound = true
  const answer = (event: string, operation: string, hasText: boolean) =>
    bridge.on(event, () => {
      // Without share data the event is left unanswered.
      if (!current) return
      const { title, description, url, image } = current
      bridge.invoke(operation, { title, ...(hasText && { desc: description }), link: url, imgUrl: image }, () => {})
    })
  answer('menu:share:appmessage', 'shareAppMessage', true)
  answer('menu:share:timeline', 'shareTimeline', false)
  return true
}
