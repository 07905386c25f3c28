/** The native app in a browser page, opened by `phone.js`, and what one sees and does there. */
import type { Frame, Page } from 'playwright-core'
import { findCovered } from './covered'

export interface Host {
  report: { faults: Set<string>; open: number; changed: number; shown: string; words: string[]; sheets: number }
  openAddress: (address: string) => void
  openSheet: (index: number) => void
  /** From the phone's edge. */
  swipeBack: () => void
  /** An iPhone has thrown the page's view away, and makes it anew. */
  rebuild: () => void
  /** From behind other apps, by a link that was tapped there. */
  comeBack: (link?: string) => void
  answer: (yes: boolean) => void
}
export interface Sight {
  /** The page that stands in front now. */
  shown: string
  isEmpty: boolean
  faults: string[]
}

const LAUNCH = 'pages/launch/index'
const LOGIN = 'pages/login/index'
/** The app reads all its scripts first. */
const START_MS = 120_000
const PAGE_MS = 15_000
const QUIET_MS = 250

export interface Start {
  os?: 'Android' | 'iOS'
  /** The address that opened it. */
  link?: string
  /** By somebody who answers what the phone asks. */
  played?: 'yes'
}

export async function openApp(page: Page, origin: string, start: Start = {}) {
  await page.goto(`${origin}/phone.html?${new URLSearchParams({ ...start })}`)

  /** Until such a page is in front, and nothing more happens there. */
  const settle = (routes: string[], timeout: number) =>
    page
      .waitForFunction(
        ([wanted, first, quiet]) => {
          const { shown, open, changed } = (window as unknown as { host: Host }).host.report
          const isThere = wanted.length ? wanted.includes(shown) : shown && shown !== first
          return isThere && !open && performance.now() - changed > quiet
        },
        [routes, LAUNCH, QUIET_MS] as const,
        { timeout },
      )
      .catch(() => {})

  // It leads on from its first page by itself.
  await settle([], START_MS)

  async function visit(address: string, to = ''): Promise<Sight> {
    await page.evaluate((target) => {
      const { report, openAddress } = (window as unknown as { host: Host }).host
      report.faults.clear()
      openAddress(target)
    }, address)
    const routes = [to || address.slice(1).split('?')[0]!, LOGIN]
    await settle(routes, PAGE_MS)
    // Some pages ask first where the member is, and show nothing until then.
    const hasWaited = await page.evaluate(
      () => !document.querySelector<HTMLIFrameElement>('.front')?.contentDocument?.body.innerText.trim(),
    )
    if (hasWaited) {
      await page
        .waitForFunction(
          () => {
            const body = document.querySelector<HTMLIFrameElement>('.front')?.contentDocument?.body
            if (body?.innerText.trim() || body?.querySelector('uni-web-view')) return true
            ;(window as unknown as { host: Host }).host.answer(true)
            return false
          },
          undefined,
          { timeout: PAGE_MS, polling: 500 },
        )
        .catch(() => {})
      await settle(routes, PAGE_MS)
    }
    const sight = await page.evaluate((login) => {
      const { report } = (window as unknown as { host: Host }).host
      const body = document.querySelector<HTMLIFrameElement>('.front')?.contentDocument?.body
      const isEmpty = !body?.innerText.trim() && !body?.querySelector('uni-web-view')
      return { shown: report.shown, isEmpty: isEmpty && report.shown !== login }
    }, LOGIN)
    const covered = await findCovered(page)
    return { ...sight, faults: [...(await faults()), ...covered] }
  }

  const faults = () => page.evaluate(() => [...(window as unknown as { host: Host }).host.report.faults])

  /** Where the elements of the page in front are found. */
  async function front(): Promise<Frame> {
    const frame = await (await page.waitForSelector('.front')).contentFrame()
    if (!frame) throw new Error('No page is in front')
    return frame
  }

  const shown = () => page.evaluate(() => (window as unknown as { host: Host }).host.report.shown)

  return { page, visit, front, faults, settle, shown }
}
export type NativeApp = Awaited<ReturnType<typeof openApp>>
