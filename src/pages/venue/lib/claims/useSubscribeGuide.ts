/** Asks for the host's messages of one kind, and tells the page what came of it. */
import { extractList } from '@/api/helpers'
import type { ServerTemplate } from '@/api/modules/subscribe/types'
import { requestSubscribeTemplates, subscribeApi, type Consent } from '@/api/modules/subscribe'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { requestClient } from '@/utils/request'

export type SubscribeEnd = { name: 'success' | 'cancel'; result: Consent } | { name: 'fail'; error: unknown }

async function templatesFor(scene: string): Promise<string[]> {
  const list = extractList<ServerTemplate>(await subscribeApi.getSubscribeTemplates())
  return list.filter((template) => (template.scene || template.type) === scene && template.tmpl_id).map(({ tmpl_id }) => tmpl_id)
}

const report = (error: unknown, scene: string) =>
  requestClient
    .request({
      url: '/errors/report',
      method: 'POST',
      data: { message: (error as Error | undefined)?.message || '订阅消息失败', type: 'subscribe_error', scene },
      silent401: true,
      silentFail: true,
      changes: false,
      showLoading: false,
    })
    .catch((failure: unknown) => logger.error('上报错误失败:', failure))

export function useSubscribeGuide(wish: () => { scene: string; templateIds: string[] }, end: (end: SubscribeEnd) => void) {
  return useAction(async () => {
    const { scene, templateIds } = wish()
    try {
      const ids = templateIds.length ? templateIds : await templatesFor(scene)
      if (!ids.length) throw new Error('未找到订阅消息模板')
      const result = await requestSubscribeTemplates(ids, scene)
      const isAccepted = result.accepted.length > 0
      showToast(t(isAccepted ? 'subscribeGuide.done' : 'subscribeGuide.cancelled'), { done: isAccepted })
      end({ name: isAccepted ? 'success' : 'cancel', result })
    } catch (error) {
      logger.error('订阅失败:', error)
      void report(error, scene)
      showToast(t('subscribeGuide.failed'))
      end({ name: 'fail', error })
    }
  })
}
