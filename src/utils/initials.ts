import { hasChinese } from './chinese'

export const NO_LETTER = '#'

/** The first characters, in the order of their sound, of each letter that Chinese names begin with. */
const SOUNDS = '阿A八B嚓C哒D妸E发F旮G哈H讥J咔K垃L妈M拏N噢O妑P七Q呥R仨S他T屲W夕X丫Y帀Z'

/** The letter that a name begins with, also a Chinese one: 老周 stands under L. WeChat on Android can't tell, so the server says it. */
export function initialOf(name: string): string {
  const first = Array.from(name)[0]!
  if (/[a-z]/i.test(first)) return first.toUpperCase()
  if (!hasChinese(first) || typeof Intl === 'undefined') return NO_LETTER
  const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
  let letter = NO_LETTER
  for (let at = 0; at < SOUNDS.length && compare(SOUNDS[at]!, first) <= 0; at += 2) letter = SOUNDS[at + 1]!
  return letter
}
