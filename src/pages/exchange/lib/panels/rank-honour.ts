/** The best place of a product on the ranking boards. */
import { bodyOf } from '@/api/helpers'
import { rankApi, type SubjectRank } from '@/api/modules/rank'
import { sayRegion, t } from '@/utils/i18n'

export interface RankHonour {
  type: string
  rankNo: number
  boardCode: string
  scopeKey: string
  /**
   * One decimal, or empty when the score is missing or not above zero.
   */
  score: string
  periodText: string
  summary: string
}

/** Boards name a product in one of several ways; the first that answers counts. */
export async function findRankHonour(productId: string, rankType: string, isMerchant: boolean): Promise<RankHonour | undefined> {
  const id = Number(productId)
  // Text that is no number becomes NaN and fails this test too, so no request goes out for it.
  if (!(id > 0)) return undefined
  // The Set keeps the first place of a repeated name: rankType "product" for a brand's product
  // gives product, merchant_product, integral_product. An empty rankType is dropped.
  const types = [
    ...new Set([rankType, ...(isMerchant ? ['merchant_product'] : []), 'merchant_product', 'integral_product', 'product'].filter(Boolean)),
  ]
  for (const type of types) {
    // A failed request counts as an answer without boards, so the next name is still tried.
    const answer = await rankApi.getSubjectRank({ type, id }, true).catch(() => undefined)
    const { rankings } = (answer ? bodyOf(answer) : {}) as SubjectRank
    if (!Array.isArray(rankings) || !rankings.length) continue
    // Sorted in a copy, which leaves the answer's own order alone; the lowest number is the best
    // place.
    const best = [...rankings].sort((a, b) => (a.rank_no ?? 0) - (b.rank_no ?? 0))[0]!
    return {
      type,
      rankNo: Number(best.rank_no),
      boardCode: best.board_code,
      scopeKey: best.scope_key,
      score: Number(best.score) > 0 ? Number(best.score).toFixed(1) : '',
      periodText: best.period ? t('rankHonorPage.footPeriod', { n: best.period.no, d: best.period.end_date }) : t('rankHonorPage.foot'),
      summary: t('rankHonorPage.rankLine', {
        board: best.board_name || t('rankDetailPage.rankTitle'),
        scope: sayRegion(best.scope_name || best.scope_key),
        n: best.rank_no,
        extra: rankings.length > 1 ? t('rankHonorPage.moreBoards', { n: rankings.length }) : '',
      }),
    }
  }
  return undefined
}
