import { t } from '@/utils/i18n'
import type { CardKey } from './types'
import '../texts'
import './texts'

/** "Pass", "hint" and the gold "play" of a game in which each lays cards in turn. `isOpen`: they lead, and can't pass. */
export const turnKeys = (isMine: boolean, isOpen: boolean): CardKey[] => [
  { id: 'pass', name: t('cardTable.pass'), off: !isMine || isOpen },
  { id: 'hint', name: t('gameKit.hint'), off: !isMine },
  { id: 'play', name: t(isMine ? 'cardTable.play' : 'cardTable.notYet'), off: !isMine, gold: true },
]
