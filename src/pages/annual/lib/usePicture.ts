/** The picture of a year: drawn as soon as its report is there, and saved in full size. */
import { nextTick, ref, watch } from 'vue'
import { useCanvas, type Surface } from '@/composables/canvas'
import { useAction } from '@/composables/useAction'
import { thisYear, useAnnualReport } from '@/composables/useAnnualReport'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { saveImageToAlbum } from '@/subjects/share'
import type { ViewCanvas } from '@/utils/view-canvas'
import { drawPicture, FIGURES, PICTURE, SCALE } from './draw-picture'

const say = textsOf('annualPicture')
const SETTLE_MS = 120
const [WIDTH, HEIGHT] = [PICTURE.width * SCALE, PICTURE.height * SCALE]

/** In px: as wide as the phone has room for. */
export function previewSize(windowWidth = 375) {
  const width = Math.min(330, windowWidth - 60)
  return { width, height: Math.round((width / PICTURE.width) * PICTURE.height) }
}

/** A file, or in a browser the picture itself. */
async function exportPicture(node: HTMLCanvasElement): Promise<string> {
  // #ifdef H5
  return node.toDataURL('image/jpeg', 0.92)
  // #endif
  // #ifdef APP-PLUS
  return (node as unknown as ViewCanvas).toFile()
  // #endif
  // #ifdef MP

  const size = { width: WIDTH, height: HEIGHT, destWidth: WIDTH, destHeight: HEIGHT }
  return (await callPlatform('canvasToTempFilePath', { canvas: node, ...size, fileType: 'jpg', quality: 0.92 } as never)).tempFilePath
  // #endif
}

export function usePicture() {
  const year = ref(thisYear() - 1)
  const { record, state, open, reload } = useAnnualReport()
  const openCanvas = useCanvas('#annualCanvas')
  const { later } = usePageTimers()
  let surface: Surface | undefined

  const { busy: isDrawing, run: draw } = useAction(async () => {
    const report = record.value
    if (!report) return
    // #ifdef H5
    await document.fonts?.load(FIGURES)
    // #endif
    surface = await openCanvas()
    const { node, context } = surface
    // As sharp on the phone as in the file.
    Object.assign(node, { width: WIDTH, height: HEIGHT })
    context.scale(SCALE, SCALE)
    drawPicture(context, year.value, report)
  })
  watch(record, async (report) => {
    await nextTick()
    if (report) later(SETTLE_MS, draw)
  })

  const { busy: isSaving, run: save } = useAction(async () => {
    const path = surface && (await exportPicture(surface.node).catch(() => ''))
    if (path) await saveImageToAlbum(path, { savedText: say('saved'), failedText: say('refused') })
    else showToast(say('failed'))
  })

  function start(query: { year?: string }) {
    year.value = Number(query.year) || year.value
    void open(year.value)
  }

  return { record, state, isDrawing, isSaving, start, reload, draw, save }
}
