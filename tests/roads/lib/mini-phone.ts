/** The mini program, in the stand-in for its host. */
import { needMiniProgram, openMiniProgram, type Host } from '../../mini/app'
import { Phone } from './phone'

let script: string | undefined

export class MiniPhone extends Phone {
  private isOpen = false

  protected async goTo(address: string) {
    const page = address === '/' ? '/pages/launch/index' : address
    if (this.isOpen) await this.page.evaluate((to) => (window as unknown as Host).comeBack(to), page)
    else await openMiniProgram(this.page, this.origin, (script ??= needMiniProgram()), `played${page}`)
    this.isOpen = true
  }

  protected goBack() {
    return this.page.evaluate(() => (window as unknown as Host).goBack())
  }

  override async scan(code: string) {
    await this.fill('码上写着', code)
    await this.answer('扫到了')
  }
}
