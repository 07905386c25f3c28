import { t } from '@/utils/i18n'
import type { Words } from './state'

/** Things are named in the language of the moment. */
export const namesIn = ({ values = {} }: Words): Record<string, string> =>
  Object.fromEntries(Object.entries(values).map(([name, key]) => [name, t(key)]))

export const sayWords = (words: Words): string => t(words.key, namesIn(words))
