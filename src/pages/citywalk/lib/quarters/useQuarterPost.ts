/** A post from a quarter: what is written, and where the member stands while writing it. */
import { bodyOf } from '@/api/helpers'
import { citywalkApi, type CitywalkZone } from '@/api/modules/citywalk'
import type { RelatedItem } from '@/api/modules/content'
import { usePostDraft } from '@/components/community/usePostDraft'
import { readOwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { sayOfSpot } from './spot-facts'
import { useSentPictures } from './useSentPictures'
import './texts'

const LEAST_LETTERS = 10
const say = textsOf('citywalkDetail')

export function useQuarterPost(quarter: () => CitywalkZone, onPosted: () => unknown) {
  /** Only what all posts have in common: this one goes to the quarter. */
  const { draft, keep, addTag, pickPlace, clear } = usePostDraft(() => {})
  keep(`quarter_${quarter().zone_key}`)
  const pictures = useSentPictures('general', {
    sending: () => say('shareUploading'),
    failed: () => say('shareUploadFail'),
    barred: () => sayOfSpot('noPicker'),
  })
  useKeptForm().keep(`quarter_pictures_${quarter().zone_key}`, pictures, 'images')
  let once = requestKeys()

  const { busy, run: send } = useAction(
    async () => {
      if ([...draft.text.trim()].length < LEAST_LETTERS) return showToast(say('shareTooShort'))
      const here = await readOwnPlace()
      if (!here) return
      const { city, district, name, zone_key, lat, lng } = quarter()
      // A phone never stands quite still: where it is makes no other post of it.
      const wish = once({
        title: draft.title,
        content: draft.text,
        images: pictures.images,
        tags: [...draft.tags],
        related_content: draft.related ? JSON.stringify(draft.related) : '',
        location_text: draft.place || [city, district, name].filter(Boolean).join(' · '),
      })
      const { message } = bodyOf(
        await citywalkApi.postInZone(zone_key, {
          ...wish,
          ...here,
          // A place that was typed has no degrees, and those of the phone are nobody else's business.
          location_lat: draft.latitude ?? lat,
          location_lng: draft.longitude ?? lng,
        }),
      )
      once = requestKeys()
      showToast(message || say('shareSuccess'), { done: true })
      clear()
      pictures.restart()
      onPosted()
    },
    { unsaid: 'citywalkDetail.shareFail' },
  )

  const setRelated = (item: RelatedItem) => {
    draft.related = item
  }
  return { draft, pictures, busy, send, addTag, pickPlace, setRelated }
}
