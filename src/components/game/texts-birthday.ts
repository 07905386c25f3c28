import { defineTexts } from '@/utils/i18n'

defineTexts({
  birthdayPicker: {
    title: ['选择出生年月日', 'Pick your date of birth'],
    hint: ['用于生辰运势排盘，只需填写一次', 'For your readings. You say it only once'],
    tip: ['生辰仅用于趣味运势解读，不会对外公开', 'Only for the fun of it, and never shown to others'],
    cancel: ['取消', 'Cancel'],
    confirm: ['确认', 'Confirm'],
    yearRow: ['{n} 年', '{n}'],
    monthRow: ['{n} 月', '{n}'],
    dayRow: ['{n} 日', '{n}'],
  },
})
