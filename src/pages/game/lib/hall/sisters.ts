/** Games for which the hall has no row, as most are played under the code of another one: the other's own page leads to them. */
import type { TextKey } from '@/utils/i18n'
import type { PagePath } from '@/utils/navigation'
import '../basketball/texts'
import '../brand-match/texts'
import '../compatibility/texts'
import '../difference/texts'
import '../doudizhu/texts'
import '../fruit-slice/texts'
import '../linklink/texts'
import '../pk-linklink/texts'
import './texts'

/**
 * What is needed to show and open a game that has no code here; the code it hangs on is the key in
 * the map below.
 */
interface Sister {
  path: PagePath
  /** The keys of its name and of what one does. */
  name: TextKey
  /**
   * The game search shows this as the description of the sister's own result.
   */
  say: TextKey
  icon: string
}

/**
 * Keyed by the code of the game whose page leads on, not by a name of the sister: the hall's
 * aliases turn 'linklink' into 'link_game', and that is the key under which '/pages/game/linklink'
 * stands. A code holds one sister at most, as a second entry with the same key would replace the
 * first.
 */
const SISTERS = new Map<string, Sister>([
  [
    'couple_match',
    { path: '/pages/game/compatibility', name: 'compatibilityPage.title', say: 'compatibilityPage.bannerSubtitle', icon: 'heart_glow' },
  ],
  ['basketball', { path: '/pages/game/basketball-pro', name: 'basketballProPage.title', say: 'basketballProPage.say', icon: 'medal_gold' }],
  ['link_game', { path: '/pages/game/linklink', name: 'linklinkPage.title', say: 'linklinkPage.besides', icon: 'link' }],
  ['pk_link_game', { path: '/pages/game/pk-linklink', name: 'pkLinklinkPage.title', say: 'pkLinklinkPage.say', icon: 'swords' }],
  ['spot_diff', { path: '/pages/game/difference', name: 'differencePage.title', say: 'differencePage.say', icon: 'magnifier' }],
  [
    'fruit_ninja',
    { path: '/pages/game/fruit-slice', name: 'fruitSlicePage.startTitle', say: 'fruitSlicePage.startDesc', icon: 'strawberry' },
  ],
  ['match3', { path: '/pages/game/brand-match', name: 'brandMatchPage.gameTitle', say: 'brandMatchPage.startDesc', icon: 'gem' }],
  ['doudizhu', { path: '/pages/game/doudizhu/index', name: 'classicDoudizhuPage.title', say: 'classicDoudizhuPage.line', icon: 'panda' }],
  [
    'guandan',
    {
      path: '/pages/game-v3/guandan/index',
      name: 'gameDetailPage.guandanPractice',
      say: 'gameDetailPage.guandanPracticeSay',
      icon: 'zodiac_rabbit',
    },
  ],
  [
    'paodekuai',
    {
      path: '/pages/game-v3/paodekuai/index',
      name: 'gameDetailPage.paodekuaiPractice',
      say: 'gameDetailPage.paodekuaiPracticeSay',
      icon: 'zodiac_horse',
    },
  ],
])
/**
 * Takes the code as it is, so callers must normalize it first, as the game search does;
 * 'link-game' would find nothing. Undefined means that the game has no sister, and the search then
 * keeps its single result.
 */
export const sisterOf = (code: string): Sister | undefined => SISTERS.get(code)
