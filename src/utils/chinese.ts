/** Written as ranges: WeChat on Android has no tables for `\p{…}`, and ends the script that asks for one. */
const CHINESE = /[\u3005\u3007\u3400-\u9FFF\uF900-\uFAFF\u{20000}-\u{3FFFF}]/u

export const hasChinese = (text: string): boolean => CHINESE.test(text)
export const startsInChinese = (text: string): boolean => text.search(CHINESE) === 0
