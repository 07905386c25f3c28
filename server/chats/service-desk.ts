/**
 * The service desk of a brand. It answers by rules, from what is true at this moment: hours, addresses, questions often asked,
 * the product in question, and the asker's own orders. What it does not know goes to the people of the brand.
 */
import type { TextPair } from '@/utils/i18n'
import { ORDER } from '@/api/codes/order'
import type { Database } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import { inEnglish } from '../translation'
import { fullAddress, hoursOf, isOpen, type Brand, type Store } from '../brands/brands'
import { answerAtDesk, hasPeople, tell, writeMessage, type NewMessage, type Seat } from './chat'
import { faqOf } from '../dining/dining-faq'
import { orderStatusText } from '../orders/order-record'
import type { Order } from '../orders/order'
import { buyerOf, productRecord } from '../products/product-record'
import { IN_MALL, priceFor, skuName, skusOf, type Product } from '../products/products'
import { LISTED, nameOf, wholeOrder } from '../orders/whole-orders'
import { partsOf } from '../shared/question-parts'

interface Question {
  db: Database
  brand: Brand
  stores: Store[]
  memberId: number
  text: string
  /** The one that was shown last, or is named. */
  product?: Product
  /** A size, a colour or a number that the product's page has advised. */
  advice: string
  now: number
}
interface Rule {
  pattern: RegExp
  /** Nothing where there is nothing true to say. */
  answer: (question: Question) => TextPair | undefined
  /** How the page offers the question, where it can be answered. */
  offer?: TextPair
}

const MOST_NAMED = 5

/** One line for each, in both languages. */
const lines = (all: TextPair[]): TextPair | undefined =>
  all.length ? [all.map(([chinese]) => chinese).join('\n'), all.map(([, english]) => english).join('\n')] : undefined

const ofStores = (say: (store: Store, question: Question) => string) => (question: Question) =>
  lines(
    question.stores
      .filter((store) => say(store, question))
      .slice(0, MOST_NAMED)
      .map((store): TextPair => {
        const words = say(store, question)
        return [`${store.name}：${words}`, `${inEnglish(store.name)}: ${words.split(' · ').map(inEnglish).join(' · ')}`]
      }),
  )

const hours = ofStores((store, { now }) => hoursOf(store) + (store.is_paused ? '' : ` · ${isOpen(store, now) ? '营业中' : '休息中'}`))
const addresses = ofStores(fullAddress)
const phones = ofStores(({ phone, phone_hotline }) => phone_hotline || phone)

/** What to say of the product in question; without one the desk asks which. */
const ofProduct =
  (say: (product: Product, question: Question) => TextPair) =>
  (question: Question): TextPair | undefined => {
    const { db, brand, product } = question
    if (product) return say(product, question)
    const goods = db.all<{ name: string }>(`SELECT name FROM product WHERE brand_id = :id AND ${IN_MALL} ORDER BY sales DESC, id LIMIT 3`, {
      id: brand.id,
    })
    if (!goods.length) return undefined
    return [
      `你问的是哪一件？说名字就行，比如${goods.map(({ name }) => `「${name}」`).join('、')}。`,
      `Which one do you mean? Just say its name, such as ${goods.map(({ name }) => inEnglish(name)).join(', ')}.`,
    ]
  }

const price = ofProduct((product, { db, memberId }) => {
  const { points, cash } = priceFor(product, buyerOf(db, memberId).level)
  const [eggs, money] = [points && points.toLocaleString('en-US'), cash && `¥${shortAmount(yuan(cash))}`]
  return [
    `「${product.name}」现在${[eggs && ` ${eggs} 枚金蛋`, money && ` ${money}`].filter(Boolean).join(' +')}。`,
    `${inEnglish(product.name)}: ${[eggs && `${eggs} gold eggs`, money].filter(Boolean).join(' + ')}.`,
  ]
})

const stockWords = (stock: number): TextPair => (stock > 0 ? [`还有 ${stock} 件`, `${stock} left`] : ['换完了', 'none left'])

const stock = ofProduct((product, { advice }) => {
  const [name, count] = [inEnglish(product.name), product.on_shelf ? product.stock : 0]
  const quantity = Number(advice)
  if (quantity > 1 && count >= quantity && product.way === 'express')
    return [`有货。${quantity} 件下在同一单里，就一起发出。`, `In stock. Order all ${quantity} at once, and they ship together.`]
  return [`「${product.name}」${stockWords(count)[0]}。`, `${name}: ${stockWords(count)[1]}.`]
})

const sizes = ofProduct((product, { db }) => {
  const skus = skusOf(db, product.id)
  if (!skus.length) return [`「${product.name}」只有一种规格。`, `${inEnglish(product.name)} comes in one version only.`]
  return lines([
    [`「${product.name}」有：`, `${inEnglish(product.name)} comes as:`],
    ...skus.map((sku): TextPair => [
      `· ${skuName(sku)}：${stockWords(sku.stock)[0]}`,
      `· ${skuName(sku).split(' / ').map(inEnglish).join(' / ')}: ${stockWords(sku.stock)[1]}`,
    ]),
  ])!
})

