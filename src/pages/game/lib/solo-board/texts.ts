import { defineTexts } from '@/utils/i18n'

defineTexts({
  soloBoard: {
    noHints: ['本局提示次数已经用完', 'No hints left in this round'],
    noUndos: ['本局撤回次数已经用完', 'No undos left in this round'],
  },
})
