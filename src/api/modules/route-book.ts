import type { CitywalkGuide, TransitPlan } from '@/api/modules/citywalk'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** An address alone, or with what is written below it. Pictures of one `grp` show the same thing. */
export type BookPicture = string | { url: string; cap?: string; grp?: string }

export interface RouteBookStop {
  seq: number
  kind: string
  name: string
  lat: number
  lng: number
  spot_id?: number
  photos?: BookPicture[]
  /** Shown where there are no photos. */
  photo?: string
}
export type BookService = 'rest' | 'eat' | 'wc' | 'park'
export interface ServicePlace {
  id: number
  name: string
  /** To the nearest stop. */
  dist_m?: number
  kind?: string
  zone_key?: string
  /** In yuan, for one person. */
  avg_price?: number
  reviews?: number
}

export interface BookComment {
  id: number
  user_id: number
  nickname: string
  avatar: string
  time: string
  /** 1 was of help, 0 was not. */
  rating?: number
  content: string
  images: { url: string; cat: string }[]
  tip_egg: number
  quote: { nickname: string; content: string } | null
}
/** How a book stands with its readers. */
export interface BookFigures {
  view: number
  fav: number
  download: number
  /** In percent, how many found it of help. */
  score: number
  rated: number
  helpful: number
  unhelpful: number
  tip_egg: number
  comments: BookComment[]
}

export interface RouteBook extends CitywalkGuide {
  stops: RouteBookStop[]
  tips: Record<string, string>
  services: Record<BookService, ServicePlace[]>
  gallery: BookPicture[]
  social: BookFigures & { fav_on: boolean }
}

/** 2: ready. 3: failed. 0 and -1: nobody has made it yet. Else it is on its way. */
export interface PdfStatus {
  status: number
  /** A picture for each page. */
  pages: string[]
  page_count: number
  url: string
  err?: string
}

export interface NewBookComment {
  rating: number
  content: string
  tip_egg: number
  quote_id: number
  images: { url: string; cat: string }[]
}

const of = (key: string, what = '') => encodePath`/citywalk/guide/${key}` + what
/** The page itself says what went wrong. */
const quiet = { silentFail: true, silent401: true, showLoading: false }

/** City walks that we publish: the book, its PDF, and what its readers say. */
export const routeBookApi = {
  /** `isVisit` counts as one who looked at it. */
  getRouteBook: (key: string, isVisit = true) =>
    requestClient.request<RouteBook>({
      url: of(key),
      data: isVisit ? { track_view: 1 } : {},
      silentFail: true,
      silent401: true,
      timeout: 15000,
    }),
  getRouteBookTransit: (key: string, from: { lat: number; lng: number }) =>
    requestClient.request<TransitPlan>({ url: of(key, '/transit'), data: from, silentFail: true }),
  getPdfStatus: (key: string) => requestClient.request<PdfStatus>({ url: of(key, '/pdf-status'), timeout: 12000, ...quiet }),
  makePdf: (key: string) => requestClient.request<PdfStatus>({ url: of(key, '/pdf'), method: 'POST', timeout: 20000, ...quiet }),
  countDownload: (key: string) =>
    requestClient.request<{ count: number }>({ url: of(key, '/download'), method: 'POST', timeout: 12000, ...quiet }),
  toggleFavorite: (key: string) =>
    requestClient.request<{ count: number; on: boolean }>({ url: of(key, '/fav'), method: 'POST', timeout: 12000, showLoading: false }),
  comment: (key: string, comment: NewBookComment & { idempotency_key: string }) =>
    requestClient.request<BookFigures & { reward_egg: number; reward_paid: boolean }>({
      url: of(key, '/comment'),
      method: 'POST',
      data: comment,
      timeout: 15000,
      showLoading: false,
    }),
}
