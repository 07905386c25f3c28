import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { CouponRecord } from './coupon'
import type { OrderBenefit, OrderRecord } from './order'
import type { SearchSuggestions } from './search'

interface PickupLocation {
  id?: unknown
  device_id?: unknown
  name?: unknown
  address?: unknown
  business_hours?: unknown
  /** From the member, where the call said where they are. */
  distance_m?: number
  // The same under other names
  store_name?: unknown
  device_name?: unknown
  store_address?: unknown
  device_addr?: unknown
  location?: unknown
}
/** A product of the gold-egg mall (source "integral") or of a brand shop (source "merchant"). */
export interface ProductRecord {
  id: number
  source?: 'integral' | 'merchant' | string
  name: string
  title?: string
  subtitle?: string
  description?: string
  detail_html?: string
  image?: string
  images?: string[] | string
  integral_price: number
  price: number
  original_price?: number
  original_integral?: number
  member_price?: number
  member_only?: Flag
  has_member_price?: Flag
  stock: number
  /** Pieces that one member can have; 0 for as many as there are. */
  limit_per_person?: number
  /** Of those, how many this member can still have. */
  limit_left?: number
  sales_count?: number
  category_id?: number
  brand_id?: number
  brand_name?: string
  brand_logo?: string
  merchant_id?: number
  merchant_product_id?: number
  goods_nature?: string
  fulfillment_methods?: string[]
  kind?: string
  is_benefit?: Flag
  is_hot?: Flag
  is_new?: Flag
  is_recommend?: Flag
  is_newbie_exclusive?: Flag
  is_favorited?: Flag
  favorites_count?: number
  tag?: string
  action?: string
  claimed?: Flag
  /** Only of `promotable` goods: what an order brings to the distributor, in yuan and in percent. */
  commission?: number
  commission_rate?: number
  category?: string
  is_promoted?: Flag
  tag_type?: string
  detail_url?: string
  specs?: unknown
  spec_groups?: unknown
  /** Where it is fetched: in shops, or at machines. */
  store_pickup?: { locations?: PickupLocation[] }
  device_pickup?: { locations?: PickupLocation[] }
  // Only in some answers, or the same under other names
  cover?: unknown
  integral?: unknown
  points?: unknown
  cash_price?: unknown
  sales?: unknown
  sample_info?: {
    is_sample?: unknown
    volume_text?: unknown
    unit_price?: unknown
    save_amount?: unknown
    cost_ratio?: unknown
    evidence_grade?: unknown
    price_source_label?: unknown
  }
  kind_tag?: unknown
  market_price?: unknown
  quantity?: unknown
  availability?: unknown
  favorited?: unknown
  favorite_count?: unknown
  supply_type_text?: unknown
  ship_hours?: unknown
  after_sale_rule?: unknown
  valid_until?: unknown
  expire_time?: unknown
  expire_at?: unknown
  cash_amount?: unknown
  market_integral?: unknown
  has_sku_stock?: unknown
  sold_count?: unknown
  sold?: unknown
  newbie_only?: unknown
  is_member_exclusive?: unknown
  tagColor?: unknown
  stock_text?: unknown
  gradient?: unknown
  skus?: unknown
  price_points_payable?: unknown
  price_cash_payable?: unknown
  price_deduct_ratio?: unknown
  price_level_code?: unknown
  shipping?: unknown
  cover_image?: unknown
  main_image?: unknown
  brand_member_level?: unknown
  cashPrice?: unknown
  weight?: unknown
  quantity_unit?: unknown
  points_deduct_cash_enabled?: unknown
  max_exchange_ratio?: unknown
  price_retail?: unknown
  point_cash_rate?: unknown
  product_type?: unknown
  shipping_templates?: unknown
  shipping_default_template_id?: unknown
  points_price?: unknown
  cash?: unknown
  item_image?: unknown
  rights_validity_type?: unknown
  rights_validity_value?: unknown
  virtual_config?: { valid_days?: unknown }
  rank_type?: unknown
  homepage_id?: unknown
  checkout_url?: unknown
  is_brand_member?: unknown
  header_cap_template?: unknown
  kind_text?: unknown
  fulfillment_type?: unknown
  fulfillment_text?: unknown
  is_dining?: unknown
  is_offline_experience?: unknown
  volume?: unknown
  spec?: unknown
  sku_code?: unknown
  specification?: unknown
  origin?: unknown
  is_recommended?: unknown
  specifications?: unknown
  can_gift?: unknown
  desc?: unknown
  rating?: unknown
  review_count?: unknown
  image_full?: unknown
  express_type?: unknown
  delivery_type?: unknown
  is_member?: unknown
  member_price_rate?: unknown
  orig_points?: unknown
  origin_price?: unknown
  system_product_id?: unknown
  product_desc?: unknown
  slogan?: unknown
  brand?: unknown
  merchantId?: unknown
  brandId?: unknown
  brandLogo?: unknown
  brand_slogan?: unknown
  brandSlogan?: unknown
  hasMemberPrice?: unknown
  member_price_save?: unknown
  memberPriceSave?: unknown
  memberPrice?: unknown
  memberLevelName?: unknown
  service_rights_config?: unknown
  description_plain?: unknown
  content?: unknown
  product_id?: unknown
  product_name?: unknown
  sales_price?: unknown
  commission_amount?: unknown
}

