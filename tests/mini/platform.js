/** What the host does for the app: it stores, asks the local server, and knows a phone. It shows nothing. */
import { here, noteServer, report, tell } from './report'

/** The page on top. */
let getShown = () => undefined

const PHONE = {
  SDKVersion: '3.6.6',
  platform: 'ios',
  system: 'iOS 17.5',
  brand: 'iPhone',
  model: 'iPhone 15',
  version: '8.0.50',
  language: 'zh_CN',
  theme: 'light',
  pixelRatio: 2,
  screenWidth: 375,
  screenHeight: 812,
  windowWidth: 375,
  windowHeight: 724,
  statusBarHeight: 44,
  safeArea: { top: 44, bottom: 778, left: 0, right: 375, width: 375, height: 734 },
  // Whoever doesn't say where they are has an Android phone, which has rules of its own for it. So has whoever plays: there a mini
  // program sells gold eggs.
  ...((report.hidesPlace || report.isPlayed) && { platform: 'android', system: 'Android 14', brand: 'walk', model: 'walk' }),
}
/** In Latin letters. */
const LONGEST_BUTTON = 8
const LONGEST_WITH_ICON = 14
const lengthOf = (words = '') => words.replace(/[^\0-\xFF]/g, '--').length

const MOST_STORED = 2 ** 20
const GUARD_LOG = 'guard_event_log'
/** Whoever doesn't say where they are was asked by the phone whether the host may know. */
let hasRefused = false
const isRefusal = ({ name, detail }) => name === 'permission-denied' && detail === 'location'
function keep(key, value) {
  if (key === GUARD_LOG && report.hidesPlace && !hasRefused && isRefusal(value.at(-1)))
    tell('Android calls "denied" also what the host was never asked for: the app must ask for the place all the same')
  if (JSON.stringify(value)?.length > MOST_STORED) return tell(`the host keeps no more than 1 MB under one name: ${key}`)
  storage.set(key, copy(value))
}

const copy = (value) => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

/** The walk fills the browser's storage in the form in which the web app keeps it. */
const storage = new Map(
  Object.entries(localStorage).map(([key, text]) => {
    try {
      const entry = JSON.parse(text)
      return [key, entry && typeof entry === 'object' && 'data' in entry ? entry.data : text]
    } catch {
      return [key, text]
    }
  }),
)

/** Without a result the member, or the host, said no. */
export function answer(name, options, result) {
  const full = { errMsg: `${name}:${result ? 'ok' : 'fail cancel'}`, ...result }
  setTimeout(() => {
    options?.[result ? 'success' : 'fail']?.(full)
    options?.complete?.(full)
  })
}

function request(options) {
  const { method = 'GET', header, data, responseType } = options
  report.isTapped = false
  if (method.toUpperCase() === 'PATCH') {
    tell(`the host sends no PATCH: ${options.url}`)
    return answer('request', options)
  }
  noteServer(options.url)
  const url = new URL(here(options.url))
  const isRead = method.toUpperCase() === 'GET'
  if (isRead) Object.entries(data ?? {}).forEach(([key, value]) => url.searchParams.append(key, value))
  const body = isRead || data === undefined ? undefined : typeof data === 'string' ? data : JSON.stringify(data)
  if (/"scene":"miniapp"/.test(body)) {
    report.isPaying = true
    if (!/"wx_code":"[^"]/.test(body)) tell(`the server does not know who pays: ${options.url} needs a wx_code`)
  }
  const stop = new AbortController()
  report.open++
  // Names of headers that differ in their case alone are one, and the app's own word counts.
  const headers = new Headers(body && { 'content-type': 'application/json' })
  for (const [name, value] of Object.entries(header ?? {})) headers.set(name, value)
  fetch(url, { method, headers, body, signal: stop.signal })
    .then(async (response) => {
      if (response.status === 404 || response.status >= 500) tell(`${response.status} for ${method} ${url.pathname}`)
      const content = responseType === 'arraybuffer' ? await response.arrayBuffer() : await response.text()
      let result = content
      try {
        result = JSON.parse(content)
      } catch {
        /* not every answer is a record */
      }
      const full = { errMsg: 'request:ok', statusCode: response.status, header: Object.fromEntries(response.headers), data: result }
      options.success?.(full)
      options.complete?.(full)
    })
    .catch(() => answer('request', options))
    .finally(() => {
      report.open--
      report.changed = performance.now()
    })
  return { abort: () => stop.abort() }
}

