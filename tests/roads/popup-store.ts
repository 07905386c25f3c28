import type { Road } from './lib/world'

export default {
  async 'order two things at a machine, and get all back that nobody fetched'({ member, pass }) {
    const phone = await member(1000)
    await phone.open('/pages/tab-exchange/index')
    await phone.tap('附近快闪店')
    await phone.tap('一盏茶社·河边快闪')
    await phone.tap('.side', '.item:has-text("桂花乌龙奶茶")')
    await phone.tap('.side', '.item:has-text("冷萃咖啡")')
    await phone.tap('下单取货')
    await phone.tap('立即支付')
    await phone.answer('支付成功')
    await phone.see('现场取货码（共 2 个）')
    pass(25 * 3600_000)
    await phone.open('/pages/trade/popup-store/pickup?mode=history')
    await phone.see('已取消')
  },
} satisfies Record<string, Road>