export interface ProductQuery extends PageQuery {
  keyword?: string
  category_id?: Id
  /** A kind of the showcase, or a part of one. */
  showcase?: number
  source?: string
  sort?: string
  order?: string
  /** 1 for what distributors earn by; these have a `category`, `sort_by` and `sort_order` of their own. */
  promotable?: number
  [filter: string]: unknown
}

/** With the number of vouchers and of online goods in the whole mall. */
export interface ProductList extends PagedList<ProductRecord> {
  benefit_stats?: { coupon: number; digital: number }
  /** Of `promotable` goods: the words under which there are any. */
  categories?: string[]
}

export interface ProductCategory {
  id: number
  name: string
  product_type?: string
  product_count?: number
  physical_count?: number
  benefit_count?: number
  children?: ProductCategory[]
}
/** A kind of the showcase: how much there is of it, with up to two pictures of the best. */
export interface ShowcaseShelf {
  id: number
  product_count: number
  images: string[]
}
export interface ProductReview {
  id: number
  nickname: string
  avatar?: string
  content: string
  quality: number
  service: number
  reputation: number
  /** What the shop answered. */
  reply?: string
  created_at: string
  // Only in some answers, or the same under other names
  user?: unknown
  username?: unknown
  rating?: unknown
  images?: unknown
  overall?: unknown
}
export interface ProductReviews extends PagedList<ProductReview> {
  avg_rating: number
  avg_quality: number
  avg_service: number
  avg_reputation: number
  /** The member has one and has not said anything about it yet. */
  can_review?: Flag
}
export interface ProductAvailability {
  available: boolean
  reason_text?: string
  nearest_node?: { name: string; distance_m: number } | null
}
export interface BuyTip {
  kind: string
  has_tip: Flag
  selectable?: Flag
  recommend_size?: string
  recommend_spec?: string
  spec_key?: string
  recommend_qty?: number
  rec_id?: string
  /** How well founded it is, "A" to "D". */
  evidence_grade?: string
}

/** What a friend took. */
export interface FriendPick {
  product_id: number
  name: string
  user_name: string
  user_avatar?: string
}
/** What a creator took; `daren` is the creator. */
export interface DarenPick {
  product_id: number
  name: string
  image?: string
  points: number
  cash: number
  daren_name: string
  daren_avatar?: string
}

