/**
 * Stands in for the WeChat host in a browser page: loads the mini program's scripts, each in a scope without anything
 * of the browser, lets the host's own component system draw the pages, and keeps a stack of them.
 */
import component from 'j-component'
import exparser from 'miniprogram-exparser'
import { copy, showTabs } from '../drawn'
import { addElements } from './elements'
import { checkWayOn, playRound, visitAsMember } from './member'
import { answer, platform } from './platform'
import { PLAYED } from './played'
import { report, tell, tellError } from './report'

const { files, operations, styles } = window.mini
const { pages: mainPages, subPackages = [], tabBar, usingComponents = {}, plugins = {}, requiredPrivateInfos = [] } = files['app.json']
/** Lies below each page, so that one can go back; it asks the server for nothing. */
const FIRST = 'pages/user-extra/agreement'
const MOST_PAGES = 10
const MOST_DATA = 2 ** 20
const routes = new Set([...mainPages, ...subPackages.flatMap(({ root, pages }) => pages.map((page) => `${root}/${page}`))])
const tabs = new Set(tabBar.list.map(({ pagePath }) => pagePath))
const packageOf = (path) => subPackages.find(({ root }) => path.startsWith(`${root}/`))?.root

const HIDDEN = Object.getOwnPropertyNames(window)
  .filter(
    (name) =>
      /^[a-z]\w*$/.test(name) &&
      ![
        'undefined',
        'eval',
        'console',
        'isNaN',
        'isFinite',
        'parseInt',
        'parseFloat',
        'escape',
        'unescape',
        'setTimeout',
        'clearTimeout',
        'setInterval',
        'clearInterval',
        'globalThis',
        'decodeURI',
        'decodeURIComponent',
        'encodeURI',
        'encodeURIComponent',
        'global',
      ].includes(name),
  )
  .concat([
    'URL',
    'URLSearchParams',
    'TextEncoder',
    'TextDecoder',
    'XMLHttpRequest',
    'WebSocket',
    'Blob',
    'File',
    'FormData',
    'Headers',
    'AbortController',
    'Event',
    'Image',
    'Intl',
  ])

// The host tells of fingers in plain records.
for (const name of ['touches', 'changedTouches']) {
  const { get } = Object.getOwnPropertyDescriptor(TouchEvent.prototype, name)
  const plain = ({ identifier, clientX, clientY, pageX, pageY }) => ({ identifier, clientX, clientY, pageX, pageY })
  Object.defineProperty(TouchEvent.prototype, name, {
    get: function () {
      return [...get.call(this)].map(plain)
    },
  })
}

const stack = []
// What a friend gets is a card, and a tap on it opens a page.
addElements(() => copy(stack.at(-1).onShareAppMessage({ from: 'button' }).path))
let app
const hostGlobal = {}
const quietConsole = {
  ...console,
  log() {},
  info() {},
  debug() {},
  warn() {},
  error: (...words) => {
    const text = words.map((word) => word?.stack ?? word).join(' ')
    // What a row asked for when it was only tried is never answered, and given up on a later page.
    if (!/timeout|超时/.test(text)) tellError('logged', text)
  },
}

function pathFrom(from, to) {
  const parts = to.startsWith('/') ? [] : from.split('/').slice(0, -1)
  for (const part of to.split('/').filter((name) => name && name !== '.')) {
    if (part === '..') parts.pop()
    else parts.push(part)
  }
  return parts.join('/')
}

function checkReach(from, to) {
  if (packageOf(to) && packageOf(to) !== packageOf(from)) tell(`${from} uses ${to} of another package`)
}

/**
 * Members take their time: half a minute lies between two pages, and the host tells again where they are. Whoever plays goes in no
 * time as far as others in an hour.
 */
let pagesOpened = 0
const placeClock = { now: () => (report.isPlayed ? Date.now() * 1000 : Date.now() + pagesOpened * 30_000) }

