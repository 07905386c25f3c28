/** The places of a route that is to be walked. The wizard goes on only with them: without them it would be quite another trip. */
import { ref } from 'vue'
import { orRefused } from '@/api/helpers'
import { citywalkApi } from '@/api/modules/citywalk'
import { tripApi, type TripStopKind } from '@/api/modules/trip'
import { useAction } from '@/composables/useAction'
import type { ApiRequestError } from '@/utils/request'
import { spotPageIn } from '../../quarters/spot-facts'
import { optionsIn } from './useSpotChoice'
import type { PickedSpot, TripWish } from './wish'

const MOST_STUMBLES = 2

/** Each by its own page, where the server doesn't name several at once. */
async function readEach(ids: string[]): Promise<PickedSpot[]> {
  const pages = await Promise.all(ids.map((id) => citywalkApi.getSpot(id).then(spotPageIn, () => undefined)))
  return pages.flatMap((page, index) =>
    page ? [{ spot_id: Number(ids[index]), name: page.spot.name, kind: page.spot.kind as TripStopKind }] : [],
  )
}

export function useRoutePlaces(wish: TripWish, moveTo: (city: string) => void) {
  /** Their ids, until they have come. */
  const awaited = ref('')
  /** The page says so: they didn't come, or somebody waits for them. */
  const areMissing = ref(false)
  let stumbles = 0

  const { busy: isLoading, run: load } = useAction(async () => {
    const ids = awaited.value
    // A server that knows no such question refuses it, stumbles over it each time, or answers with other places.
    const answer = await orRefused(tripApi.searchSpots({ ids })).then(
      (found) => found ?? { items: [] },
      (error: ApiRequestError) => (Number(error.statusCode) === 500 && ++stumbles > MOST_STUMBLES ? { items: [] } : undefined),
    )
    // Meanwhile the member may have chosen another city.
    if (ids !== awaited.value) return
    areMissing.value = !answer
    if (!answer) return
    const routeIds = ids.split(',')
    const named: PickedSpot[] = optionsIn(answer)
    const placeOf = (places: PickedSpot[], id: string) => places.find(({ spot_id }) => String(spot_id) === id)
    // Among others there may be some of the route.
    const allPlaces = [...named, ...(await readEach(routeIds.filter((id) => !placeOf(named, id))))]
    const spots = routeIds.flatMap((id) => placeOf(allPlaces, id) ?? [])
    if (ids !== awaited.value) return
    awaited.value = ''
    if (!spots.length) return
    moveTo(spots[0]!.city ?? '')
    wish.picked = spots
    wish.route = spots.map(({ spot_id }) => spot_id)
  })

  function open(ids: string): Promise<void> {
    awaited.value = ids
    return load()
  }
  /** Asks for them once more where they are missing. */
  async function areThere(): Promise<boolean> {
    areMissing.value = !!awaited.value
    if (awaited.value) await load()
    return !awaited.value
  }
  function forget(): void {
    awaited.value = ''
    areMissing.value = false
  }

  return { awaited, areMissing, isLoading, load, open, areThere, forget }
}
