/** Whoever opens a store or a brand holds a ticket for it, which the member claims at once, or when they come back logged in. */
import { squareApi } from '@/api/modules/square'
import { getAccessToken } from '@/utils/auth'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

export const VENUE_SCAN_TICKET_KEY = 'velquor_scan_ticket'

export type ScanType = 'store' | 'table'

/** Nobody waits for this, and nobody hears of it when it fails. */
export async function startScanTicketFlow(scanType: ScanType, storeId: number, brandId = 0): Promise<void> {
  try {
    const answer: { ticket?: string; data?: { ticket?: string } } | undefined = await squareApi.requestScanTicket({
      scan_type: scanType || 'store',
      brand_id: brandId,
      merchant_id: 0,
      store_id: storeId,
    })
    const ticket = answer?.data?.ticket || answer?.ticket
    if (ticket) writeStorageSafe(VENUE_SCAN_TICKET_KEY, String(ticket))
  } catch {
    // An earlier ticket may still wait.
  }
  await claimScanTicket()
}

/** For a page that comes back after a login, too: the next ticket would take the place of this one. */
export async function claimScanTicket(): Promise<void> {
  const ticket = readStorageSafe(VENUE_SCAN_TICKET_KEY, '')
  if (!ticket || !getAccessToken()) return
  await squareApi.claimScanTicket(String(ticket)).then(
    () => removeStorageSafe(VENUE_SCAN_TICKET_KEY),
    () => {},
  )
}
