/** The code under which a company is registered, as it stands on its licence. */

/** What it is written with; the last character proves the others. */
const SIGNS = '0123456789ABCDEFGHJKLMNPQRTUWXY'
const sumOf = (code: string) => [...code].reduce((sum, sign, place) => sum + SIGNS.indexOf(sign) * (3 ** place % 31), 0)

export const isCreditCode = (code: string): boolean =>
  code.length === 18 && [...code].every((sign) => SIGNS.includes(sign)) && (sumOf(code.slice(0, 17)) + SIGNS.indexOf(code[17]!)) % 31 === 0
