/** Drawings that count: a footprint for each arrival, a window for each light. They lie behind their card as pictures. */
const MOST = 40

const picture = (width: number, height: number, content: string) =>
  `background-image:url("data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`,
  )}")`

const FOOT =
  '<path fill="#1C8A76" d="M0 15C-5 15-7 11-8 7C-10 2-15-2-17-7C-18.5-11.5-14-15-10-12.5C-8-11.2-6-11.5-5-14C-3.500-19 3.500-19 5-14C6-11.5 8-11.2 10-12.500C14-15 18.500-11.500 17-7C15-2 10 2 8 7C7 11 5 15 0 15Z"/><path d="M0 5V-9M-4 3L-9-5M4 3L9-5" stroke="#fff" stroke-opacity=".45" stroke-width="2.400" stroke-linecap="round"/>'
const TRAIL = { width: 766, height: 256, walked: 660 }
const STEP = 30

/** A way that wanders, left and right in turn; many steps are shorter. */
export function trailOf(arrivals: number): string {
  const count = Math.min(MOST, arrivals)
  const step = Math.min(STEP, TRAIL.walked / Math.max(1, count - 1))
  const start = (TRAIL.width - (count - 1) * step) / 2
  const size = 0.75 + (0.55 * step) / STEP
  const heightAt = (x: number) => 128 - 46 * Math.sin((x - 10) / 88)
  const feet = Array.from({ length: count }, (_, index) => {
    const x = start + index * step
    const turn = Math.atan2(heightAt(x + 5) - heightAt(x - 5), 10)
    const side = (index % 2 ? 1 : -1) * 22 * size
    const at = [x - side * Math.sin(turn), heightAt(x) + side * Math.cos(turn)].map(Math.round).join(' ')
    const angle = Math.round((turn * 180) / Math.PI) + 90 + (index % 2 ? 10 : -10)
    return `<g transform="translate(${at}) rotate(${angle}) scale(${size.toFixed(2)})">${FOOT}</g>`
  })
  return picture(TRAIL.width, TRAIL.height, feet.join(''))
}

/** Where a house begins, how wide it is, where its wall ends above, and its gable, if it has one. */
const HOUSES = [
  [-14, 104, 150],
  [90, 104, 100, 60],
  [194, 96, 132],
  [290, 104, 38],
  [394, 110, 146, 106],
  [504, 98, 62],
  [602, 104, 142],
] as const
const STREET = { width: 692, height: 320 }
const WINDOWS = HOUSES.flatMap(([x, width, top, gable]) => {
  const first = top + (gable ? 20 : 34)
  const floors = Math.ceil((STREET.height - 36 - first) / 52)
  return Array.from({ length: floors * 2 }, (_, index) => ({
    x: Math.round(x + width / 2 + (index % 2 ? 9 : -35)),
    y: first + Math.floor(index / 2) * 52,
  }))
})
/** Lights go on all over the street, never house by house: each a golden section further. */
const GOLDEN = 0.618034
const LIT_IN_TURN = [
  ...new Set(Array.from({ length: WINDOWS.length * 4 }, (_, index) => Math.floor(((index * GOLDEN + 0.3) % 1) * WINDOWS.length))),
]

/** Gold where nobody had been before the member, white where somebody had. */
export function streetOf(lights: number, firstLights: number): string {
  const lit = Math.min(MOST, lights)
  const gold = Math.min(lit, Math.round((firstLights * lit) / (lights || 1)) || Math.sign(firstLights))
  const colours = new Map(Array.from({ length: lit }, (_, index) => [LIT_IN_TURN[index]!, index < gold ? '#F5A623' : '#FFF6E4']))
  const houses = HOUSES.map(([x, width, top, gable], index) => {
    const roof = gable ? `L${x + width / 2} ${gable}` : ''
    return `<path d="M${x} ${STREET.height}V${top}${roof}L${x + width} ${top}V${STREET.height}Z" fill="${index % 2 ? '#3A342C' : '#2E2923'}"/>`
  })
  const glow = [...colours].map(([index, colour]) => {
    const { x, y } = WINDOWS[index]!
    return `<circle cx="${x + 13}" cy="${y + 18}" r="42" fill="${colour}" opacity=".13"/>`
  })
  const panes = WINDOWS.map(
    ({ x, y }, index) => `<path d="M${x} ${y + 36}V${y + 13}a13 13 0 0 1 26 0V${y + 36}Z" fill="${colours.get(index) ?? '#50483D'}"/>`,
  )
  return picture(STREET.width, STREET.height, [...houses, ...glow, ...panes].join(''))
}
