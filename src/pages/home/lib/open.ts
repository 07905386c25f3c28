import { showToast } from '@/utils/dialog'
import { callPlatform } from '@/utils/platform'
import { isRegisteredPage } from '@/utils/route-guard'

/** Opens a page of the app, or says in the given words why it does not. */
export async function openPage(url: string, problem: string): Promise<void> {
  const target = url.trim()
  if (!target.startsWith('/pages/') || !isRegisteredPage(target))
    return showToast(problem)
  await callPlatform('navigateTo', { url: target }).catch(() => showToast(problem))
}