/** A row of the mall's cart. */
export interface CartRow {
  id: number
  quantity: number
  sku_id?: number
  sku_key?: string
  sku_name?: string
  stock?: number
  product: Partial<ProductRecord>
  /** Where the product names none. */
  integral_price?: number
  cash_price?: number
}
/** A row of the brand shops' cart. */
export interface BrandCartRow {
  cart_id: number
  product_id: number
  quantity: number
  sku_key?: string
  sku_name?: string
  name: string
  image?: string
  integral_price: number
  cash_price: number
  stock?: number
}
export interface BrandCartDraft {
  product_id: Id
  quantity: number
  sku_name?: string
  sku_key?: string
  sku_values?: unknown
}

/** `order_id` of what was just ordered, the first of `orders` when the cart held several things. */
export interface CreatedOrder {
  order_id: number
  order_no?: string
  orders?: OrderRecord[]
  need_pay?: Flag
  message?: string
  // Only in some answers, or the same under other names
  id?: number
  money?: unknown
}

export interface ExchangeOrderCounts {
  total: number
  pending_ship: number
  pending_receive: number
  after_sale: number
}

/** How far a gift is on its way to the friend. */
export interface GiftParcel {
  company: string
  tracking_number: string
  latest_status: string
}
export interface GiftRecord {
  /** The order behind it, for the one whose order it is now. */
  order_id?: number
  order_type?: string
  parcel?: GiftParcel
  status: number
  status_text: string
  remain_seconds?: number
  expire_hours?: number
  is_owner?: boolean
  /** Why the friend cannot be reminded now, for the giver; empty where they can. */
  remind_block_reason?: string
  /** Whether it has gone to the reader. */
  is_receiver?: boolean
  cover?: string
  blessing?: string
  sender_name?: string
  /** `can_swap`: the friend may choose another variant. */
  product: { id: number; name: string; image?: string; sku_text?: string; source: string; can_swap?: boolean }
  paid_at?: string
  claimed_at?: string
  /** The friend accepted it and then cancelled it or sent it back: what was paid is with the giver again. */
  is_undone?: boolean
  amount?: { points: number; cash: number }
}
export interface GiftListItem {
  id: number
  order_type: string
  gift_token: string
  product_name: string
  product_image?: string
  sku_text?: string
  sender_name?: string
  /** Only true while the friend has not accepted it. */
  receiver_id?: number | true
  /** Who has accepted it. */
  receiver_name?: string
  status: number
  status_text: string
  remain_seconds?: number
  is_undone?: boolean
  amount?: { points: number; cash: number }
  parcel?: GiftParcel
  claimed_at?: string
  created_at: string
}
export interface GiftCreateRequest {
  product_id: Id
  product_source: string
  quantity: 1
  /** What was shown: at another price nothing is ordered. */
  use_points: number
  cash_amount: number
  payment_mode: string
  cover: string
  blessing: string
  sender_name: string
  sku_name?: string
  sku_key?: string
}
export interface GiftClaimRequest {
  consignee_name: string
  consignee_phone: string
  consignee_address: string
  detail_address: string
  sku_text?: string
}

export interface SimilarProduct {
  id: number
  type: number
  image?: string
  title: string
  cash_price?: number
  integral_price?: number
}
/** What is known of a product, and what a member can make of it. */
export interface ProductUnderstanding {
  found: boolean
  product?: { image?: string; title?: string; subtitle?: string; cash_price?: number; integral_price?: number }
  profile?: {
    completeness_score?: number
    conclusion_text?: string
    evidence_grade?: string
    review_status?: number
    missing_fields?: string[]
  }
  facts?: { key: string; label: string; value: string; unit?: string }[]
  compare?: SimilarProduct[]
  notes?: { count: number; list: { id: number; title: string; content: string }[]; empty_hint?: string }
  actions?: { my_integral?: number | string | null; enough_to_buy?: number }
}

/** Nothing covers the page meanwhile: the next tap on the same button may follow at once. */
const changeQuantity = (url: string, data: { quantity: number }) =>
  requestClient.request<Done>({ url, method: 'PUT', data, showLoading: false })

