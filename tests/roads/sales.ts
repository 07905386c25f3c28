import type { Road } from './lib/world'

export default {
  async 'catch a piece in a flash sale, and pay for it later'({ member }) {
    const phone = await member()
    await phone.open('/pages/marketing/seckill/index')
    await phone.tap('头戴式蓝牙耳机（云白）')
    await phone.tap('马上抢')
    await phone.fill('谁来收', '小河')
    await phone.fill('快递联系用', '13900000000')
    await phone.fill('省市区、街道和门牌', '和平里 1 号')
    await phone.tap('付款 ¥59')
    await phone.answer('取消')
    await phone.see('还没有付款，可以再付一次')
    // The piece is still theirs, and so is what they wrote.
    await phone.tap('付款 ¥59')
    await phone.answer('支付成功')
    await phone.see('支付成功')
    await phone.open('/pages/trade/order/list')
    await phone.tap('头戴式蓝牙耳机')
    await phone.see(/和平里 1 号/)
  },

  async 'take the last place of a group'({ member }) {
    const phone = await member()
    await phone.open('/pages/marketing/group-buy/index')
    await phone.tap('生吐司一条')
    await phone.see('还差 1 人成团')
    await phone.tap('添加收货地址')
    await phone.tap('添加地址')
    await phone.fill('请输入姓名', '小河')
    await phone.fill('11 位手机号', '13900000000')
    await phone.tap('请选择省市区')
    await phone.tap('确定')
    await phone.fill('街道、小区、楼栋、门牌号', '和平里 1 号')
    await phone.tap('保存地址')
    await phone.tap('用这个地址')
    await phone.see(/和平里 1 号/)
    await phone.tap('立即参团')
    await phone.answer('支付成功')
    await phone.see('成团了')
    await phone.tap('看我的拼团')
    await phone.see('3 人团')
  },
} satisfies Record<string, Road>
