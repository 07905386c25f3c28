/**
 * What a phone itself draws and does for whoever taps on it. It is the same for the mini program's host and for the native app: both
 * stand-ins call it with plain values.
 */
import picture from './roads/lib/photo.png'

/** In ms: until the phone hears of what the app wishes, and the app of what was tapped. */
const LATE = 50
const later = () => new Promise((resolve) => setTimeout(resolve, LATE))
/** As long as those that the server pays for. */
const FILM_MS = 15_000

const LOOK = `
.phone-asks, .phone-asks div, .phone-says, .phone-tabs { position: fixed; z-index: 99999; box-sizing: border-box; font: 14px/1.5 sans-serif; text-align: center; white-space: pre-line; color: #222; background: #fff }
.phone-asks { inset: 0; background: #0006 }
.phone-asks div { top: 50%; left: 40px; right: 40px; max-height: 90%; padding: 12px; overflow: auto; transform: translateY(-50%); overflow-wrap: anywhere }
.phone-asks button { display: block; width: 100%; padding: 10px; border: 0; background: none; font: inherit; font-weight: 700 }
.phone-says { left: 20%; right: 20%; bottom: 45%; padding: 12px; color: #fff; background: #000c; pointer-events: none }
.phone-tabs { top: 0; left: 0; right: 0; display: flex }
.phone-tabs[hidden] { display: none }
.phone-tabs span { flex: 1 }`

function draw(tag, name, ...inner) {
  const element = Object.assign(document.createElement(tag), { className: name })
  element.append(...inner)
  return element
}
document.head.append(draw('style', '', LOOK))

/** Answers which button was tapped, and what stands in the field that a `hint` asks for. */
export async function ask({ words = [], buttons, hint, typed = '' }) {
  await later()
  const texts = words.filter(Boolean).map((text) => draw('p', '', text))
  const field = hint !== undefined && Object.assign(draw('input', ''), { placeholder: hint, value: typed })
  const keys = buttons.map((name) => draw('button', '', name))
  const layer = draw('div', 'phone-asks', draw('div', '', ...texts, ...(field ? [field] : []), ...keys))
  document.body.append(layer)
  const index = await new Promise((resolve) => keys.forEach((key, place) => (key.onclick = () => resolve(place))))
  layer.remove()
  await later()
  return { index, typed: field?.value }
}

/** Which of these, nothing for none. */
export async function choose(names, title) {
  const { index } = await ask({ words: [title], buttons: [...names, '取消'] })
  return index < names.length ? index : undefined
}

/** The wheel of a picker stands at its value. Answers whether the member takes it. */
export const turnWheel = async () => (await ask({ buttons: ['取消', '完成'] })).index === 1

let said
/** Without words it takes back what stands there. */
export function say(words, ms) {
  said?.remove()
  if (!words) return
  const own = (said = draw('div', 'phone-says', words))
  document.body.append(own)
  if (ms) setTimeout(() => own.remove(), ms)
}

let tabs
/** Where a phone has its clock: the app's page, which has the whole screen here, keeps that free. */
export function showTabs(names, isThere, open) {
  if (!tabs) {
    const own = names.map((name, index) => Object.assign(draw('span', '', name), { onclick: () => open(index) }))
    tabs = draw('div', 'phone-tabs', ...own)
    document.body.append(tabs)
  }
  tabs.hidden = !isThere
}

/** What the member can paste, or has sent to a friend. */
export const copy = (text) => void (window.copied = text)
export const paste = () => window.copied ?? ''

/** The provider hears what was chosen, and answers what became of the payment. */
export async function pay(number) {
  const { index } = await ask({ words: ['支付'], buttons: ['支付成功', '支付失败', '取消'] })
  const body = JSON.stringify({ payment_no: number, result: ['paid', 'failed', 'cancelled'][index] })
  const answer = await fetch('/dev/sandbox-pay', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  return (await answer.json()).data?.status
}

export async function showFilm() {
  await new Promise((resolve) => setTimeout(resolve, FILM_MS))
  await ask({ words: ['已看完，可以关闭'], buttons: ['关闭'] })
}

/** The album holds one photo. */
export const openAlbum = async () => (await choose(['这张照片'], '相册')) === 0
export const photo = picture
export async function sendPhoto({ url, headers, fields, name }) {
  const form = new FormData()
  for (const [key, value] of Object.entries(fields ?? {})) form.append(key, value)
  form.append(name, await (await fetch(picture)).blob(), 'photo.png')
  const { pathname, search } = new URL(url)
  const answer = await fetch(pathname + search, { method: 'POST', headers, body: form })
  return { status: answer.status, text: await answer.text() }
}

/** What the satellites report; nothing where they are not to be heard. */
export const locate = () =>
  new Promise((resolve) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude, accuracy } }) => resolve({ latitude, longitude, accuracy }),
      () => resolve(undefined),
    ),
  )
