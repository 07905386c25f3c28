import { defineTexts } from '@/utils/i18n'

defineTexts({
  appMap: {
    own: ['你在这里', 'You are here'],
    metres: ['{n} 米', '{n} m'],
    kilometres: ['{n} 公里', '{n} km'],
  },
})
