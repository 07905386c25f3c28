/** A phone with the app, on which one page after the other is opened as a member would, and what is wrong with each. */
import type { Page } from 'playwright-core'
import { openBrowser, openPhone, type PhoneOptions } from '../browser'
import type { Stop } from './pages'
import type { Phone } from './phones'
import { holdAnswers, readClaims, unfounded } from './storm'

export interface Visit extends Stop {
  lang: 'zh' | 'en'
  isMember: boolean
  picture: string
}

export interface AppOptions extends PhoneOptions {
  origin: string
  /** Opens each address anew, as a link from outside does; else the running app goes from page to page. */
  fromOutside: boolean
  namespaces: string[]
  timeout: number
  /** Looks at each page a second time, while its answers are late and after they failed. */
  inStorm?: boolean
}

/** The answer itself tells more than the browser's line about it, and the framework asks for a header that may lack. */
const BROWSER_NOISE = /^Failed to load resource|^Refused to get unsafe header/

/** A page for members that a visitor opens may say in the log why it stays empty. */
const SESSION_REFUSED = /SILENT_401|登录已过期|请先登录|login has expired|log in first/i

/** Kept in the page by `watch`. */
declare const walkState: {
  /** Requests on their way. */
  open: number
  /** When anything on the page moved last. */
  changed: number
  /** Pictures asked for: the framework puts them into the page only once they have come. */
  pictures: Set<HTMLImageElement>
  /** Since when the page has had all its content. */
  whole?: number
  /** The page that is to make way for the next one. */
  left?: Element | null
  /** What the app had stored after its start. */
  stored: Record<string, string>
}

/** Runs in the page before anything else: knows when nothing is on its way and nothing moves any more. */
function watch(): void {
  const state: typeof walkState = { open: 0, changed: performance.now(), pictures: new Set(), stored: {} }
  Object.assign(window, { walkState: state })
  const send = XMLHttpRequest.prototype.send
  XMLHttpRequest.prototype.send = function (...body) {
    state.open++
    this.addEventListener('loadend', () => {
      state.open--
      state.changed = performance.now()
    })
    return send.apply(this, body)
  }
  const source = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')!
  Object.defineProperty(HTMLImageElement.prototype, 'src', {
    ...source,
    set(this: HTMLImageElement, address: string) {
      state.pictures.add(this)
      source.set!.call(this, address)
    },
  })
  new MutationObserver(() => (state.changed = performance.now())).observe(document, { subtree: true, childList: true, characterData: true })
}

function isAtRest(): boolean {
  const isWhole =
    !walkState.left?.isConnected &&
    !!document.querySelector('uni-page-body')?.childElementCount &&
    // The page's own script may still be on its way, with a spinner of the framework in its place, or its content, with grey shapes.
    !document.querySelector('uni-page-body:empty, .pk-sk') &&
    walkState.open === 0 &&
    [...document.images, ...walkState.pictures].every((image) => image.complete)
  if (!isWhole) return false
  const now = performance.now()
  walkState.whole ??= now
  // Charts and maps are drawn a moment after the rest.
  const quiet = document.querySelector('uni-page-body canvas') ? 450 : 120
  // A page that never rests, such as a game, is looked at as it is.
  return now - walkState.changed > quiet || now - walkState.whole > 1500
}

/** Answers are on their way still, but all that can be drawn without them is there. */
function isWaiting(): boolean {
  return (
    !walkState.left?.isConnected &&
    !!document.querySelector('uni-page-body')?.childElementCount &&
    !document.querySelector('uni-page-body:empty') &&
    performance.now() - walkState.changed > 120
  )
}

function goTo(url: string): void {
  walkState.left = document.querySelector('uni-page')
  walkState.whole = undefined
  walkState.pictures.clear()
  // What the last page asked would lie over this one.
  const { hideModal, hideActionSheet } = uni as unknown as Record<'hideModal' | 'hideActionSheet', () => void>
  hideModal()
  hideActionSheet()
  uni.hideToast()
  // A reward goes along from page to page until somebody takes it.
  document.querySelector<HTMLElement>('.dialog-layer:has(.has-duck) .scrim')?.click()
  uni.reLaunch({ url })
}

/** Keeps what this page stored from the next one, and tells whether the same member is still there, with the same language. */
function forget(): boolean {
  const { stored } = walkState
  const isSame = ['auth_token', 'appLocale'].every((name) => localStorage.getItem(name) === (stored[name] ?? null))
  localStorage.clear()
  for (const [name, value] of Object.entries(stored)) localStorage.setItem(name, value)
  return isSame
}

/** What can be seen to be wrong; runs in the page. */
function faultsInView({ namespaces, routes }: { namespaces: string[]; routes: (string | undefined)[] }): string[] {
  const text = document.body.innerText
  const keys = text.match(new RegExp(`(?<![\\w./@-])(?:${namespaces.join('|')})\\.[A-Za-z]\\w*(?:\\.\\w+)*`, 'g')) ?? []
  const broken = [...document.images].filter((image) => image.getAttribute('src') && image.complete && !image.naturalWidth)
  const body = document.querySelector('uni-page-body')
  const shown = getCurrentPages().at(-1)?.route ?? ''
  return [
    ...(routes.includes(shown) ? [] : [`shows ${shown || 'no page'} instead`]),
    ...new Set(keys.map((key) => `shows the text key ${key}`)),
    ...new Set(broken.map((image) => `broken picture ${image.src.slice(0, 120)}`)),
    ...(document.querySelector('uni-page-body:empty, .pk-sk') ? ['its content never arrives'] : []),
    // A foreign page stands beside ours.
    ...(!body?.textContent?.trim() && !body?.querySelector('img, canvas, video, input') && !document.querySelector('iframe')
      ? ['the page is empty']
      : []),
    // Not `innerWidth`: that grows with what stands out.
    ...(document.documentElement.scrollWidth > document.documentElement.clientWidth + 1
      ? [`wider than the screen: ${document.documentElement.scrollWidth} px`]
      : []),
  ]
}

