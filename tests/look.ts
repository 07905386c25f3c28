/**
 * Opens one page in a phone-sized browser and keeps a picture of it:
 *   npm run look -- '/pages/login/index?from=x' [flags]
 *
 *   --en, --lang=en          in English                --dark        in dark mode
 *   --user, --user=PHONE     logged in (sample member, or another one with the sample password)
 *   --fail, --fail=TEXT      the API answers 500 (only to addresses that hold TEXT)
 *   --offline                the API does not answer   --empty       each list of the API's answers is empty
 *   --set=KEY=VALUE          an entry of the app's storage, as text or JSON
 *   --full                   the whole page; a fixed bar lies across it where the first screen ends
 *   --width=320              --height=812
 *   --hour=12                the page believes in this hour of the day
 *   --out=FILE               where the picture goes    --origin=URL  another web app than the development server
 * Steps, done in the order given, before the picture is taken:
 *   --wait=SELECTOR  --tap=TEXT or SELECTOR (the last)  --fill=HINT=TEXT (the field with this hint)  --scroll=PIXELS  --pause=MS
 */
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { DEV_API, DEV_APP, needSignKey } from '../build/machine.mjs'
import { SAMPLE_MEMBER, logIn, openBrowser, openPhone } from './browser'

const [address = '/', ...flags] = process.argv.slice(2)
const has = (name: string) => flags.some((flag) => flag === `--${name}` || flag.startsWith(`--${name}=`))
const value = (name: string) => flags.find((flag) => flag.startsWith(`--${name}=`))?.slice(name.length + 3)

const origin = value('origin') ?? DEV_APP
const lang = has('en') || value('lang')?.startsWith('en') ? 'en' : 'zh'
const marks = ['dark', 'user', 'fail', 'offline', 'empty', 'full'].filter(has)
const out =
  value('out') ??
  `dist/look/${[address.replace(/^\//, '').replace(/[^\w-]+/g, '_') || 'start', ...(lang === 'en' ? ['en'] : []), ...marks].join('-')}.png`
mkdirSync(dirname(out), { recursive: true })

const steps: Record<string, (page: Page, text: string) => Promise<unknown>> = {
  wait: (page, text) => page.waitForSelector(text),
  tap: async (page, text) => {
    const byText = page.getByText(text, { exact: true }).and(page.locator(':visible'))
    const target = (await byText.count())
      ? byText
      : /^[.#[\w]/.test(text) &&
          (await page
            .locator(text)
            .count()
            .catch(() => 0))
        ? page.locator(text)
        : page.getByText(text)
    await target.last().tap()
    await settle(page)
  },
  fill: async (page, text) => {
    const [hint = '', ...words] = text.split('=')
    // The framework shows a field's hint as a text of its own.
    const field = page
      .locator('uni-input, uni-textarea')
      .filter({ hasText: hint })
      .locator('input, textarea')
      .or(page.getByPlaceholder(hint))
    await field.first().fill(words.join('='))
  },
  scroll: (page, text) => page.mouse.wheel(0, Number(text)).then(() => settle(page)),
  pause: (page, text) => page.waitForTimeout(Number(text)),
}

/** Quiet for half a second, but a page that polls is never quiet: then what is there is looked at. */
const settle = (page: Page) => page.waitForLoadState('networkidle', { timeout: 8000 }).catch(() => {})

const emptied = (data: unknown): unknown =>
  Array.isArray(data)
    ? []
    : data && typeof data === 'object'
      ? Object.fromEntries(Object.entries(data).map(([key, entry]) => [key, emptied(entry)]))
      : data

async function disturb(page: Page): Promise<void> {
  await page.route(/\/api\/v1\//, async (route) => {
    if (has('offline')) return route.abort('internetdisconnected')
    if (
      has('fail') &&
      route
        .request()
        .url()
        .includes(value('fail') ?? '')
    )
      return route.fulfill({
        status: 500,
        json: { code: 500, message: lang === 'en' ? 'The server has a problem' : '服务器开小差了', data: null },
      })
    if (!has('empty')) return route.continue()
    const response = await route.fetch().catch(() => undefined)
    if (!response) return route.abort()
    const answer = await response.json().catch(() => undefined)
    return answer === undefined ? route.fulfill({ response }) : route.fulfill({ response, json: emptied(answer) })
  })
}

function storageEntries(): Record<string, unknown> {
  return Object.fromEntries(
    flags
      .filter((flag) => flag.startsWith('--set='))
      .map((flag) => {
        const [key = '', ...rest] = flag.slice(6).split('=')
        const text = rest.join('=')
        try {
          const parsed: unknown = JSON.parse(text)
          return [key, parsed]
        } catch {
          return [key, text]
        }
      }),
  )
}

/** The development server starts again after each change in `server/`, which takes some seconds. */
async function waitForApi(): Promise<void> {
  const isUp = () =>
    fetch(DEV_API).then(
      () => true,
      () => false,
    )
  for (let tries = 0; tries < 40 && !(await isUp()); tries++) await sleep(500)
}

if (!has('origin')) await waitForApi()
const browser = await openBrowser()
try {
  const session = has('user')
    ? await logIn(`${value('origin') ?? DEV_API}/api/v1`, needSignKey(), value('user') ?? SAMPLE_MEMBER.phone)
    : undefined
  const phone = await openPhone(browser, {
    lang,
    dark: has('dark'),
    session,
    storage: storageEntries(),
    width: Number(value('width') ?? 375),
    height: Number(value('height') ?? 812),
  })
  if (has('hour'))
    await phone.addInitScript(
      (hour) => {
        Date.prototype.getHours = () => hour
      },
      Number(value('hour')),
    )
  const page = await phone.newPage()
  page.on('pageerror', (error) => console.log('page error:', error.message))
  page.on('console', (message) => message.type() === 'error' && console.log('console:', message.text()))
  if (has('fail') || has('offline') || has('empty')) await disturb(page)
  await page.goto(origin + address, { waitUntil: 'load', timeout: 60000 })
  await settle(page)
  for (const flag of flags) {
    const [, name = '', text = ''] = /^--(\w+)=([^]*)$/.exec(flag) ?? []
    await steps[name]?.(page, text)
  }
  if (has('full')) {
    // Pictures far down are fetched only when they come near.
    const size = page.viewportSize()!
    await page.setViewportSize({ ...size, height: await page.evaluate(() => document.documentElement.scrollHeight) })
    await settle(page)
    await page.setViewportSize(size)
  }
  await page.screenshot({ path: out, fullPage: has('full') })
  console.log(out)
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
} finally {
  await browser.close()
}
