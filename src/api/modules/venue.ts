import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Places where a scan starts a paid use. */
export const venueApi = {
  getVenueDetail: (venueId: Id) => requestClient.get('/venue/detail', { id: venueId }),
  endVenueScan: (body: object) => requestClient.post('/venue-scan/end', body),
}
