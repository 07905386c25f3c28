import { requestClient } from '@/utils/request'

/** Something that a campaign gave to the member. `amount` is in gold eggs. */
export interface CampaignBenefitRecord {
  id: number
  campaign_title?: string
  campaign_no?: string
  status: string
  status_text?: string
  benefit_type: string
  amount: number
  granted_at?: string
  redeemed_at?: string
  bearer?: string
  /** Without it, who pays for the benefit is not shown. */
  bearer_text?: string
  order_type?: string
  order_id?: number
  campaign_period?: string
}
export interface CampaignBenefitSummary {
  total: number
  granted: number
  redeemed: number
  total_amount: number
}

export const campaignBenefitApi = {
  getCampaignBenefits: (query: { page: number; limit: number; status: string }) =>
    requestClient.get<{ list: CampaignBenefitRecord[]; total: number; summary?: CampaignBenefitSummary }>(
      '/my-campaign-benefits',
      query,
      true,
    ),
  getCampaignBenefitSummary: () => requestClient.get<{ summary: CampaignBenefitSummary }>('/my-campaign-benefits/summary', {}, true),
}
