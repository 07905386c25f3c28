/**
 * What only works when the page's view draws what the code asks it to, finger and all: a round of a game to its end, and a
 * signature with which a shop joins. And a receipt, which is read from the phone's own files.
 */
import { createServer } from '../../server/app'
import { addMember } from '../../server/members/members'
import { startSession } from '../../server/members/sessions'
import { openBrowser, openPhone } from '../browser'
import { openApp, type Host, type NativeApp } from './app'
import { serveApp } from './serve'
import { profileOf } from '../../server/tasks/profile'

/** A busy machine plays slowly. */
const ROUND_MS = 240_000
const COMPANY = { company_name: '桥边小面', credit_code: '91330105MA2XXXXX1K', contact_phone: '13900000000' }

const call = ({ page }: NativeApp, what: 'swipeBack' | 'rebuild') =>
  page.evaluate((name) => (window as unknown as { host: Host }).host[name](), what)

/** An iPhone asks nobody upon a swipe from the edge, and Android only the page: one with something to lose is still there. */
async function swipe(app: NativeApp): Promise<void> {
  const before = await app.shown()
  await call(app, 'swipeBack')
  await app.page.waitForTimeout(1000)
  if ((await app.shown()) !== before) throw new Error(`a swipe from the edge has closed ${before}`)
  // To the page's question, if it has one.
  await app.page.evaluate(() => (window as unknown as { host: Host }).host.answer(false))
}

async function play(app: NativeApp): Promise<void> {
  await app.visit('/pages/game-b/duck-dash/index')
  const page = await app.front()
  await page.locator('.start .app-button').tap()
  await page.locator('.start').waitFor({ state: 'detached' })
  await swipe(app)
  // Nobody steers: the third crash ends the run, or else its half minute.
  await page.getByText('再来一局', { exact: true }).waitFor({ timeout: ROUND_MS })
}

async function catchPackets(app: NativeApp): Promise<void> {
  await app.visit('/pages/marketing/red-packet-rain')
  const page = await app.front()
  await page.locator('.start .app-button').tap()
  await page.locator('.start').waitFor({ state: 'detached' })
  await swipe(app)
}

/** Says yes to whatever the app and the phone ask, until this is there. */
async function agreeUntil({ page, front }: NativeApp, place: string): Promise<void> {
  const found = (await front()).locator(place).first()
  const end = Date.now() + 60_000
  while (!(await found.isVisible()) && Date.now() < end) {
    await page.evaluate(() => (window as unknown as { host: Host }).host.answer(true))
    await page.waitForTimeout(500)
  }
  await found.waitFor()
}

/** Nobody has been asked for the place yet. */
async function run(app: NativeApp): Promise<void> {
  await app.visit('/pages/challenge/record')
  const view = await app.front()
  await view.locator('.catcher').waitFor({ state: 'detached' })
  await view.locator('.go').tap()
  await agreeUntil(app, 'text=/GPS 5m · 记录中/')
  await swipe(app)
  // The next page forgets it.
  const [fault] = await app.faults()
  if (fault) throw new Error(fault)
  // The app ends, and the run does not.
  await app.visit('/pages/home/index')
  await app.visit('/pages/challenge/record')
  await (
    await app.front()
  )
    .getByText(/已暂停/)
    .first()
    .waitFor()
}

async function sign(app: NativeApp): Promise<void> {
  const { page, visit, front } = app
  await visit('/pages/merchant/agreement-sign')
  const view = await front()
  // A new page takes no touch in its first moment.
  await view.locator('.catcher').waitFor({ state: 'detached' })
  const pad = view.locator('#signatureCanvas')
  await pad.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await pad.boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', share = 0) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: x + width * share, y: y + height / 2 }],
    })
  await touch('touchStart', 0.2)
  for (const share of [0.3, 0.4, 0.5, 0.6]) await touch('touchMove', share)
  await touch('touchEnd')
  // Ink that the view has drawn.
  const seeInk = () =>
    view.waitForFunction(() => {
      const canvas = document.querySelector<HTMLCanvasElement>('#signatureCanvas canvas')
      return canvas?.width && canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data.some(Boolean)
    })
  await seeInk()
  await view.evaluate(() => {
    document.title = 'thrown away'
  })
  await call(app, 'rebuild')
  await view.waitForFunction(() => document.title !== 'thrown away')
  await seeInk()
  for (const words of ['我已阅读并同意协议的全部条款', '我确认提交的资料真实有效', '提交申请'])
    await view.getByText(words, { exact: true }).tap()
  await view.getByText('看看进度', { exact: true }).first().waitFor()
}

