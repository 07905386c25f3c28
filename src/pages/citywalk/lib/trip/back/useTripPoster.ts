/** The poster of a trip: drawn once the trip is there, saved, and a link for those who come along. */
import { computed, getCurrentInstance, ref, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { within } from '@/utils/within'
import { saveImageToAlbum } from '@/subjects/share/album'
import { exportCanvas, loadPicture, openShareCanvas } from '@/subjects/share/canvas'
import { buildShareLink } from '@/subjects/share/messages'
import { readPlan } from '../package'
import { useTripRecord } from '../way/useTripRecord'
import { usePacking } from './usePacking'
import { drawPoster, POSTER, posterTitle, sayOfPoster as say } from './draw-poster'

export const POSTER_CANVAS = 'trip-poster'
/** The saved picture is as sharp as good phones are. */
const SCALE = 2
/**
 * The wait between a plan arriving and the first drawing, in milliseconds.
 */
const SETTLED_MS = 120
const PACKING_MS = 3000

export function useTripPoster() {
  // Taken during setup, as `getCurrentInstance` gives null in the later callbacks where the canvas
  // calls need the page.
  const page = getCurrentInstance()?.proxy
  const { planId, refusal, record, state, open, share } = useTripRecord(readPlan, {
    refused: () => say('failed'),
    title: (trip) => posterTitle(trip?.plan),
  })
  const plan = computed(() => record.value?.plan)
  const { path, isUnable, publish } = share

  const packing = usePacking()
  const picture = ref('')
  const { busy: isDrawing, run: draw } = useAction(async () => {
    if (!record.value) return
    const { width, height } = POSTER
    // Both waits run side by side and end before the canvas is opened, because the lines below
    // read what `packing` holds by then.
    const [duck] = await Promise.all([loadPicture('/static/images/pembrik/duck_run.png'), within(PACKING_MS, packing.open(planId.value))])
    // Offline nobody knows what the member has added.
    const { done, all } = packing.readyWith(record.value.checklists)
    // With 3 of 8 things packed this is "3/8"; a dash stands where the count can't be known.
    const ready = record.value.isKept || packing.state.value === 'error' ? '–' : `${done}/${all}`
    try {
      const { ctx, commit } = openShareCanvas(POSTER_CANVAS, page, width, height)
      drawPoster(ctx, record.value, ready, duck)
      // The export finds the canvas by its id, so the drawing has to be committed first.
      await commit()
      picture.value = await exportCanvas(POSTER_CANVAS, page, width, height, SCALE)
    } catch (error) {
      showToast(say('drawFailed'))
      // `picture` is set only after a successful export, so a failed redraw leaves the former one
      // in place.
      throw error
    }
  })
  const { later } = usePageTimers()
  // Each new plan is drawn again, while an empty one schedules nothing.
  watch(plan, (now) => now && later(SETTLED_MS, draw))

  const { busy: isSaving, run: save } = useAction(async () => {
    // Drawing can end without a picture, so it is looked at once more below, and then nothing is
    // saved.
    if (!picture.value) await draw()
    if (picture.value)
      await saveImageToAlbum(picture.value, { savedText: say('saved'), downloadedText: say('downloaded'), failedText: say('noAlbum') })
  })

  const link = computed(() => path.value && buildShareLink(path.value))
  // Without a link the tap publishes the trip; once `path` is filled, a further tap copies the
  // link.
  const { busy: isLinking, run: makeLink } = useAction(async () => {
    if (link.value) await copyText(link.value, say('linkCopied'))
    else await publish(false)
  })

  return { planId, refusal, state, open, plan, picture, isDrawing, draw, isSaving, save, link, isUnable, isLinking, makeLink }
}
