/** Dramas of the channel as its page shows them. */
import type { ChannelDrama } from '@/api/modules/drama-channel'
import { numberIn, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('dramaChannelPage')

export const channelDrama = (drama: Foreign<ChannelDrama>) => ({
  id: numberIn(drama, 'drama_id'),
  name: textIn(drama, 'drama_name'),
  hostId: textIn(drama, 'wx_drama_id'),
  cover: resolveImageUrl(textIn(drama, 'cover_image')),
  category: textIn(drama, 'category'),
  episodes: numberIn(drama, 'total_episodes'),
  free: numberIn(drama, 'free_episodes'),
  byVideo: numberIn(drama, 'ad_unlock_episodes'),
  adUnit: textIn(drama, 'ad_unit_id'),
  appId: textIn(drama, 'target_appid'),
  path: textIn(drama, 'target_path'),
  isWebPage: drama.target_mode === 'h5',
  sourceLevel: textIn(drama, 'source_level'),
})
export type Drama = ReturnType<typeof channelDrama>

export const aboutDrama = ({ category, episodes, free }: Drama): string =>
  [category, episodes && say('total', { n: episodes }), free ? say('freeFirst', { n: free }) : say('allByVideo')]
    .filter(Boolean)
    .join(' · ')

/** The first one that is not free; 0 stands for the drama as a whole, where nobody says how many it has. */
export const episodeToOpen = ({ episodes, free }: Drama): number => (episodes > 0 ? Math.max(1, free + 1) : 0)
