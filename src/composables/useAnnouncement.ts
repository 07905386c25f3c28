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
import { tellChange } from '@/utils/request/changes'

async function load(id: string) {
  const found = await orMissing(announcementApi.getDetail(id), REFUSED.notThere)
  // The list below marks it as read.
  announcementApi
    .recordView({ announcement_id: id })
    .then(tellChange)
    .catch((error: unknown) => logger.warn('记录浏览失败:', error))
  return found
}

export function useAnnouncement() {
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
