import type { Phone } from './phone'
import type { World } from './world'

/** On the login page, with a number that nobody has yet. */
export async function joinBySms(phone: Phone, { newNumber, codeSentTo }: Pick<World, 'newNumber' | 'codeSentTo'>): Promise<void> {
  const number = newNumber()
  await phone.fill('手机号', number)
  await phone.tap('.consent .box')
  await phone.tap('获取验证码')
  await phone.see(/秒后重发/)
  await phone.fill('6 位验证码', codeSentTo(number))
  await phone.tap('登录')
}