function listen(page: Page, origin: string, isMember: boolean, tell: (fault: string) => void): void {
  page.on('pageerror', (error) => tell(`error: ${error.message || String(error)}`))
  page.on('console', (message) => {
    if (message.type() === 'error' && !BROWSER_NOISE.test(message.text()) && (isMember || !SESSION_REFUSED.test(message.text())))
      tell(`logged: ${message.text().split('\n').slice(0, 2).join(' ').slice(0, 300)}`)
  })
  page.on('request', (request) => {
    const { protocol, hostname, host } = new URL(request.url())
    if (/^(?:https?|wss?):$/.test(protocol) && hostname !== new URL(origin).hostname) tell(`asks the foreign host ${host}`)
  })
  page.on('response', (response) => {
    if (response.status() === 404 || response.status() >= 500)
      tell(`${response.status()} for ${response.request().method()} ${response.url().replace(origin, '').slice(0, 200)}`)
  })
}

export async function openApp({ origin, fromOutside, namespaces, timeout, inStorm, ...options }: AppOptions): Promise<Phone<Visit>> {
  const browser = await openBrowser()
  const page = await (await openPhone(browser, { ...options, scale: 1 })).newPage()
  await page.addInitScript(watch)

  let faults = new Set<string>()
  let isStormy = false
  listen(page, origin, !!options.session, (fault) => {
    // What fails then is told and noted down, but it must break nothing.
    if (isStormy && !fault.startsWith('error:')) return
    faults.add(isStormy ? `${fault} after a failed answer` : fault)
    // After an error the app shows a dialog, which would lie over the next page too.
    phone.isSpent = true
  })
  const rest = () => page.waitForFunction(isAtRest, undefined, { timeout: timeout / 2 }).catch(() => {})

  async function look({ address, route, to, picture }: Visit): Promise<void> {
    if (fromOutside) await page.goto(origin + address, { waitUntil: 'domcontentloaded', timeout })
    else await page.evaluate(goTo, address)
    await rest()
    const see = () => page.evaluate(faultsInView, { namespaces, routes: [route, to ?? 'pages/login/index', 'pages/login/index'] })
    let seen = await see()
    if (seen.length) {
      // It may just have been making way for the login page, which some pages open after a moment.
      await page.waitForTimeout(500)
      await rest()
      seen = await see()
    }
    seen.forEach((fault) => faults.add(fault))
    // What fades in is drawn as it ends.
    await page.screenshot({ path: picture, type: 'jpeg', quality: 70, animations: 'disabled', timeout })
    // What a page that leads on says can't be told from what the next one says.
    if (inStorm && !to && !faults.size) (await lookInStorm(address)).forEach((fault) => faults.add(fault))
    // The next address starts the app anew, with the storage that a phone begins with.
    if (fromOutside) await page.evaluate(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()))
    else if (!(await page.evaluate(forget))) phone.isSpent = true
  }

  async function lookInStorm(address: string): Promise<string[]> {
    const known = await page.evaluate(readClaims)
    isStormy = true
    const answers = await holdAnswers(page)
    try {
      await page.evaluate(goTo, address)
      await page.waitForFunction(isWaiting, undefined, { timeout: 2000 }).catch(() => {})
      const waiting = await page.evaluate(readClaims)
      answers.fail()
      await rest()
      return [...unfounded(waiting, known, 'while it loads'), ...unfounded(await page.evaluate(readClaims), known, 'after a failed load')]
    } finally {
      answers.fail()
      await answers.end()
      isStormy = false
    }
  }

  const phone: Phone<Visit> = {
    async visit(visit) {
      faults = new Set()
      try {
        await within(3 * timeout, look(visit))
      } catch (error) {
        phone.isSpent = true
        faults.add(`could not be opened: ${error instanceof Error ? error.message.split('\n')[0] : error}`)
      }
      return [...faults]
    },
    close: () => browser.close(),
  }

  try {
    if (!fromOutside) {
      await page.goto(origin, { waitUntil: 'domcontentloaded', timeout })
      await rest()
      await page.evaluate(() => void (walkState.stored = { ...localStorage }))
    }
    return phone
  } catch (error) {
    // Nobody else knows of this browser yet: left open, a hundred of them would fill the machine while the app is away.
    await browser.close()
    throw error
  }
}

/** A page whose script never ends would otherwise hold up everything. */
async function within(time: number, work: Promise<void>): Promise<void> {
  let timer: NodeJS.Timeout | undefined
  const late = new Promise<never>((_, refuse) => (timer = setTimeout(() => refuse(new Error('it answers no more')), time)))
  await Promise.race([work, late]).finally(() => clearTimeout(timer))
}
