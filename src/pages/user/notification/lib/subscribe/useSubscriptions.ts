/** Which messages WeChat may bring, and how the phone tells of news. */
import { onShow } from '@dcloudio/uni-app'
import { computed, reactive, ref } from 'vue'
import { extractList } from '@/api/helpers'
import type { ServerTemplate } from '@/api/modules/subscribe/types'
import { subscribeApi as api, type OaBindQr, type PushHours } from '@/api/modules/subscribe'
import { useAction } from '@/composables/useAction'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { noticeDialog, showToast } from '@/utils/dialog'
import { flagIn, numberOf, presentIn, rowsOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { isRefusal, whileLoading, type ApiRequestError } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'
import { mergeSubscribeTopics, type SubscribeTopicRow } from './topics'

const say = textsOf('notificationSubscribePage')

/** The page that comes back has drawn itself by then. */
const AFTER_SHOW_MS = 200

/** A server that says no has none. Without a connection nobody knows. */
const orNone = <Answer,>(answer: Promise<Answer>): Promise<Answer | undefined> =>
  answer.catch((error: ApiRequestError) => {
    if (error.bizCode === undefined && !isRefusal(error)) throw error
    return undefined
  })

export function useSubscriptions() {
  const rows = ref<SubscribeTopicRow[]>([])
  const loading = ref(true)
  /** Topics whose switch is on its way to the server. */
  const changing = ref<string[]>([])
  /** Without an answer nobody knows whether there is an account. */
  const account = reactive({ isKnown: false, following: false, qrReady: false, reason: '', image: '' })
  const hours = reactive({ dnd: false, start: '22:00', end: '08:00', sound: true, vibrate: true })
  /** What the member has changed and not saved stays when the page is shown again. */
  let isChanged = false

  function takeHours(saved: Partial<PushHours>): void {
    hours.dnd = saved.dnd_mode === undefined ? hours.dnd : flagIn(saved, 'dnd_mode')
    hours.start = saved.dnd_start_time || hours.start
    hours.end = saved.dnd_end_time || hours.end
    if (presentIn(saved, 'sound_enabled') !== undefined) hours.sound = flagIn(saved, 'sound_enabled')
    if (presentIn(saved, 'vibrate_enabled') !== undefined) hours.vibrate = flagIn(saved, 'vibrate_enabled')
  }

  /** Without them the known topics stand there, unless the page shows more already. */
  const readTemplates = () =>
    orNone(api.getSubscribeTemplates()).catch((error: unknown) => {
      if (rows.value.some(({ tmpl_id }) => tmpl_id)) throw error
      return undefined
    })

  /** A late answer still counts. */
  const patience = useLoadTimeout({ onTimeout: () => (loading.value = false) })

  async function load(): Promise<void> {
    loading.value = true
    patience.arm()
    try {
      const [saved, templates] = await Promise.all([orNone(api.getSubscribeSettings()), readTemplates()])
      const topics = mergeSubscribeTopics(Array.isArray(saved?.settings) ? saved.settings : [], extractList<ServerTemplate>(templates))
      // A switch that is being moved stands where the member has put it.
      rows.value = topics.map((topic) => rows.value.find(({ id }) => id === topic.id && changing.value.includes(id)) ?? topic)
      if (saved && !isChanged) takeHours(saved)
    } catch (error) {
      // What is on would look off, and be saved so: without an answer the page shows what it had, or that nothing came.
      logger.error('加载订阅设置失败:', error)
      if (rows.value.length) showToast(t('common.loadFailed'))
    }
    patience.clear()
    loading.value = false
  }

  async function loadAccount(): Promise<void> {
    try {
      const answer = (await api.getOaBindQr()) as OaBindQr & { data?: OaBindQr }
      const { following, qr_ready, reason, qr_image } = answer.data ?? answer
      Object.assign(account, {
        isKnown: true,
        following: !!following,
        qrReady: !!qr_ready,
        reason: reason ?? '',
        image: resolveImageUrl(qr_image),
      })
    } catch (error) {
      logger.warn('[subscribe] 服务号关注码加载失败', error)
      account.qrReady = false
    }
  }

  const { later } = usePageTimers()
  onShow(() => {
    later(AFTER_SHOW_MS, () => {
      void load()
      void loadAccount()
    })
  })

  const code = computed(() => (account.following ? '' : account.image))
  const hint = computed(() =>
    account.qrReady ? '' : account.reason || (code.value || account.following || !account.isKnown ? '' : say('noCode')),
  )

  /** How many messages one yes is good for, only the server knows. */
  async function readQuota(row: SubscribeTopicRow): Promise<void> {
    const saved = await api.getSubscribeSettings().catch(() => undefined)
    const setting = rowsOf(saved?.settings).find(({ tmpl_id }) => String(tmpl_id).trim() === row.tmpl_id)
    if (setting) row.quota = numberOf(setting.quota)
  }

  async function toggle(row: SubscribeTopicRow, isOn: boolean): Promise<void> {
    if (changing.value.includes(row.id)) return
    if (!row.tmpl_id) return showToast(say('notOpen'))
    changing.value = [...changing.value, row.id]
    row.subscribed = isOn
    try {
      await api.updateSubscribeSettings({ settings: [{ tmpl_id: row.tmpl_id, enabled: isOn ? 1 : 0 }] })
      if (isOn) void Promise.all([readQuota(row), tellOn()])
    } catch (error) {
      logger.warn(isOn ? '[subscribe] 开启失败' : '[subscribe] 停用失败', error)
      row.subscribed = !isOn
      showToast(say(isOn ? 'onFailed' : 'offFailed'))
    } finally {
      changing.value = changing.value.filter((id) => id !== row.id)
    }
  }

  function tellOn(): unknown {
    if (account.following) return showToast(say('onToWechat'))
    return noticeDialog({
      title: say('unbound'),
      note: say(code.value ? 'unboundNote' : 'unboundNoCode'),
      ok: say('known'),
    })
  }

  function set(change: Partial<typeof hours>): void {
    isChanged = true
    Object.assign(hours, change)
  }

  const { busy: saving, run: save } = useAction(async () => {
    let isSaved = false
    try {
      await whileLoading(say('saving'), () =>
        api.updateSubscribeSettings({
          settings: rows.value
            .filter(({ tmpl_id }) => tmpl_id)
            .map(({ tmpl_id, scene, subscribed }) => ({ tmpl_id, scene, enabled: subscribed })),
          dnd_mode: hours.dnd,
          dnd_start_time: hours.start,
          dnd_end_time: hours.end,
          sound_enabled: hours.sound,
          vibrate_enabled: hours.vibrate,
        }),
      )
      isSaved = true
      isChanged = false
    } catch (error) {
      logger.error('保存订阅设置失败:', error)
    }
    showToast(say(isSaved ? 'saved' : 'saveFailed'), { done: isSaved })
  })

  return { rows, loading, load, account, code, hint, hours, changing, saving, toggle, set, save }
}
