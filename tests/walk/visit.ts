/** Opens one address as a member would and tells what is wrong with the page. */
import type { BrowserContext, Page } from 'playwright-core'

export interface VisitOptions {
  url: string
  isMember: boolean
  /** The pages that may stand there in the end. */
  routes: string[]
  picture: string
  namespaces: string[]
  timeout: number
}

/** The answer itself tells more than the browser's line about it, and the framework asks for a header that may lack. */
const BROWSER_NOISE = /^Failed to load resource|^Refused to get unsafe header/

/** A page for members that a visitor opens may say in the log why it stays empty. */
const SESSION_REFUSED = /SILENT_401|登录已过期|请先登录|login has expired|log in first/i

/** Runs in the page before anything else: knows when nothing is on its way and nothing moves any more. */
function watchQuiet(): void {
  const state = { open: 0, changed: performance.now() }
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
  new MutationObserver(() => (state.changed = performance.now())).observe(document, { subtree: true, childList: true, characterData: true })
}

const isQuiet = () => {
  const { open, changed } = (window as unknown as { walkState: { open: number; changed: number } }).walkState
  // The page's own script may still be on its way, with a spinner of the framework in its place, or its content, with grey shapes.
  return (
    !!document.querySelector('uni-page-body')?.childElementCount &&
    !document.querySelector('.uni-async-loading, .pk-sk') &&
    open === 0 &&
    performance.now() - changed > 120 &&
    [...document.images].every((image) => image.complete)
  )
}

/** What can be seen to be wrong; runs in the page. */
function faultsInView({ namespaces, routes }: { namespaces: string[]; routes: string[] }): string[] {
  const text = document.body.innerText
  const keys = text.match(new RegExp(`(?<![\\w./@-])(?:${namespaces.join('|')})\\.[A-Za-z]\\w*(?:\\.\\w+)*`, 'g')) ?? []
  const broken = [...document.images].filter((image) => image.getAttribute('src') && image.complete && !image.naturalWidth)
  const body = document.querySelector('uni-page-body')
  const shown = getCurrentPages().at(-1)?.route ?? ''
  return [
    ...(routes.includes(shown) ? [] : [`shows ${shown || 'no page'} instead`]),
    ...new Set(keys.map((key) => `shows the text key ${key}`)),
    ...new Set(broken.map((image) => `broken picture ${image.src.slice(0, 120)}`)),
    ...(document.querySelector('.uni-async-loading, .pk-sk') ? ['its content never arrives'] : []),
    ...(!body?.textContent?.trim() && !body?.querySelector('img, canvas, video, iframe, input') ? ['the page is empty'] : []),
    ...(document.documentElement.scrollWidth > innerWidth + 1 ? [`wider than the screen: ${document.documentElement.scrollWidth} px`] : []),
  ]
}

function listen(page: Page, origin: string, isMember: boolean): Set<string> {
  const faults = new Set<string>()
  page.on('pageerror', (error) => faults.add(`error: ${error.message || String(error)}`))
  page.on('console', (message) => {
    if (message.type() === 'error' && !BROWSER_NOISE.test(message.text()) && (isMember || !SESSION_REFUSED.test(message.text())))
      faults.add(`logged: ${message.text().split('\n').slice(0, 2).join(' ').slice(0, 300)}`)
  })
  page.on('request', (request) => {
    const { protocol, hostname, host } = new URL(request.url())
    if (/^(?:https?|wss?):$/.test(protocol) && hostname !== new URL(origin).hostname) faults.add(`asks the foreign host ${host}`)
  })
  page.on('response', (response) => {
    if (response.status() === 404 || response.status() >= 500)
      faults.add(`${response.status()} for ${response.request().method()} ${response.url().replace(origin, '').slice(0, 200)}`)
  })
  return faults
}

export async function visit(
  phone: BrowserContext,
  { url, isMember, routes, picture, namespaces, timeout }: VisitOptions,
): Promise<string[]> {
  const page = await phone.newPage()
  const faults = listen(page, new URL(url).origin, isMember)
  try {
    await page.addInitScript(watchQuiet)
    await page.goto(url, { waitUntil: 'domcontentloaded', timeout })
    // A page that never rests, such as a game, is looked at as it is.
    const rest = () => page.waitForFunction(isQuiet, undefined, { timeout: timeout / 2 }).catch(() => {})
    const look = () => page.evaluate(faultsInView, { namespaces, routes })
    await rest()
    let seen = await look()
    if (seen.length) {
      // It may just have been making way for the login page, which some pages open after a moment.
      await page.waitForTimeout(500)
      await rest()
      seen = await look()
    }
    seen.forEach((fault) => faults.add(fault))
    await page.screenshot({ path: picture, type: 'jpeg', quality: 70, timeout })
  } catch (error) {
    faults.add(`could not be opened: ${error instanceof Error ? error.message.split('\n')[0] : error}`)
  } finally {
    await page.close()
  }
  return [...faults]
}
