/** What the square's search finds: seven groups, whose records name one thing in several ways. */
import type { SquareSearchItem, SquareSearchResults, SquareSuggestion } from '@/api/modules/square'
import { filledIn, hasOwn, numberIn, presentIn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { openSquareTask } from '../open-task'

/** What one may look for alone, with the name of the chip. */
export const SEARCH_TYPES: Record<string, TextKey> = {
  all: 'squareSearchPage.typeAll',
  task: 'squareSearchPage.typeTask',
  brand: 'squareSearchPage.typeBrand',
  benefit: 'squareSearchPage.typeBenefit',
  product: 'squareSearchPage.typeProduct',
  store: 'squareSearchPage.typeStore',
  topic: 'squareSearchPage.typeTopic',
  content: 'squareSearchPage.typeContent',
}

/**
 * One group of results: key names its list in the answer, and type decides how the prices of its
 * records are read.
 */
interface GroupKind {
  key: keyof SquareSearchResults
  type: string
  label: TextKey
  icon: string
  hint?: TextKey
  /** Without it, rows only inform. */
  open?: (item: SquareSearchItem) => unknown
}

/** The detail page asks another address for the goods of a brand's shop. */
const openProduct = ({ id, source }: SquareSearchItem) =>
  openPage(pageUrl('/pages/exchange/detail', { id, source: source === 'merchant' && source }))

/**
 * The order here is the order on the page, since searchGroups walks this list and not the keys of
 * the answer.
 */
const GROUPS: GroupKind[] = [
  {
    key: 'tasks',
    type: 'task',
    label: 'squareSearchPage.groupTasks',
    icon: 'list',
    hint: 'squareSearchPage.hintTask',
    open: openSquareTask,
  },
  {
    key: 'brands',
    type: 'brand',
    label: 'squareSearchPage.groupBrands',
    icon: 'shop',
    hint: 'squareSearchPage.hintBrand',
    open: ({ id }) => openPage(pageUrl('/pages/task/square', { brand_id: id })),
  },
  { key: 'benefits', type: 'benefit', label: 'squareSearchPage.groupBenefits', icon: 'gift', open: openProduct },
  { key: 'products', type: 'product', label: 'squareSearchPage.groupProducts', icon: 'shop', open: openProduct },
  { key: 'stores', type: 'store', label: 'squareSearchPage.groupStores', icon: 'location', hint: 'squareSearchPage.hintStore' },
  { key: 'topics', type: 'topic', label: 'squareSearchPage.groupTopics', icon: 'chatbubble', hint: 'squareSearchPage.hintTopic' },
  { key: 'contents', type: 'content', label: 'squareSearchPage.groupContents', icon: 'compose', hint: 'squareSearchPage.hintContent' },
]

const SUBTITLE_LETTERS = 60
/**
 * The several names under which a record may carry its points, handed to presentIn in this order.
 * The bare price comes last, as it means points only for some types.
 */
const POINTS = ['points', 'points_reward', 'reward_integral', 'integral_reward', 'integral', 'integral_price', 'price'] as const

/** The `price` of a perk is one in gold eggs, that of a product is in yuan. */
const pricedOf = (item: Foreign<SquareSearchItem>, type: string) => (type === 'benefit' ? { ...item, price: undefined } : item)
/**
 * Without price, a product that has only a price of 30 gets 0 points, and the 30 goes to cash
 * instead. For a benefit pricedOf does the reverse: the 30 counts as points and cash stays 0
 * unless there is a cash_price.
 */
const pointsOf = (item: Foreign<SquareSearchItem>, type: string) =>
  presentIn(type === 'product' ? { ...item, price: undefined } : item, ...POINTS)

/** Of a task whose reward nobody told it is unknown. */
function amountOf(item: Foreign<SquareSearchItem>, type: string): number | undefined {
  const points = pointsOf(item, type)
  // Only a task may end as undefined, so that an unknown reward can be told from one of 0. For
  // other types absent points become NaN and then 0, as does text that is no number.
  return type === 'task' && points === undefined ? undefined : Number(points) || 0
}

/**
 * Boils a record down to what a row shows. The record itself stays in item, which suits the open
 * of its group, and priced is the copy from which the price of a benefit was taken out. Line
 * breaks in the subtitle become spaces before the cut, so a run of them costs one letter of the
 * 60.
 */
const searchRow = (item: Foreign<SquareSearchItem>, type: string) => ({
  item: item as SquareSearchItem,
  priced: pricedOf(item, type),
  title: textIn(item, 'name', 'title', 'store_name', 'nickname') || t('squareSearchPage.fallbackTitle'),
  subtitle: textIn(item, 'description', 'content', 'address', 'summary', 'business_hours')
    .replace(/[\r\n]+/g, ' ')
    .slice(0, SUBTITLE_LETTERS),
  image: textIn(item, 'image', 'logo', 'cover', 'cover_image', 'avatar'),
  points: amountOf(item, type),
  cash: Number(filledIn(pricedOf(item, type), 'cash_price', 'price')) || 0,
})

/** Only groups that hold something, always in the same order. */
export const searchGroups = (results: SquareSearchResults) =>
  GROUPS.map((kind) => ({ ...kind, rows: rowsOf(results[kind.key]).map((item) => searchRow(item, kind.type)) })).filter(
    ({ rows }) => rows.length,
  )
/**
 * Derived from the function, so a field added to searchRow or GROUPS reaches this type by itself.
 */
export type SearchGroup = ReturnType<typeof searchGroups>[number]

const SUGGESTIONS = 8

/**
 * Entries without a term are dropped before the cut, so they take none of the eight places. An
 * answer of undefined is allowed for.
 */
export const readSuggestions = (answer: unknown): Partial<SquareSuggestion>[] =>
  rowsOf((answer as { suggestions?: SquareSuggestion[] } | undefined)?.suggestions)
    .filter(({ term, search_term }) => term || search_term)
    .slice(0, SUGGESTIONS)

/**
 * The type is lowered first, so 'Brand' gets the name of the brand chip. 'all' and unknown types
 * get an empty kind, since neither says what the term is, and a count below zero becomes 0.
 */
export function suggestionRow(entry: Partial<SquareSuggestion>) {
  const type = String(entry.type ?? '').toLowerCase()
  return {
    text: entry.term || entry.search_term,
    kind: type !== 'all' && hasOwn(SEARCH_TYPES, type) ? t(SEARCH_TYPES[type]!) : '',
    count: Math.max(0, numberIn(entry, 'count')),
  }
}
