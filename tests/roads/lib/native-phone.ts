/** The native app, in the stand-in for the phone: it draws over the frame in which the app's page lies. */
import { openApp, type Host } from '../../native/app'
import { Phone } from './phone'

export class NativePhone extends Phone {
  private isOpen = false

  protected override layers() {
    return [this.page, this.page.frameLocator('.front')]
  }

  /** The first page opens by a link, which leads past the guide. */
  protected async goTo(address: string) {
    const isStart = address === '/'
    if (this.isOpen) await this.page.evaluate((to) => (window as unknown as { host: Host }).host.openAddress(to), address)
    else await openApp(this.page, this.origin, { played: 'yes', ...(!isStart && { link: `https://walk.invalid${address}` }) })
    this.isOpen = true
  }

  /** The app asks first where the picture comes from: the phone allows the one without the other. */
  override async photograph(place: string) {
    await this.tap(place)
    await this.answer('从相册选择')
    await this.answer('这张照片')
  }

  protected goBack() {
    return this.page.evaluate(() => (window as unknown as { host: Host }).host.swipeBack())
  }
}
