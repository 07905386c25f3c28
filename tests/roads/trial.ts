import { addAddress } from './lib/address'
import type { Road } from './lib/world'

export default {
  async 'try something at home, from a payment that was left to the review'({ member, pass }) {
    const phone = await member(300)
    await phone.open('/pages/trial/online/detail?id=7&source=brand')
    await phone.tap('F')
    await phone.tap('立即申请')
    await addAddress(phone)
    await phone.tap('确认')
    await phone.answer('取消')
    // The same application waits in the member's list, with its variant and its address.
    await phone.see('继续支付')
    await phone.open('/pages/trial/my/list')
    await phone.see('纸飞机文具 · F')
    await phone.tap('继续支付')
    await phone.tap('.pk-check', '.agreement')
    await phone.tap('立即支付')
    await phone.answer('支付成功')
    await phone.see('审核中')

    pass(121_000)
    await phone.open('/pages/trial/my/list')
    await phone.tap('看物流')
    await phone.see('正在路上')

    pass(34 * 3_600_000)
    await phone.open('/pages/trial/my/list')
    await phone.tap('写报告')
    await phone.fill('比如：两周下来，手背不起皮了', '写小字也顺')
    await phone.fill('用了多久，哪里好，哪里不顺手？', '每天写两页日记，一瓶墨水用了两周，没有洇过纸。')
    await phone.takeRewards()
    await phone.tap('提交报告')
    await phone.see('报告审核中')

    pass(61_000)
    await phone.open('/pages/user/integral-detail')
    await phone.see('试用报告')
    await phone.open('/pages/trial/my-applications/index')
    await phone.tap('去评价 →')
    await phone.fill('用了一段时间，还喜欢吗？会不会自己买？', '已经买了第二支')
    await phone.tap('发布评价')
    await phone.tap('已评价', '.pk-tabs')
    await phone.see('看报告')
  },
} satisfies Record<string, Road>
