/**
 * What a thumb does on a phone, named by what the member sees. Each step waits until it can be done, however slow the machine.
 * It is the same in all three apps; how one opens and leaves a page there, and what the phone itself draws, each kind of phone knows.
 */
import { stripVTControlCharacters } from 'node:util'
import type { FrameLocator, Locator, Page } from 'playwright-core'
import { linkIn } from '../../../src/utils/links'
import { wgs84ToGcj02, type Coordinates } from '../../../src/utils/location/coordinates'

/** All times are in ms. */
const PATIENCE = 30_000
/** Between two taps of one thumb: one that follows sooner may be the second tap of those who always tap twice. */
const LIFTED = 400
/** So often one looks whether it is there, and so long one tries to reach it before looking anew. */
const LOOK = 50
const REACH = 3000

/** Words as they stand there, part of them as an expression, or the class of something without words (`.box`). */
type Sight = string | RegExp
type Layer = Page | FrameLocator

/** What the browser says first, and what it has waited for in the end. */
function reasonOf({ message }: Error): string {
  const [first = '', ...log] = message.split('\n').filter((line) => line.trim())
  const last = log.filter((line) => !/attempting|waiting \d|retrying/.test(line)).at(-1) ?? ''
  return `${first} ${stripVTControlCharacters(last).trim()}`.trim()
}

export abstract class Phone {
  private touchedAt = 0
  private takesRewards = false
  /** What the phone itself draws: its questions, and the tabs below the app's pages. */
  protected readonly question: string = '.phone-asks'
  protected readonly tabs: string = '.phone-tabs'
  /** So long a page moves on after it was scrolled, and a tap only stops it. */
  protected readonly coasting: number = 200
  /** Whether the app goes by when a tap was, and not by when it hears of it. */
  protected readonly knowsTapTimes: boolean = false

  constructor(
    protected readonly page: Page,
    protected readonly origin: string,
    private readonly picture: string,
  ) {
    page.setDefaultTimeout(PATIENCE)
  }

  protected abstract goTo(address: string): Promise<unknown>
  protected abstract goBack(): Promise<unknown>

  /** Where things lie: what the phone draws, and then the app's page. */
  protected layers(): Layer[] {
    return [this.page]
  }

  open(address: string) {
    return this.step(`open ${address}`, () => this.goTo(address))
  }

  /** Taps on what a friend has sent: a link with words around it, or a card. */
  follow(sent: string) {
    const { pathname, search } = new URL(linkIn(sent), this.origin)
    return this.open(pathname + search)
  }

  /** Where a phone asks whether one is `sure`, that is the answer. */
  back(sure = '') {
    return this.step('go back', async () => {
      // Over a reward it would only close that: whoever takes them as they come does so first.
      await this.content.locator('body').tap({ trial: true })
      await this.page.waitForTimeout(Math.max(0, this.touchedAt + LIFTED - Date.now()))
      await this.goBack()
      if (sure) await this.answer(sure)
    })
  }

  /** `place` is a selector, for words that stand in several places. */
  tap(sight: Sight, place?: string) {
    return this.step(`tap ${sight}`, () => this.press(() => this.find(sight, place)))
  }

  /** Takes what the wheel of this row stands at. The wheel's own element hears the tap, not the words in it. */
  pick(row: string) {
    return this.step(`pick ${row}`, async () => {
      await this.press(() => this.seek((layer) => layer.locator('uni-picker, wx-picker').filter({ hasText: row })))
      await this.answer('完成')
    })
  }

  /** To what the phone itself asks. */
  answer(words: string | RegExp) {
    return this.tap(words, this.question)
  }

  turnTo(tab: string) {
    return this.tap(tab, this.tabs)
  }

  /** As many people always do. A busy machine brings the second one late: it would count where the app can't say when it was. */
  tapTwice(sight: Sight) {
    if (!this.knowsTapTimes) return this.tap(sight)
    return this.step(`tap ${sight} twice`, async () => {
      const found = await this.find(sight)
      await found.tap({ trial: true })
      const { x, y, width, height } = (await found.boundingBox())!
      const finger = { x: x + width / 2, y: y + height / 2 }
      const touch = await this.useFinger()
      await Promise.all([
        touch('touchStart', finger, 0),
        touch('touchEnd', finger, 0.05),
        touch('touchStart', finger, 0.15),
        touch('touchEnd', finger, 0.2),
      ])
      this.touchedAt = Date.now()
    })
  }

  /** From now on rewards are taken as they come, whenever the news of them arrives. */
  takeRewards() {
    this.takesRewards = true
  }

  see(sight: Sight, place?: string) {
    return this.step(`see ${sight}`, () => this.find(sight, place))
  }

  /** The words that stand there. */
  read(sight: Sight, place?: string) {
    return this.step(`read ${sight}`, async () => (await this.find(sight, place)).innerText())
  }

