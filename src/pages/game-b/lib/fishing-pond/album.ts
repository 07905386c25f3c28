/** The species that a member has caught, kept on the device. */
import { numberIn, recordOf } from '@/utils/fields'
import { FISH_TABLE, getFishById, getFishRarity, RARITY_TABLE, WATER_TABLE } from './tables'

export interface AlbumEntry {
  count: number
  /** In kg. */
  best_weight: number
  best_score: number
  /** Milliseconds since 1970. */
  first_at: number
}
/**
 * Three views of one collection that have to change together: `order` holds the same ids as the
 * keys of `caught`, and `catches` is the sum of their counts.
 */
export interface FishAlbum {
  caught: Record<string, AlbumEntry>
  /** The fish in it, as they came. */
  order: string[]
  catches: number
}

/** From what was stored: the caught fish, alone or under `caught`. */
export function normalizeFishAlbum(stored?: unknown): FishAlbum {
  const save = recordOf(stored)
  const rows = recordOf(save.caught ?? save)
  const caught: FishAlbum['caught'] = {}
  // Going through the table instead of the stored rows drops ids that the table does not know, and
  // puts `order` in the sequence of the table.
  for (const { id } of FISH_TABLE) {
    if (!rows[id]) continue
    const entry = recordOf(rows[id])
    // A stored row stands for at least one catch, so a count of -3 becomes 1, while 2.7 becomes 2.
    caught[id] = {
      count: Math.max(1, Math.floor(numberIn(entry, 'count'))),
      best_weight: numberIn(entry, 'best_weight'),
      best_score: numberIn(entry, 'best_score'),
      first_at: numberIn(entry, 'first_at'),
    }
  }
  return { caught, order: Object.keys(caught), catches: Object.values(caught).reduce((sum, { count }) => sum + count, 0) }
}

/** `at` is the time of the catch. */
export function recordFishInAlbum(album: FishAlbum, id: string, weight_kg: number, score: number, at: number) {
  const fish = getFishById(id)
  // An unknown id leaves the album as it is and gives no `info`, so a caller has to check for
  // that.
  if (!fish) return { album }
  const before = album.caught[id]
  const points = Math.max(0, Math.round(score))
  // Weight and score keep their bests separately and can stem from different catches: 1.2 kg for
  // 300 points, then 0.8 kg for 320, leaves 1.2 and 320. `first_at` stays that of the first catch.
  const entry = {
    count: (before?.count ?? 0) + 1,
    best_weight: Math.max(before?.best_weight ?? 0, weight_kg),
    best_score: Math.max(before?.best_score ?? 0, points),
    first_at: before?.first_at ?? at,
  }
  return {
    album: {
      caught: { ...album.caught, [id]: entry },
      order: before ? album.order : [...album.order, id],
      catches: album.catches + 1,
    },
    info: {
      fish_id: id,
      is_new: !before,
      count: entry.count,
      weight_kg,
      score: points,
      rarity: fish.rarity,
      rarity_stars: getFishRarity(fish).stars,
    },
  }
}

export function summarizeFishAlbum({ caught, catches }: FishAlbum = normalizeFishAlbum()) {
  const total = FISH_TABLE.length
  const caught_count = Object.keys(caught).length
  const countOf = (fish: typeof FISH_TABLE) => ({ caught: fish.filter(({ id }) => caught[id]).length, total: fish.length })
  // The share is rounded to one decimal: 1 of 26 gives 3.8.
  return {
    caught_count,
    total,
    percent: Math.round((caught_count / total) * 1000) / 10,
    catches,
    by_rarity: RARITY_TABLE.map((rarity) => ({ ...rarity, ...countOf(FISH_TABLE.filter((fish) => fish.rarity === rarity.id)) })),
    by_water: WATER_TABLE.map(({ id, labelKey }) => ({ id, labelKey, ...countOf(FISH_TABLE.filter(({ water }) => water === id)) })),
    remaining_ids: FISH_TABLE.filter(({ id }) => !caught[id]).map(({ id }) => id),
    complete: caught_count >= total,
  }
}
