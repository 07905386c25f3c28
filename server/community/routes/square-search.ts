/** One search over the whole square, and what comes up while somebody types. */
import type { squareApi, SquareSearchItem, SquareSearchResults, SquareSuggestion } from '@/api/modules/square'
import { sayTo } from '../../answer-language'
import { isRun, storeRecord, type Brand, type Store } from '../../brands/brands'
import { findBrands } from '../../merchants/find-brands'
import { findProducts } from '../../products/find-products'
import { findTasks } from '../../tasks/find-tasks'
import { FOUND, hasWord, holds, idsWith } from '../../shared/find-words'
import { LIKES, LISTED, type Post } from '../posts'
import { topicPage } from '../post-topics'
import { answers, defineFamily, listPage, pageFrom, type Call } from '../../family'
import { Input } from '../../input'
import { unclaimedRestaurants, walkStore } from '../../walks/square-rows'

const SUGGESTIONS = 8
/** How many of them say how much there is of a kind. */
const COUNTS = 3
/** A single character can't be searched for. */
const LEAST_LETTERS = 2
/** Nor does anybody type more: against long posts, a long text takes long. */
const MOST_LETTERS = 50

type Asked = Pick<Call, 'db' | 'input' | 'visitorId' | 'now' | 'headers'>
type Found = { list: SquareSearchItem[]; total: number }
type Group = keyof SquareSearchResults

/** The restaurants of the walks stand behind those that run their shop here. Suggestions name a store as lists do: "慢渡咖啡（湖滨店）". */
function findStores({ db, input }: Asked): Found {
  const keyword = input.text('keyword')
  const stores = db.all<Store & Pick<Brand, 'logo'> & { brand_name: string }>(
    `SELECT s.*, b.name AS brand_name, b.logo FROM store s JOIN brand b ON b.id = s.brand_id
      WHERE ${isRun('b')} AND (${holds("b.name || s.name || s.address || b.name || '（' || s.name || '）'")} OR b.id ${FOUND}) ORDER BY s.id`,
    { keyword, found: idsWith(db, keyword, 'brand', ['category']) },
  )
  const restaurants = unclaimedRestaurants(db).filter(({ name, address }) => hasWord(keyword, name, address))
  return pageFrom([...stores, ...restaurants], input.page(), (one) => {
    const { id, store_name, address, business_hours, image } =
      'brand_key' in one ? walkStore(one) : storeRecord(one, { name: one.brand_name, logo: one.logo })
    return { id, name: store_name, address, business_hours, image }
  })
}

/** Further back nobody looks for a post. */
const MOST_SEARCHED = 2_000

/** Posts without a title go by the name of who wrote them. */
function findContents({ db, input, visitorId }: Asked): Found {
  return listPage(
    db,
    `SELECT post.*, COALESCE(b.name, m.nickname) AS author FROM (SELECT p.*, ${LIKES} AS likes FROM (SELECT * FROM post ORDER BY created_at DESC LIMIT ${MOST_SEARCHED}) p WHERE ${LISTED}) post
      JOIN member m ON m.id = post.member_id LEFT JOIN brand b ON b.id = post.brand_id
      WHERE ${holds("post.title || ' ' || post.content || ' ' || COALESCE(b.name, '')")} ORDER BY post.likes DESC, post.id DESC`,
    { keyword: input.text('keyword'), me: visitorId ?? 0 },
    input.page(),
    ({ id, title, content, images, author }: Post & { author: string }) => ({
      id,
      title,
      nickname: author,
      content,
      image: (JSON.parse(images) as string[])[0],
    }),
  )
}

const FINDERS: Record<Group, { type: string; find: (call: Asked) => Found }> = {
  tasks: {
    type: 'task',
    find: (call) => {
      const found = findTasks(call)
      return { ...found, list: found.list.map((task) => ({ ...task, unified_id: task.id })) }
    },
  },
  brands: { type: 'brand', find: findBrands },
  benefits: { type: 'benefit', find: (call) => findProducts(call, ({ kind }) => kind === 'benefit') },
  products: { type: 'product', find: (call) => findProducts(call, ({ kind }) => kind === 'product') },
  stores: { type: 'store', find: findStores },
  topics: {
    type: 'topic',
    find: (call) =>
      topicPage(call, `id ${FOUND}`, { found: idsWith(call.db, call.input.text('keyword'), 'content_topic', ['name', 'description']) }),
  },
  contents: { type: 'content', find: findContents },
}

/** The finders ask for a keyword, and mean something else by a type. */
function findAll({ db, input, query, visitorId, now, headers }: Call, type = 'all') {
  const search = {
    db,
    visitorId,
    now,
    headers,
    input: new Input([{ ...query, type: undefined, keyword: input.text('q').slice(0, MOST_LETTERS) }]),
  }
  return Object.entries(FINDERS)
    .filter(([, finder]) => type === 'all' || finder.type === type)
    .map(([group, finder]) => ({ group: group as Group, type: finder.type, ...finder.find(search) }))
}

function suggest(call: Call): SquareSuggestion[] {
  const word = call.input.text('q')
  const say = sayTo(call)
  const found = findAll(call).filter(({ total }) => total)
  const counts = found
    .filter(({ total }) => total > 1 && word.length >= LEAST_LETTERS)
    .sort((one, other) => other.total - one.total)
    .slice(0, COUNTS)
    .map(({ type, total }) => ({ term: word, search_term: word, type, count: total }))
  // One name of each kind, then a second one.
  const names = [0, 1].flatMap((place) =>
    found.flatMap(({ type, list }) => {
      const name = list[place]?.name || list[place]?.title
      return name && name !== word ? [{ term: type === 'content' ? name : say(name), search_term: name, type, count: 0 }] : []
    }),
  )
  return [...counts, ...names].slice(0, SUGGESTIONS)
}

export default defineFamily({
  spoken: { '/geo/square/search': 'tasks.name tasks.title tasks.description' },
  routes: {
    'GET /geo/square/search': answers<typeof squareApi.search>((call) => {
      const type = call.input.oneOf('type', ['all', ...Object.values(FINDERS).map((finder) => finder.type)], 'all')
      return { results: Object.fromEntries(findAll(call, type).map(({ group, list }) => [group, list])) }
    }),
    'GET /geo/square/suggest': answers<typeof squareApi.suggest>((call) => ({ suggestions: suggest(call) })),
  },
})
