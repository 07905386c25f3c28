/** One of the platform's news: the page's address names it, and whoever opens it counts as a reader. */
import { onLoad } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import { announcementApi } from '@/api/modules/announcement'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { pageQuery } from '@/utils/page-query'

/** The list below marks it as read. */
const noteView = (id: string) =>
  announcementApi.recordView({ announcement_id: id }).catch((error: unknown) => logger.warn('记录浏览失败:', error))

export function useAnnouncement() {
  /** Once for each opening: the page reads again whenever it comes back. */
  let isNoted = false
  async function read(id: string) {
    const answer = await announcementApi.getDetail(id)
    if (!isNoted) void noteView(id)
    isNoted = true
    return answer
  }
  const load = (id: string) => orMissing(read(id), REFUSED.notThere)
  const { record: news, state, open, reload } = useRecord(load, { failure: '加载公告详情失败:' })
  const { later } = usePageTimers()
  const id = ref<string>()
  onLoad((query) => {
    id.value = pageQuery(query).id
    if (id.value) return void open(id.value)
    state.value = 'missing'
    showToast(t('common.openFromList'))
    later(800, goBack)
  })
  return { id, news, state, reload }
}
