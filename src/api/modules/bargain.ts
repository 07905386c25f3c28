import { requestClient } from '@/utils/request'

/** A product whose price friends may bring down. Money is in yuan. */
export interface BargainProduct {
  id: number
  image: string
  name: string
  price: number | string
  originalPrice: number | string
  /** In percent. */
  progress: number
  /** What is still to be cut. */
  remain: number | string
  helpers: number
}

export const bargainApi = {
  getProducts: () => requestClient.get<{ list?: BargainProduct[] }>('/bargain/products'),
}
