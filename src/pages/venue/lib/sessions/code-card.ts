/** The card that a merchant lays on a table: its name and its number. */
const sizeOf = (side: number) => Math.max(10, Math.round(0.07 * side))

export function cardName(name: string, side: number): string {
  const most = Math.max(6, Math.floor((0.9 * side) / sizeOf(side)))
  return name.length > most ? `${name.slice(0, most)}…` : name
}

export function drawCodeCard(context: UniApp.CanvasContext, side: number, { name, id }: { name: string; id: number }): void {
  context.setFillStyle('#ffffff')
  context.fillRect(0, 0, side, side)
  context.setFillStyle('#333333')
  context.setFontSize(sizeOf(side))
  context.setTextAlign('center')
  context.fillText(cardName(name, side), side / 2, side / 2 - 0.05 * side)
  context.fillText(`ID: ${id}`, side / 2, side / 2 + 0.075 * side)
}
