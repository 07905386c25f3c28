/**
 * The platform double: what `uni` is in the unit tests. It answers as the real one does (callbacks, or a promise
 * without them), keeps what was asked, and starts afresh before each test. Nothing needs to be mocked to begin with.
 *
 *   platform.api({ 'GET /user/profile': { id: 7 }, 'POST /signin': fail(4001, '已签到') })   the server's answers
 *   platform.requests                       what was sent: { method, path, data, header }
 *   platform.answers('getLocation', { latitude: 1 })      what an operation answers; a function gets its options
 *   platform.fails('navigateTo', 'page not found')        … or why it fails ("navigateTo:fail page not found")
 *   platform.calls('showToast')             the options of each call
 *   platform.storage                        a Map behind getStorageSync and the rest
 *   platform.pages                          the page stack, moved by the navigation: [{ route, options }]
 *   platform.emit('onThemeChange', { theme: 'dark' })     what the platform tells its listeners
 *   delete (uni as any).getLocation         a platform that lacks an operation
 *
 * The clock is vitest's (`vi.useFakeTimers()`); answers come without a timer, so they arrive while it stands still.
 */
import { vi, type Mock } from 'vitest'

interface Options {
  success?: (result: unknown) => void
  fail?: (error: unknown) => void
  complete?: (result: unknown) => void
  [key: string]: unknown
}
type Answer = unknown | ((options: Options) => unknown)
export interface SentRequest {
  method: string
  path: string
  data: unknown
  header: Record<string, string>
}
export interface PageRecord {
  route: string
  options: Record<string, string>
  $page?: { fullPath: string }
  [key: string]: unknown
}

class Refusal {
  constructor(
    readonly code: number,
    readonly message: string,
    readonly status: number,
    readonly data: unknown,
  ) {}
}
/** An answer of the server that refuses a call: a business code in a good answer, or an HTTP status of its own. */
export const fail = (code: number, message = '', status = 200, data: unknown = null) => new Refusal(code, message, status, data)

const storage = new Map<string, unknown>()
const pages: PageRecord[] = []
const requests: SentRequest[] = []
const answers = new Map<string, Answer>()
const listeners = new Map<string, Set<(...values: unknown[]) => void>>()
let routes: Record<string, Answer> = {}

const resolved = (answer: Answer, options: Options) => (typeof answer === 'function' ? answer(options) : answer)

/** An operation that answers later, through its callbacks or else a promise. */
function asked(name: string, usual: Answer = {}) {
  return vi.fn((options: Options = {}) => {
    const answer = Promise.resolve()
      .then(() => resolved(answers.has(name) ? answers.get(name) : usual, options))
      .then((result) => ({ errMsg: `${name}:ok`, ...(result as object) }))
    if (!options.success && !options.fail && !options.complete) return answer
    answer.then(
      (result) => {
        options.success?.(result)
        options.complete?.(result)
      },
      (error) => {
        options.fail?.(error)
        options.complete?.(error)
      },
    )
    return { abort: vi.fn(), onProgressUpdate: vi.fn(), onHeadersReceived: vi.fn(), offHeadersReceived: vi.fn() }
  })
}

const failure = (name: string, reason: string) => ({ errMsg: `${name}:fail ${reason}` })

