/** Facts that are fixed when the app is built or started: which server, which edition, which platform. */
import { logger } from './log'

export const buildEnv = {
  brandTarget: import.meta.env.VITE_BRAND_TARGET ?? '',
  apiBaseUrl: import.meta.env.VITE_API_BASE_URL ?? '',
  websocketUrl: import.meta.env.VITE_WEBSOCKET_URL ?? '',
  requestSignKey: import.meta.env.VITE_REQUEST_SIGN_KEY ?? '',
}

export const OWN_MINIPROGRAM_APPID = import.meta.env.VITE_MINIPROGRAM_APPID ?? 'touristappid'
export const SORVANE_MINIPROGRAM_APPID = import.meta.env.VITE_SORVANE_MINIPROGRAM_APPID ?? 'sorvane-touristappid'
/** For videos whose record names no unit of its own. */
export const REWARDED_AD_UNIT = import.meta.env.VITE_REWARDED_AD_UNIT ?? ''

export const SORVANE_HOME_PATH = '/pages/trip/index'
export const SORVANE_ROUTES = { home: SORVANE_HOME_PATH, routes: '/pages/trip/routes' }
export const SORVANE_SLOGAN = '把攻略变成走过的一段路'
export const TAB_PAGE_PATHS = [
  '/pages/home/index',
  '/pages/tab-task/index',
  '/pages/tab-exchange/index',
  '/pages/tab-community/index',
  '/pages/tab-user/index',
]

type Mode = 'development' | 'test' | 'production'

/** The server that hands out the web app also answers its calls; elsewhere a build names its server. */
const SERVER_ADDRESS = `${globalThis.location?.origin?.startsWith('http') ? globalThis.location.origin : 'http://127.0.0.1:3100'}/api/v1`
export const API_CONFIG_BY_MODE: Record<Mode, { baseURL: string }> = {
  development: { baseURL: SERVER_ADDRESS },
  test: { baseURL: SERVER_ADDRESS },
  production: { baseURL: SERVER_ADDRESS },
}

type RequestFunction = (options: object) => unknown
interface Host {
  request?: RequestFunction
  getAccountInfoSync?: () => { miniProgram?: { appId?: string } }
}
const globals = globalThis as unknown as { uni?: Host; wx?: Host; plus?: Record<string, unknown>; process?: unknown }

/** The runtimes are globals of their own in some hosts, and no member of the global object. */
function platformObject(): Host | undefined {
  return typeof uni === 'undefined' ? globals.uni : (uni as unknown as Host)
}
function hostObject(): Host | undefined {
  return typeof wx === 'undefined' ? globals.wx : (wx as unknown as Host)
}
/** Nothing outside the native app. */
export function nativeRuntime<Parts = Record<string, unknown>>(): Parts | undefined {
  return (typeof plus === 'undefined' ? globals.plus : plus) as Parts | undefined
}

function attempt<T>(read: () => T, fallback: T): T {
  try {
    return read()
  } catch {
    return fallback
  }
}

function getRuntimeMode(): Mode {
  return attempt(() => {
    if (platformObject()) return 'production'
    return !hostObject() && typeof process !== 'undefined' ? 'production' : 'development'
  }, 'development')
}

export const getApiConfig = () => API_CONFIG_BY_MODE[getRuntimeMode()] ?? API_CONFIG_BY_MODE.development

export const API_BASE_URL = buildEnv.apiBaseUrl.trim().replace(/\/$/, '') || getApiConfig().baseURL

export function isSorvaneEdition(): boolean {
  if (buildEnv.brandTarget) return buildEnv.brandTarget === 'sorvane'
  return attempt(() => hostObject()?.getAccountInfoSync?.().miniProgram?.appId === SORVANE_MINIPROGRAM_APPID, false)
}

/** One for both editions. */
export const LOGIN_PAGE_PATH = '/pages/login/index'

export const getMiniProgramAppId = () => (isSorvaneEdition() ? SORVANE_MINIPROGRAM_APPID : OWN_MINIPROGRAM_APPID)

/** The full system information would also measure the window, which costs each start and each call a layout. */
export const getPlatformName = (): string => String((uni.getDeviceInfo?.() ?? uni.getSystemInfoSync()).platform ?? '')

export function getClientPlatform(): 'ios' | 'android' {
  return attempt(() => (getPlatformName().toLowerCase() === 'ios' ? 'ios' : 'android'), 'android')
}

export const NATIVE_MODULE_FLAGS = Object.freeze({
  Barcode: true,
  Camera: true,
  Geolocation: true,
  Share: true,
  Ad: true,
  Push: true,
  OAuth: true,
  Payment: true,
})

export function isNativeModuleAvailable(flag: keyof typeof NATIVE_MODULE_FLAGS, module: string): boolean {
  return attempt(() => NATIVE_MODULE_FLAGS[flag] === true && !!nativeRuntime()?.[module], false)
}
export const canUseNativeShare = () => isNativeModuleAvailable('Share', 'share')
export const canUsePush = () => isNativeModuleAvailable('Push', 'push')
/** Only a native app can be built without them. */
export const offersVideoAds = () => !nativeRuntime() || isNativeModuleAvailable('Ad', 'ad')
export const canUseOAuth = () => isNativeModuleAvailable('OAuth', 'oauth')
/** Only an iPhone's own app can ask Apple who somebody is. */
export const canUseApple = () => attempt(() => nativeRuntime<{ os: { name: string } }>()?.os.name.toLowerCase() === 'ios', false)
export const canUseNativePayment = () => isNativeModuleAvailable('Payment', 'payment')

export const REQUEST_UNAVAILABLE_MESSAGE = '网络请求暂时不可用，请稍后重试'

/** The platform's request function; once the app runs, this is the request guard's wrapper. */
export function getRequestFunction(): RequestFunction | undefined {
  const ownRequest = attempt(() => platformObject()?.request, undefined)
  if (typeof ownRequest === 'function') return ownRequest
  return attempt(() => {
    const host = hostObject()
    return typeof host?.request === 'function' ? host.request.bind(host) : undefined
  }, undefined)
}

let wasLogged = false

export function logRequestUnavailable(): void {
  if (wasLogged) return
  wasLogged = true
  const kind = (read: () => unknown) => {
    try {
      const value = read()
      return value === undefined ? 'absent' : value === null ? 'null' : typeof value
    } catch {
      return 'throws'
    }
  }
  logger.warn(
    `uni.request / wx.request 当前不可用，请求已降级或跳过，环境：${JSON.stringify({
      uni: kind(platformObject),
      uniRequest: kind(() => platformObject()?.request),
      wx: kind(hostObject),
      wxRequest: kind(() => hostObject()?.request),
    })}`,
  )
}
