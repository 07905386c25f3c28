/**
 * What the phone does for a member who plays on it. Where pages are only walked through, `service.js` answers in its place.
 * `call` reaches what `drawn` draws, from the engine of the app's code.
 */
import { partly } from './absent'

/** As the phone names the picture in its album. */
const PHOTO = '_doc/uniapp_temp/gallery/photo.png'

export function playedParts({ call, emit, WebSocket }) {
  const ask = (given, done) => void call('ask', given).then(({ index, typed }) => done({ index, value: typed }))
  const toast = (words, ms) => {
    void call('say', words, ms)
    return partly({ close: () => void call('say') })
  }
  /** WeChat lies over the app meanwhile. */
  async function away(work) {
    emit('pause')
    const value = await work()
    emit('resume')
    return value
  }

  const lines = new Map()
  const heard = {}
  const hear = (name) => (listener) => void (heard[name] = listener)
  function openLine({ id, url }) {
    const line = new WebSocket(url)
    lines.set(id, line)
    line.onopen = () => heard.open({ id })
    line.onmessage = ({ data }) => heard.message({ id, data })
    line.onerror = () => heard.error({ id })
    line.onclose = ({ code, reason }) => heard.close({ id, code, reason })
  }

  function createUpload(url, _options, done) {
    const sent = { url, headers: {}, fields: {} }
    const upload = {
      setRequestHeader: (name, value) => void (sent.headers[name] = value),
      addData: (name, value) => void (sent.fields[name] = value),
      addFile: (_path, { key }) => void (sent.name = key),
      addEventListener() {},
      start: () =>
        void call('sendPhoto', sent).then(({ status, text }) => {
          upload.responseText = text
          done(upload, status)
        }),
    }
    return upload
  }

  function createRewardedVideoAd() {
    const on = {}
    return partly({
      onLoad: (listener) => void (on.load = listener),
      onClose: (listener) => void (on.close = listener),
      load: () => void setTimeout(() => on.load()),
      show: () => void call('showFilm').then(() => on.close({ isEnded: true })),
    })
  }

  const wechat = { id: 'wxpay', serviceReady: true }
  const photo = { getMetadata: (done) => setTimeout(done, 0, { size: 100 }), file: (done) => setTimeout(done, 0, PHOTO) }

  return {
    plus: {
      nativeUI: partly({
        toast: (words) => void toast(words, 2000),
        showWaiting: (words) => toast(words),
        closeWaiting: () => void call('say'),
        confirm: (text, done, title, buttons) => ask({ words: [title, text], buttons }, done),
        prompt: (text, done, title, hint, buttons) => ask({ words: [title], buttons, hint, typed: text.trim() }, done),
        actionSheet: ({ title, cancel, buttons }, done) =>
          ask({ words: [title], buttons: [cancel, ...buttons.map((button) => button.title)] }, done),
      }),
      gallery: partly({
        pick: (done, failed) =>
          void call('openAlbum').then((isChosen) => (isChosen ? done({ files: [PHOTO] }) : failed({ code: 12, message: 'cancel' }))),
      }),
      uploader: { createUpload },
      payment: {
        getChannels: (done) => done([wechat]),
        request: (_channel, { prepayid }, done, failed) =>
          void away(() => call('pay', prepayid)).then((status) =>
            status === 'paid' ? done({}) : failed({ code: status === 'cancelled' ? -2 : -1, message: status }),
          ),
      },
      ad: { createRewardedVideoAd },
      share: partly({
        getServices: (done) => done([]),
        sendWithSystem: ({ content, href = '' }, done) => void away(() => call('copy', `${content} ${href}`)).then(done),
      }),
    },
    io: {
      resolveLocalFileSystemURL: (path, done, failed) => (path.endsWith(PHOTO) ? done(photo) : failed({ code: 14, message: 'not found' })),
      getFileInfo: ({ success }) => setTimeout(success, 0, { size: 100 }),
      getImageInfo: ({ src, success }) => setTimeout(success, 0, { path: src, width: 64, height: 64 }),
    },
    modules: {
      clipboard: {
        getString: (done) => void call('paste').then((data) => done({ result: 'success', data })),
        setString: (text) => void call('copy', text),
      },
      'uni-webSocket': {
        WebSocket: openLine,
        send: ({ id, data }) => lines.get(id)?.send(data),
        close: ({ id }) => lines.get(id)?.close(),
        ...Object.fromEntries(['open', 'message', 'error', 'close'].map((name) => [`on${name}`, hear(name)])),
      },
      'uni-tabview': partly({ append: (_, done) => done({ code: 0 }), onClick: hear('tab') }),
    },
    tapTab: (index) => heard.tab({ index }),
  }
}
