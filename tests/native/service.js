/**
 * The phone as the app's code finds it, in a worker: storage, requests, the pages' views, dialogs. It runs before the framework
 * and the app, and takes away all that only browsers have.
 */
import { absent, partly } from './absent'
import { playedParts } from './played'

/** `name` is the phone's system, `iOS` or `Android`, and whether somebody `played` on it. */
const { name, fetch, navigator, crypto, btoa, importScripts, WebSocket } = globalThis
const [OS, isPlayed] = name.split(' ')
const isAndroid = OS === 'Android'
const post = globalThis.postMessage.bind(globalThis)
const tell = (...message) => post(JSON.stringify(message))
const tellError = (place, error) => tell('error', place, error?.stack ?? String(error))

const OF_THE_LANGUAGE =
  /^(?:Object|Function|Array|Number|Boolean|String|Symbol|BigInt|Date|Promise|RegExp|\w*Error|JSON|Math|Intl|\w*Array|ArrayBuffer|DataView|Map|Set|Weak\w+|Proxy|Reflect|Infinity|NaN|undefined|globalThis|eval|is(?:NaN|Finite)|parse(?:Int|Float)|(?:en|de)codeURI(?:Component)?|(?:un)?escape|console|(?:set|clear)(?:Timeout|Interval)|constructor|__\w+__|hasOwnProperty|isPrototypeOf|propertyIsEnumerable|to\w*String|valueOf)$/
globalThis.addEventListener('message', ({ data }) => hear(JSON.parse(data)))
globalThis.addEventListener('unhandledrejection', ({ reason }) => tellError('code, unhandled', reason))
for (let level = globalThis; level && level !== Object.prototype; level = Object.getPrototypeOf(level))
  for (const [name, { configurable }] of Object.entries(Object.getOwnPropertyDescriptors(level)))
    if (configurable && !OF_THE_LANGUAGE.test(name)) Object.defineProperty(level, name, { value: undefined, writable: true, configurable })

const SCREEN = { resolutionWidth: 375, resolutionHeight: 812 }
const EDGES = { top: 0, left: 0, right: 0, bottom: 0, deviceTop: 44, deviceBottom: 0 }
const SYSTEM = {
  deviceBrand: 'walk',
  deviceModel: 'walk',
  osName: OS.toLowerCase(),
  osVersion: '12',
  deviceOrientation: 'portrait',
  deviceType: 'phone',
  deviceId: 'walkphone',
  osLanguage: 'zh-CN',
  osTheme: 'light',
  appId: '__UNI__PEMBRIK',
  appName: 'pembrik',
  appVersion: '0.1.0',
  appVersionCode: '1',
  uniPlatform: 'app',
}

// ── what the phone tells ──
const listeners = {}
const events = {
  addEventListener: (name, listener) => void (listeners[name] ??= new Set()).add(listener),
  removeEventListener: (name, listener) => void listeners[name]?.delete(listener),
}
const emit = (name, event) => listeners[name]?.forEach((listener) => listener(event))

/** Questions that nobody has answered. */
const questions = []

/** What the phone draws lies beside the pages, in an engine of its own. */
const drawn = new Map()
let drawings = 0
const call = (work, ...given) =>
  new Promise((resolve) => {
    drawn.set(++drawings, resolve)
    tell('draw', drawings, work, given)
  })
const played = isPlayed && playedParts({ call, emit, WebSocket })

function hear(message) {
  if (message.start) start(message.start, message.link)
  else if (message.drawn) drawn.get(message.drawn)(message.value)
  else if (message.tab !== undefined) played.tapTab(message.tab)
  else if (message.signal !== undefined) {
    hasSignal = message.signal
    emit('netchange')
  } else if (message.open) openAddress(message.open)
  else if (message.sheet !== undefined) openSheet(message.sheet)
  else if (message.swipe) swipeBack()
  else if (message.rebuild) rebuild()
  else if (message.comeBack) comeBack(message.comeBack.link)
  else if (message.answer !== undefined) questions.shift()?.(message.answer)
  else emit('plusMessage', { data: message })
}

