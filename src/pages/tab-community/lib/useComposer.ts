/** The sheet in which the tab's posts are written: who may open it, and whose draft waits in it. */
import { ref } from 'vue'
import type { ContentRecord } from '@/api/modules/content'
import { currentMember } from '@/components/community/member'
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
  let owner = currentMember()

  /** A draft waits for the one who wrote it, and nobody else reads it. */
  function followMember(): void {
    const member = currentMember()
    if (member === owner) return
    isOpen.value = false
    if (!member) return
    if (owner) post.clear()
    owner = member
  }

  async function open(): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    followMember()
    post.keep('composer')
    isOpen.value = !(await post.isClosed())
  }

  return { ...post, isOpen, followMember, open }
}
