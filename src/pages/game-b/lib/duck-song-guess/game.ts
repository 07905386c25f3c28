import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_song_guess',
  name: ['听歌猜名', 'Guess the song'],
  category: 'social',
  icon: 'headphones',
  page: '/pages/game-b/duck-song-guess/index',
} satisfies KnownGame
