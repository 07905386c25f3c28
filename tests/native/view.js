/** What a page's view finds of the phone. The page itself is drawn by the framework. */
import { partly } from './absent'

const { host } = window.parent
const id = window.name
const SCREEN = { resolutionWidth: 375, resolutionHeight: 812 }

/** The phone's map draws a picture as large as it is, and only one of the app's own. */
const WIDEST = 150
/** Whatever changes, it takes all pins off and draws them anew: many times a second they flicker. */
const MOST_DRAWN = 8
let drawn = 0
let isDrawing = false
function countDrawing() {
  if (isDrawing) return
  isDrawing = true
  setTimeout(() => (isDrawing = false))
  setTimeout(() => drawn--, 1000)
  if (++drawn > MOST_DRAWN) host.tellError('view', 'a map draws its pins anew again and again')
}
class Place {
  constructor() {
    countDrawing()
  }
  setIcon(path) {
    const picture = Object.assign(new Image(), { src: path.replace('file://_www', '') })
    picture.onload = () => picture.naturalWidth > WIDEST && host.tellError('view', `a map draws "${path}" ${picture.naturalWidth} px wide`)
    picture.onerror = () => host.tellError('view', `a map has no "${path}"`)
  }
  setLabel() {}
  setBubble() {}
}

/** The list from which a form takes a row: a page of the phone's own, which tells the view of it. */
function openPicker(id, { value }) {
  const tellBack = (message) => window.__plusMessage({ data: { __message: { __page: id, data: message } } })
  let tellClosed
  return partly({
    id,
    addEventListener: (_name, hear) => void (tellClosed = hear),
    close: () => tellClosed(),
    show: () => void host.turnWheel().then((isTaken) => tellBack(isTaken ? { event: 'change', value } : { event: 'cancel' })),
  })
}

const own = partly({ id, getStyle: () => ({ locale: 'zh-CN' }) })
window.plus = partly({
  os: { name: host.os, version: '12' },
  screen: { scale: 2, getCurrentSize: () => SCREEN },
  io: partly({ convertLocalFileSystemURL: (path) => path }),
  nativeUI: partly({
    pickDate: (done, _failed, { date }) => void host.turnWheel().then((isTaken) => isTaken && done({ date: new Date(date ?? Date.now()) })),
  }),
  navigator: partly({
    getSafeAreaInsets: () => ({ top: 44, left: 0, right: 0, bottom: 0 }),
    getStatusbarHeight: () => 44,
    getUIStyle: () => 'light',
  }),
  webview: partly({
    currentWebview: () => own,
    /** A site of its own, which lies over the page. */
    create: (_address, pageId, style, more) =>
      style.uniNView
        ? openPicker(pageId, more.extras.data)
        : (window.site = partly({ ...style, setStyle: (next) => void Object.assign(window.site, next) })),
    postMessageToUniNView: (message) => host.tellService(JSON.stringify(message)),
  }),
  maps: partly({ Marker: Place }),
})
/** A frame later the framework looks once more where a map lies, also when that has just gone. Nothing comes of it. */
const isLateLook = (error) => /reading 'getBoundingClientRect'[^\n]*\n[^\n]*uni-app-view/.test(error?.stack)
window.addEventListener('error', ({ error, message }) => isLateLook(error) || host.tellError('view', error ?? message))
window.addEventListener('unhandledrejection', ({ reason }) => host.tellError('view, unhandled', reason))
const { error } = console
console.error = (...words) => {
  error(...words)
  host.tellError('view, logged', words.map((word) => word?.stack ?? word).join(' '))
}
