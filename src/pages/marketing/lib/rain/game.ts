/*
 * Describes the red packet rain for the game registry: codes, names, category and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'redpacket_rain',
  name: ['红包雨', 'Red packet rain'],
  category: 'luck',
  icon: 'red_packet',
  page: '/pages/marketing/red-packet-rain',
  oldCodes: ['redpacket', 'red-packet'],
} satisfies KnownGame
