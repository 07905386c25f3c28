/** One novel: what it is about, its chapters, and which of them are open. */
import { computed, ref } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import { adDramaApi, type NovelDetail } from '@/api/modules/ad-drama'
import { useRecord } from '@/composables/useRecord'
import { rowsOf, type Foreign } from '@/utils/fields'
import { chapterView, novelView } from './record'

export function useNovel({ failure = '[novel/detail] 加载失败' } = {}) {
  /** By which it was asked for: the answer need not repeat it. */
  const askedId = ref('')
  const { record, state, open, reload } = useRecord(
    async (id: string) => {
      askedId.value = id
      const answer = await orMissing(adDramaApi.getNovelDetail(id))
      return answer && (bodyOf(answer) as Foreign<NovelDetail>)
    },
    { failure },
  )
  const novel = computed(() => record.value && { ...novelView(record.value.novel ?? {}), id: Number(askedId.value) })
  const chapters = computed(() => rowsOf(record.value?.chapters).map(chapterView))
  /** The number of the last one that the member opened: where reading goes on. */
  const lastOpen = computed(() => chapters.value.filter(({ isUnlocked }) => isUnlocked).at(-1)?.no ?? 0)

  return { novel, chapters, lastOpen, state, open, reload }
}