// ── calls ──
let open = 0
let hasSignal = true
const busy = (by) => tell('open_calls', (open += by))

const stream = {
  async fetch({ url, method, headers, body }, done) {
    busy(1)
    try {
      if (!hasSignal) throw new Error('no signal')
      const answer = await fetch(url, { method, headers, body: /GET|HEAD/.test(method) ? undefined : body })
      done({ ok: answer.ok, status: answer.status, data: await answer.text(), headers: Object.fromEntries(answer.headers) })
    } catch (error) {
      done({ ok: false, status: -1, errorMsg: error.message })
    }
    busy(-1)
  },
}

// ── pages ──
const views = new Map()
const QUIET =
  'addEventListener removeEventListener hide append setVisible setPullToRefresh beginPullToRefresh endPullToRefresh setSoftinputTemporary setCssText interceptTouchEvent draw drawBitmap updateSubNViews setTitleNViewButtonBadge setTitleNViewButtonStyle'
const quiet = Object.fromEntries(QUIET.split(' ').map((name) => [name, () => {}]))

/** The framework keeps notes of its own on it, and must not find any that it didn't make. */
function createView(id, style = {}, more = {}) {
  const heard = {}
  const view = {
    ...quiet,
    ...more,
    addEventListener: (name, listener) => void (heard[name] ??= []).push(listener),
    tell: (name, event) => heard[name]?.forEach((listener) => listener(event)),
    id: String(id),
    getStyle: () => style,
    setStyle: (next) => void Object.assign(style, next),
    getSafeAreaInsets: () => EDGES,
    evalJS: (code) => tell('run', view.id, code),
    show: (_animation, _ms, done) => void setTimeout(() => done?.()),
    close: () => {
      views.delete(view.id)
      tell('close', view.id)
    },
    children: () => [],
    isVisible: () => true,
    canBack: (answer) => answer({ canBack: false }),
    opener: () => null,
    parent: () => null,
    getURL: () => '',
    getTitle: () => '',
  }
  views.set(view.id, view)
  tell('open', view.id)
  return view
}

let shown = ''
function tellPage() {
  const { route = '', $page } = globalThis.getCurrentPages?.().at(-1) ?? {}
  const id = String($page?.id ?? 1)
  const { list } = globalThis.__uniConfig?.tabBar ?? {}
  const tabs = isPlayed && list && { names: list.map(({ text }) => text), isThere: !!$page?.meta.isTabBar }
  if (shown !== id + route) tell('show', id, route, tabs)
  shown = id + route
}

const TASK = 'taskRunningContext'
/** A member who has a task on is led here by it, and its bar stands on the page. */
function openAddress(url) {
  const [route] = url.slice(1).split('?')
  if (storage.has(TASK) && !isPlayed) storage.set(TASK, storage.get(TASK).replace(/(?<="targetPath":")[^"]*/, route))
  // The framework opens no page that it is just opening. Whoever plays waits for it.
  globalThis.uni.reLaunch({ url, fail: () => isPlayed && setTimeout(openAddress, 100, url) })
}

const viewInFront = () => views.get(String(globalThis.getCurrentPages().at(-1).$page.id))
/** From the edge. Android takes it for its key; an iPhone asks nobody, and only the view's own style forbids it. */
function swipeBack() {
  if (isAndroid) return emit('backbutton')
  const view = viewInFront()
  if (view.getStyle().popGesture === 'none') return
  view.tell('popGesture', { type: 'end', result: true })
  view.close()
}
/** An iPhone short of memory has thrown the view away, and the member comes back to it. */
function rebuild() {
  const view = viewInFront()
  view.tell('recovery')
  tell('rebuild', view.id)
}

