import type { Phone } from './phone'

/** Where somebody is asked for an address and has none yet: the new one is taken for what they do. */
export async function addAddress(phone: Phone): Promise<void> {
  await phone.tap('添加地址')
  await phone.fill('请输入姓名', '小河')
  await phone.fill('11 位手机号', '13900000000')
  await phone.tap('请选择省市区')
  await phone.tap('确定')
  await phone.fill('街道、小区、楼栋、门牌号', '和平里 1 号')
  await phone.tap('保存地址')
  await phone.tap('用这个地址')
}
