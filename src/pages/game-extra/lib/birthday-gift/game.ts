import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'birthday_gift',
  name: ['生日礼物', 'Birthday gift'],
  category: 'luck',
  icon: 'cake',
  page: '/pages/game-extra/birthday-gift/index',
  oldCodes: ['birthday-gift'],
} satisfies KnownGame
