/**
 * One balance of gold eggs on all pages. Each page loads its own; whoever hears a newer one tells the others:
 *   const tellBalance = useBalance((eggs) => { card.points = eggs })
 */
import { watch } from 'vue'
import { useUserStore } from '@/stores/user'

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
