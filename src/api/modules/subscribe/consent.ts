/** Asks for the host's messages at the moment they make sense, and not again soon after a no. */
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { within } from '@/utils/within'
import type { ServerTemplate } from './types'

/** What a member does, as `requestSubscribeConsent` takes it. */
export const SUBSCRIBE_SCENES = {
  ORDER_PAY: 'order_pay',
  SIGN_IN: 'sign_in',
  TASK_SUBMIT: 'task_submit',
  ACTIVITY_REGISTER: 'activity_register',
  COUPON_CLAIM: 'coupon_claim',
  MEMBER_UPGRADE: 'member_upgrade',
  DINING_RESERVATION: 'dining_reservation',
  DINING_QUEUE: 'dining_queue',
} as const

/** What may happen later, and be told. */
export const SUBSCRIBE_EVENT_TYPES = {
  ORDER_PAID: 'order.paid',
  ORDER_SHIPPED: 'order.shipped',
  LOGISTICS_UPDATE: 'order.shipped',
  TASK_COMPLETED: 'task.completed',
  TASK_REVIEW: 'task.audit',
  INTEGRAL_CHANGE: 'integral.changed',
  INTEGRAL_EXPIRE: 'integral.changed',
  TRIAL_RESULT: 'trial_result',
  MARKETING: 'activity.changed',
  ACTIVITY_CHANGED: 'activity.changed',
  COUPON_ARRIVED: 'coupon.expiring',
  LEVEL_CHANGED: 'level.changed',
  MEMBER_UPGRADED: 'member.upgraded',
  SUBSCRIPTION_ACTIVATED: 'subscription.activated',
  DINING_RESERVATION: 'dining.reservation_confirmed',
  QUEUE_CALLED: 'queue.called',
  DINING_CALLED: 'dining.called',
  DINING_OVERDUE: 'dining.overdue',
  DINING_REMIND: 'dining.remind',
} as const

const EVENTS_OF = new Map<string, string[]>([
  ['order_pay', ['order.paid', 'order.shipped', 'integral.changed']],
  ['sign_in', ['integral.changed']],
  ['task_submit', ['task.completed', 'task.audit', 'integral.changed']],
  ['activity_register', ['activity.changed', 'coupon.expiring', 'integral.changed']],
  ['coupon_claim', ['coupon.expiring', 'integral.changed', 'activity.changed']],
  ['member_upgrade', ['subscription.activated', 'level.changed', 'member.upgraded']],
  ['dining_reservation', ['dining.reservation_confirmed', 'dining.remind', 'queue.called']],
  ['dining_queue', ['queue.called', 'dining.called', 'dining.overdue']],
])

const COOLDOWN_MS = 43_200_000
const PATIENCE_MS = 3000
/** The host refuses a longer list. */
const MOST_TEMPLATES = 3

export interface SubscribeTemplate {
  tmpl_id: string
  title: string
  scene: string
}
export interface Consent {
  accepted: string[]
  declined: string[]
  banByUser: string[]
}
export interface ConsentResult extends Consent {
  skipped?: true
  reason?: string
}

const nothing = (): Consent => ({ accepted: [], declined: [], banByUser: [] })

let templates: SubscribeTemplate[] = []
let loading: Promise<SubscribeTemplate[]> | undefined

const templateOf = ({ tmpl_id, title, scene, type }: ServerTemplate): SubscribeTemplate => ({
  tmpl_id: String(tmpl_id).trim(),
  title: String(title ?? ''),
  scene: String(scene || type || '').trim(),
})

async function fetchTemplates(): Promise<SubscribeTemplate[]> {
  try {
    const { list } = await requestClient.request<{ list: ServerTemplate[] }>({
      url: '/subscribe/templates',
      silent401: true,
      silentFail: true,
    })
    templates = list.filter((item) => item?.tmpl_id).map(templateOf)
    return templates
  } catch {
    return []
  }
}

/** Pages that will ask call this as they open: the host only listens to a tap, and a request in between loses it. */
export function loadSubscribeTemplates(force = false): Promise<SubscribeTemplate[]> {
  if (!force && templates.length) return Promise.resolve(templates)
  if (force || !loading) {
    const run = fetchTemplates().finally(() => {
      if (loading === run) loading = undefined
    })
    loading = run
  }
  return loading!
}

const cooldownKey = (key: string) => `sub_req_${key}`
export const markSubscribeRequested = (key: string) => writeStorageSafe(cooldownKey(key), Date.now())
export const clearSubscribeCooldown = (key: string) => removeStorageSafe(cooldownKey(key))

/** When the member was last asked in vain, 0 when that is long ago. */
export function getSubscribeCooldown(key: string): number {
  const askedAt = Number(readStorageSafe(cooldownKey(key), 0)) || 0
  return Date.now() - askedAt < COOLDOWN_MS ? askedAt : 0
}

/** The host's prompt. Without one nobody is asked and nothing is accepted. */
export async function requestSubscribeTemplates(ids: string[], key?: string): Promise<Consent> {
  const tmplIds = ids.slice(0, MOST_TEMPLATES)
  try {
    const answer = (await callPlatform('requestSubscribeMessage', { tmplIds })) as unknown as Record<string, string>
    const answered = (...words: string[]) => tmplIds.filter((id) => words.includes(answer[id]!))
    return {
      accepted: answered('accept', 'acceptWithAudio', 'acceptWithAlert'),
      declined: answered('reject'),
      banByUser: answered('ban', 'filter'),
    }
  } catch (error) {
    logger.info('[subscribe] 未弹出订阅消息:', key, error)
    return nothing()
  }
}

async function ask(list: SubscribeTemplate[], action: string, key: string): Promise<ConsentResult> {
  const events = EVENTS_OF.get(action)!
  const ids = [...new Set(list.filter(({ scene }) => events.includes(scene)).map(({ tmpl_id }) => tmpl_id))]
  if (!ids.length) {
    logger.warn('[subscribe] 当前动作未配置微信订阅消息模板:', action, events)
    return { ...nothing(), skipped: true, reason: 'subscribe_templates_not_configured' }
  }
  const consent = await requestSubscribeTemplates(ids, key)
  if (consent.accepted.length) clearSubscribeCooldown(key)
  // Where no prompt opened, nobody has said no.
  else if (consent.declined.length || consent.banByUser.length) markSubscribeRequested(key)
  return consent
}

/** Call it right before the action's own request, and go on whatever it answers. It never fails. */
export function requestSubscribeConsent(action: string, key = action): Promise<ConsentResult> {
  if (!EVENTS_OF.has(action)) return Promise.resolve({ ...nothing(), skipped: true })
  if (getSubscribeCooldown(key)) return Promise.resolve({ ...nothing(), skipped: true, reason: 'cooldown' })
  // With the templates at hand the prompt opens within the tap.
  if (templates.length) return ask(templates, action, key)
  // Nobody waits for a question before what they have just tapped.
  return within(PATIENCE_MS, loadSubscribeTemplates()).then((list) => ask(list ?? [], action, key))
}
