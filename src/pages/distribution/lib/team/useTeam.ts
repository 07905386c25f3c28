/** The people whom a distributor has brought, one level at a time, beside the figures of all of them. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { distributionApi, type TeamMemberRecord, type TeamStats } from '@/api/modules/distribution'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { figureIn, type Foreign } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { rowsIn, ifDistributor } from '../answers'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { useSearch } from '../useSearch'

function teamFigures(answer: TeamStats, sums: readonly (keyof TeamStats)[]) {
  const stats: Foreign<TeamStats> = bodyOf(answer)
  return {
    total: figureIn(stats, 'total_members', 'totalMembers'),
    levels: [
      figureIn(stats, 'level1_count', 'level1Count'),
      figureIn(stats, 'level2_count', 'level2Count'),
      figureIn(stats, 'level3_count'),
    ],
    commission: figureIn(stats, ...sums),
  }
}

type PageName = 'distributionTeamPage' | 'distributionMyTeamPage'
interface TeamPage<Page extends PageName> {
  /** Names the page's texts. */
  texts: Page
  /** The labels of the three counts: all, friends, and whom these have brought. */
  labels: [TextKeys[Page], TextKeys[Page], TextKeys[Page]]
  levels: readonly (1 | 2 | 3)[]
  /** People on a page. */
  size: number
  /** Names of the team's commission; the other page shows a sum of its own. */
  sums: readonly (keyof TeamStats)[]
  /** Begins the line of the log about people who did not load. */
  failure?: string
}

export function useTeam<Page extends PageName>({ texts, labels, levels, size, sums, failure = '加载团队成员失败:' }: TeamPage<Page>) {
  const say = textsOf(texts)
  const level = ref<1 | 2 | 3>(1)
  const { keyword, askedKeyword, confirm, narrow } = useSearch()

  const {
    record: stats,
    state: figuresState,
    open,
  } = useRecord(() => ifDistributor(distributionApi.getDistributionTeamStats()), { failure: '获取团队统计失败:', keeps: true })
  const figures = computed(() => stats.value && teamFigures(stats.value, sums))
  const { refresh: readFigures } = useRefreshOnShow(open)

  const { items, state, loadMore, reset } = useListPage<Foreign<TeamMemberRecord>>(
    (page) =>
      ifDistributor(
        distributionApi.getDistributionTeam({
          page,
          per_page: size,
          level: level.value,
          ...(askedKeyword.value && { keyword: askedKeyword.value }),
        }),
      ),
    {
      read: rowsIn,
      keyOf: ({ user_id, id }) => user_id || id || undefined,
      beside: readFigures,
      failure,
    },
  )

  function search() {
    confirm()
    return reset()
  }
  function chooseLevel(next: string | number) {
    if (next === level.value) return
    level.value = levels.find((id) => id === Number(next)) ?? 1
    void search()
  }
  /** The figures may have failed with the list. */
  function retry() {
    if (!figures.value) void readFigures()
    return loadMore()
  }

  const countOn = (id: number) => figures.value?.levels[id - 1]
  const sayCount = (count?: number) => (count === undefined ? undefined : formatCount(count))
  const facts = computed(() =>
    [figures.value?.total, countOn(1), countOn(2)].map((count, index) => ({ label: say(labels[index]!), value: sayCount(count) })),
  )
  /** Nobody on a level is worth knowing too, which a text says. */
  const tabs = computed(() => levels.map((id) => ({ id, name: say(`level${id}Tab` as TextKeys[Page]), count: sayCount(countOn(id)) })))

  const card = (): SharedCard => {
    const [n, a, b] = [figures.value?.total ?? 0, countOn(1) ?? 0, countOn(2) ?? 0]
    return { title: say('shareTitle'), promo: n ? say('sharePromo', { n }) : '', note: a || b ? say('shareNote', { a, b }) : '' }
  }

  return {
    say,
    level,
    keyword,
    askedKeyword,
    figures,
    figuresState,
    readFigures,
    facts,
    tabs,
    card,
    items,
    state,
    narrow,
    search,
    chooseLevel,
    retry,
  }
}
