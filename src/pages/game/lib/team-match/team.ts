import type { TextKey } from '@/utils/i18n'

/** The member's team and those it competes with. All but the member are made up, and say so. */
export const TEAMMATES = [
  { id: 1, name: 'teamMatchPage.mate1', colour: '#F5A623' },
  { id: 2, name: 'teamMatchPage.mate2', colour: '#2C7A6D' },
  { id: 3, name: 'teamMatchPage.mate3', colour: '#7C3AED' },
  { id: 4, name: 'teamMatchPage.mate4', colour: '#2563EB' },
] as const

export interface Team {
  id: number
  name: TextKey
  /** Nothing while the server has not told it. */
  score?: number
  isOwn?: boolean
}

const OTHERS: Team[] = [
  { id: 1, name: 'teamMatchPage.team1', score: 8560 },
  { id: 2, name: 'teamMatchPage.team2', score: 7230 },
  { id: 4, name: 'teamMatchPage.team4', score: 2100 },
  { id: 5, name: 'teamMatchPage.team5', score: 1890 },
]

/** By score; an own team without one is last. */
export const rankTeams = (score?: number): Team[] =>
  [...OTHERS, { id: 3, name: 'teamMatchPage.ownTeam' as const, score, isOwn: true }].sort(
    (one, other) => (other.score ?? -1) - (one.score ?? -1),
  )
