/** Route books as they are printed: once for each version, when the first reader asks. */
import { createHash } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import { REFUSED } from '@/api/codes'
import type { PdfStatus, routeBookApi } from '@/api/modules/route-book'
import { Answer, answers, defineFamily, refuse, type Call, type Database, type RowOf } from '../../family'
import { joinPages } from '../../pdf'
import { once } from '../../pictures/once'
import type { SampleRouteBook } from '../../samples/route-books'
import { pagesOf, printPage } from '../book-pages'
import { bookBy, bookRecord } from '../route-books'

type Print = RowOf<typeof TABLES, 'route_book_print'>

const bookIn = ({ input }: Pick<Call, 'input'>): SampleRouteBook => bookBy(input.text('key'))

/** Of what is printed: another text is another version. */
const versionOf = (db: Database, book: SampleRouteBook) =>
  createHash('sha256')
    .update(JSON.stringify(pagesOf(bookRecord(db, book))))
    .digest('hex')
const printOf = (db: Database, { id }: SampleRouteBook) => db.one<Print>('SELECT * FROM route_book_print WHERE book_id = :id', { id })
const pageUrl = ({ guide_key }: SampleRouteBook, file: string, { printed_at }: Print) => `/route-books/${guide_key}/${file}?v=${printed_at}`

/** Those that are being printed, one after another: a picture takes all the strength that there is. */
const printing = new WeakMap<Database, Map<number, Promise<void>>>()
const isPrinting = (db: Database, { id }: SampleRouteBook) => !!printing.get(db)?.has(id)
/** Those whose last print went wrong, for readers who no longer wait at the press. */
const spoilt = new WeakMap<Database, Set<number>>()

function pdfStatus({ db, origin }: Call, book: SampleRouteBook): PdfStatus {
  const print = printOf(db, book)
  const isReady = !!print && print.version === versionOf(db, book)
  if (!isReady) return { status: isPrinting(db, book) ? 1 : spoilt.get(db)?.has(book.id) ? 3 : 0, pages: [], page_count: 0, url: '' }
  const pages = Array.from({ length: print.pages }, (_, index) => origin + pageUrl(book, `${index + 1}.jpg`, print))
  return { status: 2, pages, page_count: pages.length, url: origin + pageUrl(book, `${book.guide_key}.pdf`, print) }
}

async function print(db: Database, book: SampleRouteBook, now: number): Promise<void> {
  const version = versionOf(db, book)
  const pages: string[] = []
  for (const parts of pagesOf(bookRecord(db, book))) pages.push((await printPage(parts)).toString('base64'))
  db.transaction(() => {
    db.run('DELETE FROM route_book_page WHERE book_id = :id', { id: book.id })
    db.run('DELETE FROM route_book_print WHERE book_id = :id', { id: book.id })
    pages.forEach((picture, index) => db.insert('route_book_page', { book_id: book.id, number: index + 1, picture }))
    db.insert('route_book_print', { book_id: book.id, version, pages: pages.length, printed_at: now })
  })
}

/** The app gives up after 20 seconds, and asks again while a book is on its way. */
const PATIENCE = 10_000

/** Whoever asks for the same book meanwhile waits for the same print. */
async function makePdf(call: Call): Promise<PdfStatus> {
  const { db, now } = call
  const book = bookIn(call)
  const status = pdfStatus(call, book)
  if (status.status === 2) return status
  const queue = printing.get(db) ?? new Map<number, Promise<void>>()
  printing.set(db, queue)
  const failed = spoilt.get(db) ?? new Set<number>()
  spoilt.set(db, failed)
  failed.delete(book.id)
  const running =
    queue.get(book.id) ??
    Promise.allSettled(queue.values())
      .then(() => print(db, book, now))
      .catch((error) => {
        failed.add(book.id)
        throw error
      })
      .finally(() => queue.delete(book.id))
  queue.set(book.id, running)
  await Promise.race([running, wait(PATIENCE, undefined, { ref: false })])
  return pdfStatus(call, book)
}

async function printedFile({ db, input }: Call): Promise<Answer> {
  const book = bookIn({ input })
  const [, number = 0] = /^(\d{1,2})\.jpg$/.exec(input.text('file')) ?? []
  const print = printOf(db, book)
  const pictures = () =>
    db
      .all<{ picture: string }>(
        'SELECT picture FROM route_book_page WHERE book_id = :id AND (:number = 0 OR number = :number) ORDER BY number',
        { id: book.id, number: Number(number) },
      )
      .map(({ picture }) => Buffer.from(picture, 'base64'))
  if (print && input.text('file') === `${book.guide_key}.pdf`)
    return new Answer('application/pdf', await once(`book ${print.version}`, () => joinPages(pictures(), book.title)))
  const [picture] = number ? pictures() : []
  return new Answer('image/jpeg', picture ?? refuse(REFUSED.notThere, '请求的资源不存在', 404))
}

/** `picture` is a JPEG as base64. */
const TABLES = `
  CREATE TABLE route_book_print (book_id INTEGER PRIMARY KEY, version TEXT NOT NULL, pages INTEGER NOT NULL, printed_at INTEGER NOT NULL);
  CREATE TABLE route_book_page (book_id INTEGER NOT NULL, number INTEGER NOT NULL, picture TEXT NOT NULL, PRIMARY KEY (book_id, number))`

export default defineFamily({
  tables: TABLES,
  routes: {
    'GET /citywalk/guide/:key/pdf-status': answers<typeof routeBookApi.getPdfStatus>((call) => pdfStatus(call, bookIn(call))),
    'POST /citywalk/guide/:key/pdf': answers<typeof routeBookApi.makePdf>(makePdf),
  },
  siteRoutes: { 'GET /route-books/:key/:file': printedFile },
})
