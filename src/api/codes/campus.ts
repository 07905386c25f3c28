/** What is for verified students alone, for whom the app shows how to become one, and what nobody knows yet. */
export const CAMPUS_REFUSED = {
  notStudent: 70301,
  /** The pass phrase of an event is none, or the event has ended. */
  noPhrase: 70302,
  /** Nobody has looked at what there is around the school. */
  notSurveyed: 40406,
} as const

/** By which the archive of universities sorts them. */
export const UNIVERSITY_LEVELS = ['985', '211', '双一流'] as const
export type UniversityLevel = (typeof UNIVERSITY_LEVELS)[number]
