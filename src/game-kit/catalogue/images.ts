import { siteRoot } from '@/utils/server-address'

/** Part of each address, so that new pictures pass all caches. */
export const GAME_ASSET_VERSION = '20261223a'

export const gameImage = (path: string) => `${siteRoot}/static/images/game/${path}?v=${GAME_ASSET_VERSION}`