/** The exchange mall: products, two carts, orders, gifts. */
export const exchangeApi = {
  getProductList: (query?: ProductQuery, silent = false) => requestClient.get<ProductList>('/exchanges/products', query, silent, silent),
  getVipProducts: (query?: ProductQuery) => requestClient.get<PagedList<ProductRecord>>('/exchanges/vip-products', query),
  getCategories: (query?: object) => requestClient.get<ProductCategory[]>('/exchanges/categories', query),
  getShowcase: () => requestClient.get<ShowcaseShelf[]>('/exchanges/showcase', undefined, true, true),
  getDarenPicks: (query?: ProductQuery) => requestClient.get<{ list: DarenPick[] }>('/exchanges/daren-picks', query),
  getFriendsBought: (query?: ProductQuery, silent401 = false) =>
    requestClient.get<{ list: FriendPick[]; friend_count: number }>('/exchanges/friends-bought', query, silent401),
  getSearchSuggest: (query?: { keyword?: string }) => requestClient.get<SearchSuggestions>('/search/suggestions', query),

  // One product
  // Silent where they only stand beside something else.
  getProductDetail: (productId: Id, query?: object, silent = false) =>
    requestClient.get<ProductRecord>(encodePath`/exchanges/products/${productId}`, query, silent, silent),
  getBrandProductDetail: (productId: Id, query?: object, silent = false) =>
    requestClient.get<ProductRecord>(encodePath`/exchanges/brand-product-detail/${productId}`, query, silent, silent),
  getRelatedProducts: (productId: Id, query?: object, silent = false) =>
    requestClient.get<PagedList<ProductRecord>>(encodePath`/exchanges/products/${productId}/related`, query, silent, silent),
  getProductAvailability: (productId: Id, query?: object, silent = false) =>
    requestClient.get<ProductAvailability>(encodePath`/exchanges/products/${productId}/availability`, query, silent, silent),
  getBuyTips: (productId: Id, source?: string, silent401 = false) =>
    requestClient.get<BuyTip>(encodePath`/exchanges/products/${productId}/buy-tips`, source ? { source } : {}, silent401, true),
  getProductReviews: (productId: Id, query?: PageQuery, silent = false) =>
    requestClient.get<ProductReviews>(encodePath`/exchanges/products/${productId}/reviews`, query, silent, silent),
  submitProductReview: (productId: Id, body: { content: string; quality: number; service: number; reputation: number }) =>
    requestClient.post<Done>(encodePath`/exchanges/products/${productId}/reviews`, body),
  getPosterQr: (productId: Id, source?: string) => requestClient.get('/exchange/poster-qr', { id: productId, source }),

  // Favourites
  getProductFavorite: (productId: Id, query?: object, silent = false) =>
    requestClient.get<{ favorited: Flag; favorites_count: number }>(
      encodePath`/exchanges/products/${productId}/favorite`,
      query,
      silent,
      silent,
    ),
  toggleProductFavorite: (productId: Id, body: { source?: string; action?: string }) =>
    requestClient.post<{ favorited: Flag; favorites_count: number }>(encodePath`/exchanges/products/${productId}/favorite`, body),
  getMyFavorites: (query?: PageQuery, silent401 = false) =>
    requestClient.get<PagedList<ProductRecord>>('/exchanges/favorites', query, silent401),

  // The mall's cart and the brand shops' cart
  getCartData: (query?: object, silent401 = false) => requestClient.get<{ items: CartRow[] }>('/exchanges/cart', query, silent401),
  addToCart: (body: { product_id: Id; quantity: number }) => requestClient.post<{ count: number }>('/exchanges/cart', body),
  updateCartItem: (itemId: Id, body: { quantity: number }) => changeQuantity(encodePath`/exchanges/cart/${itemId}`, body),
  removeCartItem: (itemId: Id) => requestClient.delete<Done>(encodePath`/exchanges/cart/${itemId}`),
  getBrandCart: (query?: object, silent401 = false) =>
    requestClient.get<{ list: BrandCartRow[] }>('/exchanges/brand-cart', query, silent401),
  addToBrandCart: (body: BrandCartDraft) => requestClient.post<{ count: number }>('/exchanges/brand-cart', body),
  updateBrandCart: (itemId: Id, body: { quantity: number }) => changeQuantity(encodePath`/exchanges/brand-cart/${itemId}`, body),
  removeBrandCart: (itemId: Id) => requestClient.delete<Done>(encodePath`/exchanges/brand-cart/${itemId}`),

  // Orders
  getAvailableCoupons: (query?: { amount?: number; product_id?: Id }) =>
    requestClient.get<{ list: (CouponRecord & { discount_preview?: number })[] }>('/exchanges/available-coupons', query),
  exchangeProduct: (body: object) => requestClient.post<CreatedOrder>('/exchanges/orders', body),
  getMyOrders: (query?: PageQuery & { status?: string | number }) => requestClient.get<PagedList<OrderRecord>>('/exchanges/orders', query),
  getOrderStatusCounts: (query?: { mall?: Flag }) => requestClient.get<ExchangeOrderCounts>('/exchanges/order-status-counts', query),
  confirmReceipt: (orderId: Id) => requestClient.post<Done>(encodePath`/exchanges/orders/${orderId}/confirm`),
  getOrderBenefit: (orderId: Id, orderType?: string) =>
    requestClient.get<{ list: OrderBenefit[] }>(
      encodePath`/exchanges/orders/${orderId}/benefit`,
      orderType ? { order_type: orderType } : {},
    ),
  createBrandOrder: (body: object) => requestClient.post<CreatedOrder>('/exchanges/brand-orders', body),
  createBrandOrderBatch: (body: object) => requestClient.post<CreatedOrder>('/exchanges/brand-orders/batch', body),
  getBrandOrderDetail: (orderId: Id) => requestClient.get<OrderRecord>(encodePath`/exchanges/brand-orders/${orderId}`, {}, false, true),
  cancelMerchantOrder: (orderId: Id) => requestClient.post<Done>(encodePath`/exchanges/merchant-orders/${orderId}/cancel`),

  // Gifts are reached by their token, also by friends who are not members yet.
  getGiftConfig: () =>
    requestClient.get<{ covers: { id: string; name: string; bg: string }[]; blessing_presets: string[]; expire_hours: number }>(
      '/exchanges/gifts/config',
    ),
  createGift: (body: GiftCreateRequest) =>
    requestClient.post<{ order_id: number; order_type: string; gift_token: string; message?: string }>('/exchanges/gifts', body),
  /** Quiet when refused: the page itself says that there is no such gift. */
  getGiftCard: (giftId: Id, silent401 = true) => requestClient.get<GiftRecord>(encodePath`/exchanges/gifts/${giftId}`, {}, silent401, true),
  claimGift: (giftId: Id, body: GiftClaimRequest) => requestClient.post<Done>(encodePath`/exchanges/gifts/${giftId}/claim`, body),
  getSentGifts: (query?: PageQuery, silent401 = true) =>
    requestClient.get<PagedList<GiftListItem>>('/exchanges/gifts/sent', query, silent401),
  getReceivedGifts: (query?: PageQuery, silent401 = true) =>
    requestClient.get<PagedList<GiftListItem>>('/exchanges/gifts/received', query, silent401),
  remindGift: (giftId: Id) => requestClient.post<Done>(encodePath`/exchanges/gifts/${giftId}/remind`),
  /** Nobody waits for it and nobody hears when it fails. */
  notifyGiftSent: (giftId: Id) =>
    requestClient.request<Done>({
      url: encodePath`/exchanges/gifts/${giftId}/sent`,
      method: 'POST',
      silent401: true,
      silentFail: true,
      showLoading: false,
    }),
}
