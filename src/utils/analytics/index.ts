/** What members look at and tap, gathered for the recommendations. It waits its turn and never disturbs. */
import { ref } from 'vue'
import { onAppHide, onAppLaunch, onAppShow } from '@/utils/app-hooks'
import { getPlatformName } from '@/utils/build-env'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { registerLazyModule } from '@/utils/lazy-modules'
import { logger } from '@/utils/log'
import { requestClient } from '@/utils/request'

export const ANALYTICS_EVENTS = {
  PAGE_VIEW: 'page_view',
  PAGE_STAY_TIME: 'page_stay_time',
  BUTTON_CLICK: 'button_click',
  TAB_SWITCH: 'tab_switch',
  SCROLL_ACTION: 'scroll_action',
  APP_START: 'app_start',
  APP_BACKGROUND: 'app_background',
  APP_FOREGROUND: 'app_foreground',
} as const

type Properties = Record<string, unknown>
export interface AnalyticsEvent {
  event_name: string
  timestamp: number
  session_id: string
  properties: Properties
}
export interface BehaviorRecord {
  behavior_type: 'view' | 'click'
  target_type: 'content'
  target_id: string
  extra_data: Properties
  timestamp: number
}

const SESSION_KEY = 'analytics_session_id'
const FLUSH_INTERVAL_MS = 30000
const FLUSH_AT = 10
const APP_VERSION = '1.0.0'

/** The events that the server takes, and the property that names their target. */
const REPORTED: Record<string, [BehaviorRecord['behavior_type'], string]> = {
  [ANALYTICS_EVENTS.PAGE_VIEW]: ['view', 'page_name'],
  [ANALYTICS_EVENTS.BUTTON_CLICK]: ['click', 'button_name'],
}

function platformName(): string {
  try {
    return getPlatformName() || 'unknown'
  } catch (error) {
    logger.warn('获取平台信息失败:', error)
    return 'unknown'
  }
}

export class AnalyticsTracker {
  eventQueue: AnalyticsEvent[] = []
  isOnline = ref(true)
  sessionStartTime = Date.now()
  currentPage: string | null = null
  pageEnterTime: number | null = null

  init(): void {
    this.setupNetworkListener()
    this.trackAppLifecycle()
    this.startHeartbeat()
  }

  setupNetworkListener(): void {
    uni.onNetworkStatusChange(({ isConnected }) => {
      this.isOnline.value = isConnected
      if (isConnected) void this.flushEvents()
    })
  }

  trackAppLifecycle(): void {
    this.trackEvent(ANALYTICS_EVENTS.APP_START, { timestamp: Date.now(), platform: platformName(), app_version: APP_VERSION })
    onAppHide(() => this.trackEvent(ANALYTICS_EVENTS.APP_BACKGROUND, { stay_duration: Date.now() - this.sessionStartTime }))
    onAppShow(() => {
      this.sessionStartTime = Date.now()
      this.trackEvent(ANALYTICS_EVENTS.APP_FOREGROUND, { timestamp: this.sessionStartTime })
    })
  }

  startHeartbeat(): void {
    setInterval(() => {
      if (this.isOnline.value) void this.flushEvents()
    }, FLUSH_INTERVAL_MS)
  }

  trackPageView(page: string, properties: Properties = {}): void {
    const now = Date.now()
    if (this.currentPage && this.pageEnterTime)
      this.trackEvent(ANALYTICS_EVENTS.PAGE_STAY_TIME, { page_name: this.currentPage, duration: now - this.pageEnterTime, ...properties })
    this.trackEvent(ANALYTICS_EVENTS.PAGE_VIEW, { page_name: page, ...properties })
    this.currentPage = page
    this.pageEnterTime = now
  }

  trackButtonClick(button: string, properties: Properties = {}): void {
    this.trackEvent(ANALYTICS_EVENTS.BUTTON_CLICK, { button_name: button, ...properties })
  }

  trackTabSwitch(from: string, to: string): void {
    this.trackEvent(ANALYTICS_EVENTS.TAB_SWITCH, { from_tab: from, to_tab: to })
  }

  trackScroll(page: string, scrollTop: number, properties: Properties = {}): void {
    this.trackEvent(ANALYTICS_EVENTS.SCROLL_ACTION, { page_name: page, scroll_top: scrollTop, ...properties })
  }

  trackEvent(name: string, properties: Properties = {}): void {
    this.eventQueue.push({
      event_name: name,
      timestamp: Date.now(),
      session_id: this.getSessionId(),
      properties: { ...properties, page_name: properties.page_name || this.currentPage },
    })
    if (this.isOnline.value && this.eventQueue.length >= FLUSH_AT) void this.flushEvents()
  }

  /** What could not be sent goes with the next batch, in front. */
  async flushEvents(): Promise<void> {
    const batch = this.eventQueue.splice(0)
    if (batch.length) await this.sendToAnalyticsServer(batch).catch(() => void this.eventQueue.unshift(...batch))
  }

  async sendToAnalyticsServer(events: AnalyticsEvent[]): Promise<void> {
    const behaviors = events.map((event) => this.convertToBehaviorFormat(event)).filter(Boolean)
    if (!behaviors.length) return
    try {
      await requestClient.request({
        url: '/recommendations/behavior/batch',
        method: 'POST',
        data: { behaviors },
        silent401: true,
        silentFail: true,
        changes: false,
        showLoading: false,
      })
    } catch (error) {
      logger.error('❌ 发送埋点数据失败:', error)
      throw error
    }
  }

  convertToBehaviorFormat({ event_name, timestamp, session_id, properties }: AnalyticsEvent): BehaviorRecord | null {
    const report = REPORTED[event_name]
    if (!report) return null
    const [behavior_type, target] = report
    return {
      behavior_type,
      target_type: 'content',
      target_id: String(properties?.[target] || 'unknown'),
      extra_data: { ...properties, session_id, event_name },
      timestamp: timestamp || Date.now(),
    }
  }

  getSessionId(): string {
    const stored = readStorageSafe(SESSION_KEY, '')
    const id = stored || this.generateSessionId()
    if (!stored) writeStorageSafe(SESSION_KEY, id)
    return id
  }

  generateSessionId = () => `sess_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`

  getUserBehaviorStats() {
    return {
      total_events: this.eventQueue.length,
      is_online: this.isOnline.value,
      current_page: this.currentPage,
      session_duration: Date.now() - this.sessionStartTime,
    }
  }
}

export const analytics = new AnalyticsTracker()

registerLazyModule('analytics', analytics)
onAppLaunch(() => analytics.init())