/** What the phone's own map knows of a place. It draws its picture as large as it is, and always writes its label. */
const OF_PLACES = ['id', 'latitude', 'longitude', 'iconPath', 'label', 'callout']
function checkMaps(node) {
  const { type, props, component, children } = node ?? {}
  if (type === 'map') {
    const places = props.markers ?? []
    for (const place of places)
      for (const name of [...Object.keys(place), ...Object.keys({ ...place.label, ...place.callout })])
        if (!OF_PLACES.includes(name) && name !== 'content') tellError('code', `the phone's map knows no "${name}" of a place`)
    // What is tapped has an id.
    if (props['show-location'] && places.every(({ id }) => id !== undefined))
      tellError('code', "the phone's map does not show by itself where one is: that takes a place with a picture")
  }
  if (component) checkMaps(component.subTree)
  if (Array.isArray(children)) children.forEach(checkMaps)
}

/** What lies over a page, and how it is opened. */
const SHEETS = {
  SheetPanel: (props, isOpen) => (props.visible = isOpen),
  AppDialog: (props, isOpen) => (props.visible = isOpen),
  BookReader: ({ pdf }, isOpen) => (pdf.isOpen = isOpen),
  RewardPopup: (props, isOpen) => Object.assign(props, { visible: isOpen, amount: 5, inFront: false }),
}
/** In ms: a few gold eggs are said in passing. */
const PASSING = 4000
let earning
/** The pages have a place for what one earns once the first eggs have come. */
function earn() {
  globalThis.uni.$emit('rewards:came', [{ message: '', amount: 5, coin: 'eggs' }])
  return new Promise((resolve) => void setTimeout(resolve, PASSING))
}
function sheetsBelow(node) {
  const { component, children } = node ?? {}
  const own = SHEETS[component?.type.__name] ? [component] : []
  return [...own, ...(component ? sheetsBelow(component.subTree) : []), ...(Array.isArray(children) ? children.flatMap(sheetsBelow) : [])]
}
/** Opens one of the page in front, and closes all others. */
async function openSheet(index) {
  await (earning ??= earn())
  const page = globalThis.getCurrentPages().at(-1).$vm.$.subTree
  checkMaps(page)
  const sheets = sheetsBelow(page)
  sheets.forEach(({ type, props }, at) => SHEETS[type.__name](props, at === index))
  tell('sheets', sheets.length)
}

// ── storage ──
const storage = new Map()
const kept = {
  getItem: (name) => storage.get(name) ?? null,
  setItem: (name, value) => void storage.set(name, String(value)),
  removeItem: (name) => void storage.delete(name),
  getLength: () => storage.size,
  key: (index) => [...storage.keys()][index],
  clear: () => storage.clear(),
  setItemAsync: (name, value, done) => done?.(storage.set(name, String(value))),
  getItemAsync: (name, done, failed) =>
    storage.has(name) ? done({ data: storage.get(name) }) : failed?.({ code: -10003, message: 'not found' }),
  removeItemAsync: (name, done) => done?.(storage.delete(name)),
  clearAsync: (done) => done?.(storage.clear()),
}

// ── what the member allows ──
const allowed = new Set()
/** Nobody has been asked at first, and Android calls that "denied", too. An iPhone asks by itself. */
const isGiven = (name) => !!isPlayed || allowed.has(name)
const isAllowed = (name) => !isAndroid || isGiven(`android.permission.${name}`)
const android = {
  runtimeMainActivity: () => partly({ getPackageName: () => 'walk' }),
  importClass: (name) => (name === 'android.os.Build$VERSION' ? { SDK_INT: 33 } : absent()),
  invoke: (_, method, name) => (method === 'checkSelfPermission' ? (isGiven(name) ? 0 : -1) : absent()),
  requestPermissions(names, done) {
    names.forEach((name) => allowed.add(name))
    setTimeout(done, 0, { granted: names, deniedPresent: [], deniedAlways: [] })
  },
}
const needs = (name, what) => isAllowed(name) || tellError('code', `Android asks for ${what}, and the app has not said what for`)

