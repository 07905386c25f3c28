/** Cards of the hot games. */
import type { HomeGame } from '@/api/modules/home'
import { numberOf, textOf, type Foreign } from '@/utils/fields'
import { getGameMeta, resolveGameCoverUrl } from '@/game-kit/catalogue'
import { t } from '@/utils/i18n'

export interface HomeGameCard {
  game_id: string
  game_type: string
  name: string
  description: string
  icon: string
  participant_user_count: number
  sent_integral: number
  consumed_integral: number
  last_played_at: string
}

export const normalizeGame = (game: Foreign<HomeGame>): HomeGameCard => ({
  game_id: textOf(game.game_id),
  game_type: textOf(game.game_type).trim(),
  name: textOf(game.name),
  description: textOf(game.description),
  icon: textOf(game.icon),
  participant_user_count: numberOf(game.participant_user_count),
  sent_integral: numberOf(game.sent_integral),
  consumed_integral: numberOf(game.consumed_integral),
  last_played_at: textOf(game.last_played_at),
})

export const GAME_PAGE = '/pages/game/detail'
export const gameRoute = ({ game_type }: HomeGameCard) =>
  game_type ? `${GAME_PAGE}?id=${encodeURIComponent(game_type)}` : '/pages/game/index'

/** In the member's language where the app knows the game. */
export const gameName = ({ game_type, name }: HomeGameCard) =>
  getGameMeta(game_type)?.name || name || game_type || t('homePage.gameFallback')

export const gameCover = ({ game_type, icon }: HomeGameCard) => resolveGameCoverUrl('', game_type) || icon
