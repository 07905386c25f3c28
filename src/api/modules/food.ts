import type { CitywalkInteractions, SpotFacts } from '@/api/modules/citywalk'
import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

type DimensionScores = Record<'taste_score' | 'env_score' | 'service_score', number | null>
/** The same again replaces it: each member has one for a restaurant. */
export interface NewFoodReview extends DimensionScores {
  rating: number
  content: string
  images: string[]
}
export interface FoodReview extends NewFoodReview {
  id: number
  user_id: number
  nickname: string
  avatar: string
  time: string
  /** What the shop says to it. */
  reply?: string
}

/** Whose a restaurant is. */
export interface ShopClaim {
  status: 'available' | 'pending' | 'claimed' | 'rejected'
  status_text: string
  can_claim: boolean
  is_mine: boolean
  /** Why the last one did not pass. */
  last_remark?: string
  /** Why this member can't claim it. */
  block_reason?: string
}

export interface FoodShop {
  id: number
  /** Its number among the stores of brands, where one can queue and book; 0 for one that nobody has claimed. */
  store_id: number
  name: string
  brand_key: string
  brand: { brand_key: string; name: string } | null
  category: string
  /** In yuan for one person, 0 where nobody knows. */
  avg_price: number
  reviews: number
  recommendations: string[]
  images: string[]
  /** What members gave on average; null where nobody has. */
  scores: Record<'overall' | 'taste' | 'environment' | 'service', number | null>
  bookable: boolean
  claimed: boolean
  chain: boolean
  /** How many restaurants its brand has. */
  brand_stores: number
  interactions: Omit<CitywalkInteractions, 'target_type' | 'target_id' | 'favorite_count' | 'my_favorite'>
  zone: { zone_key: string; name: string; city: string; district: string; center_lat?: number; center_lng?: number }
  claim: ShopClaim
  enrichment: SpotFacts | null
  review_summary: { count?: number; with_images?: number }
  recent_reviews: FoodReview[]
  review_total: number
  my_review: FoodReview | null
  /** Why this member can't review it. */
  block_reason?: string
  address?: string
  lat?: number
  lng?: number
  /** As of a store: it is somewhere in its city. */
  is_guess?: Flag
  phone?: string
}

export interface ClaimForm {
  contact_name: string
  contact_mobile: string
  subject_name: string
  license_no: string
  note: string
  evidence_images: string[]
}

export interface RankedFood {
  id: number
  name: string
  score_all: number | null
  avg_price: number | null
  reviews: number
  zone_name: string
}
interface Averages {
  n: number
  avg_score: number | null
  avg_price: number | null
}
/** The restaurants of one kind in a city, ranked in five ways. */
export interface FoodBoards {
  stats: { shops: number; scored: number; avg_score: number | null; avg_price: number | null }
  provinces: { name: string; cities: { name: string; shops: number; available: boolean }[] }[]
  zones: (Averages & { zone_key: string; zone_name: string; city: string })[]
  hot: RankedFood[]
  top: RankedFood[]
  price_bands: { label: string; n: number; avg_score: number | null; shops: Pick<RankedFood, 'id' | 'name' | 'avg_price'>[] }[]
  brands: (Averages & { brand: string })[]
}

export interface FoodBrand {
  brand_key: string
  name: string
  stores_n: number
  claimed: boolean
  /** Of one that somebody runs. */
  logo: string
  avg_price: number
  cat: string
  reviews_sum: number
  zones_n: number
}
export interface BrandRestaurant {
  id: number
  name: string
  img: string
  avg_price: number
  reviews: number
  cat: string
  /** As of the restaurant itself, where it takes nobody now. */
  business_status?: string
}

export interface MobilityShop {
  id: number
  name: string
  images: string[]
  biz_type: string
  rating: number
  reviews: number
  avg_price: number
  city: string
  zone_name: string
  address: string
  phone: string
  lat: number
  lng: number
}

/** Restaurants of the city walks, and shops that rent what one gets about with. */
export const foodApi = {
  getFoodShop: (shopId: Id) => requestClient.get<{ shop: FoodShop }>(encodePath`/citywalk/food/shop/${shopId}`),
  interactFoodShop: (shopId: Id, action: 'visit' | 'like') =>
    requestClient.post<{ active: boolean; count: number }>(encodePath`/citywalk/food/shop/${shopId}/interact`, { action }),
  /** Nobody asked for it, so that a failure is no news. */
  recordFoodShare: (shopId: Id) =>
    requestClient.request<{ active: boolean; count: number }>({
      url: encodePath`/citywalk/food/shop/${shopId}/interact`,
      method: 'POST',
      data: { action: 'share' },
      silent401: true,
      silentFail: true,
      showLoading: false,
    }),
  reviewFoodShop: (shopId: Id, review: NewFoodReview) =>
    requestClient.post<object>(encodePath`/citywalk/food/shop/${shopId}/review`, review),
  claimFoodShop: (shopId: Id, form: ClaimForm) =>
    requestClient.post<{ message: string }>(encodePath`/citywalk/food/shop/${shopId}/claim`, form),
  getFoodBoards: (query: { city: string; category: string; limit: number }) =>
    requestClient.get<FoodBoards>('/citywalk/food/bbq-rank', query),
  getFoodBrand: (brand_key: string) =>
    requestClient.request<{ brand: FoodBrand; stores: BrandRestaurant[] }>({
      url: '/citywalk/food/brand',
      data: { brand_key },
      silentFail: true,
    }),
  getMobilityShop: (id: Id) =>
    requestClient.request<{ shop: MobilityShop }>({ url: '/citywalk/mobility/shop', data: { id }, silentFail: true }),
}
