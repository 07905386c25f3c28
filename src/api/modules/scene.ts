import { requestClient } from '@/utils/request'

export type SceneType = 'restaurant' | 'checkout' | 'store' | 'exhibition'

export interface SceneBenefit {
  type: 'integral' | 'coupon' | 'gift' | 'discount'
  label: string
  value: string
  /** There was none left for this guest. */
  is_gone?: boolean
}

/** What a brand does with a code on its tables, at its till, in its shop or at a stand. */
export interface SceneCampaign {
  name: string
  description: string
  /** Of the page with the tasks. */
  qr_code_id: number
  scene_type: SceneType
  staff_verify_required: boolean
  benefit_package?: { benefits: SceneBenefit[] }
}

export interface SceneRow {
  id: number
  campaign_name: string
  scene_type: SceneType
  /** See `SCENE_STEP`. */
  action_status: number
  created_at: string
  /** For the staff; only where they have to verify. */
  verify_code?: string
}

/** The time of each step is absent until then. */
export interface SceneParticipation extends Pick<SceneRow, 'action_status' | 'created_at' | 'verify_code'> {
  action_completed_at?: string
  staff_verified_at?: string
  benefits_issued_at?: string
  /** Why it doesn't go on as planned. */
  closed_reason?: string
}

export interface ParticipationDetail {
  campaign: SceneCampaign
  participation: SceneParticipation
}

export const sceneApi = {
  /** Nothing for a code that is none of ours. */
  reportSceneScan: (body: { qr_code_id: number; scene?: string }): Promise<{ campaign: SceneCampaign } | null> =>
    requestClient.post('/scene/scan', body),
  getMyParticipations: (query: { page: number; per_page: number }): Promise<{ list: SceneRow[] }> =>
    requestClient.get('/scene/my-participations', query),
  /** Whoever only looks again says nothing of a failure. */
  getParticipation: (id: number, silentFail = false): Promise<ParticipationDetail> =>
    requestClient.request({ url: `/scene/participation/${id}`, silentFail }),
  /** `issued` counts what came: neither what the member has already nor what has run out. */
  claimBenefits: (participation_id: number): Promise<{ issued: number }> =>
    requestClient.post('/scene/claim-benefits', { participation_id }),
}
