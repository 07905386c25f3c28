import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'slot_machine',
  name: ['幸运老虎机', 'Slot machine'],
  category: 'luck',
  icon: 'slot_machine',
  page: '/pages/game/slot-machine',
} satisfies KnownGame
