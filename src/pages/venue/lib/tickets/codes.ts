/** Codes of paper tickets, as they are scanned or typed. */

/** Printers and members put blanks between the parts. */
export const withoutBlanks = (code: string) => code.replace(/\s/g, '')
const bare = (code: string) => code.replaceAll('-', '')

export const isTicketCode = (code: string) => /^[a-z\d-]+$/i.test(code) && bare(code).length >= 8

/** Something is missing, as when half a code was read: it is too short, or does not begin as tickets do. */
export const isIncomplete = (code: string) => bare(code).length < 10 || !/^(?:36|[a-z])/i.test(bare(code))
