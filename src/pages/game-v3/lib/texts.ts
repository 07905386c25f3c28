/*
 * Hands the labels of four directions to `defineTexts`, Chinese before English.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  directionPad: {
    up: ['向上', 'Up'],
    down: ['向下', 'Down'],
    left: ['向左', 'Left'],
    right: ['向右', 'Right'],
  },
})
