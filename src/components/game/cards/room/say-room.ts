import { t } from '@/utils/i18n'
import './texts'

/** What is told of a room for so many, such as that friends are missing. */
export const sayRoom = (event: string, seats: number): string =>
  t(`cardRoom.${event}`, { n: seats - 1, many: t(`cardRoom.many${seats - 1}`), all: seats })
