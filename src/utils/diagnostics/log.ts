/** What the app remembers about its own run: the steps of its start, and what its safety nets did. */
import { twoDigits } from '@/utils/server-time'

const MOST_STAGES = 100
const MOST_EVENTS = 50
const GUARD_LOG_KEY = 'guard_event_log'

const stages: string[] = []

const timeOfDay = (date: Date) => [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':')

export function markLaunchStage(stage: string, detail = ''): void {
  stages.push(`${timeOfDay(new Date())} ${stage}${detail && ` ${detail}`}`)
  if (stages.length > MOST_STAGES) stages.shift()
}

export const getLaunchStages = (): string[] => [...stages]

export interface GuardEvent {
  at: number
  name: string
  detail: string
}

/** Kept in storage, since most of these events end in a restart. */
export function logGuardEvent(name: string, detail = ''): void {
  try {
    const stored: unknown = uni.getStorageSync(GUARD_LOG_KEY)
    const events = Array.isArray(stored) ? (stored as GuardEvent[]) : []
    uni.setStorageSync(GUARD_LOG_KEY, [...events, { at: Date.now(), name, detail }].slice(-MOST_EVENTS))
  } catch {
    /* the log is a help, never a condition */
  }
}
