/** A phone-sized browser for the checks that look at pages, and the storage with which the app starts in it. */
import { createHmac, randomBytes } from 'node:crypto'
import { chromium, type Browser, type BrowserContext } from 'playwright-core'
import { findChromium } from '../build/machine.mjs'

export const SAMPLE_MEMBER = { phone: '13800000001', password: 'pembrik123' }

export interface Session {
  token: string
  refresh_token?: string
  expires_in?: number
  user_info?: object
}

export interface PhoneOptions {
  lang?: 'zh' | 'en'
  dark?: boolean
  session?: Session
  /** Further entries of the app's storage. */
  storage?: Record<string, unknown>
  width?: number
  height?: number
  scale?: number
}

/** No host but this machine can be reached from it. */
export async function openBrowser(): Promise<Browser> {
  const executablePath = findChromium()
  if (!executablePath) throw new Error('Chromium is missing: install it, or name its program in CHROMIUM_PATH.')
  return chromium.launch({
    executablePath,
    args: [
      // Without these the browser itself calls its maker's hosts.
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
      '--no-sandbox',
      '--disable-dev-shm-usage',
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost',
    ],
  })
}

/** A browser context of its own: nothing that one page stores reaches another. */
export async function openPhone(browser: Browser, options: PhoneOptions = {}): Promise<BrowserContext> {
  const { lang = 'zh', dark = false, width = 375, height = 812, scale = 2 } = options
  const entries = {
    ...languageEntries(lang),
    ...(dark && { userPersonalization: JSON.stringify({ theme: 'dark' }) }),
    ...(options.session && sessionEntries(options.session)),
    ...options.storage,
  }
  const context = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: scale,
    hasTouch: true,
    isMobile: true,
    colorScheme: dark ? 'dark' : 'light',
    locale: lang === 'en' ? 'en-US' : 'zh-CN',
    geolocation: { latitude: 30.3141, longitude: 120.1358 },
    permissions: ['geolocation'],
  })
  // The scripts that we send into pages come from a compiler that calls this for each named function.
  await context.addInitScript('globalThis.__name ??= (work) => work')
  // The browser's own way to begin with a filled storage opens a page of its own each time.
  await context.addInitScript(
    (storage) => {
      if (sessionStorage.getItem('phone')) return
      sessionStorage.setItem('phone', 'ready')
      for (const [name, value] of storage) localStorage.setItem(name, value)
    },
    Object.entries(entries).map(([name, value]) => [name, stored(value)] as const),
  )
  return context
}

/** The form in which the framework keeps a value in the browser's storage. */
const stored = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify({ type: typeof value, data: value }))

/** English is kept over a restart only when the member chose it and its words are in the cache. */
const languageEntries = (lang: 'zh' | 'en') =>
  lang === 'en' ? { appLocale: 'en-US', appLocaleUserSelected: '1', 'i18nPack:en-US': '{}' } : {}

function sessionEntries({ token, refresh_token = '', expires_in = 604800, user_info = {} }: Session) {
  const device = 'device_1700000000000_walkphone'
  const scrambled = (text: string) => text && encodeURIComponent(device.slice(0, 8) + [...text].reverse().join('') + device.slice(-8))
  return {
    auth_device_id: device,
    auth_token: scrambled(token),
    auth_refresh_token: scrambled(refresh_token),
    auth_user_info: user_info,
    auth_token_expire: Date.now() + expires_in * 1000,
  }
}

/** Sends one signed call to the API, as the app does, and returns the data of its answer. */
export async function callApi<T>(
  api: string,
  method: string,
  path: string,
  body: object | undefined,
  key: string,
  token?: string,
): Promise<T> {
  const url = new URL(api.replace(/\/$/, '') + path)
  const text = body ? JSON.stringify(body) : ''
  const time = String(Math.floor(Date.now() / 1000))
  const nonce = randomBytes(16).toString('hex')
  const response = await fetch(url, {
    method,
    body: text || undefined,
    headers: {
      ...(text && { 'content-type': 'application/json' }),
      ...(token && { authorization: `Bearer ${token}` }),
      'X-Ts': time,
      'X-Nonce': nonce,
      'X-Sign': createHmac('sha256', key).update([method, url.pathname, time, nonce, text].join('\n')).digest('hex'),
    },
  })
  const answer = (await response.json().catch(() => ({}))) as { code?: number; message?: string; data?: T }
  if (!response.ok || answer.code !== 200)
    throw new Error(`${method} ${url.pathname} answered ${response.status}, code ${answer.code}: ${answer.message}`)
  return answer.data as T
}

export const logIn = (api: string, key: string, phone = SAMPLE_MEMBER.phone, password = SAMPLE_MEMBER.password) =>
  callApi<Session>(api, 'POST', '/auth/password-login', { account: phone, phone, password }, key)
