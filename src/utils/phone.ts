/** What counts as a phone number, on both sides. */

/** A mobile number, which can log in and get text messages. */
export const isMobile = (phone: string): boolean => /^1[3-9]\d{9}$/.test(phone)

/** Whom a store calls back. */
export const isCallbackPhone = (phone: string): boolean => /^1\d{10}$/.test(phone)

/** Who takes a parcel in: landlines count too. */
export const isReceiverPhone = (phone: string): boolean => /^\d{6,11}$/.test(phone)

/** One number, however it was written down: "+86 138-0000-5678" is 13800005678. Address books wrap it in signs that nobody sees. */
export const plainPhone = (phone: string): string =>
  phone
    .normalize('NFKC')
    .replace(/[\s()\u200E\u200F\u202A-\u202E-]/g, '')
    .replace(/^(\+|00)?86(?=1\d{10}$)/, '')

/** For fields that take other words, too: a whole mobile number plainly, anything else as it was typed. */
export function plainIfMobile(text: string): string {
  const phone = plainPhone(text)
  return isMobile(phone) ? phone : text
}

/** "138****5678" for others to see; anything that is no whole number stays as it is. */
export const maskPhone = (phone = ''): string => phone.replace(/^(\d{3})\d{4}(\d{4})$/, '$1****$2')

/** The same for numbers of any length, as shops write them down; what holds more than figures stays as it is. */
export const maskContact = (phone: string): string =>
  /^\d{8,}$/.test(phone) ? `${phone.slice(0, 3)}****${phone.slice(phone.length === 11 ? -4 : -2)}` : phone
