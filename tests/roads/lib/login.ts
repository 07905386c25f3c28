import { isIdNumber } from '../../../server/members/realname'
import type { Phone } from './phone'
import type { World } from './world'

/** On the login page, with the number of a member. */
export async function logInBySms(phone: Phone, number: string, codeSentTo: World['codeSentTo']): Promise<void> {
  await phone.fill('手机号', number)
  await phone.tap('.consent .box')
  await phone.tap('获取验证码')
  await phone.see(/秒后重发/)
  await phone.fill('6 位验证码', codeSentTo(number))
  await phone.tap('登录')
}

/** With a number that nobody has yet: the first gold eggs are there at once. */
export async function joinBySms(phone: Phone, { newNumber, codeSentTo }: Pick<World, 'newNumber' | 'codeSentTo'>): Promise<void> {
  await logInBySms(phone, newNumber(), codeSentTo)
  await phone.tap('收下')
}

/** A number as on an ID card, of its own for each phone number. */
export function idNumberFor(phone: string, birthday = '19900307'): string {
  const digits = `330106${birthday}${phone.slice(-3)}`
  return [...'0123456789X'].map((last) => digits + last).find(isIdNumber)!
}
