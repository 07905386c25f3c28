/** Route books as their pages read them: every list there, figures as numbers, however the answer writes and wraps them. */
import { bodyOf, extractList } from '@/api/helpers'
import type { CitywalkGuide } from '@/api/modules/citywalk'
import type { BookComment, BookFigures, BookPicture, PdfStatus, RouteBook, RouteBookStop, ServicePlace } from '@/api/modules/route-book'
import { encrypted } from '@/subjects/walks/encrypted'
import { countIn, figureIn, flagIn, numberIn, numberOf, recordOf, rowsOf, textIn, textOf, type Foreign } from '@/utils/fields'

/** What opens a book has several names. */
const withKey = (book: Foreign<CitywalkGuide>): CitywalkGuide => ({
  ...(book as CitywalkGuide),
  guide_key: textIn(book, 'guide_key', 'key', 'id'),
  issue_no: countIn(book, 'issue_no', 'vol'),
})

export const booksIn = (answer: unknown): CitywalkGuide[] => rowsOf(encrypted(extractList<CitywalkGuide>(answer))).map(withKey)

/** Nothing in place of `null`, so that what isn't there has its usual look. */
const numberIfTold = (value: unknown): number | undefined => (value === undefined || value === null ? undefined : numberOf(value))
const picturesIn = (list: unknown): BookPicture[] => (Array.isArray(list) ? (list as BookPicture[]).filter(Boolean) : [])

const stopOf = (stop: Foreign<RouteBookStop>, index: number): RouteBookStop => ({
  seq: numberIn(stop, 'seq') || index + 1,
  kind: textIn(stop, 'kind'),
  name: textIn(stop, 'name'),
  lat: numberIn(stop, 'lat'),
  lng: numberIn(stop, 'lng'),
  spot_id: numberIn(stop, 'spot_id'),
  photos: picturesIn(stop.photos),
  photo: textIn(stop, 'photo'),
})
const placeOf = (place: Foreign<ServicePlace>): ServicePlace => ({
  id: numberIn(place, 'id'),
  name: textIn(place, 'name'),
  dist_m: figureIn(place, 'dist_m'),
  kind: textIn(place, 'kind'),
  zone_key: textIn(place, 'zone_key'),
  avg_price: numberIfTold(place.avg_price),
  reviews: numberIfTold(place.reviews),
})

const commentOf = (comment: Foreign<BookComment>): BookComment => ({
  id: numberIn(comment, 'id'),
  user_id: numberIn(comment, 'user_id'),
  nickname: textIn(comment, 'nickname'),
  avatar: textIn(comment, 'avatar'),
  time: textIn(comment, 'time'),
  rating: figureIn(comment, 'rating'),
  content: textIn(comment, 'content'),
  images: rowsOf(comment.images).map((image) => ({ url: textIn(image, 'url'), cat: textIn(image, 'cat') })),
  tip_egg: numberIn(comment, 'tip_egg'),
  quote: (comment.quote as BookComment['quote'] | undefined) ?? null,
})
/** What an answer leaves out is nothing. */
export const figuresOf = (figures: Foreign<BookFigures>): BookFigures => ({
  view: numberIn(figures, 'view'),
  fav: numberIn(figures, 'fav'),
  download: numberIn(figures, 'download'),
  score: numberIn(figures, 'score'),
  rated: numberIn(figures, 'rated'),
  helpful: numberIn(figures, 'helpful'),
  unhelpful: numberIn(figures, 'unhelpful'),
  tip_egg: numberIn(figures, 'tip_egg'),
  comments: rowsOf(figures.comments).map(commentOf),
})

export function routeBookOf(answer: RouteBook | { data?: RouteBook }): RouteBook {
  const book = encrypted(bodyOf(answer)) as Foreign<RouteBook>
  const services = recordOf(book.services)
  const social = recordOf(book.social)
  return {
    ...withKey(book),
    stops: rowsOf(book.stops).map(stopOf),
    tips: recordOf(book.tips) as RouteBook['tips'],
    services: {
      rest: rowsOf(services.rest).map(placeOf),
      eat: rowsOf(services.eat).map(placeOf),
      wc: rowsOf(services.wc).map(placeOf),
      park: rowsOf(services.park).map(placeOf),
    },
    gallery: picturesIn(book.gallery),
    social: { ...figuresOf(social), fav_on: flagIn(social, 'fav_on') },
  }
}

/** An answer that says nothing means that nobody has made the PDF yet. */
export function pdfStatusOf(answer: unknown): PdfStatus {
  const status = bodyOf(answer as PdfStatus | null)
  const pages = (Array.isArray(status.pages) ? status.pages : []).map((page) => textOf(page)).filter(Boolean)
  return {
    status: numberIn(status, 'status'),
    pages,
    page_count: numberIn(status, 'page_count') || pages.length,
    url: textIn(status, 'url'),
    err: textIn(status, 'err'),
  }
}
