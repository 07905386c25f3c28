/** The sheet in which the tab's posts are written, and who may open it. */
import { ref } from 'vue'
import type { ContentRecord } from '@/api/modules/content'
import { usePostDraft } from '@/components/community/usePostDraft'
import { getAccessToken } from '@/utils/auth'
import { openLogin } from '@/utils/navigation'

export const MOST_LETTERS = 2000

export function useComposer(onPublished: (post: Partial<ContentRecord>) => unknown) {
  const isOpen = ref(false)
  const post = usePostDraft((published) => {
    isOpen.value = false
    return onPublished(published)
  })

  async function open(): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    post.keep('composer')
    isOpen.value = !(await post.isClosed())
  }

  return { ...post, isOpen, open }
}
