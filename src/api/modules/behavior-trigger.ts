import type { Done, Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface GoodsEvent {
  product_id?: Id
  item_source?: string
  merchant_id?: Id
  event_type?: string
  duration?: number
  search_keyword?: string
  session_id?: string
  from_page?: string
}
export interface TriggerContext extends Omit<GoodsEvent, 'event_type' | 'duration'> {
  scene?: string
  brand_id?: Id
  category_id?: Id
}
export interface TriggerOffer {
  template_id: Id
  rule_id?: Id
  scene_key?: string
}
/** A coupon that is offered at the right moment. */
export interface OfferedCoupon {
  template_id: number
  /** 2 asks for a share of the price, all others take money off. */
  type: number
  discount_value: number
  min_amount?: number
  valid_type?: number
  valid_days?: number
  end_time?: string
  name?: string
  scope_text?: string
  scene_key?: string
  rule_id?: number
}
export interface TriggerDecision {
  popup: boolean
  scene_key?: string
  rule_id?: number
  coupon?: OfferedCoupon
}
export interface TriggerAction extends Partial<TriggerOffer> {
  action?: string
  product_id?: Id
  category_id?: Id
  brand_id?: Id
  from_page?: string
  duration?: number
}

/** The record's own fields where they hold something, in the form the server expects. */
function filled<Fields extends object>(fields: object, defaults: Fields): Fields {
  const givenFields = fields as Partial<Fields>
  return Object.fromEntries(Object.entries(defaults).map(([name, value]) => [name, givenFields[name as keyof Fields] || value])) as Fields
}

/** These run beside what the member does: no overlay, no toast. */
function inBackground<Answer = Done>(url: string, data: object) {
  return requestClient.request<Answer>({ url, method: 'POST', data, silentFail: true, changes: false, silent401: true, showLoading: false })
}

/** Reports which goods a member looks at, and offers a coupon at the right moment. */
export const behaviorTriggerApi = {
  reportGoodsEvent: (event: GoodsEvent) =>
    inBackground(
      '/behavior/goods-event',
      filled(event, {
        product_id: 0,
        item_source: '',
        merchant_id: 0,
        event_type: 'view',
        duration: 0,
        search_keyword: '',
        session_id: '',
        from_page: '',
      }),
    ),
  evaluateBehaviorTrigger: (context: TriggerContext) =>
    inBackground<TriggerDecision | { data: TriggerDecision }>(
      '/marketing/behavior-trigger/evaluate',
      filled(context, {
        scene: '',
        product_id: 0,
        item_source: '',
        merchant_id: 0,
        brand_id: 0,
        category_id: 0,
        search_keyword: '',
        session_id: '',
        from_page: '',
      }),
    ),
  /** The one that a member taps and waits for, so an ended session may lead to the login page. */
  grantBehaviorTrigger: (offer: TriggerOffer) =>
    requestClient.request<{ ok: boolean; message?: string }>({
      url: '/marketing/behavior-trigger/grant',
      method: 'POST',
      data: { template_id: offer.template_id, ...filled(offer, { rule_id: 0, scene_key: '' }) },
      silentFail: true,
    }),
  trackBehaviorTrigger: (action: TriggerAction) =>
    inBackground(
      '/marketing/behavior-trigger/track',
      filled(action, {
        action: 'show',
        scene_key: '',
        rule_id: 0,
        template_id: 0,
        product_id: 0,
        category_id: 0,
        brand_id: 0,
        from_page: '',
        duration: 0,
      }),
    ),
}
