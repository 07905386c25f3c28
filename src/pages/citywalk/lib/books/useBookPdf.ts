/** The printed book: it is asked for as soon as the page stands, read page by page, and saved as a file. */
import { computed, reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { routeBookApi, type PdfStatus } from '@/api/modules/route-book'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { noticeDialog, showToast } from '@/utils/dialog'
import { callPlatform, withoutPlatformWords } from '@/utils/platform'
import { reasonOr, whileLoading, type ApiRequestError } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'
import { pdfStatusOf } from './book-record'
import { sayOfBook as say } from './route-book'
import { savePdf } from './save-pdf'

const READY = 2
const FAILED = 3
const UNMADE = [0, -1, FAILED]
const LOOK_AGAIN = { waiting: { every: 1500, most: 80 }, beside: { every: 5000, most: 24 } }
const TICK_MS = 160

/** A picture says nothing of how far it has come: the ring slows down, and never ends by itself. */
export const progressAt = (milliseconds: number): number => Math.min(92, Math.max(3, Math.round(92 * (1 - Math.exp(-milliseconds / 1200)))))

type PageState = 'idle' | 'loading' | 'loaded' | 'failed'

/** `onDownloaded` hears how often the book was saved in all, if the server says it: 0 says nothing new. */
export function useBookPdf(book: () => { key: string; title: string }, onDownloaded: (count?: number) => void) {
  const pdf = reactive({ pages: [] as string[], url: '', problem: '', isOpen: false, isMaking: false, at: 0 })
  const shown = reactive<Record<number, { state: PageState; since: number }>>({})
  const clock = ref(0)
  const { later, every } = usePageTimers()
  const wait = (milliseconds: number) => new Promise<void>((resolve) => void later(milliseconds, resolve))
  /** A newer wish, or the closed reader, ends those before. */
  let wishes = 0

  function begin(page: number): void {
    if (pdf.pages[page] && (shown[page]?.state ?? 'idle') === 'idle') shown[page] = { state: 'loading', since: Date.now() }
  }
  function settle(page: number, state: 'loaded' | 'failed'): void {
    shown[page] = { since: shown[page]?.since ?? 0, state }
  }
  const isWaiting = () => pdf.isOpen && shown[pdf.at]?.state === 'loading'
  every(TICK_MS, () => {
    if (isWaiting()) clock.value = Date.now()
  })
  const progress = computed(() => progressAt(clock.value - (shown[pdf.at]?.since ?? 0)))

  const statusOf = async (key: string) => pdfStatusOf(await routeBookApi.getPdfStatus(key))
  const askFor = async (key: string) => pdfStatusOf(await routeBookApi.makePdf(key))
  function take({ pages, url }: PdfStatus): boolean {
    const next = pages.map(resolveImageUrl)
    if (next.join() !== pdf.pages.join()) Object.keys(shown).forEach((page) => delete shown[Number(page)])
    pdf.pages = next
    pdf.url = resolveImageUrl(url) || pdf.url
    if (pdf.at >= next.length) pdf.at = 0
    if (pdf.isOpen) begin(pdf.at)
    return next.length > 0
  }

  async function make(anew: boolean): Promise<boolean> {
    const wish = ++wishes
    Object.assign(pdf, { isMaking: true, problem: '' })
    const { key } = book()
    try {
      const knownStatus = await statusOf(key)
      if (wish !== wishes) return false
      if (!anew && take(knownStatus)) return true
      const askedStatus = await askFor(key).catch((error: ApiRequestError) => {
        throw error.isWordless ? new Error(say('makeRefused')) : error
      })
      if (wish !== wishes) return false
      if (take(askedStatus)) return true
      for (let looks = 0; looks < LOOK_AGAIN.waiting.most; looks++) {
        await wait(LOOK_AGAIN.waiting.every)
        if (wish !== wishes) return false
        const status = await statusOf(key)
        if (wish !== wishes) return false
        if (status.status === READY && take(status)) return true
        if (status.status === FAILED) throw new Error(status.err || say('makeFailed'))
      }
      throw new Error(say('makeLate'))
    } catch (error) {
      if (wish === wishes) pdf.problem = reasonOr(error, say('pdfFailed'))
      return false
    } finally {
      if (wish === wishes) pdf.isMaking = false
    }
  }

  let making: Promise<boolean> | undefined
  /** Whether there are pages in the end: reader and download wait for the same ones. `anew` has them printed again. */
  async function ensure(anew = false): Promise<boolean> {
    if (!anew && pdf.pages.length) return true
    if (anew || !pdf.isMaking) making = make(anew)
    return making!
  }

  /** While the member looks around: nobody waits for it, and nobody hears when it fails. */
  async function prepare(): Promise<void> {
    const wish = wishes
    const { key } = book()
    try {
      let status = await statusOf(key)
      if (wish !== wishes || take(status) || !UNMADE.includes(status.status)) return
      status = await askFor(key)
      for (let looks = 0; looks < LOOK_AGAIN.beside.most; looks++) {
        if (wish !== wishes || take(status) || status.status === FAILED) return
        await wait(LOOK_AGAIN.beside.every)
        if (wish !== wishes || pdf.pages.length) return
        status = await statusOf(key)
      }
    } catch {
      /* the reader asks again, and says what is wrong */
    }
  }

  function turnTo(page: number): void {
    if (!pdf.pages[page]) return
    pdf.at = page
    begin(page)
  }
  async function open(anew = false): Promise<void> {
    Object.assign(pdf, { isOpen: true, at: 0 })
    if (await ensure(anew)) turnTo(0)
  }

  const { busy: isDownloading, run: download } = useAction(async () => {
    if (!(await ensure())) return showToast(pdf.problem || say('pdfUnready'))
    if (!pdf.url) return showToast(say('pdfNowhere'))
    const file = await whileLoading(say('downloading'), () => callPlatform('downloadFile', { url: pdf.url }))
      .then(({ statusCode, tempFilePath }) => {
        if (statusCode !== 200) throw new Error(say('downloadStatus', { id: statusCode }))
        return tempFilePath
      })
      .catch((error: Error) => error)
    if (typeof file !== 'string')
      return void (await noticeDialog({
        title: say('downloadFailed'),
        note: withoutPlatformWords(file.message, say('network')),
        ok: say('gotIt'),
      }))
    void routeBookApi.countDownload(book().key).then(
      (answer) => {
        const { count } = bodyOf(answer)
        onDownloaded(count === undefined ? undefined : Number(count) || 0)
      },
      () => onDownloaded(),
    )
    await savePdf(file, book().title).catch(() => noticeDialog({ title: say('cannotOpen'), note: say('cannotOpenNote'), ok: say('gotIt') }))
  })

  function close(): void {
    pdf.isOpen = false
    // A download still waits for its pages.
    if (isDownloading.value) return
    wishes++
    pdf.isMaking = false
  }

  return { pdf, shown, progress, prepare, open, close, turnTo, settle, isDownloading, download }
}
export type BookPdf = ReturnType<typeof useBookPdf>
