/** How far a commission has come, as a sign in its colours; the server has the words. */
import { COMMISSION } from '@/api/codes/dining-referral'

const inColour = (icon: string, ink: string, ground: string) => ({ icon, style: `color:var(--${ink});background:var(--${ground})` })

const TONES: Record<number, ReturnType<typeof inColour>> = {
  [COMMISSION.available]: inColour('checkbox-filled', 'success-ink', 'success-soft'),
  [COMMISSION.withdrawn]: inColour('checkmarkempty', 'theme-text-2nd', 'fill'),
  [COMMISSION.voided]: inColour('closeempty', 'theme-mute', 'fill'),
  [COMMISSION.manual]: inColour('staff', 'warning-ink', 'warning-soft'),
}
const FROZEN = inColour('clock', 'info-ink', 'info-soft')

export const toneOf = (status: unknown) => TONES[Number(status)] ?? FROZEN