async function handIn(app: NativeApp): Promise<void> {
  await app.visit('/pages/dining/voucher/index?merchant_id=7&store_id=11')
  const view = await app.front()
  await view.locator('.catcher').waitFor({ state: 'detached' })
  await view.locator('.drop').tap()
  // The phone asks: may the app, and from the camera, or a picture that is there?
  await agreeUntil(app, '.has-picture')
  await view.getByText('确认提交，领取金蛋', { exact: true }).tap()
  await view.getByText('识别结果', { exact: true }).waitFor()
}

/** Of photos whose places are to be read, these are asked for before the album opens. */
async function importPhotos({ page, visit, front }: NativeApp): Promise<void> {
  await visit('/pages/citywalk/footprint-import')
  const view = await front()
  await view.locator('.catcher').waitFor({ state: 'detached' })
  await view.getByText('从相册选照片', { exact: true }).tap()
  const openAlbum = () => {
    const { answer, report } = (window as unknown as { host: Host }).host
    answer(true)
    return report.words.includes('album')
  }
  await page.waitForFunction(openAlbum, undefined, { polling: 500 })
}

/** iPhones swipe pages away and rebuild them; Android asks for each permission. */
const DEEDS = { iOS: { play, run, sign }, Android: { run, handIn, importPhotos, catchPackets } }

/** Returns what failed. */
export async function doDeeds(signKey: string): Promise<string[]> {
  const { app: server, db } = await createServer({ signKey, mode: 'test', clock: Date.now })
  const app = await serveApp(await server.listen({ host: '127.0.0.1', port: 0 }))
  const { id } = addMember(db, { phone: COMPANY.contact_phone }, {}, Date.now())
  db.insert('merchant_application', {
    member_id: id,
    created_at: Date.now(),
    changed_at: Date.now(),
    form: JSON.stringify(COMPANY),
    papers: JSON.stringify({ images: { license: '/static/images/default_merchant.webp' } }),
    province: '浙江省',
    city: '杭州市',
    district: '拱墅区',
  })
  const session = { ...startSession(db, id, Date.now()), user_info: profileOf(db, id, Date.now()) }
  const browser = await openBrowser()
  const faults: string[] = []
  try {
    for (const [os, deeds] of Object.entries(DEEDS)) {
      const context = await openPhone(browser, { session })
      const phone = await openApp(await context.newPage(), app.origin, { os: os as keyof typeof DEEDS })
      phone.page.setDefaultTimeout(120_000)
      for (const [name, deed] of Object.entries(deeds))
        await deed(phone)
          .then(async () => faults.push(...(await phone.faults())))
          .catch((error: Error) => faults.push(`could not ${name} on ${os}: ${error.message.split('\n')[0]}`))
    }
    // A friend's link has opened the app, and is tapped once more later.
    const link = 'https://walk.invalid/pages/task/detail?id=1&invite_code=EGG002'
    const visitor = await openPhone(browser, {})
    const opened = await openApp(await visitor.newPage(), app.origin, { os: 'iOS', link })
    const comeBack = (by?: string) => opened.page.evaluate((address) => (window as unknown as { host: Host }).host.comeBack(address), by)
    async function expectPage(route: string): Promise<void> {
      await opened.settle([route], 30_000)
      if ((await opened.shown()) !== route) faults.push(`a link has opened ${await opened.shown()} instead of ${route}`)
    }
    await expectPage('pages/task/detail')
    await opened.visit('/pages/home/index')
    await comeBack()
    await opened.page.waitForTimeout(1000)
    await expectPage('pages/home/index')
    await comeBack(link)
    await expectPage('pages/task/detail')
    await comeBack('https://walk.invalid/h5web/brand/invite?invite_code=EGG002')
    await expectPage('pages/dining-referral/invite')
  } finally {
    await browser.close()
    app.stop()
    await server.close()
  }
  return faults
}
