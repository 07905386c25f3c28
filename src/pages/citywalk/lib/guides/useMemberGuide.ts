/** A guide that a member wrote: the way it leads, and checking in at its places. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { GUIDE_STATUS } from '@/api/codes/guide'
import { bodyOf, orMissing } from '@/api/helpers'
import { guideApi, type GuidePlace, type MemberGuide, type PlacedGuidePlace } from '@/api/modules/guide'
import type { MapLine } from '@/components/map/things'
import { readOwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { sayRegion, textsOf } from '@/utils/i18n'
import { getLocationWithFallbacks, type Coordinates } from '@/utils/location'
import { goBack } from '@/utils/navigation'
import { within } from '@/utils/within'
import { useLoginFirst } from '../quarters/login-first'
import { guideOf } from './guide-record'
import './texts'

const USUAL_REWARD = 8
const PATIENCE_MS = 6000
const say = textsOf('memberGuide')

/** Also one that is still being written. */
type Way = Pick<Partial<MemberGuide>, 'route'> & { places?: GuidePlace[] }
const located = ({ places = [] }: Way) => places.filter(({ lat, lng }) => Number(lat) && Number(lng))

/** Only places with a position have a number on the map. */
export const markersOf = (guide: Way) =>
  located(guide).map(({ name, lat, lng }, index) => ({
    id: index + 1,
    name,
    mark: index + 1,
    latitude: Number(lat),
    longitude: Number(lng),
  }))

/** The real way where it is known, else from place to place. */
export function lineOf(guide: Way): MapLine[] {
  const way = guide.route?.polyline ?? []
  const isReal = way.length > 1
  const points = (isReal ? way : located(guide)).map(({ lat, lng }) => ({ latitude: Number(lat), longitude: Number(lng) }))
  return points.length > 1 ? [{ points, arrows: true, dotted: !isReal, width: isReal ? 5 : 4 }] : []
}

export function factsOf({ city, district, distance_m, duration_min, places = [] }: Partial<MemberGuide>): string {
  const n = places.filter(({ checked }) => checked).length
  return [
    sayRegion(city, district),
    distance_m && say('km', { n: (distance_m / 1000).toFixed(1) }),
    duration_min && say('walk', { n: duration_min }),
    n && say('done', { n, total: places.length }),
  ]
    .filter(Boolean)
    .join(' · ')
}

export function useMemberGuide() {
  const id = ref(0)
  const mayAct = useLoginFirst()
  const { leave } = usePageTimers()
  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (of: number) => guideOf(await orMissing(guideApi.getGuide(of), REFUSED.notThere)))
  const reward = computed(() => {
    const toldReward = record.value?.checkin_reward
    return typeof toldReward === 'number' ? toldReward : USUAL_REWARD
  })

  async function open(of: number): Promise<void> {
    id.value = of
    if (of) await load(of)
    else state.value = 'missing'
  }

  /** The place whose button works. */
  const checking = ref(0)
  /** Known once the member wants to see it or checks in: nobody is asked for it just for reading. */
  const ownPlace = shallowRef<Coordinates>()
  const { busy: isLocating, run: locate } = useAction(async (onSpot?: boolean) => {
    // Guides lead through malls and museums, where an exact reading often fails.
    const here = await readOwnPlace({ read: () => getLocationWithFallbacks(), onSpot })
    if (here) ownPlace.value = { latitude: here.lat, longitude: here.lng }
    return here
  })
  /** An answer may also say nothing of it: then the guide does. */
  async function isChecked({ id: placeId }: PlacedGuidePlace): Promise<boolean> {
    await within(PATIENCE_MS, reload())
    return !!record.value?.places.find((one) => one.id === placeId)?.checked
  }
  const { run: checkIn } = useAction(
    async (place: PlacedGuidePlace) => {
      if (!mayAct(say('loginFirst'))) return
      checking.value = place.id
      try {
        const here = await locate(true)
        if (!here) return
        const answer = await guideApi.checkIn({ guide_id: id.value, place_id: place.id, latitude: here.lat, longitude: here.lng })
        const { ok = await isChecked(place), message = '' } = bodyOf(answer)
        const places = record.value?.places.map((one) => (one.id === place.id ? { ...one, checked: one.checked || ok } : one))
        if (places) record.value = { ...record.value!, places }
        await noticeDialog({ title: say(ok ? 'checkedIn' : 'notChecked'), note: message, ok: say('gotIt') })
      } finally {
        checking.value = 0
      }
    },
    { unsaid: 'memberGuide.checkFailed', afterwards: reload },
  )

  const { busy: isSwitching, run: switchStatus } = useAction(
    async () => {
      const status = record.value?.status === GUIDE_STATUS.shown ? GUIDE_STATUS.down : GUIDE_STATUS.shown
      await guideApi.setStatus(id.value, status)
      if (record.value) record.value = { ...record.value, status }
      showToast(say(status === GUIDE_STATUS.shown ? 'upDone' : 'downDone'))
    },
    { afterwards: reload },
  )

  const { busy: isRemoving, run: remove } = useAction(async () => {
    if (!(await confirmDialog({ title: say('removeTitle'), note: say('removeNote'), yes: say('remove'), no: say('keep'), danger: true })))
      return
    await guideApi.deleteGuide(id.value)
    showToast(say('removed'))
    await leave(goBack, 900)
  })

  return {
    id,
    record,
    state,
    reward,
    ownPlace,
    isLocating,
    locate,
    open,
    reload,
    checking,
    checkIn,
    isSwitching,
    switchStatus,
    isRemoving,
    remove,
  }
}
