import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A page of the area, as the server offers it. */
export interface MarketingActivityEntry {
  id: number
  name: string
  desc?: string
  /** Of a picture of the duck's world, or of the icon font. */
  icon?: string
  url: string
  badge?: string
  /** What one does there, as the heading of several. */
  section?: string
}

export interface ActivitySection {
  title: string
  items?: MarketingActivityEntry[]
}

export interface LadderLevel {
  level: number
  threshold: number
  reward_name?: string
  /** "points" are gold eggs. */
  reward_type?: string
  reward_value?: number
}

/** Levels on one running figure of the member. */
export interface LadderRewardConfig {
  config_id?: number
  id?: number
  config_name?: string
  name?: string
  target_type_text?: string
  /** Of a picture of the duck's world. */
  icon?: string
  type?: string
  current_value?: number
  reached_level?: number
  all_completed?: boolean
  next_level?: LadderLevel | null
  levels?: LadderLevel[]
}

export interface EventCheckinDay {
  id: number
  date: string
  time: string
}

/** Something that takes place somewhere, where members check in. */
export interface EventCheckin {
  id: number
  name: string
  description?: string
  timeRange?: string
  today_checked?: boolean
  records?: EventCheckinDay[]
}

export interface ReunionLeg {
  level: number
  /** Gold eggs. */
  points: number
  bonus?: string
  /** Whether the member has its reward, or when it comes. */
  status_text?: string
}

export interface ReunionRules {
  rules?: string[]
  rewards?: ReunionLeg[]
  participants?: number
  countdown?: string
}

export const marketingApi = {
  getActivities: () => requestClient.get<{ list?: MarketingActivityEntry[] }>('/marketing/activities'),
  getActivityCategories: () => requestClient.get<{ sections?: ActivitySection[] }>('/marketing/activity-categories'),
  getLadderRewards: () => requestClient.get<LadderRewardConfig[]>('/ladder-rewards'),
  getEventCheckin: (id: Id) => requestClient.get<EventCheckin>(encodePath`/event-checkin/${id}`),
  getReunionRules: () => requestClient.get<ReunionRules>('/marketing/reunion/rules'),
}
