/** Ways from the hall into a game, and what the pages on the way hand on to each other. */
import { showToast } from '@/utils/dialog'
import { isPlainObject, numberIn, numberOf, recordOf, textIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { withQuery } from './pass-on'
import { hallRoute } from './tables'

const BRAND_KEY = 'game_brand_id'

export const brandIn = (value: unknown): number => Math.max(0, numberOf(value))
/** The brand whose games the member plays; 0 for those of the whole app. */
export const readGameBrand = (): number => brandIn(readStorageSafe<unknown>(BRAND_KEY, 0))
export function keepGameBrand(brandId: number): void {
  if (brandId) writeStorageSafe(BRAND_KEY, brandId)
  else removeStorageSafe(BRAND_KEY)
}

/** What the hall knows of a game, so that its page has something to show at once. */
export interface GameDetailSnapshot {
  ts: number
  game: { code: string; name: string; description: string; cover: string; icon: string; category: string; pointsCost: number }
}
const snapshotKey = (code: string) => `game_detail_snapshot_v1_${code}`
const SNAPSHOT_MS = 10 * 60 * 1000

export function readSnapshot(code: string, now = Date.now()): GameDetailSnapshot['game'] | undefined {
  const { ts, game } = recordOf(readStorageSafe<unknown>(snapshotKey(code), ''))
  if (!isPlainObject(game) || !(now - Number(ts) < SNAPSHOT_MS)) return undefined
  return {
    code: textIn(game, 'code') || code,
    name: textIn(game, 'name'),
    description: textIn(game, 'description'),
    cover: textIn(game, 'cover'),
    icon: textIn(game, 'icon'),
    category: textIn(game, 'category'),
    pointsCost: numberIn(game, 'pointsCost'),
  }
}

type Opened = Pick<GameDetailSnapshot['game'], 'code'> & Partial<GameDetailSnapshot['game']>

export function openGameDetail(game: Opened, brandId = 0): void {
  const { code, name = '', description = '', cover = '', icon = '', category = '', pointsCost = 0 } = game
  if (!code) return
  const snapshot: GameDetailSnapshot = { ts: Date.now(), game: { code, name, description, cover, icon, category, pointsCost } }
  writeStorageSafe(snapshotKey(code), snapshot)
  void openPage(withQuery('/pages/game/detail', { id: code, brand_id: brandId }))
}

/** Straight to the game's own page. */
export function openGame({ code, path }: { code: string; path?: string }, brandId = 0): void {
  const route = hallRoute(code) || (path ?? '')
  if (!route || route.startsWith('/pages/game/play')) return showToast(t('gameHallPage.unavailable'))
  void openPage(withQuery(route, { brand_id: brandId }), {
    missing: t('gameHallPage.openFailed'),
  })
}
