import { defineTexts } from '@/utils/i18n'

defineTexts({
  place: {
    metres: ['{n} 米', '{n} m'],
    kilometres: ['{n} 公里', '{n} km'],
    largeArea: ['{n} 万 m²', '{n} ha'],
    title: ['你在哪里', 'Where are you'],
    hint: ['比如：西湖边的长椅', 'A bench by the lake'],
    choose: ['就是这里', 'Here'],
    copyAddress: ['复制地址', 'Copy the address'],
  },
})
