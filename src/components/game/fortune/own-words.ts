/** Fortunes know a thing by its Chinese name. This is how the member reads it. */
import type { Names } from '@/game-kit/birthday/gifts'
import type { Twin } from '@/game-kit/rules/tarot'
import { hasOwn } from '@/utils/fields'
import { CHINESE, getLocale } from '@/utils/i18n'

export const inOwnWords = (names: Names, chinese: string): string =>
  getLocale() !== CHINESE && hasOwn(names, chinese) ? names[chinese]! : chinese

export const inOwnLanguage = ([chinese, english]: Twin): string => (getLocale() === CHINESE ? chinese : english)
