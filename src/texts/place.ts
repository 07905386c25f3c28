import { defineTexts } from '@/utils/i18n'

defineTexts({
  place: {
    metres: ['{n} 米', '{n} m'],
    kilometres: ['{n} 公里', '{n} km'],
    largeArea: ['{n} 万 m²', '{n} ha'],
    title: ['你在哪里', 'Where are you'],
    hint: ['比如：西湖边的长椅', 'A bench by the lake'],
    choose: ['就是这里', 'Here'],
    refused: ['在设置里允许使用位置就行', 'Allow the use of your location in the settings'],
    settings: ['去设置', 'Settings'],
    copyAddress: ['复制地址', 'Copy'],
    paused: ['门店暂停营业，过些时候再来', 'This store is closed for now'],
  },
  kitchen: {
    opensToday: ['厨房 {time} 开门，先看看菜单', 'The kitchen opens at {time}. Have a look at the menu'],
    opensTomorrow: ['厨房休息了，明天 {time} 开门', 'The kitchen has closed. It opens tomorrow at {time}'],
  },
})