function pageAt(url: string): PageRecord {
  const [path = '', query = ''] = url.split('?')
  return { route: path.replace(/^\//, ''), options: Object.fromEntries(new URLSearchParams(query)), $page: { fullPath: url } }
}

function send(options: Options) {
  const method = String(options.method ?? 'GET').toUpperCase()
  const url = String(options.url)
  const path = url.replace(/^https?:\/\/[^/]+/, '').replace(/^\/api\/v1(?=\/)/, '')
  let data = options.data
  // The request guard sends the text that it signed.
  if (typeof data === 'string' && /^[[{]/.test(data)) data = JSON.parse(data)
  requests.push({ method, path, data, header: (options.header as Record<string, string>) ?? {} })
  const answer = resolved(routes[`${method} ${path}`] ?? routes[`${method} ${path.split('?')[0]}`] ?? fail(404, 'Not found', 404), {
    ...options,
    data,
  })
  return Promise.resolve(answer).then((found) =>
    found instanceof Refusal
      ? { statusCode: found.status, header: {}, data: { code: found.code, message: found.message, data: found.data } }
      : { statusCode: 200, header: {}, data: { code: 200, message: 'ok', data: found } },
  )
}

const operations = () => ({
  getStorageSync: vi.fn((key: string) => storage.get(key) ?? ''),
  setStorageSync: vi.fn((key: string, value: unknown) => void storage.set(key, value)),
  removeStorageSync: vi.fn((key: string) => void storage.delete(key)),
  clearStorageSync: vi.fn(() => storage.clear()),
  getStorageInfoSync: vi.fn(() => ({ keys: [...storage.keys()], currentSize: storage.size, limitSize: 10240 })),

  request: asked('request', send),
  uploadFile: asked('uploadFile', { statusCode: 200, data: '{"code":200,"data":{}}' }),
  downloadFile: asked('downloadFile', { statusCode: 200, tempFilePath: 'tmp/file' }),

  navigateTo: asked('navigateTo', ({ url }: Options) => void pages.push(pageAt(String(url)))),
  redirectTo: asked('redirectTo', ({ url }: Options) => void pages.splice(-1, 1, pageAt(String(url)))),
  reLaunch: asked('reLaunch', ({ url }: Options) => void pages.splice(0, Infinity, pageAt(String(url)))),
  switchTab: asked('switchTab', ({ url }: Options) => void pages.splice(0, Infinity, pageAt(String(url)))),
  navigateBack: asked('navigateBack', ({ delta = 1 }: Options) => {
    if (pages.length < 2) throw failure('navigateBack', 'cannot navigate back at first page.')
    pages.splice(Math.max(1, pages.length - Number(delta)))
  }),

  ...Object.fromEntries(
    [
      'showToast',
      'hideToast',
      'showLoading',
      'hideLoading',
      'setNavigationBarTitle',
      'setNavigationBarColor',
      'showNavigationBarLoading',
      'hideNavigationBarLoading',
      'setTabBarStyle',
      'setTabBarItem',
      'setTabBarBadge',
      'removeTabBarBadge',
      'showTabBarRedDot',
      'hideTabBarRedDot',
      'hideTabBar',
      'showTabBar',
      'startPullDownRefresh',
      'stopPullDownRefresh',
      'pageScrollTo',
      'previewImage',
      'setClipboardData',
      'makePhoneCall',
      'vibrateShort',
      'vibrateLong',
      'openLocation',
      'saveImageToPhotosAlbum',
      'hideKeyboard',
      'openSetting',
      'setBackgroundColor',
      'preloadPage',
    ].map((name) => [name, asked(name)]),
  ),
  showModal: asked('showModal', { confirm: true, cancel: false }),
  showActionSheet: asked('showActionSheet', { tapIndex: 0 }),
  getClipboardData: asked('getClipboardData', { data: '' }),
  getLocation: asked('getLocation', { latitude: 31.2304, longitude: 121.4737, accuracy: 10 }),
  chooseImage: asked('chooseImage', { tempFilePaths: ['tmp/image.png'], tempFiles: [{ path: 'tmp/image.png', size: 1000 }] }),
  getImageInfo: asked('getImageInfo', { width: 100, height: 100, path: 'tmp/image.png', type: 'png' }),
  getFileInfo: asked('getFileInfo', { size: 1000 }),
  compressImage: asked('compressImage', { tempFilePath: 'tmp/small.jpg' }),
  getNetworkType: asked('getNetworkType', { networkType: 'wifi' }),
  getSetting: asked('getSetting', { authSetting: {} }),
  authorize: asked('authorize'),
  login: asked('login', { code: 'login-code' }),
  // Only the mini program's host counts steps.
  getWeRunData: asked('getWeRunData', () => {
    throw failure('getWeRunData', 'not supported')
  }),
  scanCode: asked('scanCode', { result: '', scanType: 'QR_CODE' }),

  getSystemInfoSync: vi.fn(() => ({
    windowWidth: 375,
    windowHeight: 812,
    pixelRatio: 2,
    platform: 'h5',
    statusBarHeight: 0,
    theme: 'light',
  })),
  getWindowInfo: vi.fn(() => ({
    windowWidth: 375,
    windowHeight: 812,
    pixelRatio: 2,
    statusBarHeight: 0,
    safeAreaInsets: { top: 0, bottom: 0, left: 0, right: 0 },
  })),
  addInterceptor: vi.fn(),
  hideModal: vi.fn(),
  hideActionSheet: vi.fn(),
  upx2px: vi.fn((size: number) => size / 2),
  getAppBaseInfo: vi.fn(() => ({ theme: 'light', language: 'zh-Hans' })),
  getDeviceInfo: vi.fn(() => ({ platform: uni.getSystemInfoSync().platform })),
  createSelectorQuery: vi.fn(() => {
    // Nothing is laid out here, so a question for sizes stays open.
    const query: Record<string, () => unknown> = { exec: () => {} }
    for (const step of ['in', 'select', 'selectAll', 'selectViewport', 'boundingClientRect', 'scrollOffset', 'fields', 'node', 'context'])
      query[step] = () => query
    return query
  }),
  createIntersectionObserver: vi.fn(() => {
    const observer = { relativeTo: () => observer, relativeToViewport: () => observer, observe: () => {}, disconnect: () => {} }
    return observer
  }),

  $on: (name: string, listener: () => void) => void listenersOf(name).add(listener),
  $once: (name: string, listener: (...values: unknown[]) => void) => {
    const once = (...values: unknown[]) => {
      listenersOf(name).delete(once)
      listener(...values)
    }
    listenersOf(name).add(once)
  },
  $off: (name: string, listener?: () => void) => void (listener ? listenersOf(name).delete(listener) : listenersOf(name).clear()),
  $emit: vi.fn((name: string, ...values: unknown[]) => emit(name, ...values)),
  ...Object.fromEntries(
    [
      'ThemeChange',
      'NetworkStatusChange',
      'AppShow',
      'AppHide',
      'WindowResize',
      'UserCaptureScreen',
      'Error',
      'PageNotFound',
      'UnhandledRejection',
      'MemoryWarning',
      'PushMessage',
      'LocationChange',
      'Accelerometer',
    ].flatMap((name) => [
      [`on${name}`, vi.fn((listener: () => void) => void listenersOf(`on${name}`).add(listener))],
      [
        `off${name}`,
        vi.fn((listener?: () => void) => void (listener ? listenersOf(`on${name}`).delete(listener) : listenersOf(`on${name}`).clear())),
      ],
    ]),
  ),
})

function listenersOf(name: string) {
  if (!listeners.has(name)) listeners.set(name, new Set())
  return listeners.get(name)!
}

function emit(name: string, ...values: unknown[]): void {
  for (const listener of [...listenersOf(name)]) listener(...values)
}

/** The same object for all tests of a file: modules may have wrapped it as they loaded. */
export const uniDouble: Record<string, unknown> = {}

/** Listeners stay: a module that listens from the moment it loads would go deaf. */
export function resetPlatform(): void {
  storage.clear()
  answers.clear()
  requests.length = 0
  routes = {}
  pages.splice(0, Infinity, pageAt('/pages/home/index'))
  for (const key of Object.keys(uniDouble)) delete uniDouble[key]
  Object.assign(uniDouble, operations())
}

export const platform = {
  storage,
  pages,
  requests,
  emit,
  api: (table: Record<string, Answer>) => void Object.assign(routes, table),
  answers: (name: string, answer: Answer) => void answers.set(name, answer),
  fails: (name: string, reason = '') =>
    void answers.set(name, () => {
      throw failure(name, reason)
    }),
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each operation has options of its own
  calls: (name: string): any[] => (uniDouble[name] as Mock).mock.calls.map(([options]) => options),
}
