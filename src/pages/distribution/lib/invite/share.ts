import { showToast } from '@/utils/dialog'
import { openAppShare, type SharePayload } from '@/subjects/share/payload'

/** Shares where the app may do so itself. The host of a mini program shares by its own menu, and `hint` says where that is. */
export function shareOrPoint(hint: string, payload?: Partial<SharePayload>): void {
  // #ifdef MP
  showToast(hint)
  // #endif
  // #ifndef MP
  openAppShare(payload)
  // #endif
}
