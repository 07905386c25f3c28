/** What a thumb does on a phone, named by what the member sees. Each step waits until it can be done, however slow the machine. */
import type { Locator, Page } from 'playwright-core'
import { wgs84ToGcj02, type Coordinates } from '../../../src/utils/location/coordinates'

const PATIENCE = 30_000
/** Between two taps of one thumb: one that follows sooner may be the second tap of those who always tap twice. */
const LIFTED = 400

/** Words as they stand there, part of them as an expression, or the class of something without words (`.box`). */
type Sight = string | RegExp

export class Phone {
  private tappedAt = 0

  constructor(
    private readonly page: Page,
    private readonly origin: string,
    private readonly picture: string,
  ) {
    page.setDefaultTimeout(PATIENCE)
  }

  open(address: string) {
    return this.step(`open ${address}`, () => this.page.goto(new URL(address, this.origin).href, { waitUntil: 'domcontentloaded' }))
  }

  back() {
    return this.step('go back', async () => {
      // Over a reward it would only close that: whoever takes them as they come does so first.
      await this.page.locator('body').tap({ trial: true })
      await this.page.goBack()
    })
  }

  /** `place` is a selector, for words that stand in several places. */
  tap(sight: Sight, place?: string) {
    return this.step(`tap ${sight}`, async () => {
      const found = this.find(sight, place)
      await found.waitFor()
      // What has just changed takes no tap, which would be meant for what stood there before.
      await this.page.waitForFunction(() => !document.querySelector('.pk-rest'))
      await this.page.waitForTimeout(Math.max(0, this.tappedAt + LIFTED - Date.now()))
      await found.tap()
      this.tappedAt = Date.now()
    })
  }

  /** As many people always do. The browser is told when each tap was: a busy machine brings the second one late. */
  tapTwice(sight: Sight) {
    return this.step(`tap ${sight} twice`, async () => {
      const found = this.find(sight)
      await found.tap({ trial: true })
      const { x, y, width, height } = (await found.boundingBox())!
      const finger = { x: x + width / 2, y: y + height / 2 }
      const browser = await this.page.context().newCDPSession(this.page)
      const begin = Date.now() / 1000
      const touch = (type: 'touchStart' | 'touchEnd', after: number) =>
        browser.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchStart' ? [finger] : [], timestamp: begin + after })
      await Promise.all([touch('touchStart', 0), touch('touchEnd', 0.05), touch('touchStart', 0.15), touch('touchEnd', 0.2)])
      this.tappedAt = Date.now()
    })
  }

  /** From now on rewards are taken as they come, whenever the news of them arrives. */
  takeRewards() {
    return this.page.addLocatorHandler(this.page.getByText('收下', { exact: true }).filter({ visible: true }).last(), (button) =>
      button.tap(),
    )
  }

  see(sight: Sight, place?: string) {
    return this.step(`see ${sight}`, () => this.find(sight, place).waitFor())
  }

  /** The words that stand there. */
  read(sight: Sight, place?: string) {
    return this.step(`read ${sight}`, () => this.find(sight, place).innerText())
  }

  /** `hint` is what the empty field says. */
  fill(hint: string, text: string) {
    // The framework shows the hint as a text of its own beside the field, except in its dialogs.
    const fields = this.page
      .locator('uni-input, uni-textarea')
      .filter({ hasText: hint, visible: true })
      .locator('input, textarea')
      .or(this.page.getByPlaceholder(hint))
    return this.step(`fill ${hint} with ${text}`, () => fields.last().fill(text))
  }

  /** Takes a picture where the page offers to add one. */
  photograph(place: string) {
    return this.step(`add a picture at ${place}`, async () => {
      const chooser = this.page.waitForEvent('filechooser')
      await this.find(place).tap()
      await (await chooser).setFiles('tests/roads/lib/photo.png')
    })
  }

  /** Moves a finger over a place where one draws. */
  draw(place: string) {
    return this.step(`draw on ${place}`, async () => {
      const { mouse } = this.page
      const pad = this.find(place)
      await pad.scrollIntoViewIfNeeded()
      const { x, y, width, height } = (await pad.boundingBox())!
      await mouse.move(x + width / 4, y + height / 2)
      await mouse.down()
      await mouse.move(x + width / 2, y + height / 4, { steps: 5 })
      await mouse.move(x + (width * 3) / 4, y + height / 2, { steps: 5 })
      await mouse.up()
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

  /** The text that the app copied last. */
  async copied(): Promise<string> {
    await this.page.context().grantPermissions(['clipboard-read'])
    return this.step('paste', () => this.page.evaluate(() => navigator.clipboard.readText()))
  }

  /** Pages further down stay there unseen, and what lies on top comes last. */
  private find(sight: Sight, place = 'body'): Locator {
    const around = this.page.locator(place).filter({ visible: true }).last()
    const found = typeof sight === 'string' && sight.startsWith('.') ? around.locator(sight) : around.getByText(sight, { exact: true })
    return found.filter({ visible: true }).last()
  }

  private async step<T>(name: string, work: () => Promise<T>): Promise<T> {
    try {
      return await work()
    } catch (error) {
      await this.page.screenshot({ path: this.picture, type: 'jpeg', quality: 70 }).catch(() => {})
      throw new Error(`could not ${name} (${(error as Error).message.split('\n')[0]}), see ${this.picture}`, { cause: error })
    }
  }
}
