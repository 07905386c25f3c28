/** How a reviewer and the time of a review are shown. */

const COLOURS = ['#4B3FE3', '#EDAA45', '#15A877', '#E8463A', '#2D9CDB']

/** Everybody keeps the same colour, worked out from the name. */
export function colourOf(person?: string | null): string {
  const name = person ?? ''
  let hash = 0
  for (let index = 0; index < name.length; index++) hash = name.charCodeAt(index) + ((hash << 5) - hash)
  return COLOURS[Math.abs(hash) % COLOURS.length]!
}
