/** The web app in a phone's browser, whose framework draws questions and tabs in the page. */
import { Phone } from './phone'

export class WebPhone extends Phone {
  protected override readonly question = '.uni-modal, .uni-actionsheet, .uni-picker-custom'
  protected override readonly tabs = '.uni-tabbar'
  protected override readonly coasting = 0
  protected override readonly knowsTapTimes = true

  protected goTo(address: string) {
    return this.page.goto(new URL(address, this.origin).href, { waitUntil: 'domcontentloaded' })
  }

  protected goBack() {
    return this.page.goBack()
  }

  /** A browser leaves at once. */
  override back() {
    return super.back()
  }

  override async photograph(place: string) {
    const chooser = this.page.waitForEvent('filechooser')
    await this.tap(place)
    await (await chooser).setFiles('tests/roads/lib/photo.png')
  }

  override async copied() {
    await this.page.context().grantPermissions(['clipboard-read'])
    return this.page.evaluate(() => navigator.clipboard.readText())
  }
}