const modules = new Map()
function load(path) {
  if (modules.has(path)) return modules.get(path).exports
  const module = { exports: {} }
  modules.set(path, module)
  const require = (to) => {
    const target = pathFrom(path, to).replace(/(?:\.js)?$/, '.js')
    checkReach(path, target)
    return load(target)
  }
  const scope = {
    require,
    module,
    exports: module.exports,
    wx,
    App,
    Page: () => {},
    Component,
    getApp: () => app,
    getCurrentPages: () => [...stack],
    requirePlugin(name) {
      if (!(name in plugins)) throw new Error(`${name} is not declared in app.json`)
      return new Proxy({}, { get: () => () => ({ start() {}, stop() {} }) })
    },
    global: hostGlobal,
    globalThis: hostGlobal,
    console: quietConsole,
    Date: path === 'utils/location/reading.js' ? placeClock : Date,
  }
  if (!(path in files)) throw new Error(`${path} is missing`)
  new Function(...Object.keys(scope), ...HIDDEN, `${files[path]}\n//# sourceURL=${path}`)(...Object.values(scope))
  return module.exports
}

let defining
const defined = new Set()
/** The host loads a page with all the components that it names. */
function define(path) {
  if (defined.has(path)) return
  defined.add(path)
  const own = files[`${path}.json`]
  const using = Object.fromEntries(
    Object.entries({ ...usingComponents, ...own.usingComponents }).map(([tag, to]) => [tag, pathFrom(path, to)]),
  )
  for (const to of Object.values(using)) {
    checkReach(path, to)
    define(to)
  }
  defining = { path, using }
  load(`${path}.js`)
}

/** A component is ready when it has been drawn, the innermost first. */
const waiting = []
function whenDrawn(work) {
  if (waiting.push(work) === 1) {
    setTimeout(() =>
      waiting
        .splice(0)
        .reverse()
        .forEach((step) => {
          try {
            step()
          } catch (error) {
            tellError('ready', error)
          }
        }),
    )
  }
}

function wear(path) {
  if (styles[`${path}.wxss`]) window.eval(styles[`${path}.wxss`])()
}

function Component(options) {
  const { path, using } = defining
  const { attached, ready, ...lifetimes } = options.lifetimes
  wear(path)
  component.register({
    ...options,
    id: path,
    tagName: `x-${path.split('/').pop().toLowerCase()}`,
    template: window.$gwx(`${path}.wxml`),
    usingComponents: using,
    lifetimes: {
      ...lifetimes,
      attached() {
        const { setData } = this
        this.setData = (data, done) => {
          if (JSON.stringify(data).length > MOST_DATA) tell(`${path} hands over more than 1 MB at once`)
          setData(data, done)
        }
        attached.call(this)
        whenDrawn(() => ready.call(this))
      },
    },
  })
}

function App(options) {
  app = options
}

function call(page, name, ...args) {
  try {
    return page?.[name]?.(...args)
  } catch (error) {
    tellError(name, error)
  }
}

function leave(page) {
  call(page, 'onUnload')
  page.root.detach()
}

/** A canvas keeps its touches to itself, and tells where on it they are. */
function keepCanvasTouches(root) {
  const { _triggerExparserEvent: usual } = root
  root._triggerExparserEvent = (event, name, detail) => {
    const canvas = name.startsWith('touch') && event.target.closest('wx-canvas')
    if (!canvas) return usual.call(root, event, name, detail)
    const { left, top } = canvas.getBoundingClientRect()
    const [touches, changedTouches] = [event.touches, event.changedTouches].map((fingers) =>
      fingers.map(({ identifier, clientX, clientY }) => ({ identifier, x: clientX - left, y: clientY - top })),
    )
    const told = exparser.Event.create(name, {}, { originalEvent: event, bubbles: false, extraFields: { touches, changedTouches } })
    void Promise.resolve().then(() => exparser.Event.dispatchEvent(canvas.__wxElement, told))
  }
}

const queryOf = (search = '') =>
  Object.fromEntries(
    search
      .split('&')
      .filter(Boolean)
      .map((pair) => pair.split(/=(.*)/s)),
  )

function openPage(route, search) {
  define(route)
  const root = component.create(route)
  keepCanvasTouches(root)
  const page = root.instance
  const options = queryOf(search)
  stack.push(Object.assign(page, { root, route, options }))
  document.body.append(root.dom)
  root.parentNode = document.body
  exparser.Element.pretendAttached(root._exparserNode)
  call(page, 'onLoad', options)
  call(page, 'onShow')
  checkHooks(page)
  drawTabs()
}

function drawTabs() {
  const { list } = tabBar
  if (report.isPlayed)
    showTabs(
      list.map(({ text }) => text),
      tabs.has(stack.at(-1).route),
      (index) => wx.switchTab({ url: `/${list[index].pagePath}` }),
    )
}

