/** What a member's level is called, wherever it shows. */
import { t } from '@/utils/i18n'

const NAMED_LEVELS = 6
export const levelName = (level: number): string => (level >= 1 && level <= NAMED_LEVELS ? t(`member.name${level}`) : `LV${level}`)
