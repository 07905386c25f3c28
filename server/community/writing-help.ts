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

export type Risk = 'low' | 'medium' | 'high'

/** Names of messengers, also as they are written to get past a check. */
const MESSENGER = '(?:[微薇威]\\s?信|(?<![a-z])(?:v\\s?信|[vw]\\s?x|wechat|weixin|q\\s?q)(?![a-z]))'
/** Endings that are also words count only with an address around them: "good tea.Shop again". */
const SITE =
  '(?<![\\w@.-])(?:www(?:\\.[a-z\\d-]+){2,}(?:/[\\w./?=&%#-]*)?|(?:[a-z\\d-]+\\.)+(?:(?:com|cn|net|org|xyz|vip|cc|io)(?![\\w@-])(?:/[\\w./?=&%#-]*)?|(?:top|shop|site|club|link|store|online|app|info)/[\\w./?=&%#-]*))'
const any = (...forms: (string | RegExp)[]) =>
  new RegExp(forms.map((form) => (typeof form === 'string' ? form : form.source)).join('|'), 'gi')

/** What a text should not say in public, each kind with how much harm it does. Everyday words stay free: "废物利用", "微信支付". */
const SIGNS: { kind: string; risk: Risk; form: RegExp }[] = [
  {
    kind: 'fraud',
    risk: 'high',
    form: any(
      /刷单|稳赚|日赚|躺赚|包赚|保本(?!微利|价|出售|转让)|保证收益|高额回报|轻松月入|日入(?:过?[百千万]|\d{3,})|代开发票|(?:无抵押|秒批|代办)贷款|贷款(?:秒批|无抵押)/,
      /包治(?:百病)?|治百病|药到病除|guaranteed (?:profits?|returns?|income|cure)|get rich quick|cures? (?:all|every|any|cancer)/,
    ),
  },
  { kind: 'private', risk: 'high', form: /(?<!\d)(?:\d{17}[\dXx]|\d{16}|\d{19})(?!\d)/g },
  {
    kind: 'insult',
    risk: 'high',
    form: any(
      /傻[逼比叉]|煞笔|脑残|(?:弱智|智障)(?!人士|儿童|者)|白痴|蠢货|废物(?!利用|回收|处理|再)|人渣|贱人|婊子|狗东西|王八蛋|混蛋|死全家|[操肏]你|你.{0,2}(?:头猪|个?垃圾(?!袋|桶|分))/,
      /\b(?:idiots?(?!-)|morons?|assholes?|bastards?|bitch(?:es)?|scumbags?|retards?|fuck(?:ing)? (?:you|off)|piece of shit)\b/,
    ),
  },
  {
    kind: 'contact',
    risk: 'medium',
    form: any(
      `(?:[加➕]|(?<![a-z\\d])[+＋])\\s?(?:我|个)?的?\\s?(?:${MESSENGER}|v(?![a-z]))(?!支付|付款|小程序)(?:\\s?号?[:：]?\\s*[a-z\\d][\\w-]{4,})?`,
      `${MESSENGER}\\s?(?:号|id)?\\s?(?:[:：是]\\s*[a-z\\d][\\w-]{4,}|(?=[\\w-]*\\d)[a-z\\d][\\w-]{5,})`,
      /微信号|私聊我|私聊(?:优惠|下单|有)|(?:add|text|message) me on \w+|whats\s?app/,
      /(?<!\d)1[3-9]\d[ -]?\d{4}[ -]?\d{4}(?!\d)|[一幺][三四五六七八九][零〇一二三四五六七八九幺]{9}/,
      /(?<![\w.+-])[\w.+-]+@[\w-]+\.[a-z]{2,}/,
    ),
  },
  {
    kind: 'link',
    risk: 'medium',
    form: any(
      /https?:\/\/\S{1,60}/,
      SITE,
      /(?<![a-z\d])[a-z\d]+\s?(?:点|dot)\s?(?:com|cn|net)\b/,
      /点击链接|点(?:击?这里|开)领(?:钱|现金)/,
    ),
  },
  {
    kind: 'claims',
    risk: 'medium',
    form: /全网最低|全国第一|国家级|世界级|最高级|绝对有效|保证有效|根治|永久有效|100%有效|免费领取/g,
  },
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

/** What reads like an advertisement, and readers report, besides what the check finds. */
const PUSHY = /代购|兼职/g

/** Out of 100: for length, for paragraphs, less for each word that pushes or hurts. */
export function rated(text: string): { total_score: number; evaluation: string } {
  const letters = Array.from(text.replace(/\s/g, '')).length
  const paragraphs = text.split(/\n+/).filter((line) => line.trim()).length
  const { points } = checked(text)
  const hurts = points.some(({ kind, found }) => kind === 'insult' && found.length > 0)
  const bad = new Set([...(text.match(PUSHY) ?? []), ...points.flatMap(({ found }) => found)]).size
  const total_score = Math.max(0, Math.min(60, 20 + Math.floor(letters / 3)) + Math.min(40, paragraphs * 10 + 20) - bad * 25)
  const evaluations: [holds: boolean, evaluation: string][] = [
    [hurts, '有些话会伤到人，换个说法吧'],
    [bad > 0, '有些话读起来像广告，去掉会更好'],
    [letters < 60, '再多写几句细节，会更有意思'],
    [paragraphs < 2, '分成几段，读起来更轻松'],
    [true, '写得很完整，可以发布了'],
  ]
  const [, evaluation] = evaluations.find(([holds]) => holds)!
  return { total_score, evaluation }
}
