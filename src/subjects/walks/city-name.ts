/** A city by its short Chinese name, whatever a link, an old entry or a weather service calls it. */
import { decoded } from '@/utils/query'

/** What Windows-1252 shows for the bytes from 0x80 on; a blank where it has nothing. */
const LETTERS = '€ ‚ƒ„…†‡ˆ‰Š‹Œ Ž  ‘’“”•–—˜™š›œ žŸ'
const MISREAD = /[À-ÿŒœŠšŽž]/

/** UTF-8 that somebody read as Windows-1252: "å¹¿å·ž" is 广州. */
function repaired(text: string): string {
  if ([...text].some((letter) => letter > 'ÿ' && !LETTERS.includes(letter))) return text
  const bytes = [...text].map((letter) => (letter > 'ÿ' ? 0x80 + LETTERS.indexOf(letter) : letter.charCodeAt(0)))
  const escaped = bytes.map((byte) => `%${byte.toString(16).padStart(2, '0')}`).join('')
  const answer = decoded(escaped)
  return answer === escaped ? text : answer
}

/** "广东省 广州市" → "广州"; empty for a name that is not Chinese. */
export function normalizeCityName(value: unknown): string {
  const text = String(value ?? '').trim()
  const plain = /%[\da-f]{2}/i.test(text) ? decoded(text) : text
  const name = (MISREAD.test(plain) ? repaired(plain) : plain).match(/[\u3400-\u9fff]{2,}/g)?.pop() ?? ''
  return name.replace(/(?:市|地区|自治州|盟)$/, '')
}

/** Some owners begin an address with the city, by its long name or its short one, and some type nothing else. */
export const namesCity = (address: string, city: string): boolean => address.includes(normalizeCityName(city))
