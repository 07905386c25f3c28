import { t } from '@/utils/i18n'
import type { CardKey } from './types'
import '../texts'
import './texts'

/**
 * "Pass", "hint" and the gold "play" of a game in which each lays cards in turn. `isOpen`: they lead, and can't pass.
 * `isStuck`: nothing in their hand beats the last play, so that the gold key is "pass".
 */
export const turnKeys = (isMine: boolean, isOpen: boolean, isStuck = false): CardKey[] => [
  { id: 'pass', name: t('cardTable.pass'), off: !isMine || isOpen, gold: isStuck },
  { id: 'hint', name: t('gameKit.hint'), off: !isMine },
  { id: 'play', name: t(isMine ? 'cardTable.play' : 'cardTable.notYet'), off: !isMine || isStuck, gold: true },
]
