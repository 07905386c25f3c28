import { t } from '@/utils/i18n'
import type { RoundModel } from './types'

/** What the duck says: of the last move for a moment, else what stands. Each second part is strong. */
export const sayMove = ({ notice }: RoundModel, speech = ''): string[] =>
  (notice?.value ? t(notice.value.key, notice.value.values) : speech).split('*')
