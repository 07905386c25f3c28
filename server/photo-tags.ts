/** Photos tell where and when they were taken. Whoever sees one here need not learn where its owner lives. */

const START_OF_PICTURE = 0xda
/** Camera and position, and what programs write about a picture. */
const TELLING = [0xe1, 0xed]

/** All that remains of the tags: which side is up. */
function sideUp(orientation: number): Buffer {
  const tags = Buffer.from('ffe10022457869660000' + '4d4d002a00000008' + '000101120003000000010000000000000000', 'hex')
  tags.writeUInt16BE(orientation, 28)
  return tags
}

/** The picture itself stays as it is, bit for bit. */
export function withoutTags(jpeg: Buffer, orientation = 1): Buffer {
  const kept = [jpeg.subarray(0, 2), ...(orientation > 1 ? [sideUp(orientation)] : [])]
  let at = 2
  while (jpeg[at] === 0xff && jpeg[at + 1] !== START_OF_PICTURE && at + 4 <= jpeg.length) {
    // Between two parts may lie any number of these.
    if (jpeg[at + 1] === 0xff) {
      at += 1
      continue
    }
    const end = at + 2 + jpeg.readUInt16BE(at + 2)
    if (!TELLING.includes(jpeg[at + 1]!)) kept.push(jpeg.subarray(at, end))
    at = end
  }
  return Buffer.concat([...kept, jpeg.subarray(at)])
}
