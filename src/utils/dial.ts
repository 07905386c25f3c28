import { callPlatform } from './platform'

/** Stores and maps write numbers as they like: "（020）8888-6666 转 2", "0898-1234;0898-5678". The first one is dialled. */
export function dial(phone: string | number = '', whenFailed = () => {}): void {
  const plain = String(phone).normalize('NFKC')
  const [first = ''] = /[\d+(][\d+() -]*/.exec(plain.replace(/[\u2010-\u2015\u2212]/g, '-')) ?? []
  callPlatform('makePhoneCall', { phoneNumber: first.replace(/ /g, '') }).catch(whenFailed)
}
