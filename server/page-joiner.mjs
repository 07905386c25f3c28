/** What `pdf.ts` lets do beside the thread that answers everybody. Node starts such a thread only from plain JavaScript. */
import { parentPort, workerData } from 'node:worker_threads'
import { PDFDocument } from 'pdf-lib'

const WIDTH = 595

const document = await PDFDocument.create()
document.setTitle(workerData.title)
for (const picture of workerData.pictures) {
  const image = picture[0] === 0xff ? await document.embedJpg(picture) : await document.embedPng(picture)
  const height = (WIDTH * image.height) / image.width
  document.addPage([WIDTH, height]).drawImage(image, { width: WIDTH, height })
}
parentPort.postMessage(await document.save())
