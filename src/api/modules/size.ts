import type { Done, Id } from '@/api/types'
import type { BodyMeasures } from '@/subjects/members/clothing-size'
import { requestClient } from '@/utils/request'

export type { BodyMeasures }

export const FIT_RESULTS = ['合身', '偏大', '偏小'] as const
export const CUT_PREFERENCES = ['修身', '常规', '宽松'] as const

/** `confidence_tier`: A is the surest, then B and C. */
export interface SizeLine {
  category_l1: string
  category_l2: string
  size_value: string
  confidence_tier: string
  reason_text: string
}

export interface SizeProfileRecord {
  profiles: SizeLine[]
  body: Partial<BodyMeasures> & { shape_type?: string; shape_advice?: string[] }
  consent: { agreed: boolean }
}

export type Range = [min: number, max: number]
export type Measure = Exclude<keyof BodyMeasures, 'gender'>
/** Both sides know a shape by its `type`; `type_name` is what the member reads. */
export interface ShapeType {
  type: string
  type_name: string
  description: string
  advice: string[]
}
/** `offsets` count in size steps. */
export interface SizeBrand {
  id: Id
  name: string
  offsets: { top: number; bottom: number }
}

export interface FitguideConfig {
  ranges: Record<'male' | 'female', Record<Measure, Range>>
  shape_types: ShapeType[]
  brands: SizeBrand[]
  reward_rules: { fitguide_points: number }
}

export interface FitFeedback {
  product_id: 0
  recommended: string
  actual: string
  fit_result: (typeof FIT_RESULTS)[number]
  cut_result: (typeof CUT_PREFERENCES)[number]
}

/** The page tells the member itself what a refusal means. */
const postFitguide = <T = unknown,>(path: string, body: object = {}) => requestClient.post<T>(path, body, false, true)

/** Body measures, and the clothing sizes that follow from them. */
export const sizeApi = {
  getSizeProfile: () => requestClient.get<SizeProfileRecord>('/size/profile', {}, true),
  deleteSizeProfile: (body: { reason?: string } = {}) => requestClient.delete<Done>('/size/profile', body),
  getFitguideConfig: () => requestClient.get<FitguideConfig>('/size/fitguide/config', {}, true),
  postFitguide,
  sendFitFeedback: (body: FitFeedback) => postFitguide('/size/fitguide/feedback', body),
}