/** The framework hears of these only what the page's own methods are told. */
function checkHooks(page) {
  for (const name of ['onPageScroll', 'onShareAppMessage', 'onShareTimeline'])
    if (page.$vm.$[name] && !page[name]) tell(`the host tells this page nothing of ${name}: its own file must name it`)
}

function back(options = {}) {
  const { delta = 1 } = options
  if (report.container) {
    report.container()
    return answer('navigateBack', options, {})
  }
  if (stack.length < 2) return answer('navigateBack', options)
  stack
    .splice(Math.max(1, stack.length - delta))
    .reverse()
    .forEach(leave)
  show(stack.at(-1), true)
  call(stack.at(-1), 'onShow')
  drawTabs()
  answer('navigateBack', options, {})
}
const show = ({ root }, isShown) => {
  root.dom.style.display = isShown ? '' : 'none'
}

const navigate = (way) => (options) => {
  const [address, search = ''] = options.url.split('?')
  const route = pathFrom(stack.at(-1)?.route ?? '', address)
  const isPossible = way === 'reLaunch' || tabs.has(route) === (way === 'switchTab')
  if (!routes.has(route) || !isPossible) {
    tell(`${way} cannot open ${options.url}`)
    return options.fail?.({ errMsg: `${way}:fail` })
  }
  if (way === 'navigateTo' && stack.length >= MOST_PAGES) return options.fail?.({ errMsg: 'navigateTo:fail webview count limit exceed' })
  if (way === 'navigateTo') {
    call(stack.at(-1), 'onHide')
    show(stack.at(-1), false)
  } else {
    stack.splice(way === 'redirectTo' ? -1 : 0).forEach(leave)
  }
  setTimeout(() => {
    try {
      openPage(route, search)
      options.success?.({ errMsg: `${way}:ok` })
    } catch (error) {
      tellError(route, error)
    }
  })
}

/** How the member came here: from the host's list, or by a card that leads to a page. */
const launch = { scene: 1001, referrerInfo: {} }
function comeBy(address) {
  const [path, search] = address.slice(1).split('?')
  Object.assign(launch, { path, query: queryOf(search) })
}
const card = location.hash.replace(/^#\w*/, '')
comeBy(card || `/${mainPages[0]}`)
const host = {
  navigateBack: back,
  ...Object.fromEntries(['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'].map((way) => [way, navigate(way)])),
  // The host changes its tab bar only while it shows it.
  ...Object.fromEntries(
    operations
      .filter((name) => name.includes('TabBar'))
      .map((name) => [name, (options) => answer(name, options, tabs.has(stack.at(-1)?.route) ? {} : undefined)]),
  ),
  getLaunchOptionsSync: () => launch,
  getEnterOptionsSync: () => launch,
  ...(report.isPlayed && PLAYED),
}
const wx = platform(operations, host, () => stack.at(-1), requiredPrivateInfos)
document.addEventListener('touchstart', () => (report.isTapped = true), true)

exparser.addGlobalErrorListener((error) => tellError('component', error))
window.addEventListener('error', ({ error }) => tellError('error', error))
window.addEventListener('unhandledrejection', ({ reason }) => tellError('unhandled', reason))

wear('app')
load('app.js')
app.onLaunch(launch)
app.onShow(launch)
if (card) wx.reLaunch({ url: card })

/** `alone` it has no page below, to which it could go back by itself. */
window.openAddress = (address, alone) => {
  Object.assign(report, { warning: '', container: undefined, asksPlace: false })
  pagesOpened++
  const openIt = () => wx.navigateTo({ url: address })
  if (alone || tabs.has(address.slice(1).split('?')[0])) wx.reLaunch({ url: address })
  else if (stack.length === 1 && stack[0].route === FIRST) openIt()
  else wx.reLaunch({ url: `/${FIRST}`, success: openIt })
}
window.goBack = () => back()
/** By a card that was tapped in the host. */
window.comeBack = (address) => {
  comeBy(address)
  app.onShow(launch)
  wx.reLaunch({ url: address })
}
window.shownRoute = () => stack.at(-1)?.route
window.checkWayOn = checkWayOn
window.playRound = () => playRound(stack.at(-1))
/** Once the page has come. */
window.visitAsMember = () =>
  visitAsMember(stack.at(-1), {
    config: files[`${stack.at(-1).route}.json`],
    call,
    back,
    isOpen: (page) => stack.includes(page),
  })
