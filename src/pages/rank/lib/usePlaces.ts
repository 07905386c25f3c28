/** All places of one shop, sight or thing, and the one of them from which the page was opened. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { rankApi } from '@/api/modules/rank'
import { useRecord } from '@/composables/useRecord'

export function usePlaces() {
  const from = ref({ board: '', scope: '' })
  const {
    record,
    state,
    open: read,
    reload,
  } = useRecord(async (type: string, id: string) => {
    const answer = bodyOf(await rankApi.getSubjectRank({ type, id, all: 1 }))
    return answer.rankings?.length ? answer : undefined
  })

  const shown = computed(() => {
    const places = record.value?.rankings ?? []
    const chosen = places.find(({ board_code, scope_key }) => board_code === from.value.board && scope_key === from.value.scope)
    // The best one of a city says more than that of a quarter.
    const inQuarter = (scope: string) => Number(scope.includes('|'))
    return (
      chosen ?? [...places].sort((one, other) => inQuarter(one.scope_key) - inQuarter(other.scope_key) || one.rank_no - other.rank_no)[0]
    )
  })

  function open({ type = '', id = '', board = '', scope = '' }: Record<string, string>): void {
    from.value = { board, scope }
    if (type && id) void read(type, id)
    else state.value = 'missing'
  }
  return { record, state, shown, open, reload }
}
