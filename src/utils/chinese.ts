/** Written as ranges: WeChat on Android has no tables for `\p{…}`, and ends the script that asks for one. */
const CHINESE = /[\u3005\u3007\u3400-\u9FFF\uF900-\uFAFF\u{20000}-\u{3FFFF}]/u

export const hasChinese = (text: string): boolean => CHINESE.test(text)
export const startsInChinese = (text: string): boolean => text.search(CHINESE) === 0

/** Tells whether a text holds the word, in capitals or small letters. In Chinese, blanks don't count: "10公里" finds "10 公里". */
export function finderOf(word: string): (text: string) => boolean {
  const isLoose = hasChinese(word)
  const plain = (text: string) => (isLoose ? text.replace(/\s+/g, '') : text).toLowerCase()
  const plainWord = plain(word)
  return (text) => plain(text).includes(plainWord)
}