/** Without a map service's key only the satellites answer, and refuse the places of Chinese maps. */
async function locate(done, failed, { coordsType, enableHighAccuracy } = {}) {
  needs('ACCESS_FINE_LOCATION', 'the place')
  if (coordsType && coordsType !== 'wgs84') return failed({ code: 9, message: 'not supported' })
  const coords = isPlayed
    ? await call('locate')
    : { latitude: 30.3141 + Date.now() / 1e12, longitude: 120.1358, accuracy: enableHighAccuracy ? 5 : 500 }
  done({ coords, coordsType: 'wgs84', timestamp: Date.now() })
}

const asked = (text, answer, options) => {
  tell('say', text ?? options?.title ?? '')
  // Something to read.
  if (options?.buttons?.length === 1) return void setTimeout(answer, 0, { index: 0 })
  questions.push((yes) => answer({ index: yes ? 1 : 0 }))
}

/** What the camera takes: a picture that the app has anyway. */
const PHOTO = '/icons/192.png'
const photo = { getMetadata: (done) => done({ size: 1 }), file: (done) => done(PHOTO) }
class FileReader {
  async readAsDataURL(path) {
    const bytes = new Uint8Array(await (await fetch(path)).arrayBuffer())
    this.onloadend({ target: { result: `data:image/png;base64,${btoa(String.fromCharCode(...bytes))}` } })
  }
}

/** It keeps no picture, but takes each one that is one. */
class Bitmap {
  loadBase64Data = (text, done, failed) =>
    setTimeout(() => (/^data:image\/\w+;base64,\w{100}/.test(text) ? done() : failed({ message: 'no picture' })))
  save = (target, _options, done) => setTimeout(() => done({ target }))
  clear() {}
}

globalThis.plus = partly({
  os: { name: OS, version: '12', vendor: 'walk', language: 'zh-CN' },
  runtime: partly({
    appid: SYSTEM.appId,
    version: SYSTEM.appVersion,
    launcher: 'default',
    channel: '',
    arguments: '',
    getProperty: (_, done) => done({ version: SYSTEM.appVersion, versionCode: '1' }),
  }),
  screen: { scale: 2, ...SCREEN, getCurrentSize: () => SCREEN },
  navigator: partly({
    getStatusBarStyle: () => 'dark',
    getSafeAreaInsets: () => EDGES,
    getStatusbarHeight: () => EDGES.deviceTop,
    isImmersedStatusbar: () => true,
    getUIStyle: () => 'light',
    getOrientation: () => 0,
    getUserAgent: () => navigator.userAgent,
    closeSplashscreen: () => emit('splashclosed'),
  }),
  globalEvent: events,
  key: partly({ ...events }),
  webview: partly({
    create(_address, id, style, more) {
      if (/scan/.test(style?.uniNView?.path)) throw new Error('this phone reads no codes')
      return createView(id, style, more)
    },
    getWebviewById: (id) => views.get(String(id)),
    getLaunchWebview: () => views.get('1'),
    currentWebview: () => views.get('1'),
    getTopWebview: () => [...views.values()].at(-1),
    all: () => [...views.values()],
  }),
  storage: kept,
  nativeUI: partly({
    toast: (words) => tell('say', words),
    showWaiting: () => partly({ close() {} }),
    confirm: asked,
    prompt: asked,
    actionSheet: ({ title }, answer) => asked(title, ({ index }) => answer({ index })),
  }),
  io: partly({
    convertLocalFileSystemURL: (path) => path,
    convertAbsoluteFileSystem: (path) => path,
    resolveLocalFileSystemURL: (path, done, failed) => (path === PHOTO ? done(photo) : failed?.({ code: 14, message: 'not found' })),
    FileReader,
    // Posters are drawn without the pictures of the server.
    getImageInfo: ({ fail }) => setTimeout(() => fail({ code: 14, message: 'not found' })),
    ...played?.io,
  }),
  downloader: partly({ createDownload: (_address, _options, done) => partly({ start: () => setTimeout(() => done({}, 404)) }) }),
  camera: partly({
    getCamera: () => ({
      captureImage(done) {
        needs('CAMERA', 'the camera')
        setTimeout(done, 0, PHOTO)
      },
    }),
  }),
  nativeObj: { Bitmap },
  gallery: partly({
    save: (path, done) => setTimeout(() => done({ path })),
    pick(done, _failed, { sizeType = [] }) {
      // Nobody else wants them as they are.
      tell('say', 'album')
      needs('READ_MEDIA_IMAGES', 'the album')
      if (sizeType.join() === 'original') needs('ACCESS_MEDIA_LOCATION', 'the places where photos were taken')
      setTimeout(done, 0, { files: [PHOTO] })
    },
  }),
  geolocation: partly({
    getCurrentPosition: (...given) => setTimeout(locate, 0, ...given),
    watchPosition(done, failed, options = {}) {
      if (!(options.maximumAge <= 1000)) tellError('code', 'the phone tells only every five seconds where a run goes')
      return setInterval(locate, options.maximumAge ?? 5000, done, failed, options)
    },
    clearWatch: (id) => clearInterval(id),
  }),
  android: partly(android),
  networkinfo: { getCurrentType: () => (hasSignal ? 3 : 1), CONNECTION_UNKNOW: 0, CONNECTION_NONE: 1, CONNECTION_WIFI: 3 },
  device: partly({ uuid: SYSTEM.deviceId, getInfo: ({ success }) => success({ uuid: SYSTEM.deviceId }) }),
  ...played?.plus,
})

