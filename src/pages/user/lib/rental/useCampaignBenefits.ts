/** The list of what campaigns gave to the member, with what all of it comes to. */
import { ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { campaignBenefitApi, type CampaignBenefitRecord, type CampaignBenefitSummary } from '@/api/modules/campaign-benefit'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { numberOf } from '@/utils/fields'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'

const PAGE_SIZE = 20
type Answer = Awaited<ReturnType<typeof campaignBenefitApi.getCampaignBenefits>>

/** Without a total, a full page means that there may be another one. */
function hasMore(answer: unknown, page: number): boolean {
  // A total that is missing counts as zero here and hands the decision to the length of the page.
  const total = numberOf((answer as Answer | undefined)?.total)
  // With a total of 45, page 2 covers 40 and leaves more to load, while page 3 covers 60 and ends
  // the list. Without a total, a page of 19 ends it.
  return total > 0 ? page * PAGE_SIZE < total : extractList(answer).length >= PAGE_SIZE
}

export function useCampaignBenefits() {
  const status = ref('')
  const needsLogin = ref(false)
  /** Unknown until the server has said it. */
  const summary = ref<CampaignBenefitSummary>()

  function sumUp(figures?: Partial<CampaignBenefitSummary>): void {
    // Figures that are missing leave the former ones in place instead of turning them to zero.
    if (!figures) return
    const { total, granted, redeemed, total_amount } = figures
    summary.value = {
      total: numberOf(total),
      granted: numberOf(granted),
      redeemed: numberOf(redeemed),
      total_amount: numberOf(total_amount),
    }
  }

  const list = useListPage<CampaignBenefitRecord>(
    async (page) => {
      // Without a token nothing is sent. The list stays empty, and this flag lets the page tell
      // that apart from a member who has no benefits.
      needsLogin.value = !getAccessToken()
      if (needsLogin.value) return { list: [] }
      try {
        const answer = bodyOf(await campaignBenefitApi.getCampaignBenefits({ page, limit: PAGE_SIZE, status: status.value }))
        // The figures may come with the page of the list. Otherwise they are asked for on the side
        // and not awaited, so the list neither waits for them nor fails with them.
        if (answer.summary) sumUp(answer.summary)
        else
          campaignBenefitApi
            .getCampaignBenefitSummary()
            .then((later) => sumUp(bodyOf(later).summary))
            .catch(() => {})
        return answer
      } catch (error) {
        // A silent 401 also ends as an empty list with the login flag set. Other errors go on to
        // the list, which must hear of them.
        needsLogin.value = isSilent401(error as ApiRequestError)
        if (needsLogin.value) return { list: [] }
        throw error
      }
    },
    { live: true, hasMore },
  )

  function choose(id: string | number): void {
    if (id === status.value) return
    // Set before the reset, because the loader reads the status at the moment it sends its
    // request.
    status.value = String(id)
    void list.reset()
  }

  return { ...list, status, needsLogin, summary, choose }
}
