import { defineTexts } from '@/utils/i18n'

defineTexts({
  /** The rival is made up, and says so. */
  duelKit: { practice: ['陪练', 'Practice'] },
})
