/** How a member stands against the marks of the creator programme. */
import type { CreatorEligibility } from '@/api/modules/daren'
import { numberOf } from '@/utils/fields'

export interface Standing {
  fans: number
  contents: number
  likes: number
  thresholds: { min_fans: number; min_content: number; min_likes: number }
  /** The platform invited the member: only the real name counts. */
  isInvited: boolean
  isVerified: boolean
  /** The server says so itself, whatever the marks are. */
  isEligible: boolean
}
export type Mark = 'fans' | 'contents' | 'likes'

const BUILT_IN = { min_fans: 500, min_content: 300, min_likes: 800 }
const NAMES = { fans: 'min_fans', contents: 'min_content', likes: 'min_likes' } as const

export const firstStanding = (): Standing => ({
  fans: 0,
  contents: 0,
  likes: 0,
  thresholds: { ...BUILT_IN },
  isInvited: false,
  isVerified: false,
  isEligible: false,
})

/** What the answer leaves out of the thresholds stays as it was. */
export function standingAfter(knownStanding: Standing, answer: CreatorEligibility): Standing {
  const sent = Object.entries(answer.apply_requirements ?? {})
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => [name, numberOf(value)])
  return {
    fans: numberOf(answer.current_followers),
    contents: numberOf(answer.current_content),
    likes: numberOf(answer.current_likes),
    thresholds: { ...knownStanding.thresholds, ...Object.fromEntries(sent) },
    isInvited: answer.invite_fast_track === true,
    isVerified: answer.is_realname_verified === true,
    isEligible: !!answer.eligible,
  }
}

/** The figure has to be above it: 500 fans do not meet a threshold of 500. */
export const thresholdOf = ({ thresholds }: Standing, mark: Mark): number => thresholds[NAMES[mark]] || BUILT_IN[NAMES[mark]]

export const marksOf = (standing: Standing) =>
  (['fans', 'contents', 'likes'] as const).map((mark) => {
    const threshold = thresholdOf(standing, mark)
    return {
      mark,
      value: standing[mark],
      threshold,
      isMet: standing[mark] > threshold,
      missing: Math.max(0, threshold + 1 - standing[mark]),
    }
  })

/** What keeps the member from applying, the first thing first. */
export function obstacleOf(standing: Standing, reason: string): { key: 'realname' | Mark | 'reason'; n: number } | undefined {
  if (!standing.isVerified && !standing.isEligible) return { key: 'realname', n: 0 }
  const short = standing.isInvited || standing.isEligible ? undefined : marksOf(standing).find(({ isMet }) => !isMet)
  if (short) return { key: short.mark, n: short.missing }
  return reason.trim() ? undefined : { key: 'reason', n: 0 }
}
