/** Documents to keep or print: each page is a picture, so no reader needs our font. */
import { once } from 'node:events'
import { Worker } from 'node:worker_threads'

let last: Promise<unknown> = Promise.resolve()

/** Of PNG and JPEG pictures, as wide as A4, each page as high as its picture asks. One after the other: each takes all of a core for a second. */
export function joinPages(pictures: Buffer[], title: string): Promise<Buffer> {
  const join = async () => {
    const joiner = new Worker(new URL('page-joiner.mjs', import.meta.url), {
      workerData: { pictures, title },
      execArgv: [],
    })
    const [document] = (await once(joiner, 'message')) as [Uint8Array]
    return Buffer.from(document)
  }
  const document = last.then(join, join)
  last = document
  return document
}
