/** Documents to keep or print: each page is a picture, so no reader needs our font. */

const WIDTH = 595

/** Of PNG and JPEG pictures, as wide as A4, each page as high as its picture asks. */
export async function joinPages(pictures: Buffer[], title: string): Promise<Buffer> {
  // Slow to load, and seldom needed.
  const { PDFDocument } = await import('pdf-lib')
  const document = await PDFDocument.create()
  document.setTitle(title)
  for (const picture of pictures) {
    const image = picture[0] === 0xff ? await document.embedJpg(picture) : await document.embedPng(picture)
    const height = (WIDTH * image.height) / image.width
    document.addPage([WIDTH, height]).drawImage(image, { width: WIDTH, height })
  }
  return Buffer.from(await document.save())
}
