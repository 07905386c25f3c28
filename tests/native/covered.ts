/** What the page in front lays over its maps, films and sites. The phone draws those above everything, so nobody would see it. */
import type { Page } from 'playwright-core'
import type { Host } from './app'

/** What a site leaves free, as `view.js` notes it. */
interface View extends Window {
  site?: { bottom?: string }
}

/** A map that makes way is told so by the code, in an engine of its own. */
const LONGEST_MS = 5000
const STEP_MS = 250

/** Runs in the browser page. */
function look(): string[] {
  const front = document.querySelector<HTMLIFrameElement>('.front')!
  const view = front.contentDocument!
  const { innerWidth: width, innerHeight: height, site } = front.contentWindow as View
  const faults = new Set<string>()
  for (const native of view.querySelectorAll('.uni-map-container, .uni-video-container')) {
    const box = native.getBoundingClientRect()
    for (let x = box.left + 4; x < Math.min(box.right, width); x += 24)
      for (let y = Math.max(0, box.top + 4); y < Math.min(box.bottom, height); y += 12) {
        const there = view.elementsFromPoint(x, y)
        // A new page catches taps for a moment.
        let above = there.slice(0, Math.max(0, there.indexOf(native))).find((element) => !element.matches('.catcher'))
        while (above && !above.parentElement!.contains(native)) above = above.parentElement!
        if (above) faults.add(`a map or a film hides what lies over it: ".${above.className || above.firstElementChild?.className}"`)
      }
  }
  // Some of what the page says may lie below a site, but not all of it. A page to which tasks lead has a line of its own for them.
  const free = height - Number.parseFloat(site?.bottom ?? '0')
  const words = [...view.querySelectorAll('uni-text:not(.running uni-text)')]
    .map((element) => element.getBoundingClientRect())
    .filter((box) => box.height)
  if (view.querySelector('uni-web-view') && words.length && !words.some(({ top }) => top >= free))
    faults.add('a site hides all that its page says')
  return [...faults]
}

export async function findCovered(page: Page): Promise<string[]> {
  const faults = new Set<string>()
  async function check() {
    let found = await page.evaluate(look)
    for (let waited = 0; found.length && waited < LONGEST_MS; waited += STEP_MS) {
      await page.waitForTimeout(STEP_MS)
      found = await page.evaluate(look)
    }
    found.forEach((fault) => faults.add(fault))
  }

  await check()
  const count = await page.evaluate(
    () => document.querySelector<HTMLIFrameElement>('.front')!.contentDocument!.querySelectorAll('uni-map, uni-video').length,
  )
  // At the foot of the page, where bars are.
  for (let index = 0; index < count; index++) {
    await page.evaluate((at) => {
      const { contentDocument } = document.querySelector<HTMLIFrameElement>('.front')!
      contentDocument!.querySelectorAll('uni-map, uni-video')[at]?.scrollIntoView({ block: 'end' })
    }, index)
    await check()
  }
  for (let index = 0, sheets = count ? 1 : 0; index < sheets; index++) {
    await page.evaluate((at) => {
      const { host } = window as unknown as { host: Host }
      host.report.sheets = -1
      host.openSheet(at)
    }, index)
    await page.waitForFunction(() => (window as unknown as { host: Host }).host.report.sheets >= 0)
    sheets = await page.evaluate(() => (window as unknown as { host: Host }).host.report.sheets)
    await page.waitForTimeout(STEP_MS)
    await check()
  }
  return [...faults]
}
