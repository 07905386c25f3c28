/** Reads a novel chapter by chapter. Title, number and text change together, once the next chapter is there. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { adDramaApi } from '@/api/modules/ad-drama'
import { useAction, useReading } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { useAdUnlock, type UnlockResult } from '../useAdUnlock'
import { openedChapter } from './record'
import { useNovel } from './useNovel'

const say = textsOf('novelReaderPage')

export function useReader() {
  const book = useNovel({ failure: '[novel/reader] 目录同步失败' })
  const video = useAdUnlock({ part: 'chapter' })
  /** The chapter that is asked for; the one that is shown stays until it has come. */
  let wantedChapter = 0
  const askedNo = ref(1)
  const {
    record: chapter,
    state,
    open: read,
  } = useRecord(
    async (): Promise<ReturnType<typeof openedChapter> | undefined> => {
      const id = wantedChapter
      const chapterAnswer = adDramaApi.getEpisodeDetail(id)
      // Who is reading keeps the chapter, also when the next one is gone.
      const answer = await (chapter.value ? chapterAnswer : orMissing(chapterAnswer, REFUSED.notThere))
      return answer && openedChapter(id, bodyOf(answer).episode)
    },
    { failure: '[novel/reader] 加载章节失败' },
  )

  const no = computed(() => chapter.value?.no ?? askedNo.value)
  /** 0 while the contents are missing. */
  const total = computed(() => book.chapters.value.length)
  const neighbour = (step: -1 | 1) => {
    const place = book.chapters.value.findIndex(({ id }) => id === chapter.value?.id)
    return place < 0 ? undefined : book.chapters.value[place + step]
  }
  const previous = computed(() => neighbour(-1))
  const next = computed(() => neighbour(1))

  async function show(id: number): Promise<void> {
    const before = chapter.value
    wantedChapter = id
    await read()
    if (chapter.value === before) wantedChapter = before?.id ?? id
    else uni.pageScrollTo({ scrollTop: 0, duration: 0, fail: () => {} })
  }

  async function open({ book: bookId, id, no: number }: Partial<Record<'book' | 'id' | 'no', string>>): Promise<void> {
    askedNo.value = Number(number) || 1
    if (!Number(id)) {
      state.value = 'missing'
      return showToast(t('common.openFromList'))
    }
    await Promise.all([bookId && book.open(bookId), show(Number(id))])
  }

  const { busy: isTurning, run: turn } = useReading(async (step: -1 | 1) => {
    if (!chapter.value) return
    // Without the contents nobody knows what comes next.
    if (book.state.value === 'error') await book.reload()
    if (book.state.value === 'error') return
    const found = neighbour(step)
    if (found) await show(found.id)
    else showToast(say(step < 0 ? 'noPrev' : 'noNext'))
  })

  async function settle(id: number, { ok, demo, message }: UnlockResult): Promise<void> {
    if (ok) {
      showToast(say('unlockSuccess'), { done: true })
      await Promise.all([show(id), book.reload()])
    } else if (!demo) showToast(message || t('common.loadFailed'))
  }
  const { busy: isOpening, run: unlock } = useAction(async () => {
    const { id } = chapter.value!
    if (getAccessToken()) await settle(id, await video.start(id))
    else void openLogin()
  })
  const { run: finishDemo } = useAction(async () => settle(chapter.value!.id, await video.finishDemo()))

  return {
    novel: book.novel,
    chapter,
    state,
    no,
    total,
    previous,
    next,
    isTurning,
    isOpening,
    video,
    open,
    retry: () => Promise.all([read(), book.state.value === 'error' && book.reload()]),
    turn,
    unlock,
    finishDemo,
  }
}
