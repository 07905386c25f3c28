import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'lucky_wheel',
  name: ['幸运转盘', 'Lucky wheel'],
  category: 'luck',
  icon: 'ferriswheel',
  page: '/pages/activity/lucky-wheel/index',
  oldCodes: ['lucky-wheel'],
} satisfies KnownGame
