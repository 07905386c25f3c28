import { expect, test, vi } from 'vitest'
import { normalizeHomeActivity } from './activities'
import { normalizeGame } from './games'
import { useDiscovery } from './useDiscovery'
import { useHomeFeed } from './useHomeFeed'
import { canFill, useOpenCards } from './useOpenCards'

vi.mock('@/utils/route-guard/registered-pages', () => ({
  isRegisteredPage: (url: string) => /^\/pages\/(activity|citywalk\/spot)/.test(url),
}))

test('only cards whose page this build has are shown', () => {
  const feed = useHomeFeed({ member: () => '', guard: () => {}, alongside: () => {} })
  const discovery = useDiscovery(() => '')
  const cards = useOpenCards(feed, discovery)
  feed.lists.hotActivities = [
    { id: 1, activity_type: 'promotion' },
    { id: 2, activity_type: 'bargain' },
  ].map(normalizeHomeActivity)
  feed.lists.hotGames = [normalizeGame({ game_id: 'sudoku', game_type: 'sudoku' })]
  discovery.places.sights = [{ type: 'sight', id: 1, title: '湖滨' }]
  discovery.places.zones = [{ type: 'zone', id: 'a', title: '运河' }]

  expect(cards.activities.value.map(({ id }) => id)).toEqual([1])
  expect(cards.games.value).toEqual([])
  expect([cards.openPlaces.value.sights.length, cards.openPlaces.value.zones.length]).toEqual([1, 0])
  expect([canFill('activities'), canFill('games'), canFill('tasks')]).toEqual([true, false, true])
})
