/**
 * Friends get the list that a shared card speaks of, not the one that comes first:
 *   const sharedTab = useSharedTab(tab, tabs)                  before what reads the list
 *   const card = (): SharedCard => ({ …, query: sharedTab() })
 */
import { onLoad } from '@dcloudio/uni-app'
import type { Ref } from 'vue'
import { pageQuery } from '@/utils/page-query'

export function useSharedTab<Id extends string>(chosen: Ref<Id>, tabs: Ref<readonly { id: string }[]>): () => string {
  onLoad((query) => {
    const { tab } = pageQuery(query)
    if (tabs.value.some(({ id }) => id === tab)) chosen.value = tab as Id
  })
  return () => `tab=${chosen.value}`
}
