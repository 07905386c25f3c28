/** What the dressed duck looks like: one finished picture, or the duck and each piece that it wears, to be laid on each other. */
import { siteRoot } from '@/utils/server-address'
import { wornPieces } from './wardrobe'

const ASSETS = `${siteRoot}/statics/style2-look/`

export interface Look {
  /** The piece in each slot. */
  slots?: Record<string, unknown>
  render_image?: string
}

/** A picture that the host keeps on the device has an address of its own. */
export function resolveLookImage(address?: string): string {
  const text = address?.trim() ?? ''
  return !text || /^(https?|wxfile):\/\//i.test(text) ? text : `${siteRoot}${text.startsWith('/') ? '' : '/'}${text}`
}

export const lookPictures = (look?: Look): string[] =>
  look?.render_image
    ? [resolveLookImage(look.render_image)]
    : [`${ASSETS}base.png`, ...wornPieces(look?.slots).map((piece) => `${ASSETS}layer_${piece}.png`)]

/** The picture of the first piece in the same slot: some servers have it alone. */
export const firstOfSlot = (picture: string): string => picture.replace(/_0\d\.png$/, '.png')

/** A piece by itself. */
export const cardPicture = (file: string): string => `${ASSETS}cards/${file}`
export const slotPicture = (file: string): string => firstOfSlot(`${ASSETS}layer_${file}`)
