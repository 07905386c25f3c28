import { hasChinese } from './chinese'

/** How long a text is to whoever reads it: Chinese is counted in signs, anything else in words. */
export const textLength = (text: string): number => {
  const words = text.split(/\s+/).filter(Boolean)
  return hasChinese(text) ? words.join('').length : words.length
}
