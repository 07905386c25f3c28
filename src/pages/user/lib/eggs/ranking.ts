/** The ranking by gold eggs, as the page shows it. */
import { extractList, readPagination } from '@/api/helpers'
import type { PointsRanking, PointsRankRow } from '@/api/modules/user'
import { numberIn, numberOf, presentIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

export function rankingOf(answer: Foreign<PointsRanking>) {
  const me = numberIn(answer, 'userId', 'user_id')
  const { current_page, per_page } = readPagination({ pagination: { per_page: 20, ...(answer.pagination as object) } })
  const before = current_page > 1 ? (current_page - 1) * per_page : 0
  const rows = extractList<Foreign<PointsRankRow>>(answer)
  return {
    /** 0 means that the member has no place yet, and nobody has one on an empty board. */
    mine: String((rows.length && presentIn(answer, 'user_rank', 'my_rank')) || '-'),
    rows: rows.map((row, index) => {
      const id = textIn(row, 'id', 'user_id', 'uid')
      return {
        id: `r${id}`,
        rank: before + index + 1,
        name: textIn(row, 'nickname', 'name') || t('chartPage.userFallback', { n: id }),
        avatar: textIn(row, 'avatar', 'portrait'),
        points: numberIn(row, 'total_integral', 'points', 'score', 'integral'),
        isMine: me > 0 && numberOf(id) === me,
      }
    }),
  }
}
