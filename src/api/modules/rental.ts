import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A thing to rent by the month. Rent and deposit are in gold eggs. */
export interface RentalProduct {
  id: number
  name: string
  description: string
  points: number
  deposit: number
  /** What it costs elsewhere, in yuan a month. */
  originalPrice: number
  brand: string
  spec: string
  minMonths: number
  coverImage: string
  category: string
}

/** A rental, or an offer to lend or borrow gold eggs, which has neither a product nor a monthly price. */
export interface RentalRecord {
  id: number
  product_id: number
  name: string
  points: number
  /** Of the thing; an offer has none. */
  coverImage?: string
  startDate: string
  endDate: string
  status: 'renting' | 'returned' | 'waiting' | 'expired'
  statusText: string
}

export interface RentalOfferRequest {
  type: 'lend' | 'borrow'
  amount: number
  duration: number
  daily_rate: number
  description: string
}

export const rentalApi = {
  getRentalProducts: () => requestClient.get<{ products: RentalProduct[] }>('/integral-rentals'),
  getRentalProduct: (id: Id) => requestClient.get<RentalProduct>(encodePath`/integral-rentals/${id}`),
  getMyRentals: () => requestClient.get<{ records: RentalRecord[] }>('/integral-rentals/my'),
  /** The page says why not. */
  rentProduct: (id: Id, body: { idempotency_key: string }) =>
    requestClient.post<{ id: number; message: string }>(encodePath`/integral-rentals/${id}/rent`, body, false, true),
  /** The caller says why an offer was refused. */
  createRentalOffer: (offer: RentalOfferRequest & { idempotency_key: string }) =>
    requestClient.post<{ id: number; message: string }>('/integral-rentals', offer, false, true),
}
