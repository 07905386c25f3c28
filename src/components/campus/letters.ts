import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import './texts'

/** The first letters of a brand, which stand where the picture of its goods or benefits is missing. */
export const lettersOf = (...names: unknown[]): string => [...(textOf(...names) || t('campusNav.brands'))].slice(0, 2).join('')
