/** What a member's level is called, wherever it shows. */
import { sayIfKnown } from '@/utils/i18n'

export const levelName = (level: number): string => sayIfKnown(`member.name${level}`, `LV${level}`)
