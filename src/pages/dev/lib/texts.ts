import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: {
    pages__dev__components: ['组件', 'Components'],
    pages__dev__game: ['游戏', 'Game'],
    pages__dev__arcade: ['街机游戏', 'Arcade game'],
  },
})
