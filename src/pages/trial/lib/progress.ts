/** The way of a trial, from applying to the end, as the member's pages show it. */
import type { Step } from '@/components/common/StepList.vue'
import { t } from '@/utils/i18n'
import { keysOf } from '@/utils/tables'

const STEPS = ['applied', 'approved', 'received', 'reported', 'done'] as const

/** The step that a member stands at; a rejected application never got past the first. */
const AT = { pending: 0, rejected: 0, approved: 1, in_progress: 2, submitted: 3, completed: 4 } as const

const STANDS = keysOf(AT)

/** Counted from 0, and -1 for who has not applied or still has to pay. */
export const stepAt = (status = ''): number => {
  const knownStand = STANDS.find((stand) => stand === status)
  return knownStand ? AT[knownStand] : -1
}

export const trialSteps = (): Step[] => STEPS.map((step) => ({ title: t(`trialProgress.steps.${step}`) }))

export const progressText = (status = ''): string => t(`trialProgress.status.${STANDS.find((stand) => stand === status) ?? 'none'}`)