function createImage() {
  const image = new Image()
  const { get, set } = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')
  return Object.defineProperty(image, 'src', { get: () => get.call(image), set: (address) => set.call(image, here(address)) })
}

/** A canvas as the host gives it: with frames and pictures of its own. */
export const openCanvas = (width, height) =>
  Object.assign(document.createElement('canvas'), {
    width,
    height,
    createImage,
    requestAnimationFrame: (step) => requestAnimationFrame(step),
    cancelAnimationFrame: (handle) => cancelAnimationFrame(handle),
  })

/** What is seen can be measured, in the page or in the component that asks, and nowhere else. */
function createSelectorQuery() {
  const asked = []
  let owner = getShown()
  const query = {
    in(component) {
      owner = component
      return query
    },
    exec: (callback) =>
      void setTimeout(() => {
        const found = asked.map((find) => find())
        callback?.(found.length ? found : [null, null])
      }),
  }
  const ask = (selector, read) => (tell) => {
    asked.push(() => {
      const place = owner?._exparserNode?.shadowRoot.querySelector(selector)?.$$
      if (!place && /^[#.][\w-]+$/.test(selector) && getShown()?.root.dom.querySelector(selector))
        report.faults.add(`createSelectorQuery finds ${selector} only with .in(…): it lies in a component`)
      const found = place ? read(place) : null
      tell?.(found)
      return found
    })
    return query
  }
  const nothing = () => query
  const viewport = (read) => (tell) => {
    asked.push(() => {
      const found = read(document.documentElement)
      tell?.(found)
      return found
    })
    return query
  }
  const select = (selector) => ({
    scrollOffset: ask(selector, ({ scrollTop, scrollLeft, scrollHeight }) => ({ scrollTop, scrollLeft, scrollHeight })),
    node: nothing,
    context: nothing,
    boundingClientRect: ask(selector, (place) => place.getBoundingClientRect().toJSON()),
    fields: (_, tell) =>
      ask(selector, (place) => ({ node: place.querySelector('canvas'), width: place.offsetWidth, height: place.offsetHeight }))(tell),
  })
  const selectViewport = () => ({
    scrollOffset: viewport(({ scrollTop, scrollLeft, scrollHeight }) => ({ scrollTop, scrollLeft, scrollHeight })),
    boundingClientRect: viewport(() => ({ top: 0, left: 0, width: PHONE.windowWidth, height: PHONE.windowHeight })),
    fields: viewport(() => ({ width: PHONE.windowWidth, height: PHONE.windowHeight })),
  })
  return Object.assign(query, { select, selectAll: select, selectViewport })
}

/** An object of the host whose calls lead to nothing. */
function silent() {
  const object = new Proxy(
    {},
    {
      get: (_, name) => (name === 'then' ? undefined : /^(?:load|show)$/.test(String(name)) ? async () => {} : () => object),
      set: () => true,
    },
  )
  return object
}

/** Logins and steps: the stand-in on the server plays the host for the app and for its server, which must agree. */
const askServer = (name, path, body) => (options) =>
  void fetch(`/dev/${path}`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) })
    .then((response) => response.json())
    .then(({ data }) => answer(name, options, data))
    .catch(() => answer(name, options))

/** The host opens these upon a tap alone, and a request in between loses it. */
const onTap = (name) => (options) => {
  if (!report.isTapped) tell(`${name} opens only upon a tap, before anything is sent`)
  answer(name, options)
}

/** The host opens no dialog whose buttons say more than it shows. */
export function hasRoom(options) {
  const tooLong = ['confirmText', 'cancelText'].find((name) => lengthOf(options[name]) > LONGEST_BUTTON)
  if (tooLong) options.fail?.({ errMsg: `showModal:fail ${tooLong} length should not larger than 4 Chinese characters` })
  return !tooLong
}

let toldPlaceAt = 0

