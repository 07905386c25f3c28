/** All places of one shop, sight or thing, and the one of them from which the page was opened. */
import { computed, ref } from 'vue'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { rankApi, type RankEntry, type RankSubject, type SubjectRanking } from '@/api/modules/rank'
import { useRecord } from '@/composables/useRecord'
import { withType } from './subject'

const PAGE_SIZE = 20
/** Where the server tells the places alone, the board knows what stands there. */
async function subjectOn({ board_code: board, scope_key: scope, rank_no }: SubjectRanking, type: string, id: string): Promise<RankSubject> {
  const page = Math.max(1, Math.ceil(rank_no / PAGE_SIZE))
  const answer = await rankApi.getRankEntries({ board, scope, view: 'comprehensive', page, limit: PAGE_SIZE }).catch(() => undefined)
  const entry = extractList<RankEntry>(answer)
    .map(withType)
    .find(({ subject }) => subject?.type === type && String(subject.id) === id)
  return entry?.subject ?? { type: type as RankSubject['type'], id: Number(id), name: '' }
}

export function usePlaces() {
  const from = ref({ board: '', scope: '' })
  const {
    record,
    state,
    open: read,
    reload,
  } = useRecord(async (type: string, id: string) => {
    const answer = bodyOf(await orMissing(rankApi.getSubjectRank({ type, id, all: 1 })))
    const first = answer.rankings?.[0]
    return first && { ...answer, subject: answer.subject ?? (await subjectOn(first, type, id)) }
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
