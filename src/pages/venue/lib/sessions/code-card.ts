/** The card that a merchant lays on a table: its name, its number, and the code with which guests begin there. */
import { buildShareLink, shareCodeImage } from '@/subjects/share'
import { drawWhole, loadPicture, type Picture } from '@/subjects/share/canvas'

/** Any phone's camera opens the page, and so does the app's own scanner. Whoever plays there is nobody's invited friend. */
export const loadVenueCode = (id: number) => loadPicture(shareCodeImage(buildShareLink(`/pages/venue/confirm?venue_id=${id}`, '')))

const sizeOf = (side: number) => Math.max(10, Math.round(0.07 * side))

export function cardName(name: string, side: number): string {
  const most = Math.max(6, Math.floor((0.9 * side) / sizeOf(side)))
  return name.length > most ? `${name.slice(0, most)}…` : name
}

export function drawCodeCard(
  context: UniApp.CanvasContext,
  side: number,
  { name, id, code }: { name: string; id: number; code?: Picture },
): void {
  context.setFillStyle('#ffffff')
  context.fillRect(0, 0, side, side)
  context.setFillStyle('#333333')
  context.setFontSize(sizeOf(side))
  context.setTextAlign('center')
  // Without a code the card tells the name and the number alone.
  const [nameAt, idAt] = code ? [0.11, 0.2] : [0.45, 0.575]
  context.fillText(cardName(name, side), side / 2, nameAt * side)
  context.fillText(`ID: ${id}`, side / 2, idAt * side)
  if (code) drawWhole(context, code, 0.13 * side, 0.23 * side, 0.74 * side, 0.74 * side)
}