const delivery = ofProduct((product, { db, memberId }) => {
  const { supply_type_text, after_sale_rule } = productRecord(db, product, buyerOf(db, memberId))
  return [
    `「${product.name}」${supply_type_text}，${after_sale_rule}。`,
    `${inEnglish(product.name)}: ${inEnglish(supply_type_text)}. ${inEnglish(after_sale_rule)}.`,
  ]
})

const stateOf = (db: Database, order: Order): TextPair => {
  const [name, state] = [nameOf(wholeOrder(db, order)), orderStatusText(db, order)]
  return [`「${name}」：${state}`, `${inEnglish(name)}: ${inEnglish(state)}`]
}

function orders({ db, brand, memberId }: Question): TextPair {
  const open = [ORDER.unpaid, ORDER.paid, ORDER.shipped, ORDER.refunding].join()
  const rows = db.all<Order>(
    `SELECT * FROM purchase WHERE ${LISTED} AND brand_id = :brandId AND status IN (${open}) ORDER BY id DESC LIMIT ${MOST_NAMED}`,
    { memberId, brandId: brand.id },
  )
  return (
    lines(rows.map((order) => stateOf(db, order))) ?? [
      '你在这家店没有进行中的订单。以前的都在“我的订单”里。',
      'No order of yours is under way at this shop. Earlier ones are under "My orders".',
    ]
  )
}

/** The first that fits and has something to say answers. Who asks for a person gets one. */
const RULES: Rule[] = [
  { pattern: /人工|真人|转接|找店员|\b(?:human|person|agent|staff)\b/i, answer: () => undefined },
  {
    pattern: /我的订单|订单.*(?:到哪|状态|进度)|快递|物流|什么时候(?:发货|到)|my (?:order|parcel)|track|where is my/i,
    answer: orders,
    offer: ['我的订单到哪了？', 'Where is my order?'],
  },
  {
    pattern: /有货|库存|还有吗|还剩|缺货|一起发货|in stock|available|any left|ship together/i,
    answer: stock,
    offer: ['还有货吗？', 'Is it in stock?'],
  },
  { pattern: /多少钱|价格|几枚|多少金蛋|how much|price|cost/i, answer: price, offer: ['要多少金蛋？', 'How much is it?'] },
  {
    pattern: /尺码|规格|颜色|几种|哪些款|码数|推荐我穿|\b(?:sizes?|colou?rs?|versions?)\b/i,
    answer: sizes,
    offer: ['有哪些规格？', 'Which versions are there?'],
  },
  { pattern: /怎么拿|怎么取|退货|能退|退换|包邮|\b(?:return|refund|pick ?up|deliver)/i, answer: delivery },
  {
    pattern: /几点|营业|开门|关门|打烊|几时开|\b(?:hours|open|close|closing)\b/i,
    answer: hours,
    offer: ['几点营业？', 'When are you open?'],
  },
  {
    pattern: /地址|在哪|哪里有店|位置|怎么走|怎么去|\b(?:address|where are you|location|directions)\b/i,
    answer: addresses,
    offer: ['店在哪里？', 'Where are you?'],
  },
  { pattern: /电话|\b(?:phone|call|number)\b/i, answer: phones },
]
const ABOUT_PRODUCTS: unknown[] = [stock, price, sizes]

/** Colours look as they look: whether a picture shows them right, only people know. */
const NEEDS_EYES = /图片|照片|实物|合适吗|picture|photo|will it fit/i

/** They stand in questions about anything. */
const COMMON = new Set('may have need get take there here any that aren t when'.split(' '))
/** The share of a known question that stands in what was asked. */
function shareIn(text: string, question: string): number {
  const textParts = partsOf(text.toLowerCase())
  const questionParts = [...partsOf(question.toLowerCase())].filter((part) => !COMMON.has(part))
  return questionParts.filter((part) => textParts.has(part)).length / (questionParts.length || 1)
}

/** Half of it is enough, but several may be about the same thing: the one that is most like it counts. */
function fromFaq({ db, brand, stores, text }: Question): TextPair | undefined {
  const [found] = faqOf(db, brand, stores)
    .flatMap((group) => group.items)
    .map(({ q, a }) => ({ a, share: Math.max(shareIn(text, q), shareIn(text, inEnglish(q))) }))
    .sort((one, other) => other.share - one.share)
  return found && found.share >= 0.5 ? [found.a, inEnglish(found.a)] : undefined
}

const answerTo = (question: Question): TextPair | undefined => {
  const rule = RULES.find(({ pattern }) => pattern.test(question.text))
  return (NEEDS_EYES.test(question.text) ? undefined : rule?.answer(question)) ?? fromFaq(question)
}

