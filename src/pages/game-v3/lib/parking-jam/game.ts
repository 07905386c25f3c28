import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'parking_jam',
  name: ['停车解堵', 'Parking jam'],
  category: 'strategy',
  icon: 'car',
  page: '/pages/game-v3/parking-jam/index',
  oldCodes: ['parking-jam'],
} satisfies KnownGame
