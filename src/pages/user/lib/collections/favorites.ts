/** What the member keeps: how it is taken out again, and where it leads. */
import { extractList } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import type { FavoriteItem, FavoriteKind } from '@/api/modules/collections'
import { communityApi } from '@/api/modules/community'
import { exchangeApi } from '@/api/modules/exchange'
import { withoutMarkup } from '@/subjects/community/topic'
import { productOf } from '@/subjects/products/product'
import { countIn, numberOf, presentIn, textIn, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'

type Kept = Pick<FavoriteItem, 'id' | 'source'>

export const dropProduct = ({ id, source }: Kept) =>
  exchangeApi.toggleProductFavorite(id, { source: source || 'integral', action: 'unfavorite' })

export const openProduct = ({ id, source }: Kept) =>
  openPage(pageUrl('/pages/exchange/detail', { id, source: source === 'merchant' && source }))

const POST = '/pages/community/detail'
const BRAND = '/pages/venue/brand/index'
const BRANDS = '/pages/venue/brand/list'
/** Nowhere as long as this build has no page for it. */
const openIfThere = (url: string) => void (canOpen(url) && openPage(url))
export const openPost = ({ id }: Pick<Kept, 'id'>) => openIfThere(pageUrl(POST, { id }))

const NEWEST = 10

interface KindOfFavorite {
  drop: (item: Kept) => Promise<unknown>
  open: (item: Kept) => unknown
  /** The newest ones, where a server keeps no list of everything. */
  read?: () => Promise<FavoriteItem[]>
  /** The page that has all of them, with the words that lead there. */
  all?: { url: string; words: TextKey }
  /** Where more of it is found. */
  explore: string
  icon: string
}
export const FAVORITES: Record<FavoriteKind, KindOfFavorite> = {
  product: {
    drop: dropProduct,
    open: openProduct,
    read: async () =>
      extractList(await exchangeApi.getMyFavorites({ page: 1, limit: NEWEST }))
        .map(toFavoriteProduct)
        // In lists of products `price` is money, among favourites it counts eggs.
        .map((item) => ({ ...item, name: item.title, price: undefined }) as FavoriteItem),
    all: { url: '/pages/user/favorites-products', words: 'favoritesPage.allProducts' },
    explore: '/pages/tab-exchange/index',
    icon: 'gift',
  },
  content: {
    drop: ({ id }) => communityApi.unfavoritePost({ id }),
    open: openPost,
    read: async () =>
      extractList(await communityApi.getPosts({ type: 'favorite', page: 1, per_page: NEWEST })).map(
        ({ id, title, description, cover }) => ({
          id,
          name: title || description || '',
          image: cover,
        }),
      ),
    all: { url: '/pages/user/favorites-content', words: 'favoritesPage.allContent' },
    explore: '/pages/tab-community/index',
    icon: 'chatbubble',
  },
  store: {
    drop: () => Promise.resolve(),
    open: () => {},
    explore: BRANDS,
    icon: 'shop',
  },
  brand: {
    drop: ({ id }) => brandApi.unfavoriteBrand({ brand_id: id }),
    open: ({ id }) => openIfThere(pageUrl(BRAND, { id })),
    explore: BRANDS,
    icon: 'shop',
  },
}

export const favoriteName = ({ name }: FavoriteItem, kind: FavoriteKind): string => (kind === 'content' ? withoutMarkup(name) : name)
export const favoritePrice = (item: FavoriteItem) => {
  const row: Foreign<FavoriteItem> = item
  return { cash: countIn(row, 'cash_price', 'cash'), points: countIn(row, 'points', 'integral_price', 'price') }
}

/** A product that the member keeps, with all that the server says about it. */
export interface FavoriteProductItem extends Foreign<Omit<FavoriteItem, 'id' | 'title' | 'image' | 'points' | 'cash' | 'source'>> {
  id: number
  title: string
  image: string
  points: number
  cash: number
  marketPrice: number
  source: string
}
export const toFavoriteProduct = (row: Foreign<FavoriteItem>): FavoriteProductItem => ({
  ...row,
  id: numberOf(row.id),
  title: textIn(row, 'name', 'title') || t('favoritesProductsPage.fallbackName'),
  image: resolveImageUrl(productOf(row as object).image),
  points: numberOf(presentIn(row, 'integral_price', 'points', 'integral')),
  cash: numberOf(presentIn(row, 'cash_price', 'cash')),
  marketPrice: numberOf(presentIn(row, 'market_price', 'original_price', 'cash_price')),
  source: textIn(row, 'source'),
})
