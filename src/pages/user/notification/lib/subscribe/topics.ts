/** What WeChat can tell a member, from the server's templates and what the member has chosen of them. */
import type { ServerTemplate } from '@/api/modules/subscribe/types'
import type { SubscribeSettingsRecord } from '@/api/modules/subscribe'
import { hasOwn } from '@/utils/fields'
import { t, sayIfKnown } from '@/utils/i18n'

export interface SubscribeTopicRow {
  id: string
  scene: string
  /** Empty for what can't be sent yet. */
  tmpl_id: string
  title: string
  desc: string
  icon: string
  ground: string
  subscribed: boolean
  quota: number
}

/** The icon of each known topic, and the ground it stands on. */
export const SUBSCRIBE_TOPIC_STYLES: Record<string, [icon: string, ground: string]> = {
  'order.paid': ['cart', 'sand'],
  'order.shipped': ['paperplane', 'sky'],
  'task.completed': ['checkbox', 'moss'],
  'task.audit': ['compose', 'plum'],
  'integral.changed': ['wallet', 'sand'],
  'activity.changed': ['calendar', 'clay'],
  'level.changed': ['medal', 'pond'],
  'member.upgraded': ['vip', 'sand'],
  'subscription.activated': ['star', 'plum'],
  'coupon.expiring': ['gift', 'clay'],
  'dining.reservation_confirmed': ['calendar', 'moss'],
  'queue.called': ['notification', 'sky'],
  'dining.called': ['notification', 'clay'],
  'dining.overdue': ['info', 'plum'],
  'dining.remind': ['sound', 'pond'],
}

const textOf = (value: unknown) => String(value ?? '').trim()

export function mergeSubscribeTopics(
  settings: SubscribeSettingsRecord['settings'],
  templates: Partial<ServerTemplate>[],
): SubscribeTopicRow[] {
  const saved = new Map(settings.filter(({ tmpl_id }) => tmpl_id).map((entry) => [textOf(entry.tmpl_id), entry]))
  const source = templates.length ? templates : Object.keys(SUBSCRIBE_TOPIC_STYLES).map((scene): Partial<ServerTemplate> => ({ scene }))
  const rows = new Map<string, SubscribeTopicRow>()
  for (const entry of source) {
    const scene = textOf(entry.scene || entry.type)
    const tmpl_id = textOf(entry.tmpl_id)
    if (!scene || rows.has(tmpl_id || scene)) continue
    const isKnown = hasOwn(SUBSCRIBE_TOPIC_STYLES, scene)
    const [icon, ground] = isKnown ? SUBSCRIBE_TOPIC_STYLES[scene]! : ['notification', 'sand']
    const name = scene.replaceAll('.', '_')
    const { enabled, quota } = saved.get(tmpl_id) ?? {}
    rows.set(tmpl_id || scene, {
      id: scene,
      scene,
      tmpl_id,
      icon: icon!,
      ground: ground!,
      title: entry.title || sayIfKnown(`subscribeTopics.${name}`, scene),
      desc: sayIfKnown(`subscribeTopicNotes.${name}`, t('notificationSubscribePage.other')),
      subscribed: Number(enabled) === 1,
      quota: Number(quota) || 0,
    })
  }
  return [...rows.values()]
}
