/**
 * Texts put together from what a member has said about a thing: nothing is added that only they can know. Where a sentence
 * of theirs would help, its place is marked with 【】.
 */
import { polished } from '../community/writing-help'

/**
 * Serves both as the index into a Pair and as a condition: 0 is Chinese and false, 1 is English
 * and true. The order within each Pair must therefore stay.
 */
type Language = 0 | 1
type Pair = readonly [chinese: string, english: string]

export const REVIEW_STYLES = ['plain', 'warm', 'fun'] as const
export const REVIEW_LENGTHS = ['short', 'medium', 'long'] as const
export const COPY_TOOLS = ['title', 'intro', 'poster', 'message'] as const
export const COPY_STYLES = ['plain', 'warm', 'lively'] as const

export interface ReviewWish {
  product_type: string
  product_name: string
  brand_name: string
  experience: string
  style: (typeof REVIEW_STYLES)[number]
  length: (typeof REVIEW_LENGTHS)[number]
  keywords: string[]
}

const END = /[。！？!?.~～…]$/
/**
 * Closes a text with a full stop unless it already ends in one of the marks above: 很好 becomes 很好。
 * while "Nice!" stays. An empty text stays empty, so that inLines can drop its line.
 */
const sentence = (text: string, language: Language) => {
  const tidy = polished(text)
  return !tidy || END.test(tidy) ? tidy : tidy + (language ? '.' : '。')
}
const listed = (words: string[], language: Language) => words.join(language ? ', ' : '、')
/**
 * Drops false, undefined and empty strings, which lets callers write a condition in the place of a
 * line.
 */
const inLines = (lines: (string | false | undefined)[]) => lines.filter(Boolean).join('\n')

const OPENINGS: Record<ReviewWish['style'], Pair> = {
  plain: ['说说{name}。', 'About {name}.'],
  warm: ['想和大家聊聊{name}。', 'Let me tell you about {name}.'],
  fun: ['{name}，交作业啦！', '{name}: my homework is done!'],
}
const CLOSINGS: Record<ReviewWish['style'], Pair> = {
  plain: ['以上是我的真实感受，供参考。', 'That is how it was for me.'],
  warm: ['希望能帮到正在犹豫的你。', 'I hope this helps you decide.'],
  fun: ['还有想知道的，评论区见～', 'Anything else? Ask me below!'],
}
/**
 * The keys are product types. A type without an entry here gets the questions for goods, so that
 * entry must remain.
 */
const ASKED: Record<string, Pair[]> = {
  food: [
    ['【补一句：点了什么，几个人吃】', '【Add: what you ordered, and for how many】'],
    ['【补一句：有没有不满意的地方】', '【Add: anything you liked less】'],
  ],
  service: [
    ['【补一句：等了多久，谁接待的】', '【Add: how long you waited】'],
    ['【补一句：有没有不满意的地方】', '【Add: anything you liked less】'],
  ],
  goods: [
    ['【补一句：用在哪里，用了多久】', '【Add: where you use it, and since when】'],
    ['【补一句：有没有不满意的地方】', '【Add: anything you liked less】'],
  ],
}

/** A frame for a review: what the member has said, in order, and what readers would still ask. */
export function reviewFrom(wish: ReviewWish, language: Language): string {
  const { product_type, product_name, brand_name, experience, style, length, keywords } = wish
  // In Chinese, brand 山 and product 茶 give 山的“茶”; without a brand only the quoted product is left.
  const name = language
    ? [brand_name, product_name].filter(Boolean).join(' ')
    : brand_name
      ? `${brand_name}的“${product_name}”`
      : `“${product_name}”`
  // False without keywords, so the line falls away. In English, Fresh and Quiet give "In short:
  // fresh, quiet."
  const impression =
    keywords.length > 0 && (language ? `In short: ${listed(keywords, 1).toLowerCase()}.` : `我的印象：${listed(keywords, 0)}。`)
  // A short review keeps only the experience and the impression, a medium one adds opening and
  // closing, a long one also the questions. The name goes in through a function because replace
  // would read signs such as $& in a plain string as instructions. The own-key check keeps a type
  // such as "constructor" from finding an inherited function.
  return inLines([
    length !== 'short' && OPENINGS[style][language].replace('{name}', () => name),
    sentence(experience, language),
    impression,
    ...(length === 'long' ? (Object.hasOwn(ASKED, product_type) ? ASKED[product_type]! : ASKED.goods!).map((pair) => pair[language]) : []),
    length !== 'short' && CLOSINGS[style][language],
  ])
}

export interface CopyWish {
  tool_type: (typeof COPY_TOOLS)[number]
  product_name: string
  brand_name: string
  product_features: string
  style: (typeof COPY_STYLES)[number]
}

const CALLS: Record<CopyWish['style'], Pair> = {
  plain: ['点开看看详情', 'See the details'],
  warm: ['来看看，也许正合你意', 'Come and see whether it suits you'],
  lively: ['心动就来，别只看着！', "Like it? Don't just look!"],
}
const GREETINGS: Record<CopyWish['style'], Pair> = {
  plain: ['你好，', 'Hello. '],
  warm: ['好久不见，', 'Nice to see you again. '],
  lively: ['嗨！', 'Hi there! '],
}

/** Copy from the selling points that the shop names itself; without any, their place is marked. */
export function copyFrom({ tool_type, product_name: name, brand_name, product_features, style }: CopyWish, language: Language): string {
  // An English full stop doesn't divide, so "2.5 kg, fresh" gives two points and not three.
  const points = product_features
    .split(/[，,、;；。\n]+/)
    .map((point) => polished(point))
    .filter(Boolean)
  const [first = language ? '【a selling point】' : '【写一个卖点】', ...others] = points
  const from = brand_name && (language ? ` by ${brand_name}` : `${brand_name} · `)
  const call = CALLS[style][language]
  // Never empty: without points it holds the marked place, so message and intro still have
  // something to list.
  const marked = points.length ? points : [first]
  if (language) {
    // The third title needs a second selling point; with one point there are two titles.
    if (tool_type === 'title')
      return inLines([`${name}: ${first}`, `${first}. That is ${name}${from}`, others[0] && `${name}, ${others[0]}`])
    if (tool_type === 'poster') return inLines([name, first, others.length > 0 && others.join(' · '), call])
    if (tool_type === 'message') return `${GREETINGS[style][1]}${name}${from} is here: ${listed(marked, 1)}. ${call}.`
    return inLines([`${name}${from}`, ...marked.map((point) => `· ${point}`), call])
  }
  if (tool_type === 'title') return inLines([`${name}｜${first}`, `${first}，就选${name}`, others[0] && `${from}${name}，${others[0]}`])
  if (tool_type === 'poster') return inLines([name, first, others.length > 0 && others.join(' · '), call])
  // Brand 山, product 茶 and the points 香 and 甜 in the plain style give 【山】你好，茶来了：香、甜。点开看看详情.
  // Without a brand the text starts with the greeting.
  if (tool_type === 'message') return `${brand_name && `【${brand_name}】`}${GREETINGS[style][0]}${name}来了：${listed(marked, 0)}。${call}`
  return inLines([from + name, ...marked.map((point) => `· ${point}`), call])
}
