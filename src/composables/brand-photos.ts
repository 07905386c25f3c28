/** Pictures of a brand, or of one of its merchants, that can take part in a game. */
import { gameApi } from '@/api/modules/game'
import { recordOf, rowsOf } from '@/utils/fields'
import { callPlatform, failureText } from '@/utils/platform'
import { resolveImageUrl } from '@/utils/server-address'
import { within } from '@/utils/within'

/** A slow picture holds up no game. */
const SLOW_MS = 5000

/** WeChat shows pictures from everywhere, but opens only those of domains entered for downloads. */
const isShown = (error: unknown) => failureText(error).includes('domain list')

/** Those that cannot be shown are left out; when the list itself fails there are none, and games have pictures of their own. */
export async function loadBrandPhotos(
  game_type: string,
  query: { brand_id?: string; merchant_id?: string },
  most = Infinity,
): Promise<string[]> {
  const [brand_id, merchant_id] = [Number(query.brand_id) || undefined, Number(query.merchant_id) || undefined]
  const photos: string[] = []
  try {
    const answer: unknown = await gameApi.getGameBrandMaterials({ game_type, brand_id, merchant_id })
    const list = rowsOf(Array.isArray(answer) ? answer : recordOf(answer).list) as { image_url?: string }[]
    const addresses = [...new Set(list.map(({ image_url }) => resolveImageUrl(image_url)))].filter(Boolean).slice(0, most)
    const load = (src: string) =>
      callPlatform('getImageInfo', { src })
        .catch((error) => isShown(error) || Promise.reject(error as Error))
        .then(() => photos.push(src))
    await Promise.all(addresses.map((src) => within(SLOW_MS, load(src))))
  } catch {
    /* The request client has told why. */
  }
  return photos
}
