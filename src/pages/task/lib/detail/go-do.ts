/** Sends the member to where a task is done. */
import { taskApi } from '@/api/modules/task'
import { noticeDialog, showToast } from '@/utils/dialog'
import { recordOf, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { resolveAdUnitId } from '@/utils/rewarded-ad'
import { siteRoot } from '@/utils/server-address'
import { copyText } from '@/utils/clipboard'
import { settingsOf } from '@/subjects/tasks/task'
import { resolveTaskTarget, type TaskTargetResolution } from './target'
import { isBrandTask, isLoginTask, isPageTask, isProofTask, isSigninTask, isVideoTask, type TaskDetail } from './task-state'

const USUAL_STAY = 15
const BROWSE_TYPES = ['browse', 'daily', 'weekly']

export interface Departure {
  /** The member leaves: the page looks again when it is shown next. `address` and `stay` go into the running task. */
  leave: (address?: string, stay?: number) => void
  verify: (manual: boolean) => void
}

export const isBrowseTask = (task: TaskDetail) => task.verify_mode.startsWith('browse') || BROWSE_TYPES.includes(task.task_type)
export const stayOf = (task: TaskDetail) => (isBrowseTask(task) ? Number(recordOf(task.task_config).min_stay_seconds) || USUAL_STAY : 0)

export async function openMiniProgram({
  appId,
  path = '',
  extraData,
  envVersion = 'release',
}: Partial<TaskTargetResolution> & { envVersion?: string }): Promise<void> {
  if (!appId) throw new Error('缺少目标小程序 AppID')
  await callPlatform('navigateToMiniProgram', { appId, path, extraData, envVersion } as never)
}

const join = (address: string, pair: string) => address + (address.includes('?') ? '&' : '?') + pair

/** The address for the web page inside the app: our own pages learn which task it is. */
export function webAddress(address: string, merchantTaskId: unknown, ownPages = '/h5web/brand/'): string {
  let full = address.startsWith('/') ? siteRoot + address : address
  if (full.includes(ownPages) && !full.includes('task_id=') && merchantTaskId) full = join(full, `task_id=${merchantTaskId}`)
  return full
}

export async function openOtherProgram(resolution: TaskTargetResolution, address: string): Promise<void> {
  try {
    await openMiniProgram(resolution)
  } catch {
    await noticeDialog({ title: t('taskTarget.programClosed'), note: t('taskTarget.copyReady') })
    await copyText(address || [resolution.appId, resolution.path].filter(Boolean).join(':'))
  }
}

function openVideos(task: TaskDetail, id: number) {
  const settings = settingsOf(task)
  const rule: PlainRecord = recordOf(task.complete_rule || settings.complete_rule)
  openPage(
    pageUrl('/pages/task/ad-watch/index', {
      task_id: id,
      ad_unit_id: resolveAdUnitId(settings),
      ad_type: String(settings.ad_type ?? 'rewarded_video'),
      min_watch_seconds: Math.max(1, Number(settings.min_watch_seconds) || 25),
      target: Math.max(1, Number(rule.target) || 1),
      reward: task.reward_integral,
    }),
  )
}

export async function goDoTask(task: TaskDetail, { leave, verify }: Departure): Promise<void> {
  const id = task.id
  const misconfigured = () => showToast(t('taskDetailPage.misconfig'))
  const complete = () => openPage(pageUrl('/pages/task/complete', { id }))

  if (isSigninTask(task) || isVideoTask(task)) {
    if (!id) return misconfigured()
    if (isVideoTask(task)) {
      leave()
      return openVideos(task, id)
    }
    const address = pageUrl('/pages/ai/signin/index', { task_id: id })
    leave(address)
    return void openPage(address)
  }
  if (
    isProofTask(task) ||
    isPageTask(task) ||
    (task.platform_task_id && (task.verify_mode === 'browse_auto' || BROWSE_TYPES.includes(task.task_type)))
  )
    return void complete()
  if (isLoginTask(task)) return verify(task.verify_mode !== 'login_auto' && task.task_type !== 'login')

  const resolution = resolveTaskTarget(task)
  const stay = stayOf(task)
  const address = resolution.url || task.target_url
  if (resolution.mode === 'mini_program') {
    leave(address, stay)
    return openOtherProgram(resolution, address)
  }
  if (!address) return task.platform_task_id || isBrandTask(task) ? void complete() : misconfigured()
  // The page is not in this build: the navigation would be refused without a word.
  if (address.startsWith('/pages/') && !canOpen(address)) return misconfigured()
  // Nobody waits for it: the member is on the way. But without it the server does not count the stay.
  if (isBrowseTask(task)) taskApi.browseReport(id, { page_url: address }).catch(() => {})
  if (address.startsWith('/pages/')) {
    leave(address, stay)
    return void openPage(address)
  }
  if (/^(wechat|share):\/\//.test(address)) {
    leave()
    return void complete()
  }
  const page = webAddress(address, task.merchant_task_id)
  leave(page, stay)
  const external = resolution.mode === 'webview' && resolution.external && 1
  openPage(pageUrl('/pages/user/webview/index', { url: page, external }))
}
