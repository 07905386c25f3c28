/** Looks through the proposal of a case. The server draws its pages, and everybody may see the first of them. */
import { computed, ref } from 'vue'
import { campusCaseApi, type CasePdfMeta } from '@/api/modules/campus-cases'
import type { CampusChannelQuery } from '@/api/modules/campus-channel'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { numberIn, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { withoutPlatformWords, failureText } from '@/utils/platform'
import { pngAddress } from './png-address'

const say = textsOf('campusCase')
const NONE: CasePdfMeta = { page_count: 0, preview_page_limit: 0, is_member: false, can_view_all: false }

/** `askToJoin` tells whoever may not go on how they may. */
export function useCasePages(askToJoin: () => unknown) {
  const meta = ref(NONE)
  const page = ref(1)
  const picture = ref('')
  const problem = ref('')
  const isReading = ref(false)
  const isTurning = ref(false)
  const seesAll = computed(() => !!(meta.value.can_view_all || meta.value.is_member))
  let of: { id: number; query?: CampusChannelQuery } = { id: 0 }
  /** The newest load of each kind counts: a late answer never covers what was asked for after it. */
  let reads = 0
  let turns = 0
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      isReading.value = false
      problem.value = say('metaFailed')
    },
  })
  let wantedPage = 1
  /** Whoever taps quickly goes on from the page that is on its way. */
  const newest = () => (isTurning.value ? wantedPage : page.value)

  function giveUp(error: unknown, words: string): void {
    logger.warn('案例 PDF 加载失败:', error)
    picture.value = ''
    problem.value = withoutPlatformWords(failureText(error), words)
  }

  async function read(id: number, query?: CampusChannelQuery): Promise<void> {
    if (!(id > 0)) return
    const current = ++reads
    of = { id, query }
    isReading.value = true
    problem.value = ''
    clear()
    arm()
    try {
      const answer = await campusCaseApi.getPdfMeta(id, query)
      if (current !== reads) return
      clear()
      meta.value = {
        ...NONE,
        ...withoutNulls(answer ?? NONE),
        page_count: numberIn(answer, 'page_count'),
        preview_page_limit: numberIn(answer, 'preview_page_limit'),
      }
      const { page_count, preview_page_limit } = meta.value
      if (page_count <= 0) {
        picture.value = ''
        problem.value = say('noPages')
        return
      }
      const last = seesAll.value ? page_count : Math.max(1, preview_page_limit)
      await turnTo(Math.min(Math.max(1, newest()), last), true)
    } catch (error) {
      if (current !== reads) return
      meta.value = NONE
      giveUp(error, say('metaFailed'))
    } finally {
      if (current === reads) {
        clear()
        isReading.value = false
      }
    }
  }

  /** Of a page that nobody has chosen, the server says whether it may be seen. */
  async function turnTo(next: number, isAllowed = false): Promise<void> {
    if (next < 1 || next > meta.value.page_count) return
    if (!isAllowed && !seesAll.value && next > meta.value.preview_page_limit) return void askToJoin()
    const current = ++turns
    wantedPage = next
    isTurning.value = true
    problem.value = ''
    try {
      const { status, bytes } = await campusCaseApi.getPdfPage(of.id, next, of.query)
      if (current !== turns) return
      if (status !== 200) throw new Error(say(status === 403 ? 'forMembers' : 'pageFailed'))
      const address = pngAddress(bytes)
      if (!address) throw new Error(say('pageBroken'))
      page.value = next
      picture.value = address
    } catch (error) {
      if (current === turns) giveUp(error, say('pageFailed'))
    } finally {
      if (current === turns) isTurning.value = false
    }
  }

  const turn = (step: number) => turnTo(newest() + step)

  /** Tries what failed last once more. */
  const retry = () => (meta.value.page_count ? turnTo(wantedPage, true) : read(of.id, of.query))

  return { meta, page, picture, problem, isReading, isTurning, seesAll, read, turn, retry }
}
