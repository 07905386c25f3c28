/**
 * Opens one page in a phone-sized browser and keeps a picture of it:
 *   npm run look -- '/pages/login/index?from=x' [--en] [--dark] [--user=PHONE] [--full] [--out=FILE] [--origin=URL]
 */
import { execSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import { chromium } from 'playwright-core'

const [address = '/', ...flags] = process.argv.slice(2)
const has = (name: string) => flags.includes(`--${name}`)
const value = (name: string) => flags.find((flag) => flag.startsWith(`--${name}=`))?.slice(name.length + 3)

const origin = value('origin') ?? 'http://127.0.0.1:5173'
const out = value('out') ?? `dist/look/${address.replace(/^\//, '').replace(/[^\w-]+/g, '_') || 'start'}${has('en') ? '-en' : ''}${has('dark') ? '-dark' : ''}.png`
mkdirSync('dist/look', { recursive: true })

const browser = await chromium.launch({ executablePath: execSync('command -v chromium').toString().trim(), args: ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--no-first-run'] })
const page = await browser.newPage({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true, colorScheme: has('dark') ? 'dark' : 'light', locale: has('en') ? 'en-US' : 'zh-CN' })
page.on('pageerror', (error) => console.log('page error:', error.message))
page.on('console', (message) => message.type() === 'error' && console.log('console:', message.text()))
await page.goto(origin + address, { waitUntil: 'networkidle' })
await page.screenshot({ path: out, fullPage: has('full') })
await browser.close()
console.log(out)