const OPERATIONS = {
  request,
  ...Object.fromEntries(['requestSubscribeMessage', 'openSetting', 'navigateToMiniProgram'].map((name) => [name, onTap(name)])),
  enableAlertBeforeUnload(options) {
    report.warning = options.message
    answer('enableAlertBeforeUnload', options, {})
  },
  disableAlertBeforeUnload(options) {
    report.warning = ''
    answer('disableAlertBeforeUnload', options, {})
  },
  vibrateShort(options) {
    if (!options.type) tell('vibrateShort needs a type')
    answer('vibrateShort', options, options.type && {})
  },
  showToast(options) {
    if (options.icon !== 'none' && lengthOf(options.title) > LONGEST_WITH_ICON)
      tell(`the host cuts a toast with an icon after seven signs: ${options.title}`)
    answer('showToast', options, {})
  },
  createSelectorQuery,
  getStorageSync: (key) => (storage.has(key) ? copy(storage.get(key)) : ''),
  setStorageSync: keep,
  removeStorageSync: (key) => void storage.delete(key),
  getStorageInfoSync: () => ({ keys: [...storage.keys()], currentSize: 1, limitSize: 10240 }),
  setStorage: (options) => {
    keep(options.key, options.data)
    answer('setStorage', options, {})
  },
  ...Object.fromEntries(
    ['getSystemInfoSync', 'getWindowInfo', 'getDeviceInfo', 'getAppBaseInfo'].map((name) => [name, () => ({ ...PHONE })]),
  ),
  getMenuButtonBoundingClientRect: () => ({ width: 87, height: 32, top: 48, right: 365, bottom: 80, left: 278 }),
  getAccountInfoSync: () => ({ miniProgram: { appId: 'touristappid', envVersion: 'develop', version: '' } }),
  getAppAuthorizeSetting: () => ({ locationAuthorized: report.hidesPlace ? 'denied' : 'authorized' }),
  // The phone asks for the host only once the member has allowed the place to the app.
  getSetting: (options) => answer('getSetting', options, { authSetting: report.hidesPlace ? { 'scope.userLocation': true } : {} }),
  getLocation(options) {
    const isSecond = report.asksPlace && Date.now() - toldPlaceAt < 30_000
    report.asksPlace = true
    if (report.hidesPlace) {
      if (hasRefused) tell('whoever has refused the place is asked again, and after a second no Android never asks for the host')
      hasRefused = true
      return options.fail?.({ errMsg: 'getLocation:fail system permission denied' })
    }
    if (isSecond) {
      tell('the host tells only once in half a minute where one is: see readPlace')
      return answer('getLocation', options)
    }
    toldPlaceAt = Date.now()
    answer('getLocation', options, { latitude: 30.3141, longitude: 120.1358 })
  },
  showModal: (options) => void (hasRoom(options) && answer('showModal', options, { confirm: false, cancel: true })),
  login: askServer('login', 'host-login', { host: 'wechat' }),
  getWeRunData: askServer('getWeRunData', 'steps', { steps: 12_000 }),
  canIUse: () => true,
  getUpdateManager: silent,
  createRewardedVideoAd: silent,
  createCanvasContext: silent,
  createOffscreenCanvas: ({ width, height }) => openCanvas(width, height),
  createIntersectionObserver: silent,
  createMapContext: silent,
  createVideoContext: silent,
  connectSocket: silent,
}

const NEEDS_NO_CONSENT = /^(?:show(?:Toast|Loading|ShareMenu)|hide|set|stop|remove|update|vibrate|pageScrollTo)/

/** What stands in no table above: members refuse whatever needs their consent. */
const simplest = (name) =>
  /^(?:on|off)[A-Z]|Sync$/.test(name) ? () => {} : (options) => answer(name, options, NEEDS_NO_CONSENT.test(name) ? {} : undefined)

/** Where somebody is and lives: the host tells it only to an app that has declared the call. */
const PRIVATE = /^(?:get(?:Fuzzy)?Location|choose(?:Location|Poi|Address)|startLocationUpdate(?:Background)?|onLocationChange)$/

/** All that the host can do, by name; anything else the app asks for is a fault. */
export function platform(names, own, shown, declared) {
  getShown = shown
  const known = Object.fromEntries(names.map((name) => [name, own[name] ?? OPERATIONS[name] ?? simplest(name)]))
  for (const name of names.filter((one) => PRIVATE.test(one) && !declared.includes(one)))
    known[name] = (options) => {
      tell(`app.json does not declare ${name} in requiredPrivateInfos`)
      answer(name, options)
    }
  return new Proxy(known, {
    get(target, name) {
      if (report.isTrying && name in target && !/Sync$|^(?:get|create|canIUse|on[A-Z]|off[A-Z])/.test(String(name))) return () => {}
      if (!(name in target) && typeof name === 'string' && !/^(?:\$|create(?:App|Page|Component)$)/.test(name))
        tell(`the host has no wx.${name}`)
      return target[name]
    },
  })
}
