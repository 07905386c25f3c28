/** Help with writing by simple rules. A provider may do better one day; the rules never change what was meant. */

const HAN = '\\p{Script=Han}'
const MARKS: Record<string, string> = { ',': '，', '!': '！', '?': '？', ';': '；', ':': '：' }

/** Tidies blanks and marks, line by line. */
export const polished = (text: string): string =>
  text
    .split(/\r?\n/)
    .map((line) =>
      line
        .replace(/[^\S\n]+/g, ' ')
        .trim()
        // A smile stays one.
        .replace(new RegExp(`(?<=${HAN})\\s*([,!?;:])(?![-)(DP])\\1*\\s*`, 'gu'), (_, mark: string) => MARKS[mark]!)
        .replace(/([，。！？；、])\1+/g, '$1')
        .replace(new RegExp(`(?<=${HAN}) (?=${HAN})`, 'gu'), '')
        .replace(new RegExp(`(?<=${HAN})(?=[A-Za-z\\d])|(?<=[A-Za-z\\d])(?=${HAN})`, 'gu'), ' '),
    )
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

const LONGEST_TITLE = 30
/** The first sentence, or as much of it as a title holds. */
export function titleFor(text: string): string {
  const [sentence = ''] = polished(text).split(/[。！？!?\n]|\.\s/)
  const letters = Array.from(sentence.trim())
  if (letters.length <= LONGEST_TITLE) return letters.join('')
  // Better a whole part of the sentence than half a word.
  const start = letters.slice(0, LONGEST_TITLE).join('')
  return start.replace(/[，,；;、]?[^，,；;、]*$/, '') || start
}

/** What reads like an advertisement, and readers report. */
const PUSHY = /加微信|微信号|私聊我|代购|刷单|兼职|稳赚|全网最低|免费领取|点击链接|https?:\/\/|\d{11}/g

/** Out of 100: for length, for paragraphs, less for each word that pushes. */
export function rated(text: string): { total_score: number; evaluation: string } {
  const letters = Array.from(text.replace(/\s/g, '')).length
  const paragraphs = text.split(/\n+/).filter((line) => line.trim()).length
  const pushy = new Set(text.match(PUSHY)).size
  const total_score = Math.max(0, Math.min(60, 20 + Math.floor(letters / 3)) + Math.min(40, paragraphs * 10 + 20) - pushy * 25)
  const evaluation = pushy
    ? '有些话读起来像广告，去掉会更好'
    : letters < 60
      ? '再多写几句细节，会更有意思'
      : paragraphs < 2
        ? '分成几段，读起来更轻松'
        : '写得很完整，可以发布了'
  return { total_score, evaluation }
}

export type Risk = 'low' | 'medium' | 'high'

/** What a text should not say in public, each kind with how much harm it does. */
const SIGNS: { kind: string; risk: Risk; form: RegExp }[] = [
  { kind: 'fraud', risk: 'high', form: /刷单|稳赚|日赚|躺赚|包赚|保本|代开发票|贷款/g },
  { kind: 'private', risk: 'high', form: /(?<!\d)(?:\d{17}[\dXx]|\d{16}|\d{19})(?!\d)/g },
  { kind: 'contact', risk: 'medium', form: /加微信|微信号|加\s?[vV]信?|私聊我|(?<!\d)1\d{10}(?!\d)/g },
  { kind: 'link', risk: 'medium', form: /https?:\/\/\S{1,60}|点击链接/g },
  { kind: 'claims', risk: 'medium', form: /全网最低|全国第一|国家级|世界级|最高级|绝对有效|根治|永久有效|100%有效|免费领取/g },
]
const RISKS: Risk[] = ['low', 'medium', 'high']
const MOST_SHOWN = 3

/** What a reader could take amiss, or others could misuse. Only the worst stops a text. */
export function checked(text: string): { passed: boolean; risk: Risk; points: { kind: string; risk: Risk; found: string[] }[] } {
  const points = SIGNS.map(({ kind, risk, form }) => {
    const found = [...new Set(text.match(form))].slice(0, MOST_SHOWN)
    return { kind, risk: found.length ? risk : RISKS[0]!, found }
  })
  const risk = RISKS[Math.max(...points.map((point) => RISKS.indexOf(point.risk)))]!
  return { passed: risk !== 'high', risk, points }
}
