import { defineTexts } from '@/utils/i18n'

defineTexts({
  soloBoard: {
    noHints: ['本局提示次数已经用完', 'No hints left in this round'],
    noUndos: ['本局撤回次数已经用完', 'No undos left in this round'],
    wayDesc: ['标出接下来的路', 'Shows the way'],
    undoDesc: ['时间也还给你', 'Time back'],
    timeBonus: ['时间奖励', 'Time bonus'],
    stepBonus: ['路线奖励', 'Route bonus'],
  },
})
