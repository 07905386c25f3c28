/*
 * Registers the words of the school picker, each in Chinese and English.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  schoolSheet: {
    title: ['选择学校', 'Choose your school'],
    hint: ['输入校名搜索', 'Search by name'],
    none: ['没搜到，换个关键词试试', 'Nothing found. Try another word'],
    more: ['更多学校', 'More schools'],
  },
})