/** Nobody is there to ask: the phone may help. */
function nobodyHere(question: Question): TextPair {
  const phone = question.stores.map((store) => store.phone_hotline || store.phone).find(Boolean)
  return phone
    ? [
        `这个要问店里的人，现在没有人在线。打电话问问吧：${phone}`,
        `That's for the people of the shop, and nobody is online. Please call ${phone}.`,
      ]
    : [
        '这个要问店里的人，现在没有人在线。可以到店里问问。',
        "That's for the people of the shop, and nobody is online. Please ask in the shop.",
      ]
}

const storesOf = (db: Database, brandId: number) => db.all<Store>('SELECT * FROM store WHERE brand_id = :brandId ORDER BY id', { brandId })

/** The product that the guest names, or has shown last. */
function productIn(db: Database, { chat }: Seat, text = ''): Product | undefined {
  const words = text.toLowerCase()
  const namedProduct =
    words &&
    db
      .all<Product>(`SELECT * FROM product WHERE brand_id = :brandId AND ${IN_MALL}`, { brandId: chat.brand_id })
      .find(({ name }) => words.includes(name.toLowerCase()) || words.includes(inEnglish(name).toLowerCase()))
  return (
    namedProduct ||
    db.one<Product>(
      `SELECT * FROM product WHERE id = (SELECT extra ->> 'id' FROM chat_message
        WHERE chat_id = :id AND side = 0 AND msg_type IN ('product', 'activity_goods') ORDER BY id DESC LIMIT 1)`,
      { id: chat.id },
    )
  )
}

export interface DeskMessage extends Omit<NewMessage, 'toDesk'> {
  advice: string
}
export interface DeskAnswer {
  id: number
  answerId: number
  answer: string
  /** The people of the brand have it now. */
  isPassedOn: boolean
}

/** Writes down what the guest says, and what the desk says to it. `language` is 1 for English. */
export function askDesk(db: Database, brand: Brand, seat: Seat, message: DeskMessage, language: 0 | 1, now: number): DeskAnswer {
  const { msg_type, content, extra = {}, advice } = message
  const { memberId } = seat
  const answerIn = (): TextPair | undefined => {
    const question: Question = { db, brand, stores: storesOf(db, brand.id), memberId, text: content, advice, now }
    if (msg_type === 'text') {
      question.product = productIn(db, seat, content)
      return answerTo(question) ?? (hasPeople(db, brand.id) ? undefined : nobodyHere(question))
    }
    const order = msg_type === 'exchange' && db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id: (extra as { id: number }).id })
    return order ? stateOf(db, order) : undefined
  }
  const id = writeMessage(db, seat, { ...message, toDesk: true }, now, (id) => {
    const answer = answerIn()
    if (answer) answerAtDesk(db, seat, answer[language], id, now)
    // A product is shown by its page whenever somebody comes from there: that alone asks nothing.
    else if (msg_type !== 'product') tell(db, seat, { msg_type, content }, now)
  })
  const answer = db.one<{ id: number; content: string }>(
    'SELECT id, content FROM chat_message WHERE sender_id = 0 AND request_key = :key',
    { key: `answer:${id}` },
  )
  return {
    id,
    answerId: answer?.id ?? 0,
    answer: answer?.content ?? '',
    isPassedOn: !answer && msg_type !== 'product' && hasPeople(db, brand.id),
  }
}

/** The same product shown again, with nothing said since, stands there once. */
export function shownJustNow(db: Database, { chat }: Seat, productId: number): number | undefined {
  const last = db.one<{ id: number; msg_type: string; extra: string }>(
    'SELECT id, msg_type, extra FROM chat_message WHERE chat_id = :id ORDER BY id DESC LIMIT 1',
    { id: chat.id },
  )
  return last?.msg_type === 'product' && (JSON.parse(last.extra) as { id?: number }).id === productId ? last.id : undefined
}

/** What the page offers to ask: only what the desk can answer. */
export function offersOf(db: Database, brand: Brand, seat: Seat, now: number): TextPair[] {
  const stores = storesOf(db, brand.id)
  const question: Question = { db, brand, stores, memberId: seat.memberId, text: '', product: productIn(db, seat), advice: '', now }
  const offered = RULES.filter(({ offer, answer }) => offer && (ABOUT_PRODUCTS.includes(answer) ? question.product : answer(question))).map(
    ({ offer }) => offer!,
  )
  const often = faqOf(db, brand, stores).flatMap(({ items }) => items.map(({ q }): TextPair => [q, inEnglish(q)]))
  // Hours are asked for above already.
  return [...offered, ...often.slice(1)].slice(0, 8)
}

/** Whom to call. */
export const hotlineOf = (db: Database, brandId: number): string =>
  storesOf(db, brandId)
    .map((store) => store.phone_hotline || store.phone)
    .find(Boolean) ?? ''
