import { showToast } from '@/utils/dialog'
import { callPlatform } from '@/utils/platform'
import { isRegisteredPage } from '@/utils/route-guard'

export const canOpen = (url: string): boolean => url.trim().startsWith('/pages/') && isRegisteredPage(url)

/** Opens a page of the app, or says in the given words why it does not. */
export async function openPage(url: string, problem: string): Promise<void> {
  if (!canOpen(url)) return showToast(problem)
  await callPlatform('navigateTo', { url: url.trim() }).catch(() => showToast(problem))
}
