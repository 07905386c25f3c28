/**
 * One balance of gold eggs on all pages. Each page loads its own; whoever hears a newer one tells the others:
 *   const tellBalance = useBalance((eggs) => { card.points = eggs })
 */
import { watch } from 'vue'
import type { TaskStats } from '@/api/modules/task'
import { userApi } from '@/api/modules/user'
import { useUserStore } from '@/stores/user'
import { accountOf } from '@/subjects/eggs/account'
import { figureIn, type Foreign } from '@/utils/fields'

export function useBalance(show: (eggs: number) => void): (eggs: number) => void {
  const user = useUserStore()
  watch(
    () => user.integralBalance,
    (eggs) => user.isLoggedIn && show(eggs),
  )
  return (eggs) => {
    if (user.isLoggedIn) user.userInfo.available_integral = eggs
  }
}

/** The balance that stands beside the figures of the member's tasks. Where these name none, the account does. */
export const balanceBeside = async (figures: Foreign<TaskStats>): Promise<number | undefined> =>
  figureIn(figures, 'available_points', 'available_integral') ??
  accountOf(await userApi.getUserBalanceSilent().catch(() => undefined)).balance
