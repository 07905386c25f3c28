/**
 * Stands in for the native base in a browser page: the app's code runs in a worker, as it runs in an engine of its own on a
 * phone, and each of its pages in a frame. Between them goes text.
 */
import * as drawn from '../drawn'

const frames = new Map()
const asked = new URLSearchParams(location.search)
const os = asked.get('os') ?? 'Android'
const service = new Worker('/service.js', { name: asked.has('played') ? `${os} played` : os })
const send = (message) => service.postMessage(JSON.stringify(message))
const report = { faults: new Set(), open: 0, changed: performance.now(), shown: '', words: [], sheets: 0 }

function tellError(place, error) {
  const words = error?.stack ?? (typeof error === 'string' ? error : JSON.stringify(error))
  report.faults.add(`${place}: ${words.split('\n').slice(0, 3).join(' ').slice(0, 400)}`)
}

function openFrame(id) {
  const frame = Object.assign(document.createElement('iframe'), { name: id, src: '/__uniappview.html', allow: 'autoplay' })
  frame.ready = new Promise((resolve) => frame.addEventListener('load', resolve))
  frames.set(id, frame)
  document.body.append(frame)
}

const WORK = {
  open: openFrame,
  show(id, route, tabs) {
    report.shown = route
    for (const [name, frame] of frames) frame.className = name === id ? 'front' : ''
    if (tabs) drawn.showTabs(tabs.names, tabs.isThere, (tab) => send({ tab }))
  },
  rebuild(id) {
    const frame = frames.get(id)
    frame.ready = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }))
    frame.contentWindow.location.reload()
  },
  close(id) {
    frames.get(id)?.remove()
    frames.delete(id)
  },
  async run(id, code) {
    const frame = frames.get(id)
    if (!code.startsWith('viewCanvas(')) report.changed = performance.now()
    await frame?.ready
    try {
      frame?.contentWindow?.eval(code)
    } catch (error) {
      tellError(`view, ${code.slice(0, 60)}`, error)
    }
  },
  /** Calls that wait for an answer. */
  open_calls(open) {
    report.open = open
    report.changed = performance.now()
  },
  error: tellError,
  draw: async (id, work, given) => send({ drawn: id, value: await drawn[work](...given) }),
  sheets(count) {
    report.sheets = count
  },
  say: (words) => void report.words.push(words),
}
service.onmessage = ({ data }) => {
  const [what, ...values] = JSON.parse(data)
  WORK[what](...values)
}
send({ start: Object.entries(localStorage), link: asked.get('link') ?? undefined })
service.onerror = ({ message, filename, lineno }) => tellError('code', `${message} (${filename}:${lineno})`)

for (const name of ['online', 'offline']) window.addEventListener(name, () => send({ signal: name === 'online' }))

window.host = {
  os,
  report,
  tellError,
  tellService: (message) => service.postMessage(message),
  openAddress: (address) => send({ open: address }),
  openSheet: (index) => send({ sheet: index }),
  swipeBack: () => send({ swipe: true }),
  rebuild: () => send({ rebuild: true }),
  comeBack: (link) => send({ comeBack: { link } }),
  turnWheel: drawn.turnWheel,
  answer: (yes) => send({ answer: yes }),
}
