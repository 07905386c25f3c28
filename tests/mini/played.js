/** What the host does for a member who plays on the phone. Where pages are only walked through, `platform` says no to most of it. */
import { wgs84ToGcj02 } from '../../src/utils/location/coordinates'
import { ask, choose, copy, locate, openAlbum, paste, pay, say, sendPhoto, showFilm } from '../drawn'
import { answer, hasRoom } from './platform'
import { PHOTO, here, report } from './report'

/** In ms: so often the phone tells somebody who moves where they are. */
const PLACE_PAUSE = 500

/** Answers with what `work` brings; nothing means no. */
const does = (name, work) => (options) =>
  void Promise.resolve(work(options ?? {}))
    .catch(() => undefined)
    .then((result) => answer(name, options, result))

async function placeFor({ type }) {
  const place = await locate()
  return place && (type === 'gcj02' ? { ...place, ...wgs84ToGcj02(place) } : place)
}

const following = new Set()
let watching
function startLocationUpdate(options) {
  clearInterval(watching)
  watching = setInterval(async () => {
    const place = await placeFor(options)
    if (place) following.forEach((hear) => hear(place))
  }, PLACE_PAUSE)
  answer('startLocationUpdate', options, {})
}

function uploadFile(options) {
  const { url, header, formData, name } = options
  report.open++
  sendPhoto({ url: here(url), headers: header, fields: formData, name })
    .then(({ status, text }) => answer('uploadFile', options, { statusCode: status, data: text }))
    .catch(() => answer('uploadFile', options))
    .finally(() => {
      report.open--
      report.changed = performance.now()
    })
  return { abort() {}, onProgressUpdate() {}, offProgressUpdate() {} }
}

function connectSocket(options) {
  const line = new WebSocket(here(options.url).replace('http', 'ws'))
  const on = (name, read) => (hear) => line.addEventListener(name, (event) => hear(read(event)))
  return {
    onOpen: on('open', () => ({})),
    onMessage: on('message', ({ data }) => ({ data })),
    onClose: on('close', ({ code, reason }) => ({ code, reason })),
    onError: on('error', () => ({ errMsg: 'connectSocket:fail' })),
    send: ({ data, fail }) => (line.readyState === WebSocket.OPEN ? line.send(data) : fail?.({ errMsg: 'sendSocketMessage:fail' })),
    close: () => line.close(),
  }
}

function createRewardedVideoAd() {
  const hearing = new Set()
  return {
    load: async () => {},
    show: async () => void showFilm().then(() => hearing.forEach((hear) => hear({ isEnded: true }))),
    onLoad() {},
    onError() {},
    onClose: (hear) => void hearing.add(hear),
  }
}

const openDialog = does('showModal', async (options) => {
  const { title, content = '', showCancel = true, confirmText = '确定', cancelText = '取消', editable, placeholderText = '' } = options
  const { index, typed } = await ask({
    words: editable ? [title] : [title, content],
    buttons: showCancel ? [cancelText, confirmText] : [confirmText],
    ...(editable && { hint: placeholderText, typed: content }),
  })
  const confirm = index === (showCancel ? 1 : 0)
  return { confirm, cancel: !confirm, ...(editable && confirm && { content: typed }) }
})

export const PLAYED = {
  uploadFile,
  connectSocket,
  createRewardedVideoAd,
  showModal: (options) => void (hasRoom(options) && openDialog(options)),
  showActionSheet: does('showActionSheet', async ({ itemList, alertText }) => {
    const tapIndex = await choose(itemList, alertText)
    return tapIndex !== undefined && { tapIndex }
  }),
  showToast: does('showToast', ({ title, duration = 1500 }) => {
    say(title, duration)
    return {}
  }),
  hideToast: does('hideToast', () => {
    say()
    return {}
  }),
  chooseImage: does('chooseImage', async () => (await openAlbum()) && { tempFilePaths: [PHOTO], tempFiles: [{ path: PHOTO, size: 100 }] }),
  getImageInfo: does('getImageInfo', async ({ src }) => {
    const picture = Object.assign(new Image(), { src: here(src) })
    await picture.decode()
    return { path: src, width: picture.width, height: picture.height }
  }),
  getFileSystemManager: () => ({ getFileInfo: does('getFileInfo', () => ({ size: 100 })) }),
  scanCode: does('scanCode', async () => {
    const { index, typed } = await ask({ words: ['扫码'], buttons: ['取消', '扫到了'], hint: '码上写着' })
    return index && { result: typed, scanType: 'QR_CODE' }
  }),
  setClipboardData: does('setClipboardData', ({ data }) => {
    copy(data)
    return {}
  }),
  getClipboardData: does('getClipboardData', () => ({ data: paste() })),
  onNetworkStatusChange(hear) {
    for (const name of ['online', 'offline']) window.addEventListener(name, () => hear({ isConnected: name === 'online' }))
  },
  authorize: does('authorize', () => ({})),
  getLocation: does('getLocation', placeFor),
  startLocationUpdate,
  startLocationUpdateBackground: startLocationUpdate,
  stopLocationUpdate: does('stopLocationUpdate', () => {
    clearInterval(watching)
    return {}
  }),
  onLocationChange: (hear) => void following.add(hear),
  offLocationChange: (hear) => void following.delete(hear),
  requestPayment: does('requestPayment', async ({ package: order }) => (await pay(order.replace('prepay_id=', ''))) === 'paid' && {}),
}
