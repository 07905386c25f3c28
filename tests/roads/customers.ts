/*
 * A merchant adds a customer by hand and finds him in the list; then a guest scans a sign and is
 * shown a group.
 */
import type { Road } from './lib/world'

export default {
  async 'add a customer, and meet a guest who scanned the sign in the yard'({ neighbour, member }) {
    const merchant = await neighbour(7)
    await merchant.open('/pages/merchant/index')
    await merchant.tap('客户', '.tools')
    await merchant.see('最近动态')
    await merchant.tap('客户')
    await merchant.tap('.pk-fab')
    await merchant.fill('怎么称呼', '隔壁的沈师傅')
    await merchant.fill('和微信号至少填一个', '13511112222')
    await merchant.tap('存进名单')
    // The list of digits is shortened for display: 13511112222 keeps its first three and last
    // four.
    await merchant.see('135****2222')
    await merchant.back()
    await merchant.see('隔壁的沈师傅')

    const guest = await member()
    await guest.open('/pages/social/private-domain/scan')
    await guest.tap('开始扫码')
    // The scan is given its content directly, so no camera picture is needed.
    await guest.scan('71')
    await guest.see('一盏茶友群')
  },
} satisfies Record<string, Road>
