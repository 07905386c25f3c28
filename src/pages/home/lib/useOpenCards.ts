/** What the page shows of the answers: a card whose page this build lacks would be a dead end, so it is left out. */
import { computed } from 'vue'
import { isGameCenterEnabled } from '@/utils/capabilities'
import { getGameRoute } from '@/game-kit/codes'
import { canOpen } from '@/utils/navigation'
import { buildTrialRoute } from '@/subjects/trials/trials'
import { ACTIVITY_PAGES, routeOf } from './activities'
import { placeRoute, type PlaceCard } from './discovery'
import { GAME_PAGE } from './games'
import type { Block } from './modules'
import type { TrialCard } from './feed-rows'
import type { useDiscovery } from './useDiscovery'
import type { useHomeFeed } from './useHomeFeed'

const TRIAL_PAGES = [{ id: 1 }, { id: 1, type: 'device' }].map(buildTrialRoute)
const PAGES: Partial<Record<Block, string[]>> = { activities: ACTIVITY_PAGES, games: [GAME_PAGE], trials: TRIAL_PAGES }
/** Whether a block that still loads may come to show something. */
export const canFill = (block: Block): boolean => !PAGES[block] || PAGES[block].some(canOpen)

export function useOpenCards({ lists, rankings, trials }: ReturnType<typeof useHomeFeed>, { places }: ReturnType<typeof useDiscovery>) {
  const trialsIn = (cards: TrialCard[]) => cards.filter((trial) => canOpen(buildTrialRoute(trial)))
  const placesIn = (cards: PlaceCard[]) => cards.filter((place) => canOpen(placeRoute(place)))
  const hasGames = () => isGameCenterEnabled() && canOpen(GAME_PAGE)

  return {
    activities: computed(() => lists.hotActivities.filter((card) => canOpen(routeOf(card)))),
    // Without a type a card leads to all games.
    games: computed(() => (hasGames() ? lists.hotGames.filter(({ game_type }) => !game_type || canOpen(getGameRoute(game_type))) : [])),
    gameRanking: computed(() => (hasGames() ? rankings.games : [])),
    onlineTrials: computed(() => trialsIn(trials.online)),
    deviceTrials: computed(() => trialsIn(trials.device)),
    openPlaces: computed(() => ({
      zones: placesIn(places.zones),
      sights: placesIn(places.sights),
      foods: placesIn(places.foods),
      universities: placesIn(places.universities),
    })),
  }
}
