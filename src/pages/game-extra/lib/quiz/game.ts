import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'quiz',
  name: ['知识问答', 'Quiz'],
  category: 'social',
  icon: 'question',
  page: '/pages/game-extra/quiz',
} satisfies KnownGame