  /** `hint` is what the empty field says. */
  fill(hint: string, text: string) {
    return this.step(`fill ${hint} with ${text}`, async () => {
      // The framework shows the hint as a text of its own beside the field, except in its dialogs.
      const field = await this.seek((layer) =>
        layer
          .locator('uni-input, uni-textarea')
          .filter({ hasText: hint, visible: true })
          .locator('input, textarea')
          .or(layer.getByPlaceholder(hint).filter({ visible: true })),
      )
      await field.fill(text)
      this.touchedAt = Date.now()
    })
  }

  /** Takes a picture where the page offers to add one. */
  async photograph(place: string) {
    await this.tap(place)
    await this.answer('这张照片')
  }

  /** Where no camera reads a code, the app offers to type it. */
  async scan(code: string) {
    await this.answer('手工输入')
    await this.fill('请输入码上的数字', code)
    await this.answer('确认')
  }

  /** Moves a finger over a place where one draws. */
  draw(place: string) {
    return this.step(`draw on ${place}`, async () => {
      const pad = await this.find(place)
      await pad.tap({ trial: true })
      await this.page.waitForTimeout(this.coasting)
      const { x, y, width, height } = (await pad.boundingBox())!
      const touch = await this.useFinger()
      const at = (share: number) => ({ x: x + width * share, y: y + height * (1 - share) })
      await touch('touchStart', at(0.3))
      for (const share of [0.4, 0.5, 0.6, 0.7]) await touch('touchMove', at(share))
      await touch('touchEnd', at(0.7))
    })
  }

  /** Goes there. Maps of China lie beside what satellites report. */
  async stand({ latitude, longitude }: Coordinates) {
    const shown = wgs84ToGcj02({ latitude, longitude })
    await this.page.context().setGeolocation({ latitude: 2 * latitude - shown.latitude, longitude: 2 * longitude - shown.longitude })
  }

  signal(isThere: boolean) {
    return this.page.context().setOffline(!isThere)
  }

  /** The text that the app copied, or what it has sent to a friend. */
  copied(): Promise<string> {
    return this.step('paste', async () => {
      const text = await this.page.waitForFunction(() => (window as { copied?: string }).copied)
      await this.page.evaluate(() => delete (window as { copied?: string }).copied)
      return (await text.jsonValue())!
    })
  }

  /** The app's page. */
  private get content(): Layer {
    return this.layers().at(-1)!
  }

  /** Pages further down stay there unseen, and what lies on top comes last. */
  private find(sight: Sight, place = 'body'): Promise<Locator> {
    return this.seek((layer) => {
      const around = layer.locator(place).filter({ visible: true }).last()
      return typeof sight === 'string' && sight.startsWith('.') ? around.locator(sight) : around.getByText(sight, { exact: true })
    })
  }

  /** Where it is seen first. */
  private async seek(search: (layer: Layer) => Locator): Promise<Locator> {
    const places = this.layers().map((layer) => search(layer).filter({ visible: true }).last())
    for (const end = Date.now() + PATIENCE; Date.now() < end; await this.page.waitForTimeout(LOOK)) {
      for (const place of places) if (await place.isVisible()) return place
      if (this.takesRewards) await this.takeReward()
    }
    throw new Error('it is not there')
  }

  private async takeReward(): Promise<void> {
    const button = this.content.getByText('收下', { exact: true }).filter({ visible: true }).last()
    // It may leave with its page.
    if (await button.isVisible()) await button.tap({ timeout: REACH }).catch(() => {})
  }

  /** What comes to lie over it meanwhile is looked at anew: a question may say the same words, and is meant then. */
  private async press(search: () => Promise<Locator>): Promise<void> {
    const end = Date.now() + PATIENCE
    for (;;) {
      const found = await search()
      try {
        // What has just changed takes no tap, which would be meant for what stood there before.
        await this.content.locator('.pk-rest').first().waitFor({ state: 'detached' })
        await found.tap({ trial: true, timeout: REACH })
        await this.page.waitForTimeout(Math.max(this.coasting, this.touchedAt + LIFTED - Date.now()))
        await found.tap({ timeout: 3 * REACH })
        this.touchedAt = Date.now()
        return
      } catch (error) {
        if (Date.now() > end) throw error
        if (this.takesRewards) await this.takeReward()
      }
    }
  }

  /** A finger of its own, which can also say when it touched, in seconds from now. */
  private async useFinger() {
    const browser = await this.page.context().newCDPSession(this.page)
    const begin = Date.now() / 1000
    return (type: 'touchStart' | 'touchMove' | 'touchEnd', place: { x: number; y: number }, after?: number) =>
      browser.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: type === 'touchEnd' ? [] : [place],
        ...(after !== undefined && { timestamp: begin + after }),
      })
  }

  private async step<T>(name: string, work: () => Promise<T>): Promise<T> {
    try {
      return await work()
    } catch (error) {
      await this.page.screenshot({ path: this.picture, type: 'jpeg', quality: 70 }).catch(() => {})
      throw new Error(`could not ${name} (${reasonOf(error as Error)}), see ${this.picture}`, { cause: error })
    }
  }
}
