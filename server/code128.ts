/** Draws Code 128, the bar code that the scanners of tills read. */

/** Widths of bars and gaps in turn, by the value of a sign. */
const SIGNS = `212222 222122 222221 121223 121322 131222 122213 122312 132212 221213 221312 231212 112232 122132 122231 113222 123122 123221
  223211 221132 221231 213212 223112 312131 311222 321122 321221 312212 322112 322211 212123 212321 232121 111323 131123 131321
  112313 132113 132311 211313 231113 231311 112133 112331 132131 113123 113321 133121 313121 211331 231131 213113 213311 213131
  311123 311321 331121 312113 312311 332111 314111 221411 431111 111224 111422 121124 121421 141122 141221 112214 112412 122114
  122411 142112 142211 241211 221114 413111 241112 134111 111242 121142 121241 114212 124112 124211 411212 421112 421211 212141
  214121 412121 111143 111341 131141 114113 114311 411113 411311 113141 114131 311141 411131 211412 211214 211232 2331112`.split(/\s+/)
const [TO_DIGITS, START, STOP] = [99, 104, 106]
/** Light ground on both sides, without which scanners find no beginning. */
const MARGIN = 10

/** Letters, then an even number of digits, two to a sign. True is dark. */
export function code128(letters: string, digits: string): boolean[] {
  const values = [
    START,
    ...[...letters].map((letter) => letter.charCodeAt(0) - 32),
    TO_DIGITS,
    ...(digits.match(/\d\d/g) ?? []).map(Number),
  ]
  const check = values.reduce((sum, value, place) => sum + value * Math.max(1, place), 0) % 103
  const lines = [...values, check, STOP].flatMap((value) =>
    [...SIGNS[value]!].flatMap((width, place) => Array<boolean>(Number(width)).fill(place % 2 === 0)),
  )
  const margin = Array<boolean>(MARGIN).fill(false)
  return [...margin, ...lines, ...margin]
}
