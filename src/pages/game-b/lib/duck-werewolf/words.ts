/** How the ducks of a game are called, and what they say. */
import { t } from '@/utils/i18n'
import { actorOf, type WerewolfGameState, type WerewolfOption, type WerewolfStatement } from './table'
import './texts'

/** Within a sentence, never as its subject. */
export function nameIn(game: WerewolfGameState, id: string): string {
  const actor = actorOf(game, id)
  return actor ? t(actor.is_player ? 'duckWerewolfPage.you' : actor.name_key) : ''
}

export const wordsOf = (game: WerewolfGameState, { template_key, target_id }: WerewolfStatement | WerewolfOption): string =>
  t(template_key, { name: nameIn(game, target_id) })

export const winnerWords = (game: WerewolfGameState): string =>
  t(`duckWerewolfPage.${game.winner === 'good' ? 'resultWinnerGoodFmt' : 'resultWinnerImpostorFmt'}`, {
    name: nameIn(game, game.impostor_id),
  })
