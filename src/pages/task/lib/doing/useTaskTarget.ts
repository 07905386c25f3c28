/** The way to where the task is done: a page of the app, another program, or the web. */
import { computed, type Ref } from 'vue'
import { taskApi } from '@/api/modules/task'
import { copyText } from '@/utils/clipboard'
import { noticeDialog } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { siteRoot } from '@/utils/server-address'
import { openOtherProgram, webAddress } from '../detail/go-do'
import { resolveTaskTarget, type TaskTargetResolution } from '../detail/target'
import { isSigninTask } from '../detail/task-state'
import type { TaskFacts } from './useTaskFacts'
import type { TaskStay } from './useTaskStay'

interface Page {
  id: () => string
  message: Ref<string>
}

export function useTaskTarget(facts: TaskFacts, { run, watchStay }: TaskStay, { id, message }: Page) {
  const { task, assets, config, requirements, fallback, brandId, isAutoBrowse, kind } = facts

  const merged = (extra: object = {}) => ({ ...task.value, task_config: config.value, requirements: requirements.value, ...extra }) as never

  function openBrand(route: string, missing: TextKey) {
    if (!brandId.value) {
      message.value = t(missing)
      return
    }
    const address = `${route}?brand_id=${brandId.value}`
    run(id(), address)
    openPage(`${address}&from=task&task_id=${id()}`)
  }

  async function openResolved(resolution: TaskTargetResolution, target: string, address: string) {
    if (resolution.mode === 'mini_program') return openOtherProgram(resolution, address)
    if (resolution.mode === 'unsupported' || resolution.mode === 'missing') {
      await noticeDialog({ title: t('taskTarget.notHere'), note: t('taskTarget.noProgram') })
      await copyText(address || target)
      return
    }
    if (target.startsWith('/pages/')) return void openPage(target)
    openPage(pageUrl('/pages/user/webview/index', { url: address, external: resolution.external && 1 }))
  }

  const hasAddress = computed(() => !!fallback.value || resolveTaskTarget(merged()).mode !== 'missing')
  /** Some tasks name no place: there is nothing to open, and what was done is checked at once. */
  const hasPlace = computed(
    () => hasAddress.value || kind.value === 'member' || kind.value === 'collect' || (!!task.value && isSigninTask(task.value)),
  )

  async function openTaskTarget() {
    const current = task.value
    if (!current) return
    message.value = ''
    if (kind.value === 'member') return openBrand('/pages/venue/brand/member', 'taskCompletePage.memberBrandMissing')
    if (kind.value === 'collect') return openBrand('/pages/venue/brand/index', 'taskCompletePage.brandPageMissing')
    if (isSigninTask(current)) {
      const address = pageUrl('/pages/ai/signin/index', { task_id: id() })
      run(id(), address)
      return void openPage(address)
    }
    const resolution = resolveTaskTarget(
      merged({ id: id(), brand_id: brandId.value, merchant_id: current.merchant_id || config.value.merchant_id || 0 }),
    )
    const target = resolution.url || fallback.value
    // Another program may be named without an address.
    if (!target && resolution.mode !== 'mini_program') {
      message.value = t('taskCompletePage.targetNotConfigured')
      return
    }
    const address =
      resolution.mode === 'webview'
        ? webAddress(target, current.merchant_task_id || assets.value.merchant_task_id || id(), '/h5web/')
        : target
    run(id(), address)
    if (isAutoBrowse.value) {
      watchStay()
      taskApi.browseReport(id(), { page_url: target }).catch(() => {})
    }
    await openResolved(resolution, target, address)
  }

  async function copyTaskTargetLink() {
    const { mode: found, url, appId, path } = resolveTaskTarget(merged())
    const text = url || fallback.value || (found === 'mini_program' ? [appId, path].filter(Boolean).join(':') : '')
    if (!text) {
      message.value = t('taskCompletePage.targetNotConfigured')
      return
    }
    await copyText(text.startsWith('/') ? siteRoot + text : text, t('taskCompletePage.linkCopied'))
  }

  return { hasAddress, hasPlace, openTaskTarget, copyTaskTargetLink }
}