let language = 'zh-CN'
/** By which the app was opened: iPhones tell the address, and no page. */
let appLink
/** Only for a link that was tapped just now does the phone say that somebody did so. */
let userAction = false
function comeBack(link) {
  emit('pause')
  if (link) appLink = link
  userAction = !!link
  emit('resume')
}
const random = (count) => btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(count))))
const modules = {
  plus: partly({
    getLanguage: () => language,
    setLanguage: (next) => void (language = next),
    getRedirectInfo: () => ({ appLink, userAction }),
    getAppState: () => 1,
    getSystemInfoSync: () => JSON.stringify(SYSTEM),
    getSystemSetting: () => ({}),
    getAppAuthorizeSetting: () => ({
      locationAuthorized: isAllowed('ACCESS_FINE_LOCATION') ? 'authorized' : 'denied',
      cameraAuthorized: isAllowed('CAMERA') ? 'authorized' : 'denied',
    }),
  }),
  globalEvent: events,
  stream,
  'uni-tabview': partly({ append: (_, done) => done({ code: 0 }) }),
  clipboard: { getString: (done) => done({ result: 'success', data: '' }), setString() {} },
  'DCloud-Crypto': { getRandomValues: random },
  ...played?.modules,
}
Object.assign(globalThis, { global: globalThis, exports: { platform: OS } })
globalThis.weex = {
  config: { env: { scale: 2, deviceWidth: 750, platform: OS }, preload: false },
  requireModule: (name) => modules[name] ?? absent(),
}

// The app logs what it survives; only its errors count.
const { error } = console
console.error = (...words) => {
  // The framework's own hints.
  if (String(words[0]).startsWith('[warn]')) return
  error(...words)
  tellError('code, logged', words.map((word) => word?.stack ?? word).join(' '))
}
for (const name of ['log', 'info', 'debug', 'warn']) console[name] = () => {}

globalThis.service = {
  register: (_name, { create }) => {
    const { __uniConfig, __uniRoutes } = create('1', { weex: globalThis.weex }, {}).instance
    Object.assign(globalThis, { __uniConfig, __uniRoutes })
  },
}

/** `entries` is what the phone has kept of the app. */
function start(entries, link) {
  appLink = link
  for (const [name, value] of entries) storage.set(name, value)
  createView(1)
  setInterval(tellPage, 50)
  importScripts('/app-config-service.js', '/framework.js', '/app-service.js')
  // The phone takes its first picture away by itself. Only then the app hears of its key.
  if (isPlayed) setTimeout(emit, 500, 'splashclosed')
}
