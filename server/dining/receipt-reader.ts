/** Reads the slip that a guest photographed. What it can't make out stays empty: a person then looks at it. */
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { REFUSED } from '@/api/codes'
import { refuse } from '../family'
import { openSent } from '../sent-files'
import { waitingLine } from '../shared/waiting-line'
import { fen } from '@/utils/money'
import { momentOf } from '../time'

export interface ReceiptText {
  /** Each line without its blanks, which the reader puts between all characters. */
  text: string
  /** From 0 to 1. */
  confidence: number
}

/** A bill of 85 dishes takes half as long on a busy machine. */
const PATIENCE = 12_000
/** Reading takes all of a core for seconds. */
const MOST_WAITING = 5

/** Two at once: others pass a slip that takes long. */
const inLine = waitingLine(2, 1)
/** Each member with one slip. */
const waiting = new Set<number>()

/** Asked before a slip counts for the member's day. */
export function mustHaveRoom(memberId: number): void {
  if (waiting.has(memberId)) refuse(REFUSED.busy, '上一张小票还在看，等它看完再传')
  if (waiting.size >= MOST_WAITING) refuse(REFUSED.busy, '现在上传小票的人太多，过一会儿再试')
}

/** `path` is that of the picture. */
export async function readReceipt(path: string, memberId: number): Promise<ReceiptText> {
  waiting.add(memberId)
  const mine = inLine(`member ${memberId}`, async () => read(await openSent(memberId, 'grey', path)))
  return mine.finally(() => void waiting.delete(memberId))
}

async function read(grey: Buffer): Promise<ReceiptText> {
  // Slow to load, and few members send receipts.
  const { createWorker } = await import('tesseract.js')
  const words = dirname(createRequire(import.meta.url).resolve('@tesseract.js-data/chi_sim/package.json'))
  const worker = await createWorker('chi_sim', 1, {
    langPath: join(words, '4.0.0_best_int'),
    gzip: true,
    cacheMethod: 'none',
    // Without one, a slip that it can't open ends the server.
    errorHandler: () => {},
  })
  let stopWaiting = () => {}
  try {
    const late = new Promise<undefined>((resolve) => {
      const timer = setTimeout(() => resolve(undefined), PATIENCE)
      stopWaiting = () => clearTimeout(timer)
    })
    const answer = await Promise.race([worker.recognize(grey), late])
    return answer
      ? { text: answer.data.text.replace(/[^\S\n]+/g, ''), confidence: answer.data.confidence / 100 }
      : { text: '', confidence: 0 }
  } finally {
    stopWaiting()
    await worker.terminate()
  }
}

/** The sign of the currency is read as any other character, or as two. */
const AMOUNT = '[^\\d\\n]{0,4}(\\d{1,6}[.,]\\d{2})(?!\\d)'
const AMOUNTS = ['实付', '实收', '合计', '总计'].map((word) => new RegExp(`${word}(?:金额)?${AMOUNT}`))
const TIME = /(20\d{2})[-/.年](\d{2})[-/.月](\d{2})日?(\d{2})[:：](\d{2})/
const ORDER = /(?:订单号|订单编号|单号|流水号)[^\dA-Za-z\n]{0,3}([\dA-Za-z]{4,32})/

/** Amount in fen; 0 and empty for what isn't there. */
export function receiptFacts(text: string) {
  const amount = AMOUNTS.map((form) => form.exec(text)?.[1]).find(Boolean)
  const [, year, month, day, hour, minute] = TIME.exec(text) ?? []
  const consumedAt = year ? momentOf(`${year}-${month}-${day} ${hour}:${minute}:00`) : 0
  return {
    amount: amount ? fen(Number(amount.replace(',', '.'))) : 0,
    consumedAt: Number.isNaN(consumedAt) ? 0 : consumedAt,
    orderNo: ORDER.exec(text)?.[1] ?? '',
  }
}

/** Whether the slip names this brand, with one character in four misread, and one in three of a short name. */
export function isNamed(text: string, name: string): boolean {
  const [letters, nameLetters] = [[...text.replaceAll('\n', '')], [...name]]
  return letters.some(
    (_, start) =>
      nameLetters.filter((letter, index) => letters[start + index] === letter).length >=
      nameLetters.length - (nameLetters.length > 2 ? Math.max(1, Math.floor(nameLetters.length / 4)) : 0),
  )
}
